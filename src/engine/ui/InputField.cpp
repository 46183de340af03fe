/*
 * Lets a player edit UTF-8 text while the field's node is selected. OnFrame turns typed text and
 * keys into calls of Insert and SetText, and SetText filters, shortens, stores, shows and reports
 * the result. The cursor is a byte offset into the text that has to stay at the start of a
 * character, so all steps go through Before and After. Losing the selection removes the cursor's
 * node and reports the finished text.
 */
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"

// --- Characters of UTF-8 --------------------------------------------------------------------------------------------

static bool Continues(char byte) { return (byte & 0xC0) == 0x80; }

// Steps back over the continuing bytes to the start of the previous character: behind a two-byte
// "é" it goes from 2 over 1 to 0. At 0 it stays.
static size_t Before(const std::string& text, size_t at) {
    while (at > 0 && Continues(text[--at])) {
    }
    return at;
}

static size_t After(const std::string& text, size_t at) {
    // Reading at size() is allowed and gives a zero byte, which ends the loop at the end of the
    // text.
    while (at < text.size() && Continues(text[++at])) {
    }
    return std::min(at, text.size());
}

static int CountCharacters(const std::string& text) {
    return int(std::ranges::count_if(text, [](char byte) { return !Continues(byte); }));
}

// --- Text -----------------------------------------------------------------------------------------------------------

static bool Allowed(InputField::Kind kind, char byte) {
    if (byte == '\n') return kind == InputField::Kind::Lines;
    // Bytes of longer characters are negative where char is signed; without the cast they would
    // count as control characters.
    if (uint8_t(byte) < ' ') return false;
    // Looks at single bytes and not at the whole number, so "1-2." passes too.
    if (kind == InputField::Kind::Number) return (byte >= '0' && byte <= '9') || byte == '-' || byte == '.';
    return kind != InputField::Kind::Email || byte != ' ';
}

void InputField::SetText(std::string text) {
    std::erase_if(text, [&](char byte) { return !Allowed(Takes, byte); });
    while (MaxLength > 0 && CountCharacters(text) > MaxLength) text.resize(Before(text, text.size()));
    // The new text may be shorter or have other characters at this place, so the cursor is brought
    // into range and then back to the start of a character.
    _cursor = std::min(_cursor, text.size());
    while (_cursor > 0 && _cursor < text.size() && Continues(text[_cursor])) --_cursor;
    if (text == _text) return;
    _text = std::move(text);
    Show();
    // Comes last, so that a listener finds the text and its label already up to date.
    Changed(_text);
}

void InputField::Insert(const std::string& typed) {
    for (size_t from = 0, to; from < typed.size(); from = to) {
        to = After(typed, from);
        // Refuses what is typed into a full field. SetText alone would cut the end of the text to
        // make room for it.
        if (MaxLength > 0 && CountCharacters(_text) >= MaxLength) return;
        size_t length = _text.size();
        std::string text = _text;
        text.insert(_cursor, typed, from, to - from);
        SetText(std::move(text));
        // Moves on by the bytes that were really taken: typing "1a2" into a number field adds 1, 0
        // and 1.
        _cursor += _text.size() - length;
    }
}

// --- Looks ----------------------------------------------------------------------------------------------------------

std::string InputField::Visible(size_t upTo) const {
    std::string part = _text.substr(0, upTo);
    if (Takes != Kind::Password) return part;
    std::string dots;
    // One dot for each character, not each byte. The cursor's place is measured with the same
    // dots.
    for (int i = CountCharacters(part); i > 0; --i) dots += "•";
    return dots;
}

void InputField::Show() {
    if (Shown) {
        Shown->RichText = false;  // what a player types stays as it is
        Shown->SetText(Visible(_text.size()));
    }
    if (Placeholder) Placeholder->Host().SetActive(_text.empty());
}

// A text that its label came with is the first one.
void InputField::OnCreate() {
    // Set directly, so Changed isn't called for the text that was there at the start.
    if (_text.empty() && Shown) _text = Shown->Text();
    Show();
}

// The cursor blinks behind the text before it.
void InputField::ShowCursor() {
    constexpr float Width = 3, Period = 1;
    bool blinks = std::fmod(Clock::Instance().RealTime(), Period) < Period / 2;
    if (!Shown || !Shown->Host().HasRect()) return;
    if (!_mark) {
        // A child of the label, because PlaceAfter answers in the label's units.
        _mark = Shown->Host().AddChild("Cursor");
        Image& line = _mark->Add<Image>();
        line.TakesHits = false;
        line.Tint = Shown->Tint;
    }
    _mark->SetActive(blinks);
    _mark->SetSize({Width, Shown->Style().Size});
    _mark->SetLocalPosition(Shown->PlaceAfter(Visible(_cursor)));
}

// --- What the player does -------------------------------------------------------------------------------------------

void InputField::OnClick(PointerEvent&) {
    if (Usable()) Input::Instance().Select(Host());
}

void InputField::OnSelect() { _cursor = _text.size(); }

void InputField::OnDeselect() {
    if (_mark) _mark->Destroy();
    Finished(_text);
}

void InputField::OnFrame() {
    Input& input = Input::Instance();
    if (input.Selected().Get() != &Host()) return;
    if (!Usable()) return input.Select(nullptr);
    Insert(input.TypedText());
    auto remove = [&](size_t from, size_t to) {
        std::string text = _text;
        text.erase(from, to - from);
        // Set before SetText, which checks the cursor against the shorter text.
        _cursor = from;
        SetText(std::move(text));
    };
    if (input.KeyDown(Key::Backspace) && _cursor > 0) remove(Before(_text, _cursor), _cursor);
    if (input.KeyDown(Key::Delete) && _cursor < _text.size()) remove(_cursor, After(_text, _cursor));
    if (input.KeyDown(Key::Left)) _cursor = Before(_text, _cursor);
    if (input.KeyDown(Key::Right)) _cursor = After(_text, _cursor);
    if (input.KeyDown(Key::Home)) _cursor = 0;
    if (input.KeyDown(Key::End)) _cursor = _text.size();
    if (input.KeyDown(Key::Enter)) {
        // Leaving here also keeps ShowCursor from making a cursor for a field that has just given
        // up the selection.
        if (Takes != Kind::Lines) return input.Select(nullptr);
        Insert("\n");
    }
    ShowCursor();
}

void InputField::CopyLook(const Component& original) {
    Control::CopyLook(original);
    auto& from = static_cast<const InputField&>(original);
    Shown = Twin(from.Shown);
    Placeholder = Twin(from.Placeholder);
    Takes = from.Takes;
    MaxLength = from.MaxLength;
    _text = from._text;
}
