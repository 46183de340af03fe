#include "GameWallet.h"
#include "TestAds.h"
#include "app/buses/EventDispatcher.h"
#include "meta/present/GiftBagOpenController.h"
#include "ui/texts/LocalizationManager.h"

namespace {
struct Gifts : GameWallet {
    Ref<GiftBagOpenController> Bag() {
        return UIManager::Instance().GetUIWindow<GiftBagOpenController>(UINameConst::GiftBagWindow);
    }
    void Open(const std::vector<UIChestItemDetail>& details, Action onClose = nullptr) {
        UIManager::Instance().OpenWindow<GiftBagOpenController>(UINameConst::GiftBagWindow, UIWindowType::PopupTip,
                                                                {details, ChestType::Purple, onClose});
    }
    // "101:x12 102:x5", as the player reads it.
    std::string Cells() {
        std::string cells;
        for (auto& cell : Bag()->Host().Find("RewardGroup")->GetAll<ChestItemController>()) {
            cells += (cells.empty() ? "" : " ") + std::to_string(cell->ItemId);
            for (const char* text : {"Root/State1/ItemBase/CountText", "Root/State4/ItemBaseNone/CountText"}) {
                auto label = cell->Host().Get<Label>(text);
                if (label && label->Host().IsActive()) cells += ":" + label->Text();
            }
        }
        return cells;
    }
    void TapAnywhere() { Tap(*this, Bag()->Host().Find("BoxGroup/Shadow")); }
};
constexpr double Opening = 1.3;  // until a tap closes it
}  // namespace

TEST_CASE("a chest opens, shows what is in it, and closes at a tap") {
    Gifts gifts;
    int closed = 0;
    GiftBagOpenController::Open(ChestType::Blue, {101, 102, 101}, {5, 20, 7}, [&] { ++closed; });
    CHECK(gifts.Bag()->Host().Find("BoxGroup/BoxBlue")->IsOn());
    CHECK_FALSE(gifts.Bag()->Host().Find("BoxGroup/BoxRed")->IsOn());
    gifts.Run(0.5);
    gifts.TapAnywhere();  // too early
    gifts.Run(Opening);
    CHECK(gifts.Cells() == "101:x12 102:x20");
    gifts.TapAnywhere();
    gifts.TapAnywhere();
    gifts.Run(0.9);
    CHECK(closed == 0);
    CHECK(gifts.Bag());
    gifts.Run(0.2);
    CHECK(closed == 1);
    CHECK_FALSE(gifts.Bag());
    CHECK(gifts.Owned(101) == 0);  // it only shows

    GiftBagOpenController::Open(ChestType::Blue, {}, {}, [&] { ++closed; });
    gifts.Frames(2);
    CHECK_FALSE(gifts.Bag());
}

TEST_CASE("what a chest promises is kept when another one comes before it has gone") {
    Gifts gifts;
    std::string kept;
    GiftBagOpenController::Open(ChestType::Red, {101}, {1}, [&] { kept += "1"; });
    gifts.Run(Opening);
    GiftBagOpenController::Open(ChestType::Red, {102}, {2}, [&] {  // in place of the first
        kept += "2";
        GiftBagOpenController::Open(ChestType::Red, {601}, {3}, [&] { kept += "3"; });
    });
    CHECK(kept == "1");
    gifts.Run(Opening);
    CHECK(gifts.Cells() == "102:x2");
    gifts.TapAnywhere();
    gifts.Run(1.5);
    CHECK(kept == "12");
    gifts.Run(Opening);
    REQUIRE(gifts.Bag());  // the second didn't take the third along
    CHECK(gifts.Cells() == "601:x3");
    gifts.TapAnywhere();
    gifts.Run(1.1);
    CHECK(kept == "123");
}

TEST_CASE("a chest that other windows sweep away still tells of its end, once") {
    Gifts gifts;
    std::string kept;
    auto openNext = [&] {
        kept += "1";
        GiftBagOpenController::Open(ChestType::Red, {102}, {2}, [&] { kept += "2"; });
    };
    GiftBagOpenController::Open(ChestType::Red, {101}, {1}, openNext);
    gifts.Run(Opening);
    UIManager::Instance().CloseAllOpenWindows(true);
    gifts.Run(Opening);
    CHECK(kept == "1");
    REQUIRE(gifts.Bag());
    gifts.TapAnywhere();
    gifts.Run(0.5);
    UIManager::Instance().CloseAllOpenWindows(true);  // its rewards are on their way
    gifts.Run(1);
    CHECK(kept == "12");
}

TEST_CASE("a chest with nothing in it doesn't open, and tells of its end") {
    Gifts gifts;
    int closed = 0;
    GiftBagOpenController::Open(ChestType::Red, {}, {}, [&] { ++closed; });
    gifts.Run(0.1);
    CHECK_FALSE(gifts.Bag());
    CHECK(closed == 1);
}

