#include "TestAds.h"
#include "debug/cheats/DebugModel.h"
#include "events/passes/home/RoomPassGame.h"
#include "meta/levelstart/LevelObjWindow.h"

TEST_CASE("marked orders pay their tokens when the level is won") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    EventLevels::Enter(game);
    int marks = OrderAttrManager::Instance().GetOrderBase(pass.Traits.Mark)->CountRemain;
    CHECK((marks >= 2 && marks <= 3));
    game.ServeMarked(2);
    int paid = 0;
    SUBCASE("won") {
        EventLevels::Win(game);
        REQUIRE(game.RunUntil([&] { return bool(pass.WidgetNode()); }));
        auto text = [&] { return pass.WidgetNode()->Get<Label>("Root/Text")->Text(); };
        game.Run(1);
        CHECK(text() == "0/4");  // until the bar has filled
        game.Run(0.6);
        CHECK(text() == "2/4");
        game.Look("result");
        paid = 2;
    }
    SUBCASE("won when the pass is over") {
        game.ToEnd();
        EventLevels::Win(game);
        paid = 2;
    }
    SUBCASE("lost") { EventLevels::Lose(game); }
    SUBCASE("quit") {
        EventLevels::AskToQuit(game);
        game.Run(1);
        game.Look("warning");
        CHECK(game.Text("UIWarning/Root/CountText") == "x2");
        game.Click("BottomGroup/Quit");
        game.Run(3);
    }
    CHECK(pass.Tokens() == paid);
}

TEST_CASE("guests' likes are hearts while Valentine's pass is played") {
    for (const char* name : RoomPasses) {
        INFO(std::string(name));
        RoomPassGame game(name);
        EventLevels::Enter(game);
        CHECK(EventLevels::Level().IsOnValentineActivity == (name == std::string("BPValentine2022")));
        EventLevels::Win(game);
        game.ToEnd();
        EventLevels::GoHome(game);
        EventLevels::Enter(game);
        CHECK_FALSE(EventLevels::Level().IsOnValentineActivity);
    }
}

TEST_CASE("videos bring tokens, so many a day") {
    for (const char* name : {"BPMayParty2022", "BPMarch2022"}) {
        INFO(std::string(name));
        RoomPassGame game(name);
        HomePass& pass = game.Pass();
        game.GoIn();
        HouseFilms::Load(game);
        game.Click("Currency/EasterEgg");
        game.Run(1);
        game.Look("advert");
        game.Click("WatchButton");
        HouseFilms::CloseEarly(game);
        CHECK(pass.Tokens() == 0);
        HouseFilms::Load(game);
        game.Click("WatchButton");
        HouseFilms::Watch(game);
        game.Run(2);
        CHECK(!game.Shows("UIWatchAd"));
        CHECK(game.Text("Currency/EasterEgg/Count") == "2");
        if (!pass.Traits.IsOlder) continue;

        pass.GetData().DaywatchADcount = pass.Adverts.MaxWatchCount();
        game.Click("Currency/EasterEgg");
        game.Run(1);
        CHECK(game.Find("LateButton"));
        CHECK(!game.Find("WatchButton"));
        game.Click("LateButton");
        game.Run(0.5);
        CHECK(game.Find("TipBox/Input/Image/Text"));
        game.PassSeconds(pass.Adverts.SecondsToNextDay() + 5);
        CHECK(game.Find("WatchButton"));  // the window has stayed open
        CHECK(pass.Adverts.WatchADCount() == 0);
    }
}

TEST_CASE("the bonus videos of a track leave those for tokens alone") {
    for (const char* name : RoomPasses) {
        INFO(std::string(name));
        RoomPassGame game(name);
        CHECK(eAdReward(game.Pass().BP.GetAdRewardPlaceId()) != game.Pass().Traits.Advert);
    }
}

TEST_CASE("a newer pass has a time of rewards only for those who have seen its notice") {
    for (const char* name : {"BPEaster2022", "BPValentine2022"}) {
        RoomPassGame game(name);
        game.ToRewardTime();
        CHECK(game.Pass().IsActivityInReward());
        game.Pass().GetData().LastAutoOpenTime = 0;
        CHECK(game.Pass().IsActivityInReward() == game.Descriptor.Home.IsOlder);
    }
}

TEST_CASE("a pass that is over is reset without its rooms") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.Own(7, 0);
    game.ToEnd();
    CHECK(pass.GetData().LastAutoOpenTime != 0);
    CHECK_FALSE(RunCheat("May party pass/Reset"));
    CHECK(pass.GetData().LastAutoOpenTime == 0);
    CHECK(HotelItemModel::Instance().ItemNumber(pass.CurrencyId()) == 0);
}

TEST_CASE("the offer of the last day has a button at home while the pass is played") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    auto hasButton = [&] {
        game.Run(1.5);
        return bool(UIEntrance::AtHome()->GetEntrance(game.Descriptor.BundleEntrance()));
    };
    game.Click("UINotice/Root/CloseButton");
    pass.BP.SetStatus(BattlePass::BpStatus::Golden, true);
    CHECK(!hasButton());
    game.PassSeconds(pass.GetActivityLeftTime() / 1000 - 3600);
    pass.BP.SpecialOfferTrigger();
    CHECK(hasButton());
    game.ToRewardTime();
    CHECK(!hasButton());
}

TEST_CASE("beside a level's goal, a bar is full when a place can be paid, and when none is left") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.Click("UINotice/Root/CloseButton");
    auto check = [&] {
        LevelObjWindow::Open(UIWindowType::PopupTip);
        REQUIRE(game.RunUntil([&] { return bool(pass.WidgetNode()); }));
        CHECK(pass.WidgetNode()->Get<Label>("Root/Text")->Text() == Localized("UI_map_finished"));
        CHECK(pass.WidgetNode()->Get<Slider>("Root/Slider")->Value() == 1);
        game.Look("goal");
        UIManager::Instance().CloseAllOpenWindows(true);
        game.Run(1);
    };
    HotelItemModel::Instance().SetItemNumber(pass.CurrencyId(), 100);
    check();
    HotelItemModel::Instance().SetItemNumber(pass.CurrencyId(), 0);
    ClientMgr::Instance().SetDecorCurrentBuyNodeMinNeed(pass.CurrentRoom(), 0);
    check();
}
