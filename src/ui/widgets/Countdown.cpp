/*
 * Keeps a label showing the time left, which it asks of a function in each frame. Show rewrites
 * the text only when the count of seconds changes, and OnFrame calls OnEnd once when nothing is
 * left. A label has one such component, which a later Start takes over.
 */
#include "ui/widgets/Countdown.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "net/APIManager.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::Network::API::APIManager;

void Countdown::Start(Label& label, TimeLeft timeLeft, CountdownOptions options) {
    Countdown& countdown = label.Host().GetOrAdd<Countdown>();
    countdown._label = label;
    countdown._timeLeft = std::move(timeLeft);
    countdown._options = std::move(options);
    // The component may have finished an earlier countdown; without this the new one could miss
    // its OnEnd.
    countdown._hasEnded = false;
    countdown.OnEnable();
}

void Countdown::Until(Label& label, int64_t serverMilliseconds, CountdownOptions options) {
    // Asks the server's time at each call, so the countdown follows it when it is corrected.
    auto timeLeft = [=] { return serverMilliseconds - int64_t(APIManager::Instance().GetServerTime()); };
    Start(label, timeLeft, std::move(options));
}

void Countdown::Stop(Label& label) {
    // The last text stays on the label, and OnEnd isn't called.
    if (auto countdown = label.Host().Get<Countdown>()) countdown->_timeLeft = nullptr;
}

void Countdown::OnEnable() {
    // No count of seconds is negative, so Show is sure to write the text.
    _shownSeconds = -1;  // the language may be another by now
    if (_timeLeft) Show();
}

void Countdown::OnFrame() {
    if (!_timeLeft) return;
    bool isOver = Show() == 0;
    bool wasOver = std::exchange(_hasEnded, isOver);
    if (!isOver || wasOver) return;
    Action onEnd = _options.OnEnd;  // it may start the next countdown
    onEnd();
}

int64_t Countdown::Show() {
    int64_t left = std::max<int64_t>(_timeLeft(), 0);
    // 2500 milliseconds count as 3, 999 as 1, and only 0 as 0.
    int64_t seconds = left == 0 ? 0 : left / 1000 + 1;  // the end is a step of its own: it may have its own text
    if (std::exchange(_shownSeconds, seconds) != seconds) {
        _label->SetText(_options.Text ? _options.Text(left) : CommonUtils::FormatLongToTimeStr(left));
    }
    return left;
}
