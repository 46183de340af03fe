/*
 * Checks how a station works: its time and timer, its reasons to refuse, the choice of its output,
 * work without a hand, boosters and upgrades. Those tests use the coffee bar of a TestInn, often
 * refitted with changed rows, and look at the shelf, the waiter's hands or the work timer after
 * time has been run. The last two leave the inn out and test the register of facility kinds and
 * the timed service by themselves.
 */
#include "level/facilities/FacilityKind.h"
#include "level/facilities/HotelComponent.h"
#include "level/facilities/TestInn.h"
#include "level/facilities/TimedService.h"
#include "level/staff/Receptionist.h"
#include "player/wallet/HotelItemModel.h"

TEST_CASE("a station makes its product in its time, under a timer that a pause keeps still") {
    TestInn game;
    HotelBaseComponent& bar = game.At(TestInn::CoffeeBar);
    game.TapOn(TestInn::CoffeeBar);
    // The check mark answers the tap at once, while the waiter is still on the way.
    CHECK(game.Shows(bar.UILayer, "MoveCheck"));
    REQUIRE(game.RunUntil([&] { return bar.IsWorking; }));
    game.Run(bar.RealCostTime / 2);
    Ref<Image> fill = bar.UILayer->Get<Image>("WorkTimer/NormalGroup/FillArea");
    CHECK(fill->IsActive());
    CHECK(fill->FillAmount() == doctest::Approx(0.5).epsilon(0.05));

    game.Level().Pause();
    // Without the pause these 5 s would move the timer on; the fill must be the same half as
    // before.
    game.Run(5);
    CHECK(fill->FillAmount() == doctest::Approx(0.5).epsilon(0.05));
    game.Level().Resume();
    // The second half of the work, and a tenth of a second for the rounding to whole frames.
    game.Run(bar.RealCostTime / 2 + 0.1);
    CHECK(game.TheWaiter().HaveItem(TestInn::Coffee));
    CHECK_FALSE(fill->IsActive());
    // The waiter stood by and took the coffee, so none is left on the shelf.
    CHECK(bar.Count() == 0);
}

TEST_CASE("a station says why it can't be worked") {
    // In this level the juice bar is still locked, unlike in the one that TestInn enters by
    // default.
    TestInn game(11001);
    using enum eCanWorkReason;
    Waiter& waiter = game.TheWaiter();
    CHECK(game.At(TestInn::JuiceBar).CanWork(waiter) == Lock);
    CHECK(game.At(TestInn::CoffeeBar).CanWork(ClientMgr::Instance().Receptionist) == NoWork);

    struct Case {
        List<int> Needs;
        int Source, Worker;
        eCanWorkReason WithWaiter, ByItself;
    };
    // A need of 0 is met by empty hands, and one met need is enough: {0, Towel} is OK without a
    // towel. If a source area is set, the goods have to come from there, so the cleaning things in
    // the waiter's hands do not help when the source is the juice bar. Area 99 does not exist, and
    // a worker 99 is not this waiter.
    const Case cases[] = {
        {{}, 0, 0, OK, OK},
        {{}, 0, 99, NoWork, OK},
        {{0}, 0, 0, OK, OK},
        {{TestInn::Towel}, 0, 0, NotEnoughMaterial, NotEnoughMaterial},
        {{TestInn::Cleaning}, 0, 0, OK, NotEnoughMaterial},
        {{0, TestInn::Towel}, 0, 0, OK, OK},
        {{TestInn::Towel}, 99, 0, NotFoundComponent, NotFoundComponent},
        {{TestInn::Cleaning}, TestInn::JuiceBar, 0, NotEnoughMaterial, NotEnoughMaterial},
        {{TestInn::Towel}, TestInn::Trolley, 0, OK, OK},
    };
    // Puts the cleaning things into the waiter's hands. That is why the row that needs them is OK
    // with the waiter and lacks material without.
    game.Send(TestInn::Trolley);
    for (const Case& one : cases) {
        CAPTURE(&one - cases);
        // The rows outlast a refit, so each case sets all three fields, even those that are empty
        // or 0.
        auto& bar = game.Refit<HotelComponent>(TestInn::CoffeeBar, [&](FacilityRows rows) {
            rows.Tool.ItemNeed = one.Needs;
            rows.Tool.Worker = one.Worker;
            rows.Area.AreaSource = one.Source;
        });
        CHECK(bar.CanWork(waiter) == one.WithWaiter);
        CHECK(bar.CanWork(nullptr) == one.ByItself);
    }

    // Fetched anew, since the loop has replaced the component each time. The rows of the last case
    // still hold, and they allow work without a worker.
    HotelBaseComponent& bar = game.At(TestInn::CoffeeBar);
    REQUIRE(bar.DoWork(nullptr));
    CHECK(bar.CanWork(waiter) == IsWorking);
    bar.StopWork();
    // Far longer than the work would have taken: stopped work is given up and does not go on
    // later.
    game.Run(5);
    CHECK(bar.Count() == 0);
    bar.SetCount(bar.Slots());
    CHECK(bar.CanWork(waiter) == Max);
}

