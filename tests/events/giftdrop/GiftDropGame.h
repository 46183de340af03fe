#pragma once
#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/giftdrop/Model.h"
#include "events/giftdrop/UIMain.h"

namespace TestGiftDrop {

using ChristmasCarnival::Model;
using ChristmasCarnival::UIMain;
using TestOffers::Owned;

inline constexpr int Stocking = 160, Diamond = 101, Shoes = 601, Tea = 604;

// The game at home with just the gift-drop carnival. Its notice has been closed.
struct GiftDropGame : TestEvents {
    explicit GiftDropGame(TestStart start = {}) : TestEvents({.Types = {"OPS_EVENT_TYPE_XMAS_2022"}, .Game = start}) {
        Click("UINotice/Root/CloseButton");
        Run(0.5);
    }

    static Model& Carnival() { return Model::Instance(); }
    static StorageActivityChristmasCarnival& Record() { return Carnival().GetData(); }
    static void Give(int item, int count) { HotelItemModel::Instance().SetItemNumber(item, count); }

    void OpenTree() {
        EventLevels::ClickEntrance(*this, "EventXmas2022_UIEntrance");
        REQUIRE(RunUntil([] { return bool(UIMain::Get()); }));
        Run(0.6);
    }
    void Grow() {  // and sees all of it
        Click("LevelUpButton");
        for (int taps = 0; taps < 40 && !CanClick(*Find("StartButton")); ++taps) {
            if (!TryClick("UIPurchaseGuest/Root/CloseButton")) TapAt({200, 40});
            Run(0.4);
        }
        REQUIRE(CanClick(*Find("StartButton")));
    }
    void Picture(const std::string& name) { TestGame::Picture("giftdrop_" + name); }
};

}  // namespace TestGiftDrop
