/*
 * Turns a UTF-8 string into glyphs placed on lines, and later draws them. Setting a text has a
 * fixed order: tags become looks and the rest becomes letters, letters get a font and a script,
 * HarfBuzz shapes runs of like letters and gives their widths, lines are broken by those widths,
 * and a pen walks along each line. The steps share one vector of letters, which shaped glyphs
 * refer to by index, so no letter may be inserted or removed after shaping. Painting works from
 * the finished block and picks a pixel size for the current scale.
 */
#include "engine/draw/Font.h"

#include <hb.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>
#include <utility>

#include "engine/data/Text.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Typeface.h"

static constexpr float LineHeight = 1.25f;  // as a part of the size; capitals stand in its middle

namespace {
// How a stretch of the text looks.
struct Look {
    float Size;
    // Empty until a colour tag sets it; the style's tint is used then.
    std::optional<Color> Own;
    // The number of open tags, so that in <b><b>x</b>y</b> the y is still bold.
    int Bold = 0;
    bool operator==(const Look&) const = default;
};

struct Letter {
    char32_t Code;
    // An index into the reader's Looks.
    size_t Look;
    // Below zero there is no font: Shape skips the letter and its width stays 0.
    int Face = -1;
    hb_script_t Script = HB_SCRIPT_COMMON;
    float Width = 0;    // of all glyphs that belong to it
    bool Whole = true;  // not a part of the letter before
    int Line = -1;      // none: a space at which a line was broken
};

struct Shaped {
    // An index into the letters, by which a glyph finds its line after breaking.
    size_t Letter;
    TextBlock::Glyph Glyph;
    float Advance;
    Vec2 Offset;
};
}  // namespace

// --- Reading --------------------------------------------------------------------------------------------------------

namespace {
// The letters of a text without its tags, each with its look.
class Reader {
public:
    // The base look is there from the start, so Looks.back() is valid before any tag.
    Reader(float size) : Looks{{size, {}}} {}
    std::vector<Letter> Letters;
    std::vector<Look> Looks;

    // Cuts the text at each '<'. In "a<b>c" the first round takes "a", the second hands "b" to
    // TakeTag and drops three characters, the third takes "c" with the new look.
    void Read(std::string_view text, bool richText) {
        hb_buffer_t* buffer = hb_buffer_create();
        while (!text.empty()) {
            size_t tag = richText ? text.find('<') : text.npos;
            if (tag == 0) {
                size_t end = text.find('>');
                if (end != text.npos && TakeTag(text.substr(1, end - 1))) {
                    text.remove_prefix(end + 1);
                    continue;
                }
                // The search starts behind this '<', or the plain part would be empty and the loop
                // would not advance. An unknown tag thus shows up as text.
                tag = text.find('<', 1);  // an ordinary character
            }
            std::string_view plain = text.substr(0, tag);
            text.remove_prefix(plain.size());
            hb_buffer_clear_contents(buffer);
            // HarfBuzz serves as the UTF-8 decoder here; nothing is shaped yet.
            hb_buffer_add_utf8(buffer, plain.data(), int(plain.size()), 0, int(plain.size()));
            unsigned count = 0;
            const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
            for (unsigned i = 0; i < count; ++i) {
                // Without '\r' a Windows line end counts as one break. The letter takes the newest
                // look.
                if (infos[i].codepoint != '\r') Letters.push_back({infos[i].codepoint, Looks.size() - 1});
            }
        }
        hb_buffer_destroy(buffer);
    }

private:
    // Gives false for what it doesn't know or can't read, and the caller then keeps the tag as
    // text. A tag that is taken adds a look, even if nothing in it changed.
    bool TakeTag(std::string_view tag) {
        bool closes = tag.starts_with('/');
        if (closes) tag.remove_prefix(1);
        size_t equals = tag.find('=');
        std::string_view name = tag.substr(0, equals);
        std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
        // The length check keeps a lone quote from counting as both the opening and the closing
        // one.
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        Look look = Looks.back();
        if (name == "b") {
            // A closing tag with none open is swallowed and leaves the count at 0.
            look.Bold = std::max(0, look.Bold + (closes ? -1 : 1));
        } else if (name == "color") {
            auto color = ToColor(value);
            if (closes ? _colors.empty() : !color) return false;
            Change(_colors, look.Own, color, closes);
        } else if (name == "size") {
            // A value that is no number becomes 0 and is refused below, so sizes stay above zero.
            float size = TakeNumber<float>(value).value_or(0);
            if (closes ? _sizes.empty() : size <= 0) return false;
            Change(_sizes, look.Size, size, closes);
        } else {
            return false;
        }
        Looks.push_back(look);
        return true;
    }

