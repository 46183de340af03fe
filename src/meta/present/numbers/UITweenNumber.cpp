/*
 * Moves the integer in a label step by step from a start value to a target. Create puts one
 * counter on the label's node and reuses it later; playing begins in OnStart, or at once when that
 * has already run. Each step of the tween goes through SetNow, which keeps the number and writes
 * the formatted text.
 */
#include "meta/present/numbers/UITweenNumber.h"

#include <cmath>

#include "app/core/DebugUtil.h"
#include "app/util/StringExtension.h"
#include "engine/data/Format.h"

Ref<UITweenNumber> UITweenNumber::Create(const Ref<Label>& label, int to, const NumberTweenOptions& options) {
    if (!label) {
        Ferrunkit::DebugUtil::LogError("UITweenNumber: 找不到 Text, LocalizeGlyphraPanelo 或 GlyphraPanelo 组件。。。");
        return nullptr;
    }
    auto& number = label->Host().GetOrAdd<UITweenNumber>();
    number._to = to;
    number._options = options;
    if (number._started && options.AutoPlay) number.Play();
    return number;
}

void UITweenNumber::OnStart() {
    _started = true;
    if (_options.AutoPlay) Play();
}

UITweenNumber* UITweenNumber::SetFormatter(std::string format) {
    _format = std::move(format);
    return this;
}

int UITweenNumber::Current() const {
    auto label = GetComponent<Label>();
    std::string text = label ? label->Text() : "";
    return StringExtension::ToInt(text.substr(0, text.find('/')));
}

void UITweenNumber::SetNow(int number) {
    _now = number;
    std::string text = std::to_string(number);
    std::string formatted = Format(_format, text);  // a format that fails comes back as it is
    // "x{0}" turns 250 into "x250". If the result is the format itself and has a brace in it,
    // formatting failed and the bare number is shown.
    bool isBroken = formatted == _format && _format.find('{') != _format.npos;
    if (auto label = GetComponent<Label>()) label->SetText(_format.empty() || isBroken ? text : formatted);
}

void UITweenNumber::Play() {
    // The old tween must go first, or two would write to the label by turns.
    _tween.Kill();
    SetNow(_options.From.value_or(Current()));
    _tween = Tween::Change(this, float(_now), float(_to), _options.Duration,
                           [this](float number) { SetNow(int(std::lround(number))); });
    // A float holds every whole number only up to 16,777,216, so a count to 16,777,217 would end
    // one short.
    _tween.OnComplete({this, [this] {
                           SetNow(_to);  // large numbers aren't exact on the way
                           _options.OnComplete(Host());
                       }});
}

void UITweenNumber::Stop(bool callback) {
    _tween.Kill();
    if (callback) _options.OnComplete(Host());
}

void UITweenNumber::Kill(bool callback) {
    if (_tween.Running()) Stop(callback);
}

void UITweenNumber::Complete(bool callback) {
    if (!_tween.Running()) return;
    // Set before Stop, so that the callback finds the end value.
    SetNow(_to);
    Stop(callback);
}
