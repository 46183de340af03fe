/*
 * Ends a level. A loss first goes to OfferContinue, which pauses the level and shows the mistake,
 * while IsStart stays true so that play can go on. A win, or a loss after GiveUp, closes the
 * level: room service stops, the staff start their end animations, and Win or Lose settles rewards
 * and fills in the result. The report is sent at the end of End, because it needs that result; the
 * result screen follows after a delay.
 */
#include <algorithm>

#include "app/util/TimeUtils.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/robots/CleanerRobot.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "ui/sound/Audio.h"
#include "ui/sound/AudioManager.h"

namespace {

constexpr float SecondsBeforeResult = 2.3f;

// What analytics call it; null for those that they don't know.
const char* MistakeName(eFaildConditionType mistake) {
    switch (mistake) {
        case eFaildConditionType::MissGuest: return "leave";
        case eFaildConditionType::MissOrder: return "expired";
        case eFaildConditionType::Drop: return "throw";
        default: return nullptr;
    }
}

// A star for each level until the map has given all of its own; its last level makes up for what is missing, and for
// what its rooms still cost.
int GrantStars(int levelId) {
    int mapId = HotelUtils::GetMapIdByLevelId(levelId), number = HotelUtils::GetLevelCntByLevelId(levelId);
    auto map = WorldConfigModel::GetConfigMap(mapId);
    auto& progress = HotelMapModel::Instance();
    // The levels before this one are taken to have given a star each, up to StarLevel: at level 5
    // with a StarLevel of 10, the count starts at 4.
    if (number > 0 && progress.GetGotStartNumber(mapId) == 0) {  // in a save that hasn't counted them
        progress.SetGotStartNumber(mapId, std::min(number - 1, map->StarLevel));
    }

    // With a StarLevel of 10 and 4 already given, 6 are left, but a level before the last gives
    // just 1. On the last level, with 0 left, rooms that need 5 and 2 stars in hand, it gives 3.
    int stars = std::max(0, map->StarLevel - progress.GetGotStartNumber(mapId));
    if (number < map->LevelCount) {
        stars = std::min(stars, 1);
    } else {
        stars = std::max(stars, ClientMgr::Instance().MapLockNodesNeedStar(mapId) - StarModel::Instance().StarNumber());
    }
    if (stars == 0) return 0;
    StarModel::Instance().AddStar(stars, ItemChangeReason::PassLevel);
    progress.AddGotStartNumber(mapId, stars);
    return stars;
}

void EndKeepWinRun(ClientMgr& client) {
    if (!client.InKeepWinActivity || !client.CurKeepWinStorage) return;
    client.InKeepWinActivity = false;
    client.CurKeepWinStorage->IsInActivity = false;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_KEEP_WIN_END);
}

}  // namespace

void HotelLevelCollection::End() {
    if (!IsStart) return;
    Ferrunkit::Audio::AudioManager::Instance().PauseAll();
    bool won = IsSuccess();
    // IsStart is still true here, so a later call can still end the level. If play goes on
    // instead, GoOn resumes the audio.
    if (!won && !GiveUpChance) return OfferContinue();

    ClientMgr& client = ClientMgr::Instance();
    int levelId = client.CurLevelId();
    LevelEndTime = Ferrunkit::Utils::GetTimeStamp();
    // From here on another call of End, from a listener for instance, returns at once, and Fail
    // ignores new mistakes.
    IsStart = false;
    RoomServiceGenerator::Instance().StopGenerate();
    if (client.HotelGameUIController) client.HotelGameUIController->ShowMask();
    client.SetIsLastLevelSuccess(won);
    LevelListener::Tell(&LevelListener::OnFinish, won);

    MapBaseController->SetAllowClickAndDoubleClickMap(false);
    client.StartRoutine(EmployeePlayEndAnimation(won));
    if (won) {
        Win();
    } else {
        Lose();
    }

    // Goes over a copy, so a facility may change the map's own list in OnLevelEnd without breaking
    // the loop.
    for (const auto& facility : std::vector(MapBaseController->HotelComponents)) {
        if (facility) facility->OnLevelEnd(won);
    }
    if (won) metaData.AddData(LevelMetaData::DataType::PassLevel, 1);
    client.OnLevelEnd(levelId, won);
    SendLevelInfoBI();
}

