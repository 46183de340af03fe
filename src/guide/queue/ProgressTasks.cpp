// The tasks of home's queue that show what the latest level has brought, and what may help in the next one.
#include "app/core/Registered.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/RoomManager.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "services/ads/chest/AdsGiftModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

namespace {

bool RefreshEntrances() {
    if (auto screen = UIMainGroupController::Instance()) screen->UpdateButtons();
    return true;
}

// --- What opens -----------------------------------------------------------------------------------------------------

bool UnlockDueRoom() { return Gameplay::RoomManager::Instance().UnLockNewRoomCheck(); }

// It waits for an arrival from a won level, which it then has nearly to itself: the room before has just been finished
// with all honours.
bool UnlockReputation() {
    if (SceneFsm::Instance().GetPreSceneType() != SceneType::HotelGame || ClientMgr::Instance().LastLevelFail ||
        !Gameplay::RoomManager::Instance().TryOpenJournal()) {
        return false;
    }
    TaskSystem::Model::Instance().AskNoMore();
    return true;
}

// --- After a level --------------------------------------------------------------------------------------------------

bool WantsUpgrades() { return GameStaticMemberManager::Instance().IsFailUpgrade; }
bool WantsRetry() { return GameStaticMemberManager::Instance().IsRetryUINow; }

// Who has just asked for them needs no recommendation afterwards.
void OpenUpgrades() {
    if (auto upgrades = ClientMgr::Instance().UpgradeModel) {
        upgrades->NeedRecommend = false;
        upgrades->CanShowArrive = true;
    }
    UpgradeWindow::Open();
    GameStaticMemberManager::Instance().IsFailUpgrade = false;
}

void OfferRetry() {
    constexpr bool isRetry = true;
    GameStaticMemberManager::Instance().IsRetryUINow = false;
    LevelObjWindow::TryOpen(UIWindowType::Fixed, isRetry);
}

bool IsLevelRewardDue() { return ClientMgr::Instance().ShouldShowLevelReward(); }

bool HasNoChest() { return ClientMgr::Instance().LevelRewardModel->GetAllCanGet().empty(); }

// It stays due until the window has shown it.
void ShowLevelReward() {
    if (!HasNoChest()) AdsGiftModel::Instance().isEnterGame = false;  // beside the level's own chest, a film is no gift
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

// The stars first: while a hand points at what they buy, no other window asks for coins.
bool IsRecommendationDue() {
    if (UIDecorationMainController::CanSpendStars()) return false;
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
const ProgressTask NAMELESS{{.EntityName = "LevelRewardCheck",
                             .TaskCondition = &IsLevelRewardDue,
                             .ExecuteCall = &ShowLevelReward,
                             .IsBrief = &HasNoChest}};
const ProgressTask NAMELESS{{"CheckUpgradeReward", &ShowDeliveries, &TaskSystem::AlreadyShown}};
const ProgressTask NAMELESS{{"CheckPopUpgrade", &IsRecommendationDue, &Recommend}};
const ProgressTask NAMELESS{{"SetCanShowUpgradeArrive", &LetDeliveriesShow}};

}  // namespace
