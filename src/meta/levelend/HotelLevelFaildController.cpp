/*
 * Shows how the goals of a lost level stood and leads out of it by retry, upgrade or close. Each
 * handler ignores clicks while the window is closing, notes what comes next and ends in
 * LeaveLevel, which dismisses the window, quits the level and sends GAME_END. Upgrade and close
 * also report the exit for analytics; retry does not.
 */
#include "meta/levelend/HotelLevelFaildController.h"

#include "level/ClientMgr.h"
#include "level/facts/GameHelper.h"
#include "level/map/HotelMapBaseController.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/levelui/CupTerms.h"
#include "meta/levelui/GoalRows.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/EmployeeType.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/progress/HotelUnlockModel.h"

static void ReportFailExit() {
    ZovuzAD::SendGameEvent("GAME_EVENT_FAIL_EXIT", std::to_string(ClientMgr::Instance().CurLevelId()));
}

Ref<HotelLevelFaildController> HotelLevelFaildController::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<HotelLevelFaildController>(UINameConst::LevelFail, type, args);
}

Ref<HotelLevelFaildController> HotelLevelFaildController::Get() {
    return HotelMapUtils::GetThemeWindow<HotelLevelFaildController>(UINameConst::LevelFail);
}

void HotelLevelFaildController::PrivateAwake() {
    auto retry = OnClick("Root/ButtonGroup/RetryButton", {this, &HotelLevelFaildController::OnClickRetry});
    // On a cup map the button is bound all the same but stays hidden.
    retry->SetActive(!CupTerms::IsCupMap());
    UpgradeBtn = OnClick("Root/ButtonGroup/ContinueButton", {this, &HotelLevelFaildController::OnClickUpgrade});
    OnClick("Root/BGGroup/CloseButton", {this, &HotelLevelFaildController::OnClickClose});
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_FAILD);
}

void HotelLevelFaildController::OnOpenWindow(const Args&) {
    auto& client = ClientMgr::Instance();
    // Has to be set before ShowAdviser, which reads the button's state.
    UpgradeBtn->SetActive(HotelUnlockModel::Instance().IsUpgradeUnlock() && !client.IsInActivityMap());
    GoalRows(FindObj("Root/ObjectivesGroup/Objectives")).ShowOutcome();
    // Keeps taps from reaching the map behind the window. It is not lifted here, as all three ways
    // out quit the level.
    client.MapBaseController->SetAllowClickAndDoubleClickMap(false);
    ShowAdviser();
    ApplyTheme();
    Appear();
}

// From the second failure on.
void HotelLevelFaildController::ShowAdviser() {
    auto adviser = Host().Find("Root/LevelCharacter");
    // A theme's window may come without this character.
    if (!adviser) return;
    adviser->SetActive(GameHelper::GetLevelFailureCount(ClientMgr::Instance().CurLevelId()) > 1);
    // While it is hidden, no character is built for it.
    if (!adviser->IsOn()) return;
    // The speech goes with the upgrade button, so it is not shown when that button is missing.
    adviser->Find("Speech")->SetActive(UpgradeBtn->IsOn());
    HotelFashionModel::Instance().CreateCurCharacter(EmployeeType::WAITER, adviser->Find("PlayerMask"), "idle");
}

void HotelLevelFaildController::OnClickRetry() {
    if (IsClosing()) return;
    PlayClickSound();
    // Set before LeaveLevel, so that what reacts to the quit or to GAME_END already finds it. The
    // same goes for IsFailUpgrade below.
    GameStaticMemberManager::Instance().IsRetryUINow = true;
    LeaveLevel();
}

void HotelLevelFaildController::OnClickUpgrade() {
    if (IsClosing()) return;
    PlayClickSound();
    ReportFailExit();
    GameStaticMemberManager::Instance().IsFailUpgrade = true;
    LeaveLevel();
}

void HotelLevelFaildController::OnClickClose() {
    if (IsClosing()) return;
    PlayCancelSound();
    ReportFailExit();
    LeaveLevel();
}

void HotelLevelFaildController::LeaveLevel() {
    Dismiss();
    ClientMgr::Instance().QuitLevel();
    CommonEvent::DispatchEvent(EventEnum::GAME_END, false);
}
