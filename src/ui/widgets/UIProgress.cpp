/*
 * Turns a value between 0 and a maximum into a fraction for a bar and a text beside it. Values set
 * at once and the steps of an animation both go through SetCurrent, so bar and text move together.
 * AnimateTo keeps the handle of the routine Count, by which the next animation or ForceSetText
 * stops it. The two slider components at the end work without a UIProgress.
 */
#include "ui/widgets/UIProgress.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

using Ferrunkit::DebugUtil;

static const bool NAMELESS =
    Template::AddComponent("SliderProgressAnimation", [](Node& node) { node.Add<SliderProgressAnimation>(); }) &&
    Template::AddComponent("SliderZero", [](Node& node) { node.Add<SliderZero>(); });

UIProgress::UIProgress(const Node& node, std::string_view barPath, std::string_view textPath)
    : _fill(node.Get<Image>(barPath)), _slider(node.Get<Slider>(barPath)), _text(node.Get<Label>(textPath)) {
    // A slider wins over an image on the same node: SetCurrent then moves the slider alone, from 0
    // to 1 because it passes a fraction.
    if (_slider) {
        _fill = nullptr;  // its track
        _slider->SetRange(0, 1);
    }
    if (!_fill && !_slider)
        DebugUtil::LogError("{0}, the key : {1}, is not an image nor a slider!", "UIProgress", barPath);
    if (!_text) DebugUtil::LogError("{0} has no label {1}", node.Path(), textPath);
}

void UIProgress::SetData(int current, int max, const std::string& textFormat) {
    _textFormat = textFormat.empty() ? Localized("UI_progress") : textFormat;
    // Stored before SetMax, which clamps and shows it: 3 of 10 fills 0.3 of the bar, and 12 of 10
    // becomes 10.
    _current = current;
    SetMax(max);
}

void UIProgress::SetMax(int max) {
    if (max < 1) DebugUtil::LogError("{0}.Init, max value is less than zero, reset it to 1", "UIProgress");
    // At least 1, as SetCurrent divides by it; a maximum of 0 is logged and raised too.
    _max = std::max(max, 1);
    SetCurrent(_current);
}

void UIProgress::SetCurrent(double current) {
    _current = std::clamp(current, 0., double(_max));
    float part = float(_current / _max);
    if (_fill) _fill->SetFillAmount(part);
    if (_slider) _slider->SetValue(part);
    // The text drops the fraction that the bar keeps: 2.9 of 10 fills 0.29 and reads 2.
    if (_text) _text->SetText(Format(_textFormat, int(_current), _max));
}

void UIProgress::AnimateTo(int value, float duration, Action onFinish) {
    _animation.Stop();
    RoutineHandle count = Routines::Start(Count(value, duration, std::move(onFinish)));
    if (count.Running()) _animation = count;  // else its end may have begun the next one
}

void UIProgress::Animate(int change, float duration, Action onFinish) {
    AnimateTo(int(_current) + change, duration, std::move(onFinish));
}

Routine UIProgress::Count(int value, float duration, Action onFinish) {
    Delegate<void(double)> show = {this, [this](double current) { SetCurrent(current); }};
    co_await CountTo(_current, value, duration, show);
    // Lands on the exact value, clamped, before onFinish can read it.
    SetCurrent(value);
    onFinish();
}

void UIProgress::ForceSetText(const std::string& text) {
    _animation.Stop();
    if (_text) _text->SetText(text);
}

Ref<Node> UIProgress::GetTransform() const {
    if (_fill) return _fill->Host();
    return _slider ? Ref<Node>(_slider->Host()) : nullptr;
}

void SliderProgressAnimation::Play(float from, float to, float seconds) {
    _current = from;
    _end = to;
    _velocity = (to - from) / seconds;
}

void SliderProgressAnimation::OnFrame() {
    // Goes upwards only: from 0 to 1 in 2 seconds adds 0.5 a second until the end is reached or
    // passed.
    if (_current >= _end) return;
    _current += _velocity * Clock::Instance().Delta();
    if (auto slider = GetComponent<Slider>()) slider->SetValue(_current);
}

void SliderZero::OnDisable() {
    if (auto slider = GetComponent<Slider>()) slider->SetValue(0);
    if (auto text = Host().Get<Label>("progressinfo")) text->SetText(Localized("UI_loading_progress_text", "0.0"));
}