TEST_CASE("what a station gives depends on what it was given, and the player knows the recipe") {
    TestInn game;
    game.Refit<HotelComponent>(TestInn::CoffeeBar, [](FacilityRows rows) {
        // Needs and outputs belong together by their place: empty hands get coffee, and a towel is
        // turned into a sandwich.
        rows.Tool.ItemNeed = {0, TestInn::Towel};
        rows.Tool.Output = {TestInn::Coffee, TestInn::Sandwich};
        rows.Tool.RelateID = {102, 102};
    });
    game.Send(TestInn::CoffeeBar);
    CHECK(game.TheWaiter().HaveItem(TestInn::Coffee));

    game.Admit({.RoomServiceInterval = {1.f}, .RoomService = {int(TestInn::Sandwich)}});
    // Nobody tells the player to fetch a towel. It has to work back from the sandwich that the
    // guest wants to what the bar needs for it.
    REQUIRE(Player(game).PlayUntil([&] { return game.TheWaiter().HaveItem(TestInn::Towel); }, 40));
    REQUIRE(Player(game).PlayUntil([&] { return game.TheWaiter().HaveItem(TestInn::Sandwich); }, 20));
    CHECK_FALSE(game.TheWaiter().HaveItem(TestInn::Towel));
}

TEST_CASE("a station that works by itself fills its shelf for as long as its supplier serves") {
    TestInn game;
    // The supplier is put in first, so that the bar finds it, and not the old shelf, when it is
    // initialised.
    auto& vat = game.Refit<TestSupplier<eHotelComponentType::WaterVat>>(TestInn::TowelShelf);
    auto& bar = game.Refit<HotelComponent>(TestInn::CoffeeBar, [](FacilityRows rows) {
        rows.Tool.AutoWork = true;
        rows.Area.WorkDependOnArea = TestInn::TowelShelf;
        rows.Upgrade.Slots = 3;
    });
    auto shown = [&] { return bar.FindObject("Items")->GetAll<Image>(false).size(); };
    CHECK(bar.CanWork(nullptr) == eCanWorkReason::DependComponentNotService);

    vat.IsOn = true;
    // This call makes the bar try its work again; switching the supplier on does not.
    vat.WorkRelierComponentsTryDowork();
    // Time enough for ten pieces, but the three slots end the work after three.
    game.Run(10 * bar.RealCostTime);
    CHECK(shown() == 3);
    CHECK(vat.Started == 3);
    CHECK(vat.Done == 3);

    game.Send(TestInn::CoffeeBar);
    CHECK(shown() == 2);
    CHECK(bar.IsWorking);
    // One piece is still in work when the supplier stops. It is finished, but no other is begun: 2
    // - 1 taken + 1 finished = 2.
    vat.IsOn = false;
    game.Send(TestInn::CoffeeBar);
    game.Run(10 * bar.RealCostTime);
    CHECK(shown() == 2);
}

