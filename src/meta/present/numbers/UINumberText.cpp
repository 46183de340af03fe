#include "meta/present/numbers/UINumberText.h"

#include "engine/data/Format.h"
#include "ui/widgets/CountTo.h"

UINumberText::UINumberText(const Node& node, std::string_view path, std::string textFormat)
    : _text(node.Get<Label>(path)), _textFormat(std::move(textFormat)) {}

void UINumberText::SetCurrent(int number) {
    _current = number;
    if (_text) _text->SetText(Format(_textFormat, number));
}

void UINumberText::AnimateTo(int value, float duration, Action onFinish, Delegate<void(int64_t)> onValueChange) {
    _animation.Stop();
    RoutineHandle count = Routines::Start(Count(value, duration, std::move(onFinish), std::move(onValueChange)));
    if (count.Running()) _animation = count;  // else its end may have begun the next one
}

Routine UINumberText::Count(int value, float duration, Action onFinish, Delegate<void(int64_t)> onValueChange) {
    int last = 0;
    Delegate<void(double)> show = [&](double number) {
        int shown = int(number);
        if (shown != last && last != 0) onValueChange(last);
        last = shown;
        SetCurrent(shown);
    };
    if (value != _current) co_await CountTo(_current, value, duration, show);
    SetCurrent(value);
    onFinish();
}
