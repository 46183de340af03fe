#include "meta/home/WhatIsDue.h"

#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/progress/HotelMapModel.h"
#include "meta/upgrades/HotelUpgradeModel.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "services/content/DownloadUtils.h"
#include "ui/window/TaskSystem.h"
#include "ui/window/UIManager.h"

static bool IsHomeFree() { return TaskSystem::Model::Instance().Holders() == 0 && !ClientMgr::Instance().IsStartPlay; }

// One whose reward is still to be collected: the current one, or one whose ticket has taken the player on. Else 0.
static int FinishedHotel() {
    auto& progress = HotelMapModel::Instance();
    for (const auto& hotel : progress.GetAllUnlockMap()) {
        int mapId = hotel->MapId;
        if (hotel->GetMapFinishedReward || progress.IsActivityMap(mapId)) continue;
        bool isCurrent = mapId == ClientMgr::Instance().CurMapId();
        if (hotel->IsPlayTicket || (isCurrent && progress.IsCompleteNormalLevel(mapId))) return mapId;
    }
    return 0;
}

static Routine TravelOn() {
    NOT_BUILT("the world's map: the player travels to the next hotel on it");
    ClientMgr& client = ClientMgr::Instance();
    auto next = WorldConfigModel::GetNextHotelMapConfig(client.CurMapId());
    if (!next) co_return;
    co_await DownloadUtils::DownloadRes(nullptr, next->MapId);
    if (!Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(next->MapId)) co_return;
    client.EnterMap(next->MapId);
    UIMainGroupController::Show();
}

Routine ShowWhatIsDue() {
    NOT_BUILT("home's queue: each of these is one of its tasks");
    ClientMgr& client = ClientMgr::Instance();
    auto& wishes = GameStaticMemberManager::Instance();
    CommonEvent::DispatchEvent(EventEnum::TarvikOpShow);  // no story comes before it
    co_await Until(&IsHomeFree);
    if (std::exchange(wishes.IsFailUpgrade, false)) {
        client.UpgradeModel->NeedRecommend = false;
        client.UpgradeModel->CanShowArrive = true;
        UpgradeWindow::Open();
    }
    if (wishes.IsRetryUINow) LevelObjWindow::TryOpen(UIWindowType::Fixed);
    wishes.IsRetryUINow = false;
    co_await Until(&IsHomeFree);

    if (client.ShouldShowLevelReward()) {
        UIManager::Instance().OpenWindow(UINameConst::LevelProgressRewardUI, UIWindowType::Fixed);
        co_await Until(&IsHomeFree);
    }
    if (client.UpgradeModel->CheckAndOpen()) co_await Until(&IsHomeFree);
    if (int mapId = FinishedHotel()) {
        UIManager::Instance().OpenWindow(UINameConst::MapFinishUI, {mapId});
        co_await Until(&IsHomeFree);
        if (mapId == client.CurMapId()) co_await TravelOn();
    }

    HotelUpgradeModel& upgrades = *client.UpgradeModel;
    upgrades.CanShowArrive = true;
    if (!upgrades.NeedRecommend || !upgrades.UpgradeCDOver()) co_return;
    upgrades.NeedRecommend = false;
    UpgradeWindow::Open({upgrades.GetRecommendID()});
}
