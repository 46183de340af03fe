/*
 * Plays by repeating one round: go home, ask whether the goal is reached, do one thing.
 * DoNextThing tries the test's errand, the newest room, furniture, upgrades and the next level in
 * that order, and the first that reports success ends the round. What to do is read afresh from
 * the game's models each time; the fields kept here only prevent a second shopping trip before the
 * same level and tell replays from first tries.
 */
#include "whole/Hotelier.h"

#include "config/home_tables/DataVisiter.h"
#include "level/ClientMgr.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/progress/HotelMapModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

using Gameplay::RoomManager;

constexpr double Moment = 3;  // seconds for a window to come up

int LevelToPlay() { return ClientMgr::Instance().CurLevelId(); }

// Counts up from room 1 and stops before the first that is missing or only announced: with 1 to 5
// built and 6 to be continued, it gives 5.
int LastRoomId() {
    int roomId = 1;
    auto& rooms = RoomManager::Instance();
    while (rooms.GetRoom(roomId + 1) && !rooms.GetRoom(roomId + 1)->IsToBeContinuedRoomLevel()) ++roomId;
    return roomId;
}

// Null when nothing can be upgraded, which ends the loop in OrderUpgrades; the first of equals
// wins.
Ref<HotelUpgradeItem> CheapestUpgrade() {
    auto facilities = ClientMgr::Instance().UpgradeModel->GetAllCanUgradItems();
    std::erase_if(facilities, [](auto& facility) { return !facility->CanUpgrade(); });
    auto cheapest = std::ranges::min_element(facilities, {}, [](auto& facility) { return facility->Config()->Coins; });
    return cheapest == facilities.end() ? nullptr : *cheapest;
}

}  // namespace

bool Hotelier::HasFinishedLastRoom() { return RoomManager::Instance().GetRoom(LastRoomId())->IsComplete(); }

void Hotelier::PlayUntil(const std::function<bool()>& holds) {
    constexpr int MostErrands = 60;  // between two levels
    int errands = 0, levelId = 0;
    for (GoHome(); !holds(); GoHome()) {
        // Counts rounds in which the level has stayed the same, lost tries included; a new level
        // sets it back to 0. The exchange has stored the present level by then, so the message
        // names the one where the player is stuck.
        errands = std::exchange(levelId, LevelToPlay()) == LevelToPlay() ? errands + 1 : 0;
        REQUIRE_MESSAGE(errands < MostErrands, "the player doesn't get beyond " << levelId);
        DoNextThing();
    }
}

void Hotelier::PlayUpTo(int levelId) {
    PlayUntil([=] { return LevelToPlay() >= levelId; });
}

void Hotelier::DoNextThing() {
    if (Errand && Errand()) return;
    if (!GoToNewestRoom() && (SavesStars || !Furnish()) && !OrderUpgrades()) PlayNextLevel();
}

// The story leads there, unless it has been broken off. From the map the way home is that to the newest room.
bool Hotelier::GoToNewestRoom() {
    auto& rooms = RoomManager::Instance();
    // Capped at the last real room, or a room that is only announced would send the player off
    // again each round.
    if (rooms.CurrentInRoom()->Id() >= std::min(rooms.CurrentMaxUnlockRoom(), LastRoomId())) return false;
    return Press("BtnRoomList", Moment) && Press("CurrentWorldBtn", 3 * Moment);
}

bool Hotelier::Furnish() {
    Room& room = *RoomManager::Instance().CurrentInRoom();
    const int stars = StarModel::Instance().StarNumber();
    // A room that needs cleaning offers nothing else: without a star this returns false, and the
    // round goes on to upgrades or a level.
    if (room.NeedClean())
        return stars > 0 && Press("CleanButton/PlaceBg", Moment) && Press("CleanButton/PlaceBg", Moment);

    for (const Ref<RoomNode>& place : room.GetAllNodes()) {
        bool isForSale = place->NodeStatus() == RoomNode::Unlock && place->UnlockCost().Count <= stars;
        // Owned but empty, as when the choice of furniture was broken off before it was confirmed.
        // It costs nothing more, so stars aren't asked for.
        bool isBare = place->NodeStatus() >= RoomNode::Own && !room.Data().IsNodeInstalled(place->Id());
        const std::string bubble = Format("FurniturePointButton_{0}/PlaceBg_Rectangle", place->Id());
        if (!(isForSale || isBare) || !Press(bubble)) continue;
        if (isForSale) Press(bubble, Moment);  // the first tap has shown the price
        Press("ConfirmSelectButton", 2 * Moment);
        return true;
    }
    return false;
}

// The first two are left to their guides.
bool Hotelier::OrderUpgrades() {
    constexpr int FirstUnguided = 11006;
    if (LevelToPlay() < FirstUnguided || _shoppedBefore == LevelToPlay() || !CheapestUpgrade()) return false;
    if (!Press("BtnUpgrade", Moment)) return false;
    while (CheapestUpgrade() && Order(*CheapestUpgrade())) continue;
    // Set only once the list has been opened, so a failed press on the button is tried again in
    // the next round.
    _shoppedBefore = LevelToPlay();
    return true;
}

// True only if the upgrade has begun or the level has risen. Without that check, a press that
// changes nothing would keep the loop in OrderUpgrades going for ever.
bool Hotelier::Order(const HotelUpgradeItem& facility) {
    const int level = facility.Level();
    _game.Run(1);
    if (!PressInList(Format("Viewport/Content/{0}", facility.Id()))) return false;
    return Press("ContentGroup/UpgradeButton", Moment) && (facility.IsUpgrading() || facility.Level() > level);
}

void Hotelier::PlayNextLevel() {
    constexpr int64_t Break = 3600;
    if (HotelEnergyModel::Instance().IsEnergyEmpty()) {
        Note("leaves for an hour: no energy is left");
        WaitedForEnergy.push_back(LevelToPlay());
        return _game.Restart(Break);
    }
    const int levelId = LevelToPlay();
    if (!Press("BtnNextGoToLevel", Moment)) return;
    if (BeforeLevel) BeforeLevel();
    if (!Press("PlayButtonGroup", Moment)) return;  // a guide has come first, or the level has no such window
    // Compares with the last level started: three tries in a row at 11003 add it twice.
    if (std::exchange(_lastPlayed, levelId) == levelId) Replayed.push_back(levelId);
}
