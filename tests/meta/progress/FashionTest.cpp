#include "app/buses/GameEventDispatcher.h"
#include "meta/TestProgress.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

HotelFashionModel& Wardrobe() { return HotelFashionModel::Instance(); }

}  // namespace

TEST_CASE("an outfit is tried once, and taken off when its trial ends, even while the game is closed") {
    TestGame game;
    CHECK_FALSE(Wardrobe().IsUnlock());
    CHECK_FALSE(Wardrobe().TryFashion(999));
    REQUIRE(Wardrobe().TryFashion(102));
    CHECK(Wardrobe().IsUnlock());
    CHECK(Wardrobe().GetIcon(102) == "outfit_102_have");
    CHECK(Wardrobe().GetOssaName(EmployeeType::RECEPTIONIST) == "ReceptionistCaptain");
    CHECK(Wardrobe().GetOssaName(EmployeeType::WAITER) == "Waiter");

    game.Restart(3600);
    CHECK(Wardrobe().GetOssaName(EmployeeType::RECEPTIONIST) == "Receptionist");
    CHECK(Wardrobe().HasAnyFashionTryTimeEnd);
    CHECK_FALSE(Wardrobe().IsOwned(102));
    CHECK_FALSE(Wardrobe().TryFashion(102));
    CHECK(Tamberlo::RedPointCenter::Instance().Get("mapfashion") == 0);
}

TEST_CASE("a grant never shortens the time that an outfit is held") {
    TestGame game;
    constexpr int hour = 3600;
    int gains = 0, lapses = 0;
    GameEventDispatcher::Instance().AddListener(FashionEventConst::Gain, [&](const BaseEvent&) { ++gains; });
    GameEventDispatcher::Instance().AddListener(FashionEventConst::Lapse, [&](const BaseEvent&) { ++lapses; });
    for (auto [granted, left] : {std::pair(1, 1), {2, 2}, {168, 168}, {2, 168}}) {
        Wardrobe().AddFashion(101, granted * hour, {});
        CHECK(Wardrobe().TimeLeft(101) == left * hour);
    }
    CHECK(Tamberlo::RedPointCenter::Instance().Get("mapfashion") == 1);
    CHECK_FALSE(Wardrobe().CanTry(101));
    game.SkipDays(7);
    game.Run(1.1);
    CHECK(lapses == 1);
    CHECK(Wardrobe().CanTry(101));

    Wardrobe().AddFashion(101, 0, {});
    Wardrobe().AddFashion(101, hour, {});
    game.SkipDays(1);
    CHECK(Wardrobe().IsOwned(101));
    CHECK(gains == 5);
}

TEST_CASE("a window shows the staff as they are dressed, one figure however often it asks") {
    TestGame game;
    Node& holder = UIRoot::Instance().mRoot->AddChild("Holder");
    Node &picture = holder.AddChild("Player"), &stand = holder.AddChild("CharacterRoot");
    for (int outfit : {0, 103}) {
        Wardrobe().TakeOn(EmployeeType::WAITER, outfit);
        Wardrobe().CreateCurCharacter(EmployeeType::WAITER, holder, "idle");
        game.Frames(1);
    }
    CHECK_FALSE(picture.IsOn());
    REQUIRE(stand.ChildCount() == 1);
    CHECK(stand.Child(0).Name == "WaiterHoliday");
}

TEST_CASE("the end of a trial is told once what comes up at home has been seen off") {
    TestGame game({.Prepare = [] {
        StandAt(11023);
        Wardrobe().TryFashion(102);
    }});
    auto isTold = [&] { return bool(game.Find("TipBox")); };
    auto& upgrades = *ClientMgr::Instance().UpgradeModel;
    upgrades.StartUpgrade(upgrades.GetAllItems().front()->Id());
    game.Restart(86'400);
    REQUIRE(game.RunUntil([&] { return bool(game.Find("OKButton")); }));
    CHECK_FALSE(game.RunUntil(isTold, 3));
    game.Click("OKButton");
    CHECK(game.RunUntil(isTold, 3));
}
