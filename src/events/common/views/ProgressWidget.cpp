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
    _progress.Gained = _visit.IsResult ? std::clamp(_progress.Gained, 0, std::max(_progress.Now, 0)) : 0;
    Host().Find("Root/Slider")->SetActive(_progress.Goal > 0);
    if (SpritePtr icon = _widget.Icon()) Host().Get<Image>("Root/Icon")->SetSprite(icon);
    CommonUtils::AddClickListener(Host().Get<Button>(WidgetButton), {this, &ProgressWidget::OnTap});
}

// A count that was cut short by hiding isn't taken up again.
void ProgressWidget::OnEnable() {
    if (_progress.Gained == 0) return ShowEnd();
    StartRoutine(CountUp());
}

Routine ProgressWidget::CountUp() {
    int gained = std::exchange(_progress.Gained, 0);
    float seconds = _widget.SecondsEach > 0 ? _widget.SecondsEach * float(gained) : _widget.Seconds;
    ShowCount(_progress.Now - gained);
    co_await Seconds(_widget.Wait);
    Delegate<void(double)> show{this, &ProgressWidget::ShowCount};
    co_await CountTo(_progress.Now - gained, _progress.Now, seconds, show);
    ShowEnd();
    GetComponent<Animator>()->Play("Schedule_exchange");
    if (!_widget.GoalSound.empty() && _progress.Now >= _progress.Goal) AudioManager::PlaySound(_widget.GoalSound);
}

void ProgressWidget::ShowCount(double count) {
    int whole = int(count);
    std::string plain = _progress.Goal > 0 ? Format("{0}/{1}", whole, _progress.Goal) : std::to_string(whole);
    Host().Get<Label>("Root/Text")->SetText(_widget.Text ? _widget.Text(whole) : plain);
    if (_progress.Goal > 0) Host().Get<Slider>("Root/Slider")->SetValue(float(count / _progress.Goal));
}

void ProgressWidget::ShowEnd() {
    ShowCount(_progress.Now);
    bool isAtGoal = _progress.Goal > 0 && _progress.Now >= _progress.Goal;
    Host().Find("Root/vfx_BG")->SetActive(_widget.IsLit ? _widget.IsLit() : isAtGoal);
}

void ProgressWidget::OnTap() {
    constexpr float tipSeconds = 3;
    Node& button = *Host().Find(WidgetButton);
    if (!_widget.OnTap && _widget.Tip.empty()) return;
    PlayClickSound();
    if (_widget.OnTap) return _widget.OnTap(button);
    TipBoxController::ShowTipTop(Localized(_widget.Tip), button, 0, 0, tipSeconds);
}

}  // namespace Activity
