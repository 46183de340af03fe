/*
 * Sets, measures and paints text. Block keeps the last setting and makes it again only when the
 * room or an option differs, or after Forget has dropped it because text or style changed. The
 * public options need no setter, since they are compared at the next use. The colour is handed
 * over only when painting, so a new tint costs no new setting.
 */
#include "engine/draw/Painter.h"
#include "engine/ui/Graphic.h"

void Label::SetText(std::string text) {
    Written = 1;
    if (text == _text) return;
    _text = std::move(text);
    Forget();
}

TextStyle Label::Style() const {
    TextStyle style = _style;
    style.Tint = Tint;
    return style;
}

void Label::SetStyle(const TextStyle& style) {
    _style = style;
    // The colour lives in Tint alone; Style() puts the two together again.
    _style.Tint = {};
    Tint = style.Tint;
    Forget();
}

void Label::SetFontSize(float size) {
    if (size == _style.Size) return;
    _style.Size = size;
    Forget();
}

void Label::Forget() {
    _setting.reset();
    _ownWidth = -1;
    if (IsOnNode()) Host().MarkLayout();
}

void Label::CopyLook(const Component& original) {
    Graphic::CopyLook(original);
    auto& from = static_cast<const Label&>(original);
    Across = from.Across;
    Down = from.Down;
    Wrap = from.Wrap;
    RichText = from.RichText;
    SmallestFit = from.SmallestFit;
    _text = from._text;
    _style = from._style;
}

// --- Measures -------------------------------------------------------------------------------------------------------

Vec2 Label::SizeFor(const std::string& text, float width) const {
    return Fonts::Set(text, _style, width, Across, RichText).Size;
}

Vec2 Label::PreferredSize() const {
    // The width on one line doesn't depend on the room, so it is kept until Forget.
    if (_ownWidth < 0) _ownWidth = SizeFor(_text).X;
    return {_ownWidth, Block().Size.Y};
}

const TextBlock& Label::Block() const {
    Vec2 room = Host().Size();
    if (!Wrap && !SmallestFit) room = {};  // the text is the same in any
    // Sizes that can't change the result are set to zero, so that a node growing in that direction
    // doesn't cause a new setting.
    if (!SmallestFit) room.Y = 0;
    Setting setting{room, Across, RichText, Wrap, SmallestFit};
    if (setting == _setting) return _block;
    _setting = setting;

    TextStyle style = _style;
    auto set = [&](float size) {
        style.Size = size;
        // A width of 0 means no wrapping, so a wrapped text gets at least 1.
        _block = Fonts::Set(_text, style, Wrap ? std::max(room.X, 1.f) : 0, Across, RichText);
        return _block.Size.X <= room.X + 0.1f && _block.Size.Y <= room.Y + 0.1f;
    };
    if (set(_style.Size) || SmallestFit <= 0 || SmallestFit >= _style.Size) return _block;
    // Halves the range between a size to fall back on and one known to be too large: 10 and 40 try
    // 25 first and end after six tries. The last try may have been too large, so the text is set
    // once more at the end. The smallest size is used even if it doesn't fit.
    float fits = SmallestFit, tooLarge = _style.Size;
    while (tooLarge - fits > 0.5f) {
        float middle = (fits + tooLarge) / 2;
        (set(middle) ? fits : tooLarge) = middle;
    }
    set(fits);
    return _block;
}

static Vec2 TopLeft(const Label& label, Vec2 size) {
    float across = label.Across == Align::Left ? 0 : label.Across == Align::Center ? 0.5f : 1;
    float down = label.Down == VerticalAlign::Top ? 0 : label.Down == VerticalAlign::Middle ? 0.5f : 1;
    Rect area = label.Host().Area();
    // Negative when the text is larger than the area; it then sticks out according to its
    // alignment.
    Vec2 rest = area.Size() - size;
    return {area.X + rest.X * across, area.Top() - rest.Y * down};
}

Vec2 Label::PlaceAfter(const std::string& part) const {
    const TextBlock& whole = Block();
    // Sets the beginning with the whole text's final style, which may have been shrunk. Its last
    // line tells the line and the distance from that line's left end.
    TextBlock begin = Fonts::Set(part, whole.Style, Wrap ? whole.Size.X : 0, Align::Left, RichText);
    size_t line = begin.LineWidths.empty() ? 0 : begin.LineWidths.size() - 1;
    float width = line < whole.LineWidths.size() ? whole.LineWidths[line] : 0;
    float height = whole.LineWidths.empty() ? _style.Size : whole.Size.Y / float(whole.LineWidths.size());
    float left = TopLeft(*this, {width, 0}).X + (begin.LineWidths.empty() ? 0 : begin.LineWidths[line]);
    // The middle of the line: in three lines of 60 together, the second lies 20 * 1.5 = 30 below
    // the top.
    return {left, TopLeft(*this, {0, std::max(whole.Size.Y, height)}).Y - height * (float(line) + 0.5f)};
}

void Label::Paint(Painter& painter) {
    if (_text.empty()) return;
    const TextBlock& block = Block();
    block.Paint(painter, TopLeft(*this, block.Size), Tint, Written);
}