TEST_CASE("boosters shorten the work that runs, or end it with a full shelf") {
    TestInn game;
    auto& bar = game.Refit<HotelComponent>(TestInn::CoffeeBar, [](FacilityRows rows) { rows.Upgrade.Slots = 3; });
    REQUIRE(bar.DoWork(nullptr));
    // Read while the work runs, so the check below shows that a booster reaches work already
    // begun.
    float usual = bar.RealCostTime;
    constexpr int Hourglass = 602;
    HotelItemModel::Instance().AddItem(Hourglass, 1, {});
    // Having the item changes nothing; spending it is what sets the booster going.
    HotelItemModel::Instance().CostItem(Hourglass, 1, {});
    game.Frames(3);
    CHECK(bar.RealCostTime < usual);
    CHECK(game.Shows(bar.UILayer, "WorkTimer/HighClassGroup"));
    CHECK_FALSE(game.Shows(bar.UILayer, "WorkTimer/NormalGroup"));

    game.Map().FinishALL();
    game.Frames(1);
    CHECK(bar.Count() == 3);
    // The juice bar was not at work, so there was nothing to finish and its shelf stays empty.
    CHECK(game.At(TestInn::JuiceBar).Count() == 0);
}

TEST_CASE("a facility takes its upgrade in the middle of its show, or at once when it has none") {
    TestInn game;
    HotelBaseComponent &coffee = game.At(TestInn::CoffeeBar), &juice = game.At(TestInn::JuiceBar);
    for (HotelBaseComponent* bar : {&coffee, &juice}) {
        // This raises the level in the player's upgrades. The facility on the map stays at level 0
        // until its show brings the change.
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(bar->ID())->UpgradeNow();
    }
    coffee.ShowUpgradeAnim();
    game.Run(0.2);
    // The change must come between 0.2 s and 0.2 + 0.4 = 0.6 s after the start of the show.
    CHECK(coffee.Level() == 0);
    game.Run(0.4);
    CHECK(game.Shows(coffee.Host(), "Level1"));
    CHECK_FALSE(game.Shows(coffee.Host(), "Level0"));
    CHECK(coffee.Output().front()->UpgradeCfg->Level == 1);

    // The error has to be announced before the call that logs it.
    game.ExpectError("缺少升级动画");
    juice.MainAnimator = nullptr;
    juice.ShowUpgradeAnim();
    CHECK(juice.Level() == 1);
}

TEST_CASE("outputs that the table gets wrong are left out") {
    TestInn game;
    auto& bar = game.Refit<HotelComponent>(TestInn::CoffeeBar, [](FacilityRows rows) {
        // Three pairs by place: (0, 102), (999, 102) and (Coffee, 999). One output may be left of
        // them.
        rows.Tool.Output = {0, 999, TestInn::Coffee};
        rows.Tool.RelateID = {102, 102, 999};
    });
    REQUIRE(bar.Output().size() == 1);
    CHECK(bar.Output().front()->UpgradeCfg->Level == 1);

    game.ExpectError("3 != 1");
    // Three outputs now stand against one related id, which is reported as "3 != 1". The list must
    // still hold one output and not grow with the second call.
    bar.ToolsConfig()->RelateID = {102};
    bar.UpgradeOutput();
    CHECK(bar.Output().size() == 1);
}

TEST_CASE("each kind of facility makes the class that is of that kind") {
    TestEngine engine;
    // Goes by the register, so a new kind is tested as soon as it is registered. A class that
    // hands the wrong kind to its base fails here.
    for (const FacilityKind& kind : Registered<FacilityKind>::All()) {
        CAPTURE(std::string(ToText(kind.Type)));
        CHECK(HotelBaseComponent::Create(kind.Type, engine.Root("Facility"))->CType == kind.Type);
    }
}

TEST_CASE("a timed service serves its last step in full, and begins anew when it is worked again") {
    TimedService service;
    int changes = 0;
    service.OnChange = [&](TimedService::Phase) { ++changes; };
    service.Serve(2);
    service.Advance(1.5f);
    // 0.5 s of 2 are left, which is 0.25. These numbers are exact in binary, so == will do.
    CHECK(service.PartLeft() == 0.25f);
    service.Serve(2);
    // 3 s are more than the 2 s of the service, yet this step still counts as serving, with
    // nothing left. The end comes with the steps after it.
    service.Advance(3);
    CHECK(service.IsServing());
    CHECK(service.PartLeft() == 0);
    service.Advance(0);
    service.Advance(1);
    CHECK(service.Now() == TimedService::Phase::Ended);
    CHECK(changes == 3);
}
