#pragma once
#include <map>

#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/UIMain.h"
#include "ui/window/UIRoot.h"

namespace TestHunt {

using namespace Easter2022;
using TestOffers::Owned;

inline constexpr int EggTicket = 165, ReviveTicket = 164, Diamond = 101;

// The game at home with just the egg hunt.
struct HuntGame : TestEvents {
    explicit HuntGame(TestStart start = {})
        : TestEvents({.Types = {"OPS_EVENT_TYPE_EASTER_2022"}, .Game = std::move(start)}) {}

    static Model& Hunt() { return Model::Instance(); }
    static StorageEaster2022& Record() { return Hunt().GetData(); }
    static void Give(int item, int count) { HotelItemModel::Instance().SetItemNumber(item, count); }
    static void StandAt(int level) {  // no longer a novice
        Record().Progress = level;
        Record().ProgressViewed = level;
        Record().Tickets1Times = 10;
    }
    static void FixNextRound(bool fails) {
        const Base& odds = Hunt().Tables().GetConfigBase();
        Record().FaildCount = fails ? -odds.WinCount : odds.FaildCount;
    }

    void Settle() {
        Run(0.4);
        REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 7));
    }
    void Enter() {
        EventLevels::ClickEntrance(*this, "EventEaster2022_UIEntrance");
        REQUIRE(RunUntil([] { return bool(UIMain::Get()); }));
        Run(1);
        Settle();
    }
    void Pick(const std::string& egg = "Egg2") {
        Settle();
        Click(egg);
        Settle();
    }
    void Round(const char* button) {
        Click(button);
        Pick();
    }
    void Answer(bool yes) {
        Click(yes ? "ButtonGroup/YesButton" : "ButtonGroup/NoButton");
        Run(0.4);
    }
    void Collect() {
        Click("GetButton");
        TestOffers::CloseChest(*this);
    }
    void Picture(const std::string& name) { TestGame::Picture("egg_" + name); }
};

}  // namespace TestHunt
