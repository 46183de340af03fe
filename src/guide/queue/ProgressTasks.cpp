// The tasks of home's queue that show what the latest level has brought, and what may help in the next one.
#include "app/core/Registered.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/progress/HotelReputationModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"

namespace {

bool RefreshEntrances() {
    if (auto screen = UIMainGroupController::Instance()) screen->UpdateButtons();
    return true;
}

// --- What opens -----------------------------------------------------------------------------------------------------

bool UnlockDueRoom() { return Gameplay::RoomManager::Instance().UnLockNewRoomCheck(); }

bool UnlockReputation() {
    constexpr int roomOfJournal = 2;
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    return room && room->Id() == roomOfJournal && HotelReputationModel::Instance().OnUnlockReputationCheck();
}

// --- After a level --------------------------------------------------------------------------------------------------

bool WantsUpgrades() { return GameStaticMemberManager::Instance().IsFailUpgrade; }
bool WantsRetry() { return GameStaticMemberManager::Instance().IsRetryUINow; }

void OpenUpgrades() {
    UpgradeWindow::Open();
    GameStaticMemberManager::Instance().IsFailUpgrade = false;
}

void OfferRetry() {
    constexpr bool isRetry = true;
    GameStaticMemberManager::Instance().IsRetryUINow = false;
    LevelObjWindow::TryOpen(UIWindowType::Fixed, isRetry);
}

bool IsLevelRewardDue() { return ClientMgr::Instance().ShouldShowLevelReward(); }

// It stays due until the window has shown it.
void ShowLevelReward() {
    if (auto screen = UIMainGroupController::Instance()) screen->SetAllUIToOut();
    if (UIManager::Instance().OpenWindow(UINameConst::LevelProgressRewardUI, UIWindowType::Fixed)) return;
    ClientMgr::Instance().SetShouldShowLevelReward(false);
    UIMainGroupController::TryAnimShow();
}

// --- Upgrades -------------------------------------------------------------------------------------------------------

bool ShowDeliveries() {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    return upgrades && upgrades->CheckAndOpen();
}

bool IsRecommendationDue() {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    return upgrades && upgrades->NeedRecommend && upgrades->UpgradeCDOver();
}

void Recommend() {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    upgrades.CanShowArrive = true;
    upgrades.NeedRecommend = false;
    UpgradeWindow::Open({upgrades.GetRecommendID()});
}

bool LetDeliveriesShow() {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    if (upgrades) upgrades->CanShowArrive = true;
    return upgrades != nullptr;
}

using ProgressTask = Registered<TaskSystem::TaskEntity>;
const ProgressTask NAMELESS{{"NewMapUnlock", &UnlockDueRoom, &TaskSystem::AlreadyShown}};
const ProgressTask NAMELESS{{"ControlCenterCheck", &RefreshEntrances}};
const ProgressTask NAMELESS{{"ReputationUnlockCheck", &UnlockReputation, &TaskSystem::AlreadyShown}};
const ProgressTask NAMELESS{{"RetryUpgradeCheck", &WantsUpgrades, &OpenUpgrades}};
const ProgressTask NAMELESS{{"RetryPlayCheck", &WantsRetry, &OfferRetry}};
const ProgressTask NAMELESS{{"LevelRewardCheck", &IsLevelRewardDue, &ShowLevelReward}};
const ProgressTask NAMELESS{{"CheckUpgradeReward", &ShowDeliveries, &TaskSystem::AlreadyShown}};
const ProgressTask NAMELESS{{"CheckPopUpgrade", &IsRecommendationDue, &Recommend}};
const ProgressTask NAMELESS{{"SetCanShowUpgradeArrive", &LetDeliveriesShow}};

}  // namespace
