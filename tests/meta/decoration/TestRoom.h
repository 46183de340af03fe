/*
 * Drives the decoration of a room for the tests, from a purse prepared before the start to single
 * taps on places and styles. The actions build on each other: paying opens the styles, trying on
 * waits for them, and furnishing joins both with the confirmation. The static readers look at the
 * live game and need a room to be entered.
 */
#pragma once
#include "meta/TestProgress.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/wallet/UserData.h"

// A player at home who furnishes the room through the pointer.
class TestRoom : public TestGame {
public:
    using UserData = Gameplay::UserData;
    static constexpr int Sofa = 300101, Wall = 300118, Plant = 300106, Table = 300107;
    // By default there are stars in plenty and a clean room, so a test names only what matters to
    // it.
    struct Purse {
        int Stars = 20, Coins = 0, Diamonds = 0;
        bool IsRoomClean = true;
    };

    explicit TestRoom(Purse purse, TestStart start = {}) : TestGame(WithPurse(purse, std::move(start))) { Run(1); }

    static ::Room& Shown() { return *Gameplay::RoomManager::Instance().CurrentInRoom(); }
    static DecoStatus Status() { return UIDecorationMainController::CurrentStatus(); }
    static int Has(int resourceId) { return UserData::GetRes(resourceId); }
    // What the saved data hold for the place, which differs from the item standing there while a
    // style is only being tried on.
    static std::string Saved(int nodeId) { return Shown().Data().GetNodeSelectedItemId(nodeId); }
    static std::string Standing(int nodeId) { return Shown().GetNode(nodeId)->CurrentItem()->GraphicId(); }
    static std::string Bubble(int nodeId) {
        return "FurniturePointButton_" + std::to_string(nodeId) + "/PlaceBg_Rectangle";
    }

    void Await(DecoStatus status) {
        REQUIRE(RunUntil([=] { return Status() == status; }));
    }
    void PutPlanAway() {  // that of a room that has just been cleaned
        Run(7);
        Click("blueprint/BG");
    }
    // The first click shows the price and the second accepts it. A place that is already owned
    // needs only one click.
    void PayFor(int nodeId) {
        Click(Bubble(nodeId));
        Click(Bubble(nodeId));
    }
    // Cells count from 0 and styles from 1: cell 2 of the sofa shows 300101_3.
    void TryOn(int cell) {
        Await(DecoStatus::Decorating);
        Click("FurnitureItem" + std::to_string(cell));
    }
    // Returns right after the confirmation. A test that needs the room at rest has to wait for it.
    void Furnish(int nodeId) {  // in its free style
        PayFor(nodeId);
        TryOn(0);
        Click("ConfirmSelectButton");
    }
    // Goes by the place's position on the screen, since furniture that stands has no bubble to
    // click.
    void TapFurniture(int nodeId) {
        Await(DecoStatus::Waiting);
        Run(1);
        TapAt(Shown().GetRoomNodeScreenPos(nodeId));
    }

private:
    static TestStart WithPurse(Purse purse, TestStart start) {
        // The test's own preparation is copied into the new one before it is replaced, and runs
        // last. So it finds the purse filled and the room entered, and may change both.
        start.Prepare = [purse, more = start.Prepare] {
            UserData::SetRes(UserData::Star, purse.Stars, {});
            UserData::SetRes(UserData::Coin, purse.Coins, {});
            UserData::SetRes(UserData::Diamond, purse.Diamonds, {});
            Shown().Data().GetStorageRoom().AlreadyClean = purse.IsRoomClean;
            if (more) more();
        };
        return start;
    }
};