    // Opening keeps the outer value on a stack and closing restores it: at size 28, <size=30>
    // stores 28 and </size> brings it back. The caller must make sure the stack isn't empty before
    // closing.
    template <class T>
    static void Change(std::vector<T>& outer, T& now, const T& next, bool closes) {
        if (closes) {
            now = outer.back();
            outer.pop_back();
        } else {
            outer.push_back(std::exchange(now, next));
        }
    }

    // Colours and sizes have a stack each, so their tags may overlap without being nested
    // properly.
    std::vector<std::optional<Color>> _colors;
    std::vector<float> _sizes;
};
}  // namespace

// --- Shaping --------------------------------------------------------------------------------------------------------

// Gives each letter its font and script. What has none of its own goes with its neighbour.
static void ChooseFonts(std::vector<Letter>& letters, int face) {
    auto* unicode = hb_unicode_funcs_get_default();
    Typefaces& faces = Typefaces::Instance();
    hb_script_t script = HB_SCRIPT_COMMON;
    for (size_t i = 0; i < letters.size(); ++i) {
        Letter& letter = letters[i];
        hb_script_t own = hb_unicode_script(unicode, letter.Code);
        // Digits, spaces and punctuation have no script of their own and go on with the last real
        // one.
        if (own != HB_SCRIPT_COMMON && own != HB_SCRIPT_INHERITED && own != HB_SCRIPT_UNKNOWN) script = own;
        letter.Script = script;
        // A combining mark stays in the font of the letter before it; in another font the two
        // would land in different runs and couldn't be joined.
        bool joins = own == HB_SCRIPT_INHERITED && i > 0 && letters[i - 1].Face >= 0;
        letter.Face = joins ? letters[i - 1].Face : faces.WithGlyph(face, letter.Code);
    }
    // Going backwards hands a script to what stands before the first real one: in "12 abc" the
    // digits and the space become Latin. A text without any script stays common.
    for (size_t i = letters.size(); i-- > 1;) {
        if (letters[i - 1].Script == HB_SCRIPT_COMMON) letters[i - 1].Script = letters[i].Script;
    }
}

