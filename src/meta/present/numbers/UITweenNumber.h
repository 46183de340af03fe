#pragma once
#include <optional>

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"

struct NumberTweenOptions {
    std::optional<int> From;  // none: from the number that is shown, "12" of "12/30"
    float Duration = 0.3f;
    bool AutoPlay = true;
    Delegate<void(Node&)> OnComplete;
};

// Counts a label's number up or down to another one.
//   UITweenNumber::Create(label, 250, {.From = 0, .Duration = 1})->SetFormatter("x{0}");
class UITweenNumber : public Component {
public:
    static Ref<UITweenNumber> Create(const Ref<Label>& label, int to, const NumberTweenOptions& options = {});

    UITweenNumber* SetFormatter(std::string format);
    void Play();
    void Kill(bool callback = false);     // stops where it is
    void Complete(bool callback = true);  // jumps to the end
    int Current() const;                  // what the label shows
    int Now() const { return _now; }
    void SetNow(int number);

private:
    void OnStart() override;
    void OnDestroy() override { Kill(); }
    void Stop(bool callback);

    NumberTweenOptions _options;
    int _to = 0, _now = 0;
    std::string _format;
    Tween _tween;
    bool _started = false;
};
