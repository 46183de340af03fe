/*
 * Brings a fresh game to the save of a player who stands before a given level. The constructor
 * lets the game start and reach home, fetches the hotel's resources, writes finished rooms,
 * upgrades and stars through the game's own models, and restarts, so that a test begins with a
 * start from that save. For the first level it changes nothing and leaves the game at its very
 * first start.
 */
#include "whole/GameAlongTheWay.h"

#include "config/home_tables/DataVisiter.h"
#include "debug/StraightToLevel.h"
#include "events/savedog/Model.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/server/LocalServer.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/Currencies.h"

namespace {

// The server would draw one by chance, and with it the player's test groups.
void GivePlayerId(uint64_t seed) {
    using Ferrunkit::Network::LocalServer;
    // Does nothing once an id is there, so restarts keep both the id and the time of installation.
    // The same seed gives the same eight-digit id.
    Json& account = LocalServer::Instance().Memory("account");
    if (account.Has("playerId")) return;
    account.Set("playerId", Random(seed).Range(10'000'000, 100'000'000));
    account.Set("installedAt", LocalServer::Time());
}

TestStart AsShipped(TestStart start) {
    start.IsAsShipped = true;
    // The test's callback is copied into the lambda before the assignment replaces it. It runs
    // first, so a clock that it moves has moved before the installation time is taken.
    start.BeforeEachStart = [own = start.BeforeEachStart, seed = start.Seed] {
        if (own) own();
        GivePlayerId(seed);
    };
    return start;
}

// Buys every place regardless of stars and picks the first item for each: place 101 would get
// "101_1". The room is unlocked before anything in it is touched.
void FinishRoom(int roomId) {
    auto& rooms = Gameplay::RoomManager::Instance();
    rooms.UnLockRoom(roomId);
    Room& room = *rooms.GetRoom(roomId);
    for (const auto& [placeId, place] : room.Data().GetAllNode()) {
        room.Data().BuyNodeSuccess(placeId);
        room.SetSelectedItem(placeId, Format("{0}_1", placeId));
    }
    StorageRoom& record = room.Data().GetStorageRoom();
    record.AlreadyClean = true;
    record.AlreadyComplete = true;
}

// Level 12016 gives hotel 12 with 15 levels won: 15 stars count as earned there, and the same 15
// are in the purse, none spent.
void EarnLevelsBefore(int levelId) {
    const int mapId = levelId / 1000, won = levelId % 1000 - 1;
    HotelMapModel::Instance().SetGotStartNumber(mapId, won);
    HotelMapModel::Instance().GetStorageByMapID(mapId)->AlreadyShowDialog = true;
    StarModel::Instance().SetStarNumber(won);
    std::vector<int> upgrades;
    const Json measured = MeasuredLevel(levelId);
    for (const Json& number : measured["upgrades"]) upgrades.push_back(number.Int());
    Upgrades::Grant(upgrades);
    for (const auto& facility : ClientMgr::Instance().UpgradeModel->GetAllItems()) facility->SetPlayedAnim(true);
    ClientMgr::Instance().LevelRewardModel->GetReward();  // or the first win here would open all chests at once
}

}  // namespace

GameAlongTheWay::GameAlongTheWay(int levelId, TestStart start) : TestGame(AsShipped(std::move(start))) {
    if (levelId == ClientMgr::FirstLevelId) return;
    // Home can't be reached before the agreement is accepted, and the steps below work on the
    // models of a running game.
    Click("AgreeButton");
    REQUIRE(RunToHome());
    RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, levelId / 1000));
    REQUIRE(WaitUntil([&] { return !fetching.Running(); }));
    FinishHotelsBefore(levelId / 1000);
    REQUIRE(StraightToLevel::Prepare(levelId));
    EarnLevelsBefore(levelId);
    if (SaveDog::Model::IsUnlock()) SaveDog::Model::Data().FinishedLevel.Add(SaveDog::Model::FirstLevel());
    Restart();
}

void GameAlongTheWay::FinishHotelsBefore(int mapId) {
    // Leaves out event rooms and those of this hotel or later ones. The hotel's record is written
    // once for each of its rooms, with the same values.
    for (const auto& [roomId, room] : DataVisiter::Instance().GetRooms()) {
        if (Gameplay::RoomManager::IsEventRoom(roomId) || room->mapId >= mapId) continue;
        FinishRoom(roomId);
        Shared<StorageMap> hotel = HotelMapModel::Instance().GetStorageByMapID(room->mapId);
        hotel->GotStartNumber = WorldConfigModel::GetConfigMap(room->mapId)->StarLevel;
        hotel->AlreadyShowDialog = true;
    }
}