// Shapes each run of letters that share font, look and script, and adds the advances to the
// letters' widths. Looks are compared by index, so a tag splits a run even where it changes
// nothing.
static std::vector<Shaped> Shape(std::vector<Letter>& letters, const std::vector<Look>& looks, const TextStyle& style) {
    std::vector<Shaped> shaped;
    hb_buffer_t* buffer = hb_buffer_create();
    for (size_t from = 0, to = 0; from < letters.size(); from = to) {
        const Letter& first = letters[from];
        std::vector<uint32_t> codes;
        for (to = from; to < letters.size(); ++to) {
            const Letter& next = letters[to];
            if (next.Face != first.Face || next.Look != first.Look || next.Script != first.Script) break;
            // A line break forms a run of its own: it ends the run before it, and the next round
            // takes it alone.
            if (next.Code == '\n' && to > from) break;
            codes.push_back(next.Code);
            if (next.Code == '\n') {
                ++to;
                break;
            }
        }
        // Such a run gives no glyphs; its letters keep width 0 and remain whole.
        if (first.Code == '\n' || first.Face < 0) continue;
        const Look& look = looks[first.Look];
        const Typeface& face = Typefaces::Instance()[first.Face];
        hb_buffer_clear_contents(buffer);
        // HarfBuzz numbers clusters by the position in this array, so from + cluster is the index
        // of a letter.
        hb_buffer_add_codepoints(buffer, codes.data(), int(codes.size()), 0, int(codes.size()));
        hb_buffer_set_script(buffer, first.Script);
        hb_direction_t direction = hb_script_get_horizontal_direction(first.Script);
        // Scripts for which HarfBuzz knows no single direction are set from left to right.
        hb_buffer_set_direction(buffer, direction == HB_DIRECTION_RTL ? direction : HB_DIRECTION_LTR);
        hb_buffer_set_language(buffer, hb_language_from_string(Typefaces::Instance().Language.c_str(), -1));
        hb_shape(face.Shape, buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
        float unit = face.Unit * look.Size;
        // Letters become whole again when a glyph names them as its cluster. If "fi" gives one
        // glyph, the f has the full width, and the i has none and can't start a line.
        for (size_t i = from; i < to; ++i) letters[i].Whole = false;
        for (unsigned i = 0; i < count; ++i) {
            size_t at = from + infos[i].cluster;
            float advance = float(places[i].x_advance) * unit;
            // The spacing goes to the first glyph of a cluster alone, so an accent that is a
            // separate glyph doesn't add it twice.
            if (!std::exchange(letters[at].Whole, true)) advance += style.LetterSpacing;
            letters[at].Width += advance;
            TextBlock::Glyph glyph{.Index = infos[i].codepoint, .Face = first.Face, .Size = look.Size};
            glyph.Tint = look.Own ? *look.Own : style.Tint;
            glyph.OwnColor = look.Own.has_value();
            glyph.Bold = look.Bold > 0;
            // HarfBuzz measures offsets upwards, while pens count down from the block's top.
            shaped.push_back({at, glyph, advance, Vec2(float(places[i].x_offset), -float(places[i].y_offset)) * unit});
        }
    }
    hb_buffer_destroy(buffer);
    return shaped;
}

// --- Lines ----------------------------------------------------------------------------------------------------------

static bool IsSpace(char32_t code) { return code == ' ' || code == '\t' || code == 0x3000 || code == 0x200b; }

// The code ranges are needed because punctuation takes its script from a neighbour: a fullwidth
// comma after a Latin word counts as Latin by script.
static bool IsEastAsian(const Letter& letter) {
    char32_t c = letter.Code;
    return letter.Script == HB_SCRIPT_HAN || letter.Script == HB_SCRIPT_HIRAGANA ||
           letter.Script == HB_SCRIPT_KATAKANA || (c >= 0x3000 && c < 0x3040) || (c >= 0xff00 && c < 0xff61);
}

// Whether a line may end between two letters.
static bool MayBreak(const Letter& before, const Letter& after) {
    // These may not begin a line.
    static constexpr std::u32string_view closing =
        U"、。，．：；？！）］｝」』】〉》〕’”ー々…ぁぃぅぇぉっゃゅょァィゥェォッャュョ,.:;?!)]}%";
    // These may not end a line.
    static constexpr std::u32string_view opening = U"（［｛「『【〈《〔‘“([{";
    // There is no break before a space, so spaces gather at the end of a line, where they can be
    // dropped.
    if (IsSpace(after.Code) || !after.Whole) return false;
    if (IsSpace(before.Code) || (before.Code == '-' && after.Script == HB_SCRIPT_LATIN)) return true;
    return (IsEastAsian(before) || IsEastAsian(after)) && closing.find(after.Code) == closing.npos &&
           opening.find(before.Code) == opening.npos;
}

// Numbers the lines and tells their widths.
static std::vector<float> BreakLines(std::vector<Letter>& letters, float room) {
    std::vector<float> widths;
    // BreakEvenly runs this repeatedly on the same letters, so older line numbers must go first.
    for (Letter& letter : letters) letter.Line = -1;
    // Ends a line and numbers its letters. Where the text wraps, trailing spaces are left out and
    // keep -1; before a line break and at the end of the text they count in the width.
    auto close = [&](size_t from, size_t to, bool dropSpaces) {
        while (dropSpaces && to > from && IsSpace(letters[to - 1].Code)) --to;
        float width = 0;
        for (size_t i = from; i < to; ++i) {
            letters[i].Line = int(widths.size());
            width += letters[i].Width;
        }
        widths.push_back(width);
    };
    // The last place where this line may end; a value at or before start belongs to an earlier
    // line.
    size_t start = 0, mayEnd = 0;
    float width = 0;
    for (size_t i = 0; i < letters.size(); ++i) {
        if (letters[i].Code == '\n') {
            close(start, i, false);
            start = i + 1;
            width = 0;
            continue;
        }
        if (i > start && MayBreak(letters[i - 1], letters[i])) mayEnd = i;
        width += letters[i].Width;
        // The small allowance absorbs rounding. The first letter stays even if it is too wide, or
        // the loop would never get past it, and spaces may hang over the edge.
        if (room <= 0 || width <= room + 0.01f || i == start || IsSpace(letters[i].Code)) continue;
        size_t end = mayEnd > start ? mayEnd : i;  // a word that is longer than the line is cut
        while (end > start && !letters[end].Whole) --end;
        // One cluster wider than the line can't be cut; it is ended at the next whole letter.
        if (end == start) continue;
        close(start, end, true);
        start = end;
        // Letters behind the break are measured again. With letters and space 20 wide and room for
        // 100, "aaa bbb" overflows at the second b; the line closes with width 60 and counting
        // resumes at the first b.
        i = end - 1;
        width = 0;
    }
    // There is thus at least one line, even without letters, which Set relies on when it looks for
    // the widest.
    close(start, letters.size(), false);
    return widths;
}

// The narrowest room in which no word has to be cut; spaces don't count.
static float WidestWord(const std::vector<Letter>& letters) {
    float widest = 0, width = 0;
    for (size_t i = 0; i < letters.size(); ++i) {
        if (letters[i].Code == '\n' || (i > 0 && MayBreak(letters[i - 1], letters[i]))) width = 0;
        if (letters[i].Code != '\n' && !IsSpace(letters[i].Code)) widest = std::max(widest, width += letters[i].Width);
    }
    return widest;
}

// As many lines as there must be, but of like widths: no single word is left for the last one.
static std::vector<float> BreakEvenly(std::vector<Letter>& letters, float room) {
    std::vector<float> widths = BreakLines(letters, room);
    // Halves the span between a width taken as too narrow and one known to fit, until it is within
    // a hundredth of the room. From 100 and 400 that takes seven halvings.
    float tooNarrow = WidestWord(letters), fits = room;
    if (room <= 0 || widths.size() < 2 || tooNarrow >= room) return widths;
    while (fits - tooNarrow > room / 100) {
        float middle = (tooNarrow + fits) / 2;
        (BreakLines(letters, middle).size() > widths.size() ? tooNarrow : fits) = middle;
    }
    // The last trial may have been too narrow and has left its line numbers in the letters, so
    // they are set once more.
    return BreakLines(letters, fits);
}

// A written text, not one that is being typed: its lines would jump.
static bool LeavesAWordAlone(const std::vector<Letter>& letters, const std::vector<float>& widths, float room) {
    // As a part of the room: at 500 a last line under 150 is lonely.
    constexpr float Lonely = 0.3f;
    return widths.size() > 1 && widths.back() < room * Lonely &&
           std::ranges::none_of(letters, [](const Letter& letter) { return letter.Code == '\n'; });
}

TextBlock Fonts::Set(std::string_view text, const TextStyle& style, float width, Align align, bool richText) {
    TextBlock block;
    block.Style = style;
    if (text.empty()) return block;
    Reader reader(style.Size);
    reader.Read(text, richText);
    std::vector<Letter>& letters = reader.Letters;
    int face = Typefaces::Instance().Find(style.Font);
    ChooseFonts(letters, face);
    std::vector<Shaped> shaped = Shape(letters, reader.Looks, style);
    block.LineWidths = align == Align::Center ? BreakEvenly(letters, width) : BreakLines(letters, width);
    if (align != Align::Center && richText && LeavesAWordAlone(letters, block.LineWidths, width))
        block.LineWidths = BreakEvenly(letters, width);

    size_t lines = block.LineWidths.size();
    std::vector<float> sizes(lines), pens(lines), baselines(lines);
    for (const Letter& letter : letters) {
        if (letter.Line >= 0)
            sizes[size_t(letter.Line)] = std::max(sizes[size_t(letter.Line)], reader.Looks[letter.Look].Size);
    }
    // Lines are aligned within the longest one, not within the wrapping width.
    block.Size.X = *std::ranges::max_element(block.LineWidths);
    float room = block.Size.X, capitals = face >= 0 ? Typefaces::Instance()[face].CapHeight : 0.7f;
    float top = 0;
    for (size_t i = 0; i < lines; ++i) {
        // An empty line has no letter to give it a size.
        float size = sizes[i] > 0 ? sizes[i] : style.Size;
        // Puts the capitals in the middle of the line. At size 28 with capitals of 0.7 the line is
        // 35 high and the baseline at 27.3, which leaves 7.7 above and below them.
        baselines[i] = top + size * (LineHeight + capitals) / 2;
        // The spacing moves the next line but adds nothing below the last.
        block.Size.Y = top + size * LineHeight;
        top += size * LineHeight * style.LineSpacing;
        pens[i] = align == Align::Left ? 0 : (room - block.LineWidths[i]) * (align == Align::Center ? 0.5f : 1);
    }
    for (Shaped& one : shaped) {
        // Spaces dropped at a break neither draw nor move the pen.
        if (letters[one.Letter].Line < 0) continue;
        size_t line = size_t(letters[one.Letter].Line);
        one.Glyph.Pen = Vec2(pens[line], baselines[line]) + one.Offset;
        pens[line] += one.Advance;
        block.Glyphs.push_back(one.Glyph);
    }
    return block;
}

// Shape reads the language for each run, so it takes effect with the next text that is set.
void Fonts::SetLanguage(const std::string& tag, const std::string& font) {
    Typefaces& faces = Typefaces::Instance();
    faces.Language = tag;
    faces.LanguageFont = -1;
    if (!font.empty()) faces.LanguageFont = faces.Find(font);
}

// --- Drawing --------------------------------------------------------------------------------------------------------

// The size in pixels that glyphs are rendered in. While a text grows or shrinks, a few sizes serve for all.
static int RenderedSize(float pixels, float scale, float restScale) {
    // Beyond 2% off the resting scale, sizes go up in steps of a third of a doubling. For 28 units
    // and a resting scale of 1, scales of 1.3 and 1.5 both give 44 pixels, and Paint shrinks the
    // result to fit.
    float relative = scale / restScale;
    if (std::abs(relative - 1) > 0.02f) pixels *= std::exp2(std::ceil(std::log2(relative) * 3 - 0.05f) / 3) / relative;
    // At least 1, as Paint divides by it; above 400 the picture is enlarged instead.
    return std::clamp(int(std::lround(pixels)), 1, 400);
}

void TextBlock::Paint(Painter& painter, Vec2 topLeft, const Color& tint, float part) const {
    const Affine& place = painter.Place();
    float scale = Vec2(place.AxisY.X, place.AxisY.Y).Length();
    if (scale <= 0) return;
    bool upright = place.AxisX.Y == 0 && place.AxisY.X == 0;
    Typefaces& faces = Typefaces::Instance();
    // Rounded up: a quarter of 10 glyphs shows 3.
    auto seen = std::span(Glyphs).first(size_t(std::ceil(float(Glyphs.size()) * Clamp01(part))));
    // One pass over the glyphs. With a colour they are all painted in it, as for shadow and
    // outline; without one each has its own.
    auto paint = [&](float outline, Vec2 shift, const Color* color) {
        for (const Glyph& glyph : seen) {
            int size = RenderedSize(glyph.Size * scale, scale, painter.Unit());
            float unit = glyph.Size / float(size);  // one of its pixels, in the node's units
            auto& picture = faces.Draw(glyph.Face, glyph.Index, glyph.Bold, size, outline / unit);
            if (!picture.Page) continue;
            Vec2 pen = topLeft + shift + Vec2(glyph.Pen.X, -glyph.Pen.Y);
            if (upright) {  // on whole pixels its lines are sharp
                float y = place.Origin.Y + place.AxisY.Y * pen.Y;
                // The shift is found in pixels and divided back into units. The axis can't be zero
                // here, since the scale is above zero and the text upright.
                pen.Y += (std::round(y) - y) / place.AxisY.Y;
            }
            Color shown = color ? *color : glyph.Tint;
            // A fixed colour takes just the alpha of the tint, so it still fades with the text.
            shown = color || glyph.OwnColor ? Color{shown.R, shown.G, shown.B, shown.A * tint.A} : shown * tint;
            const Rect& box = picture.Place;
            painter.Quad(picture.Page,
                         {pen.X + box.X * unit, pen.Y + box.Y * unit, box.Width * unit, box.Height * unit}, picture.Uv,
                         shown);
        }
    };
    // Shadow, outline and faces are separate passes, so that a glyph's outline can't cover the
    // face of its neighbour.
    if (Style.Shadow != Vec2()) paint(Style.Outline, Style.Shadow, &Style.OutlineColor);
    if (Style.Outline > 0 && Style.OutlineColor.A > 0) paint(Style.Outline, {}, &Style.OutlineColor);
    paint(0, {}, nullptr);
}