TEST_CASE("fragments come together behind the rest, and become what they make") {
    Gifts gifts;
    gifts.Grant(804, 8);
    gifts.Open({{804, 3}, {102, 20}, {804, 4}});
    gifts.Run(Opening);
    CHECK(gifts.Cells() == "102:x20 804:x7");
    CHECK(gifts.Owned(804) == 3);
    CHECK(gifts.Owned(604) == 1);
    gifts.TapAnywhere();
    gifts.Run(1.5);
    CHECK(gifts.Bag());  // the bar still fills
    gifts.Run(3);
    auto cell = gifts.Bag()->GetRectByItemID(804)->Get<ChestItemController>();
    CHECK_FALSE(cell->AnimationIn());
    CHECK(cell->Host().Get<Label>("Root/State3/Slider/BarText")->Text() == "3/5");
    CHECK(cell->GetItemIdComposited() == 604);
    CHECK(cell->GetItemCountComposited() == 1);
    gifts.TapAnywhere();
    gifts.Run(1.1);
    CHECK_FALSE(gifts.Bag());
}

TEST_CASE("a chest of nothing but portraits says so") {
    const std::pair<std::vector<int>, const char*> cases[] = {{{6001, 6011}, "UI_portrait_new_desc"},
                                                              {{6002}, "UI_bp_rank_3"},
                                                              {{6001, 6002}, nullptr},
                                                              {{6001, 101}, nullptr}};
    for (auto& [items, title] : cases) {
        Gifts gifts;
        GiftBagOpenController::Open(ChestType::Red, items, std::vector(items.size(), 1));
        gifts.Run(Opening);
        auto shown = gifts.Bag()->Host().Find("TitleGroup");
        CHECK(shown->IsOn() == (title != nullptr));
        if (title) CHECK(shown->Get<Label>("TapToOpen")->Text() == Localized(title));
    }
}

TEST_CASE("an advert doubles what a level gave, once, but no portraits and no furniture") {
    Gifts gifts;
    Videos videos;
    gifts.Grant(102, 20);
    gifts.Grant(804, 6);  // five of them are on their way to a cup of tea
    gifts.Open({{102, 20}, {6001, 1, UIChestItemType::Portrait}, {3001, 1}, {804, 6}});
    gifts.Bag()->SetIsLevelProgress(true, 0, 0);
    gifts.Run(Opening + 0.1);
    auto button = gifts.Bag()->Host().Find("AdButton");
    REQUIRE(button->IsOn());
    Tap(gifts, button);
    videos.End(false);
    CHECK(gifts.Owned(102) == 20);
    CHECK(button->IsOn());
    Tap(gifts, button);
    videos.End(true);
    CHECK_FALSE(button->IsOn());
    CHECK(gifts.Owned(102) == 40);
    CHECK(gifts.Owned(604) == 2);
    CHECK(gifts.Owned(804) == 2);
    CHECK(gifts.Cells() == "102:x40 6001 3001:x1 804:x12");
    auto fragments = gifts.Bag()->GetRectByItemID(804)->Get<ChestItemController>();
    CHECK(fragments->GetItemCountComposited() == 2);
}

TEST_CASE("an advert doesn't pay a stamp of the growth fund") {
    Gifts gifts;
    Videos videos;
    gifts.Grant(102, 20);
    gifts.Open({{102, 20}, {102, 500, UIChestItemType::Growth, 2}});
    gifts.Bag()->SetIsLevelProgress(true, 0, 0);
    gifts.Run(Opening + 0.1);
    Tap(gifts, gifts.Bag()->Host().Find("AdButton"));
    videos.End(true);
    CHECK(gifts.Owned(102) == 40);
}

TEST_CASE("rewards tell their counters when they land") {
    Gifts gifts;
    Node& listener = gifts.Root("listener");
    std::string told;
    auto tell = [&](const BaseEvent& event) {
        told += event.Type + ":";
        for (auto& value : event.Datas) told += value.ToText() + ",";
    };
    for (const char* name : {EventEnum::CHANGE_DIAMOND, EventEnum::CHANGE_ITEM}) {
        EventDispatcher::Instance().AddEventListener(name, {&listener, tell});
    }
    gifts.Grant(101, 5);
    gifts.Grant(601, 2);
    gifts.Open({{101, 5}, {601, 2}});
    gifts.Run(Opening);
    told.clear();
    gifts.TapAnywhere();
    gifts.Run(0.5);
    CHECK(told == "");
    gifts.Run(0.3);
    CHECK((told == "CHANGE_DIAMOND:5,0,CHANGE_ITEM:601,2,0," || told == "CHANGE_ITEM:601,2,0,CHANGE_DIAMOND:5,0,"));
}
