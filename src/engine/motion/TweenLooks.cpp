/*
 * Builds tweens for looks. The fades and the tint hand ChangeValue a getter and a setter for one
 * member, and Write moves a label's share from 0 to 1.
 */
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

// The text goes in whole and only Written moves, evenly: half the seconds give 0.5. The setter
// holds the label by reference, so it must not run once the label is gone.
Tween Tween::Write(Label& label, std::string text, float seconds) {
    label.SetText(std::move(text));
    label.Written = 0;
    return Change(label, 0, 1, seconds, [&label](float part) { label.Written = part; }).SetEase(Ease::Linear);
}
