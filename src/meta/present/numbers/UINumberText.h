#pragma once
#include "engine/ui/Graphic.h"

// A number on a label of a window, that can count to another one. Keep it as a member of the window.
class UINumberText : public Object {
public:
    UINumberText(const Node& node, std::string_view path, std::string textFormat = "{0}");
    ~UINumberText() override { _animation.Stop(); }

    void SetFormat(std::string format) { _textFormat = std::move(format); }  // from the next number on
    int Current() const { return _current; }
    void SetCurrent(int number);
    // onValueChange gets each number that was shown on the way, when the next one takes its place.
    void AnimateTo(int value, float duration, Action onFinish = nullptr,
                   Delegate<void(int64_t)> onValueChange = nullptr);
    bool IsAnimating() const { return _animation.Running(); }
    const Ref<Label>& GetText() const { return _text; }

private:
    Routine Count(int value, float duration, Action onFinish, Delegate<void(int64_t)> onValueChange);
    Ref<Label> _text;
    std::string _textFormat;
    int _current = 0;
    RoutineHandle _animation;
};
