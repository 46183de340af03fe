/*
 * Draws the button into the next level from the state of ClientMgr, and turns a press into the
 * level's window or, while that level can't be played, into a tip about the lock. Refresh puts
 * lock, number, face and upgrade mark right; it can hide the reward tip but not bring it back,
 * which takes a call of OnShowLevelRewardTip. The pictures of events come by UpdateActivityTip.
 * Each frame the icon of the reward tip gives way to the price bubbles of an open room.
 */
#include "meta/home/parts/PlayButton.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomeRows.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/QuietHint.h"
#include "ui/texts/LocalizationManager.h"

static bool CanPlayNextLevel() { return HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId()); }

void PlayButton::Refresh() {
    // A stopped routine doesn't get to its own last line, so the tip is hidden here by hand.
    _lockTip.Stop();
    Host().Find("LevelTipLock")->SetActive(false);
    Host().Find("LevelLock")->SetActive(!CanPlayNextLevel());
    if (!CanPlayNextLevel()) Host().Find("LevelTip")->SetActive(false);
    Host().Get<Label>("BtnNextGoToLevel/LevelText")->SetText(std::to_string(ClientMgr::Instance().CurLevel()));
    ResetStartButtonDisplay();
    RefreshUpdateItem();
}

void PlayButton::ResetStartButtonDisplay() {
    const ClientMgr& client = ClientMgr::Instance();
    auto level = HotelConfigManager::Instance().GetAnyHotelLevelConfigById(client.CurLevelId());
    // Without a config row this is false for every kind, and only the debug switches can still
    // turn on a face.
    auto is = [&](LevelType type) { return level && level->LevelType == type; };
    Node& button = *Host().Find("BtnNextGoToLevel");
    button.Find("Normal")->SetActive(is(LevelType::Normal) || is(LevelType::Challenge));
    button.Find("TopSpeed")->SetActive(is(LevelType::TopSpeed) || client.Debug_AllLevelIsTopspeed());
    button.Find("Endless")->SetActive(is(LevelType::Endless) || client.Debug_AllLevelIsEndless());
}

void PlayButton::RefreshUpdateItem() { Host().Find("BoxMark")->SetActive(ClientMgr::Instance().AnyUpgradeToDisplay); }

void PlayButton::OnClick() {
    PlayClickSound();
    // A start is already under way, and a second press must not open the window again.
    if (ClientMgr::Instance().IsStartPlay) return;
    if (CanPlayNextLevel()) {
        LevelObjWindow::Open(UIWindowType::PopupTip);
    } else {
        // An earlier run that went on waiting would hide the tip under the new one at this same
        // press.
        _lockTip.Stop();
        _lockTip = StartRoutine(ShowLockTip());
    }
    Ferrunkit::DebugUtil::Log("UIMainGroupController__current room id {0}", int(Save::Home().CurrentRoom));
}

// Until the next press, wherever that is.
Routine PlayButton::ShowLockTip() {
    Ref<Node> tip = Host().Find("LevelTipLock");
    tip->SetActive(true);
    tip->Get<Animator>()->Play("CommonAni_Tips_appear");
    // Lets the frame of the click pass, or a press still reported in it would end the tip at once.
    co_await NextFrame();
    co_await Until([] { return Input::Instance().PrimaryDown(); });
    co_await CommonUtils::PlayAnimation(tip->Get<Animator>(), "CommonAni_Tips_disappear");
    tip->SetActive(false);
}

static bool MayShowLevelRewardTip() {
    const ClientMgr& client = ClientMgr::Instance();
    if (UIDecorationMainController::ShouldShowDecoTip()) return false;
    return client.LevelRewardModel && !client.ShouldShowLevelReward() && CanPlayNextLevel() &&
           HotelUtils::IsArrivedLevel(HotelConfigManager::Instance().HotelGlobalConfig->LevelProgressTips);
}

void PlayButton::OnShowLevelRewardTip() {
    constexpr int chestCount = 3;
    HotelLevelRewardModel::NextReward next;
    // The model is asked only when the tip may show; otherwise next keeps its defaults, and its
    // Cell decides below.
    if (MayShowLevelRewardTip()) next = ClientMgr::Instance().LevelRewardModel->GetNextRewardData(chestCount);
    Node& tip = *Host().Find("LevelTip");
    tip.SetActive(next.Cell >= 0);
    if (!tip.IsOn()) return;
    for (int chest = 0; chest < chestCount; ++chest) {
        // Cells count from 0 and nodes from 1: Cell 2 turns on Node03 and turns off Node01 and
        // Node02.
        tip.Find(Format("Icon/Node0{0}", chest + 1))->SetActive(chest == next.Cell);
    }
    Ferrunkit::DebugUtil::Log("next rewad level cnt:{0}", next.LevelsToGo);
    // One level to go has a text of its own; with 3 to go the general text gets the 3.
    const char* text = next.LevelsToGo == 1 ? "UI_home_reward_next_level" : "UI_PlayNLevelTips";
    tip.Get<Label>("Icon/TipText")->SetText(Localized(text, next.LevelsToGo));
    tip.Find("Icon")->GetOrAdd<QuietHint>();
    tip.Get<Animator>()->Play("LevelTips_Animation");
}

// It would lie on the prices that open above the button.
void PlayButton::OnFrame() {
    auto room = UIDecorationMainController::Opened();
    // Switches the icon inside the tip and not the tip itself, whose own state belongs to
    // OnShowLevelRewardTip.
    Host().Find("LevelTip/Icon")->SetActive(!room || !room->isBubbleBoardShowing);
}

// The event with the lowest Order that has a picture wins; equal ones keep the order of their
// registration. The holder goes dark when none has one.
static void ShowEventIcon(Node& holder, SpritePtr (*PlayButtonIcon::*ask)()) {
    std::vector<PlayButtonIcon> events = Registered<PlayButtonIcon>::All();
    std::ranges::stable_sort(events, {}, &PlayButtonIcon::Order);
    SpritePtr picture;
    for (const PlayButtonIcon& event : events) {
        // An event may leave this question unset, hence the check of the pointer before the call.
        // Once a picture is found, the later events are no longer asked.
        if (!picture && event.*ask) picture = (event.*ask)();
    }
    holder.SetActive(bool(picture));
    if (picture) holder.Get<Image>("Image")->SetSprite(picture);
}

void PlayButton::UpdateActivityTip() {
    ShowEventIcon(*Host().Find("LevelRushIcon"), &PlayButtonIcon::ForThisLevel);
    // The second icon lies on a sibling, so this button must stay beside BtnRoomList under one
    // parent.
    ShowEventIcon(*Host().Parent()->Find("BtnRoomList/LevelRushIcon"), &PlayButtonIcon::ForLatestLevel);
}
