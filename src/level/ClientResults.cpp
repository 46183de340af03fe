#include "account.pb.h"
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "error_code.pb.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facts/GameBIManager.h"
#include "level/orders/OrderAttrManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/run/HotelLevelCollection.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelReputationModel.h"
#include "player/progress/HotelUnlockModel.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/Save.h"

using Ferrunkit::DebugUtil;

void ClientMgr::OnLevelStart() {
    OrderAttrManager::Instance().OnLevelStart(CurLevelId());
    LastLevelSuccess = false;
    CommonEvent::DispatchEvent(EventEnum::HotelLevelStart, CurLevelId());
}

void ClientMgr::OnLevelEnd(int levelId, bool success) {
    OrderAttrManager::Instance().OnLevelEnd(success);
    UpgradeModel->CheckUpgradeRecommendUpgradeID();
    CommonEvent::DispatchEvent(EventEnum::HotelLevelEnd, levelId, success);
    LastLevelSuccess = success;
    LastLevelFail = !success;
    LevelListener::Tell(&LevelListener::OnEnd, levelId, success);
}

int ClientMgr::CalMoney() {
    HotelLevelCollection& level = *LevelCollection;
    if (!level.HotelLevelConfig) {
        DebugUtil::LogError("结算金币错误，配置为空 LevelCollection.HotelLevelConfig {0}", CurLevelId());
        return 0;
    }
    int mapId = CurMapId(), total = level.Money;
    auto map = WorldConfigModel::GetConfigMap(mapId);
    const auto& unlocked = HotelUnlockModel::Instance();
    if (unlocked.IsEnableLike(mapId)) total += level.LikeCount * map->LikeMultiplier;
    if (unlocked.IsEnableSmile(mapId)) total += level.SatisfactionCount * map->SmileMultiplier;
    if (unlocked.IsEnableMatchRoom(mapId)) total += level.MathRoomCount * map->RoomMultiplier;
    if (unlocked.IsEnableVipGuest(mapId)) {
        int forVips = level.VipGuestCheckCount * map->VIPMultiplier;
        GameBIManager::Instance().LevelInfo.LevelVipGuestCoin = forVips;
        total += forVips;
    }

    if (level.HasFailCondition(eFaildConditionType::MissGuest)) total += map->GuestMultiplier;
    if (level.HasFailCondition(eFaildConditionType::Drop)) total += map->ItemMultiplier;
    if (level.HasFailCondition(eFaildConditionType::MissOrder)) total += map->OrderMultiplier;
    if (level.HotelLevelConfig->LevelType == LevelType::Challenge && !Debug_AllLevelIsTopspeed()) total *= 2;
    level.metaData.SetData(LevelMetaData::DataType::Coins, total);
    return total;
}

int ClientMgr::PassLevel() {
    int coins = CalMoney(), mapId = CurMapId();
    DebugUtil::Log("原始金币{0} 过关金币{1}", HotelCoinModel::Instance().CoinNumber(), coins);
    const auto& config = LevelCollection->HotelLevelConfig;
    int passed = config ? config->LevelId : CurLevelId();
    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    report.Coin = coins;
    report.VipGuestProportion = Format("{0}", HotelReputationModel::Instance().GetVipGuestPercent(passed));
    report.Prestige = HotelReputationModel::Instance().GetCurLv(mapId);

    auto& progress = HotelMapModel::Instance();
    int limit = HotelMapModel::GetMapLimitLevelId(mapId), next = passed + 1;
    if (progress.IsCleanLevel(mapId) || passed >= limit) {  // a finished map stays at its last level
        next = progress.IsCleanLevel(mapId) ? limit : passed;
        progress.CleanMapLevel(mapId);
        progress.SetOverLevelCount(mapId);
    } else if (CurLevelId() == next) {
        DebugUtil::LogError("PassLevel出错，重复通关{0}", passed);
        return 0;
    }

    if (CurMapMode != eMapMode::ChallengeCup) SetCurLevelId(next);  // that of the main game waits for the player
    SetKeepWin(next);
    if (MaxLevel() < next && !IsInActivityMap()) SetMaxLevel(next);
    progress.StorageLevelId(mapId, next);
    HotelCoinModel::Instance().AddCoin(coins, {ItemChangeReason::PassLevel, std::to_string(next - 1)}, false);
    DebugUtil::Log("当前金币{0}", HotelCoinModel::Instance().CoinNumber());
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS, next);
    ReportInvitation();
    return coins;
}

// Whoever has invited the player is rewarded from a certain level on. If it fails, the next win tries again.
void ClientMgr::ReportInvitation() {
    int level = HotelConfigManager::Instance().HotelGlobalConfig->InviteRewardLevel;
    if (Save::Hotel().IsSentBeInvited || !HotelUtils::IsPassLevel(level)) return;
    Protocol::CInviteFinished request;
    request.set_invite_code(std::string(Save::Common().InviteCode));
    Ferrunkit::Network::API::APIManager::Instance().Send<Protocol::CInviteFinished, Protocol::SInviteFinished>(
        request,
        [](const auto&) {
            DebugUtil::Log("CInviteFinished sent success !");
            Save::Hotel().IsSentBeInvited = true;
        },
        [](auto code, const std::string& text, auto*) {
            DebugUtil::Log("CInviteFinished sent failed ! {0} {1}", Messages::EnumName(code), text);
        });
}

void ClientMgr::ClearLevel() {
    if (LevelCollection) LevelCollection->CleanLevel();
    RoomServiceGenerator::Instance().StopGenerate();
}

void ClientMgr::QuitLevel() {
    OrderAttrManager::Instance().OnLevelQuit();
    LevelListener::Tell(&LevelListener::OnQuit);
    IsInTheGame = IsStartPlay = false;
    ClearLevel();
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);

    SceneFsm& scenes = SceneFsm::Instance();
    SceneType target = SceneType::Home;
    SceneCover cover;
    Args args{SceneType::Home, true};
    if (CurActivityMapType() == eMapMode::Sakura) {
        cover.Type = SceneCover::Sakura;
    } else if (CurMapMode == eMapMode::ChallengeCup) {
        cover.Type = SceneCover::Black;
        args.Add("ChallengeCup");
    } else if (scenes.GetPreSceneType() != SceneType::HotelGame) {
        target = scenes.GetPreSceneType();
    }
    scenes.ChangeSceneWithEffect(target, cover, args);
    CommonEvent::DispatchEvent(EventEnum::HotelLevelQuit);
    LevelListener::Tell(&LevelListener::OnLeft);
    CanShowAd = true;
}
