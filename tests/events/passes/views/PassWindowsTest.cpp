#include "engine/draw/Screen.h"
#include "events/passes/views/PassWindows.h"
#include "events/passes/views/shop/OfferWidgets.h"

TEST_CASE("a new player is led from the notice of a pass through its main window") {
    TestEvents game({.Types = {"OPS_EVENT_TYPE_BP_CHRISTMAS_2022"}});
    auto& guides = HotelWorldGuideManager::Instance();
    Passes::TaskPass& pass = PassGame::Pass();
    REQUIRE(game.RunUntil([] { return PassWindows::Shows("UINotice"); }));
    game.Run(1);
    CHECK(game.Text("UINotice/Root/Title") == "Christmas Lights");
    Picture(game, "pass_notice");
    guides.OpenGuide = true;
    pass.BeginGuidesOf(pass.Descriptor.Path("UINotice"));
    game.Run(1);
    REQUIRE(guides.IsRunning());
    game.Tap(*game.Find("Root/ConfirmButton"));
    game.Run(1.5);
    REQUIRE(PassWindows::Main());
    CHECK_FALSE(PassWindows::Shows("UINotice"));
    CHECK(game.Find("BTComMain"));

    int steps = 0;
    for (; guides.IsRunning() && steps < 20; ++steps) {
        Picture(game, "pass_guide" + std::to_string(steps));
        game.Tap(*PassWindows::Main()->GetTabRT(UIMain::Tab::BattlePass));
        game.Run(1.5);
    }
    CHECK(steps == 10);
    CHECK(guides.IsFinished(pass.Descriptor.Guide(2)));
    CHECK(game.Find("BPComMain"));
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("after finished tasks, the guide through the main window waits until new levels have been celebrated") {
    PassWindows game;
    auto& guides = HotelWorldGuideManager::Instance();
    game.BT().Debug_AddProgress("9999");
    guides.OpenGuide = true;
    UIMain::Open(game.Pass());
    REQUIRE(game.RunUntil([] { return PassWindows::Shows("BPWinLevelUp"); }, 20));
    REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }, 20));
    CHECK_FALSE(PassWindows::Shows("BPWinLevelUp"));
    CHECK_FALSE(game.BP().IsLevelChanged());
    int steps = 0;
    for (; guides.IsRunning() && steps < 20; ++steps) {
        game.Settle();
        game.Look("late_guide" + std::to_string(steps));
        game.Tap(*game.Main()->GetTabRT(UIMain::Tab::BattlePass));
        game.Run(1);
    }
    CHECK(steps == 10);
    CHECK(guides.IsFinished(game.Pass().Descriptor.Guide(2)));
}

TEST_CASE("a guide that waits for a reward is given it when the track has come to rest") {
    PassWindows game;
    game.OpenMain();
    auto target = [&] { return game.Main()->Track().GuideWaitForShow(BattlePass::GuideShowType::LastFashion); };
    CHECK_FALSE(target());
    REQUIRE(game.RunUntil([&] { return bool(target()); }));
    auto [route, track] = game.BP().GuideGetRouteIndexItemLast(eBoosterType::Fashion);
    CHECK(target().Get() == &game.Reward(route, track));
}

TEST_CASE("a tip tells of the rank's chest again and again, but not over other windows") {
    PassWindows game({.Language = "de"});
    auto showsTip = [&] { return bool(game.Window("TarvikUI/TipBox/TipBoxTop")); };
    game.Pass().Join();
    game.ToRewardTime();
    game.CloseWindows();
    game.OpenMain();
    CHECK(showsTip());
    game.Look("rank_tip");
    const Node& bubble = *game.Find("TipBoxTop/Input/Image");
    Vec2 corner = bubble.ToWorld({bubble.Area().Right(), 0}).Flat();
    CHECK(UIRoot::Instance().mRootCanvas->WorldToScreen(corner).X < Screen::Instance().Size().X + 1);
    REQUIRE(game.RunUntil([&] { return !showsTip(); }));

    game.Click("HelpButton");
    CHECK_FALSE(game.RunUntil(showsTip, 9));
    game.Look("help_de");
    game.TapAt({667, 40});
    CHECK(game.RunUntil(showsTip, 9));
}

