#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Delegate.h"
#include "engine/scene/Component.h"

class Label;

// How a countdown reads, and what follows it.
struct CountdownOptions {
    Delegate<std::string(int64_t milliseconds)> Text;  // never asked below 0; none: "02:30:59", "3d 4h"
    Action OnEnd;                                      // once each time it has run out, in a frame of its own
};

// Keeps the time that is left on a label. It reads the clock instead of counting, so it is right after the label was
// hidden or the machine has slept. A label has one: starting another replaces it.
//   Countdown::Start(*_timeText, {&model, [&model] { return model.GetActivityLeftTime(); }});
//   Countdown::Until(*_timeText, offer.EndTime, {.OnEnd = {this, &OfferWindow::Close}});
class Countdown : public Component {
public:
    using TimeLeft = Delegate<int64_t()>;  // milliseconds; when its owner has gone, the label stays as it is

    static void Start(Label& label, TimeLeft timeLeft, CountdownOptions options = {});
    static void Until(Label& label, int64_t serverMilliseconds, CountdownOptions options = {});
    static void Stop(Label& label);  // its text stays

private:
    void OnEnable() override;
    void OnFrame() override;
    int64_t Show();  // answers what is left

    Ref<Label> _label;
    TimeLeft _timeLeft;
    CountdownOptions _options;
    int64_t _shownSeconds = -1;
    bool _hasEnded = false;
};