void HotelLevelCollection::OfferContinue() {
    // A loss with no mistake on record is noted as main. A mistake without a name adds no reason,
    // but the offer is still made.
    if (const char* reason = FaildReason.empty() ? "main" : MistakeName(FaildReason.front())) {
        BuyReviveReason.push_back(reason);
    }
    // While an offer is open, further calls neither pause again nor show a second one; GoOn clears
    // the flag.
    if (std::exchange(IsBuyingChance, true)) return;
    Pause();
    LevelScreens::Get().ShowMistake();
}

void HotelLevelCollection::GiveUp() {
    GiveUpChance = true;
    Resume();
    End();
}

void HotelLevelCollection::Win() {
    ClientMgr& client = ClientMgr::Instance();
    // Both are read before PassLevel, so the result describes the level just played, whatever
    // PassLevel does to the current one.
    int levelId = client.CurLevelId(), shownNumber = client.CurLevel();
    SendBIEventOnLevelPass(levelId);
    AudioManager::PlaySound("sfx_Level_Yeah");
    if (client.CurActivityMapType() == eMapMode::Main) client.SetShouldShowLevelReward(true);
    if (HotelMapUtils::IsMapUseEnergy(client.CurMapId())) HotelEnergyModel::Instance().AddEnergy(1, {});

    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    report.LevelResult = "pass";
    report.FailReason = "none";
    int stars = report.Star = GrantStars(levelId), coins = client.PassLevel();
    After(SecondsBeforeResult, [this, result = Args{stars, levelId, shownNumber, coins}] { ShowResult(result); });
}

void HotelLevelCollection::ShowResult(const Args& result) {
    if (auto hud = ClientMgr::Instance().HotelGameUIController) hud->Hide();
    CommonEvent::DispatchEvent(EventEnum::GAME_END, true);
    LevelScreens::Get().ShowResult(result);
}

void HotelLevelCollection::Lose() {
    ClientMgr& client = ClientMgr::Instance();
    int levelId = client.CurLevelId();
    LevelInfo& report = GameBIManager::Instance().LevelInfo;
    report.LevelResult = "fail";
    report.Star = 0;
    // Half of what was earned, rounded down: 75 gives 37.
    int coins = report.Coin = Money / 2;
    if (FaildReason.empty()) report.FailReason = "target";
    // The last mistake that has a name wins, whereas OfferContinue names the first.
    for (eFaildConditionType mistake : FaildReason) {
        if (const char* name = MistakeName(mistake)) report.FailReason = name;
    }

    HotelCoinModel::Instance().AddCoin(coins, {ItemChangeReason::FailLevel, std::to_string(levelId)});
    EndKeepWinRun(client);
    GameHelper::AddLevelFailureCount(levelId, 1);
    AudioManager::PlaySound("sfx_Level_Failed");
    After(SecondsBeforeResult, [] { LevelScreens::Get().ShowLoss(); });
}

// Each reset is followed by a frame's wait before the animation, and the pointer is tested after
// that wait, since the figure may have gone meanwhile. They take turns, so the robot starts last.
Routine HotelLevelCollection::EmployeePlayEndAnimation(bool won) {
    const ClientMgr& client = ClientMgr::Instance();
    std::string waiterShows = won ? "bravo" : "failure";
    if (client.Waiter) waiterShows = client.Waiter->GetAnimaName(waiterShows);  // a reset takes the fly shoes off
    Waiter::ReSetInfo(false);
    co_await EndOfFrame();
    if (client.Waiter) client.Waiter->PlayAnimation(waiterShows, won);

    Receptionist::ReSetInfo(false);
    co_await EndOfFrame();
    if (client.Receptionist) client.Receptionist->PlayAnimation(won ? "bravo1" : "failure", won);

    CleanerRobot::ReSetInfo(false);
    co_await EndOfFrame();
    if (auto robot = client.CleanerRobot) robot->ChangeAnimation(won ? robot->GetHappyAniName() : "idle", false);
}