TEST_CASE("the game may be quit while a pass holds the screen") {
    PassWindows game({.Size = {1024, 768}, .Language = "de"});
    game.BP().AddLevel(2, false);
    UIMain::Open(game.Pass());
    REQUIRE(game.RunUntil([] { return PassWindows::Shows("BPWinLevelUp"); }));
    game.Restart();
    game.Resume();
    CHECK(game.BP().IsLevelChanged());

    game.OpenMain();
    game.Look("tablet");
    for (RouteStatus status : {RouteStatus::Available, RouteStatus::AvailableAd}) {  // in a flight, in an advert
        Videos videos;
        REQUIRE(game.BP().GetRouteStatus(1, BpStatus::Normal) == status);
        game.Main()->Track().SetLevelPos(0);
        game.Frames(2);
        game.Tap(game.Reward(1, BpStatus::Normal));
        game.Run(0.3);
        REQUIRE(UIMask::MaskCount() == 1);
        game.Restart();
        game.Resume();
        game.OpenMain();
    }
    game.Click("TabGroup/Button2");
    game.Settle();
    game.Look("tablet_tasks");
}

TEST_CASE("rewards are claimed by a tap, and again for an advert that outlasts the window") {
    PassWindows game;
    Videos videos;
    game.BP().AddLevel(2, false);
    game.OpenMain();
    game.Look("track");
    int item = game.BP().GetConfigRoute(3)->ItemFree, before = game.Owned(item);

    game.Tap(game.Reward(3, BpStatus::Golden));
    game.Run(0.5);
    CHECK(game.BP().GetRouteStatus(3, BpStatus::Golden) == RouteStatus::Locked);
    for (int taps = 0; taps < 2; ++taps) {
        game.Tap(game.Reward(3, BpStatus::Normal));
        game.Settle();
    }
    CHECK(game.Owned(item) == before + game.BP().GetConfigRoute(3)->ItemCountFree);
    CHECK(game.Reward(3, BpStatus::Normal).Find("Status/Claimed")->IsActive());

    game.Tap(game.Reward(1, BpStatus::Normal));
    game.Settle();
    game.Look("claimed");
    for (bool watched : {false, true}) {
        game.Tap(game.Reward(1, BpStatus::Normal));
        CHECK(UIMask::MaskCount() == 1);
        if (watched) game.CloseWindows();
        videos.End(watched);
        game.Settle();
        CHECK(game.BP().GetRouteStatus(1, BpStatus::Normal) ==
              (watched ? RouteStatus::Claimed : RouteStatus::AvailableAd));
    }
}

TEST_CASE("when a pass ends in front of the player, nothing in its window offers to unlock it any more") {
    PassWindows game;
    game.BP().AddLevel(1, false);
    game.OpenMain();
    game.Main()->Track().SetLevelPos(0);
    game.Frames(2);
    auto buttons = game.Main()->Host().GetAll<BattlePass::BPComBuyGolden>(false);
    REQUIRE(buttons.size() == 2);  // below the track, and at its head
    game.ToRewardTime();
    game.Run(1.2);
    game.Look("just_over");
    for (auto& button : buttons) CHECK(button->Host().Find("BtGray")->IsActive());
}

TEST_CASE("chests beyond the last level open by themselves, also in the time of rewards, when nothing is sold") {
    PassWindows game;
    game.Pass().Join();
    game.BP().AddLevel(game.BP().LevelMax(), false);
    game.BP().LevelViewed();
    game.BP().AddLevel(2, false);
    game.ToRewardTime();
    game.CloseWindows();
    REQUIRE(game.BP().Chests() > 0);
    game.OpenMain();
    CHECK(game.BP().Chests() == 0);
    CloseChest(game);
    game.Click("Content/BPComBuyGolden");
    game.Run(0.5);
    game.Look("chest");
    CHECK_FALSE(game.Shows("BPWinPurchase"));
    game.Click("TabGroup/Button2");
    game.Settle();
    CHECK(game.Main()->GetTaskCell(TaskType::Daily, 0)->Host().Find("Root/End")->IsActive());

    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Main());
    CHECK(UIMask::MaskCount() == 0);
}
