/*
 * Shows an event's progress on a small widget and, after a gain, counts up to it once. OnCreate
 * reads the progress and decides whether there is something to count; OnEnable then starts the
 * count or goes straight to the final state, which ShowEnd draws. A tap runs the widget's own
 * action or shows its tip.
 */
#include "events/common/views/ProgressWidget.h"

#include "engine/data/Format.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

namespace Activity {

constexpr const char* WidgetButton = "Root/ScheduleButton";

void ProgressWidget::OnCreate() {
    _progress = _widget.Shows(_visit);
    // No more can be gained than there is now: a gain of 7 with 5 in hand becomes 5, and the count
    // starts at 0. Outside a result nothing counts as gained.
    _progress.Gained = _visit.IsResult ? std::clamp(_progress.Gained, 0, std::max(_progress.Now, 0)) : 0;
    // Without a gain it still runs for a goal that is reached but not over, if the widget insists
    // on it.
    _counts = _progress.Gained > 0 || (_widget.InsistsOnGoal && _visit.IsResult && IsAtGoal() && !_progress.IsOver);
    Host().Find("Root/Slider")->SetActive(_progress.Goal > 0 || _progress.IsOver);
    if (SpritePtr icon = _widget.Icon()) Host().Get<Image>("Root/Icon")->SetSprite(icon);
    CommonUtils::AddClickListener(Host().Get<Button>(WidgetButton), {this, &ProgressWidget::OnTap});
}

// A count that was cut short by hiding isn't taken up again.
void ProgressWidget::OnEnable() {
    // Cleared at the first showing, so the count runs at most once.
    if (!std::exchange(_counts, false)) return ShowEnd();
    StartRoutine(CountUp());
}

Routine ProgressWidget::CountUp() {
    int gained = _progress.Gained, before = _progress.Now - gained;
    // With SecondsEach at 0.5, a gain of 4 takes 2 seconds; otherwise the time is the same for any
    // gain.
    float seconds = _widget.SecondsEach > 0 ? _widget.SecondsEach * float(gained) : _widget.Seconds;
    ShowCount(before);
    if (_widget.JumpsAtEnd) {
        // The bar ends at full at most, yet moves by the whole gain: with 12 of 10 after a gain of
        // 3 it runs from 0.7 to 1. The text keeps the old count meanwhile.
        double full = std::min(double(_progress.Now) / _progress.Goal, 1.0),
               start = full - double(gained) / _progress.Goal;
        ShowBar(start);
        co_await Seconds(_widget.Wait);
        co_await CountTo(start, full, gained > 0 ? seconds : 0, {this, &ProgressWidget::ShowBar});
        ShowBar(full);
    } else {
        co_await Seconds(_widget.Wait);
        co_await CountTo(before, _progress.Now, seconds, {this, &ProgressWidget::ShowCount});
    }
    // At a goal that is insisted on, the final look waits for the end of the animation below.
    if (!_widget.InsistsOnGoal || !IsAtGoal()) ShowEnd();
    if (!_widget.GoalSound.empty()) {
        // With a goal sound, the animation belongs to the goal alone; without one it follows every
        // count.
        if (!IsAtGoal()) co_return;
        AudioManager::PlaySound(_widget.GoalSound);
    }
    GetComponent<Animator>()->Play("Schedule_exchange", {this, &ProgressWidget::ShowEnd});
}

void ProgressWidget::ShowText(int count) {
    std::string plain = _progress.Goal > 0 ? Format("{0}/{1}", count, _progress.Goal) : std::to_string(count);
    Host().Get<Label>("Root/Text")->SetText(_widget.Text ? _widget.Text(count) : plain);
}

void ProgressWidget::ShowBar(double part) { Host().Get<Slider>("Root/Slider")->SetValue(float(part)); }

void ProgressWidget::ShowCount(double count) {
    // Cut down to a whole number, so 3.9 still reads 3 and a number appears only when it is
    // reached.
    ShowText(int(count));
    if (_progress.Goal > 0) ShowBar(count / _progress.Goal);
}

void ProgressWidget::ShowEnd() {
    ShowCount(_progress.Now);
    // Comes after ShowCount, which may have set the bar lower.
    if (_progress.IsOver) ShowBar(1);
    Host().Find("Root/vfx_BG")->SetActive(_widget.IsLit ? _widget.IsLit() : IsAtGoal());
}

void ProgressWidget::OnTap() {
    Node& button = *Host().Find(WidgetButton);
    // With neither an action nor a tip, the tap makes no sound either.
    if (!_widget.OnTap && _widget.Tip.empty()) return;
    PlayClickSound();
    if (_widget.OnTap) return _widget.OnTap(button);
    TipBoxController::ShowTipTop(Localized(_widget.Tip), button, 0, 0, _widget.TipSeconds);
}

}  // namespace Activity
