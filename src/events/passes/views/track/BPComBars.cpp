/*
 * Draws how far the player has come: the bar between the tracks, the line behind a given level,
 * and the points meter. Bar and line are placed from the same cell widths, so a change to one
 * formula has to be matched in the other. The meter redraws at once on a level change or a
 * purchase, but counts up frame by frame when points arrive.
 */
#include "events/passes/views/track/BPComBars.h"

#include "app/buses/EventEnum.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "events/passes/views/shop/PassPopups.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/BlockInput.h"
#include "ui/texts/LocalizationManager.h"

namespace BattlePass {

// --- The bar between the tracks -------------------------------------------------------------------------------------

void BPComProgress::OnCreate() {
    // The bar begins in the middle of cell 0. Without a chest it is long enough to reach the
    // middle of the last level: 10 levels of 200 give 2000.
    _length = float(_model->LevelMax()) * _widths.Level;
    if (_model->RouteChest()) _length = LengthAt(_model->LevelMax());
    Host().SetAnchoredPosition({_widths.Head + _widths.Level / 2, Host().AnchoredPosition().Y});
    Host().SetSize({_length, Host().Size().Y});
}

// Reaches to the right edge of the level's cell. With a cell width of 200, level 3 gives 700; from
// the start at Head + 100 that is Head + 800, where BPComLine stands. At the last level it goes on
// to the middle of the chest.
float BPComProgress::LengthAt(int level) const {
    return (float(level) + 0.5f) * _widths.Level + (level >= _model->LevelMax() ? _widths.Chest / 2 : 0);
}

void BPComProgress::SetProgress(int levelStart, int levelEnd, float progress) {
    // An end below the start counts as the start, so the bar doesn't run back. From level 3 to 5
    // at 0.5, with lengths of 700 and 1100, it is 900 long.
    float length = std::lerp(LengthAt(levelStart), LengthAt(std::max(levelStart, levelEnd)), progress);
    GetComponent<Slider>()->SetValue(length / std::max(_length, 1.f));
}

void BPComProgress::SetProgressAnim(int levelViewed, int levelCurrent, float seconds) {
    auto show = [=, this](float progress) { SetProgress(levelViewed, levelCurrent, progress); };
    Tween::Change(this, 0, 1, seconds, show).SetEase(Ease::Linear);
}

// --- The line -------------------------------------------------------------------------------------------------------

void BPComLine::OnCreate() {
    Write("Root/LockImage/Count", std::to_string(_model->GetBuyLevelPrice()));
    bool sells = _model->Event().GetActivityInfo().canBuyLevel;
    Part("Root/LockImage/Count").SetActive(sells);
    if (sells) OnTap("Root/LockImage", {this, &BPComLine::OnClick});
}

void BPComLine::UpdateStatus(int level) {
    // At the last level nothing lies ahead to be locked, so the line goes.
    Host().SetActive(level < _model->LevelMax());
    Host().SetAnchoredPosition({_widths.Head + _widths.Level * float(level + 1), Host().AnchoredPosition().Y});
}

void BPComLine::PlayAnimation(const std::string& state) { GetComponent<Animator>()->Play(state); }

void BPComLine::OnClick() {
    if (!_model->IsActivityOpened()) return ShowOverTip(Part("Root/LockImage"));
    BPWinBuyLevel::Open(*_model);
}

// --- Points ---------------------------------------------------------------------------------------------------------

constexpr const char* ExpGlow = "Root/BG3/Exp/FillArea/Fill/vfx_Progressbar_01";

void BPComExp::OnCreate() {
    constexpr int tipBelow = -30;
    Host().Get<Image>("Root/BG2")->SetSprite(_model->GetExpIcon());
    OnTap("", [this] { TipBoxController::ShowTipTop(Localized("UI_battlepass_tips05_text"), Host(), 0, tipBelow); });
    Hear(EventEnum::BattlePassOnExpChanged, {this, &BPComExp::OnExpChanged});
    Hear(EventEnum::BattlePassOnExpFly, {this, &BPComExp::OnExpFly});
    Hear(EventEnum::BattlePassOnLevelChanged, {this, &BPComExp::UpdateLevel});
    Hear(EventEnum::BattlePassOnPurchaseSuccess, {this, &BPComExp::UpdateLevel});
}

void BPComExp::UpdateLevel() {
    // A fill still running would write its own numbers over these. Once stopped it doesn't reach
    // its last line, so the glow has to be put out here.
    StopRoutines();
    Part(ExpGlow).SetActive(false);
    SetLevel(_model->GetCurrentLevel(), _model->Exp());
}

void BPComExp::SetLevel(int level, int exp) {
    Host().Get<Slider>("Root/BG3/Exp")->SetValue(_model->GetExpProgress(level, exp));
    Write("Root/BG3/Text", _model->GetExpString(level, exp));
    Write("Root/Next/Text", std::to_string(level + 1));
}

void BPComExp::OnExpChanged(const BaseEvent& event) {
    StopRoutines();
    if (IsActive()) StartRoutine(Fill(event.Get<int>(1), event.Get<int>(2), event.Get<int>(3)));
}

void BPComExp::OnExpFly(const BaseEvent& event) {
    FlyPoints(*_model, event.Get<Vec2>(1), Part("Root/BG2").Position().Flat(), event.Get<float>(2), event.Get<float>(3),
              event.Get<int>(4));
}

// In the same time, however many they are.
Routine BPComExp::Fill(int level, int exp, int added) {
    constexpr float fillSeconds = 2;
    Hold block = BlockInput();
    Part(ExpGlow).SetActive(true);
    float elapsed = 0;
    for (int shown = 0; shown < added;) {
        co_await NextFrame();
        elapsed += Clock::Instance().Delta();
        // Goes by time, not by frames: of 100 points, 25 are due after 0.5 seconds. If 40 are due
        // next, only the 15 not yet shown are added to exp. The min keeps a long last frame from
        // giving more than was earned.
        int due = std::min(added, int(float(added) * elapsed / fillSeconds));
        exp += due - std::exchange(shown, due);
        while (exp >= _model->GetExpNeeded(level)) exp -= _model->GetExpNeeded(level++);
        SetLevel(level, exp);
    }
    Part(ExpGlow).SetActive(false);
}

}  // namespace BattlePass
