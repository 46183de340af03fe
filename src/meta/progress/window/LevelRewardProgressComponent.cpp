/*
 * Shows the current chapter as a bar with chests, reading levels and progress from the chapter
 * model. RefreshRewards gives each chest its level and place; FirstToOpen and the opening depend
 * on that, so it has to run first. The bar is set at once by ShowProgress or moved by a tween in
 * ShowProgressAnima, and both draw through SetBar. Taps on chests come back to the track, which
 * passes them to all chests so that one tip at most is open.
 */
#include "meta/progress/window/LevelRewardProgressComponent.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/tips/TipBox.h"
#include "meta/progress/window/UILevelReward.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "ui/texts/LocalizationManager.h"

using RewardTrack = LevelRewardProgressComponent;

static const HotelLevelRewardModel& Chapters() { return *ClientMgr::Instance().LevelRewardModel; }

bool RewardTrack::MarkSuccess() { return ClientMgr::Instance().LastLevelSuccess; }

void RewardTrack::OnCreate() {
    for (size_t i = 0; i < _chests.size(); ++i) {
        // The nodes are named from 1, so index 0 is "Node01" and index 2 is "Node03".
        _chests[i] = Host().Find(Format("Node0{0}", i + 1))->Add<UILevelReward>();
        _chests[i]->ClickOnRewardAction = {this, &RewardTrack::ClickOnReward};
    }
    Host().Get<Button>("DiningIcon")->Clicked.Add({this, &RewardTrack::OnClickDiningIcon});
}

// --- Chests ---------------------------------------------------------------------------------------------------------

// They are filled from the right. The last stands at the end of the bar, the others where their levels lie.
void RewardTrack::RefreshRewards() {
    const Rows<HotelLevelConfig>& levels = Chapters().GetCfgsByChapter();
    Rows<HotelLevelConfig> rewarded = levels.Where([](auto& level) { return !level.Reward.empty(); });
    // Wrong data is logged and the work goes on. With five rewarded levels and three chests, the
    // last three levels get one and the first two are left out.
    if (!levels.empty() && (rewarded.empty() || rewarded.size() > _chests.size())) {
        Ferrunkit::DebugUtil::LogError(
            rewarded.empty() ? "礼包数据异常,章节={0},所有Reward字段为空！" : "礼包数据异常,章节={0},礼包数={1}",
            Chapters().CurChapter(), rewarded.size());
    }
    Vec2 start = Host().Find("Start")->AnchoredPosition(), end = Host().Find("End")->AnchoredPosition();
    // With two rewarded levels the right chest takes the later, the middle one the earlier, and
    // the left chest is hidden.
    for (size_t fromRight = 0; fromRight < _chests.size(); ++fromRight) {
        UILevelReward& chest = *_chests[_chests.size() - 1 - fromRight];
        chest.Cfg = fromRight < rewarded.size() ? rewarded[rewarded.size() - 1 - fromRight] : nullptr;
        chest.Host().SetActive(bool(chest.Cfg));
        // A hidden chest keeps a null Cfg, which code that walks over the chests has to check.
        if (!chest.Cfg) continue;
        chest.Refresh();
        // The last chest keeps the position that the template gives it.
        if (fromRight == 0) continue;
        // Places are counted from the level before the chapter and relative to the last rewarded
        // level. If the chapter starts at 11 and its last reward is at 30, a chest at 20 lies at
        // (20 - 10) / (30 - 10) = 0.5, halfway between Start and End.
        int before = levels.front()->LevelNumber - 1;
        float part = float(chest.Cfg->LevelNumber - before) / float(rewarded.back()->LevelNumber - before);
        chest.Host().SetAnchoredPosition(Lerp(start, end, Clamp01(part)));
    }
}

Ref<UILevelReward> RewardTrack::FirstToOpen() const {
    Rows<HotelLevelConfig> claimable = Chapters().GetAllCanGet();
    if (claimable.empty()) return nullptr;
    auto chest = std::ranges::find_if(
        _chests, [&](auto& one) { return one->Cfg && one->Cfg->LevelNumber == claimable.front()->LevelNumber; });
    // Null also when the first claimable level has no chest on the track, as happens if there are
    // more rewards than chests.
    return chest == _chests.end() ? nullptr : *chest;
}

bool RewardTrack::TryShowGetReward(Action onShowEnd) {
    auto chest = FirstToOpen();
    if (!chest) {
        // The caller may rely on the action in both cases: here it runs at once, otherwise when
        // the chest has opened.
        onShowEnd();
        return false;
    }
    chest->PlayAppear(std::move(onShowEnd));
    return true;
}

void RewardTrack::ClickOnReward(Ref<Node> chest) {
    // Each chest compares the node with its own: the tapped one shows its tip and the others hide
    // theirs.
    for (auto& one : _chests) one->DoClickReward(chest);
}

void RewardTrack::OnClickDiningIcon() {
    PlayClickSound();
    // Null matches no chest, so all chest tips close before the chapter's own tip appears.
    ClickOnReward(nullptr);
    TipBoxController::ShowTip(Localized("UI_common_chapter", Chapters().CurChapter()), Host().Find("DiningIcon"));
}

// --- The bar --------------------------------------------------------------------------------------------------------

void RewardTrack::SetBar(float part) {
    constexpr float glowScale = 83;  // at which it covers the whole bar
    Host().Get<Slider>("Progressbar")->SetValue(part);
    // Only the width follows the progress: at 0.5 the x scale is 41.5, while y and z stay at 83.
    Host().Find("Progressbar/Fill Area/vfx_Progressbar")->SetLocalScale({part * glowScale, glowScale, glowScale});
}

void RewardTrack::ShowProgress(float part) {
    // A tween that is still running would overwrite the value set below.
    _filling.Kill();
    std::string count = Chapters().GetLevelProgress();
    Host().Get<Label>("CountText")->SetText(count);
    // An empty count is the model's sign for the done mark, which then takes the place of the
    // text.
    Host().Find("Done")->SetActive(count.empty());
    SetBar(part);
}

void RewardTrack::ShowPreLevelRewardProgress() { ShowProgress(Chapters().GetPreProgress()); }
void RewardTrack::RefreshLevelRewardProgress() { ShowProgress(Chapters().GetCurProgress()); }

void RewardTrack::RefreshAll() {
    RefreshRewards();
    RefreshLevelRewardProgress();
}

void RewardTrack::ShowProgressAnima(Action onAnimaEnd) {
    constexpr float seconds = 1;
    // This stops an earlier animation and puts the bar at the starting value. The count text also
    // stays at the old state until the caller refreshes it.
    ShowPreLevelRewardProgress();
    _filling = Tween::Change(this, Chapters().GetPreProgress(), Chapters().GetCurProgress(), seconds,
                             [this](float part) { SetBar(part); });
    _filling.OnComplete(std::move(onAnimaEnd));
}

void RewardTrack::PlayAppearAnima(Action animaEnd) {
    // PlayDisappearAnima leaves the node inactive, so it has to be switched on before the
    // animation.
    Show();
    GetComponent<Animator>()->Play("LevelProgress_appear", std::move(animaEnd));
}

void RewardTrack::PlayDisappearAnima(Action animaEnd) {
    auto leave = [this, animaEnd] {
        // The caller's action runs while the node is still active; hiding comes last.
        animaEnd();
        Hide();
    };
    GetComponent<Animator>()->Play("LevelProgress_disappear", {this, leave});
}
