#include "engine/motion/RunningTween.h"
#include "engine/ui/Graphic.h"

Tween Tween::Fade(CanvasGroup& group, float to, float seconds) {
    return ChangeValue(
        group, to, seconds, [](CanvasGroup& g) { return g.Alpha; }, [](CanvasGroup& g, float v) { g.Alpha = v; });
}
Tween Tween::Fade(Graphic& graphic, float to, float seconds) {
    return ChangeValue(
        graphic, to, seconds, [](Graphic& g) { return g.Tint.A; }, [](Graphic& g, float v) { g.Tint.A = v; });
}
Tween Tween::Fade(Renderer& renderer, float to, float seconds) {
    return ChangeValue(
        renderer, to, seconds, [](Renderer& r) { return r.Tint.A; }, [](Renderer& r, float v) { r.Tint.A = v; });
}
Tween Tween::Tint(Graphic& graphic, Color to, float seconds) {
    return ChangeValue(
        graphic, to, seconds, [](Graphic& g) { return g.Tint; }, [](Graphic& g, Color v) { g.Tint = v; });
}

// Where each letter ends, with the tags after it; the first is what stands before all letters.
static std::vector<size_t> LetterEnds(const std::string& text) {
    std::vector<size_t> ends{0};
    for (size_t at = 0; at < text.size();) {
        size_t tagEnd = text[at] == '<' ? text.find('>', at) : text.npos;
        if (tagEnd != text.npos) {
            ends.back() = at = tagEnd + 1;
            continue;
        }
        do ++at;
        while (at < text.size() && (text[at] & 0xc0) == 0x80);
        ends.push_back(at);
    }
    return ends;
}

Tween Tween::Write(Label& label, std::string text, float seconds) {
    std::vector<size_t> ends = LetterEnds(text);
    auto write = [&label, text, ends](float letters) { label.SetText(text.substr(0, ends[size_t(letters)])); };
    return Change(label, 0, float(ends.size() - 1), seconds, write).SetEase(Ease::Linear);
}
