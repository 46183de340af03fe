#include "events/passes/home/RoomPassGame.h"
#include "meta/levelstart/LevelObjWindow.h"

TEST_CASE("five days of levels furnish the rooms of a pass, which takes it to its last level") {
    for (const char* name : RoomPasses) {
        INFO(std::string(name));
        RoomPassGame game(name);
        HomePass& pass = game.Pass();
        game.Look("notice");
        game.GoIn();
        CHECK(!UIMainGroupController::Instance());
        constexpr int levelsOfFiveDays = 65;
        game.Own(levelsOfFiveDays * (pass.ConfigBase().OrderCountMin + pass.ConfigBase().OrderCountMax) / 2, 0);
        game.Look("room");

        for (int roomId : pass.RoomList()) {
            game.AwaitRoom(roomId);
            CHECK(pass.IsRoomUnLock(pass.RoomList().back()) == (roomId == pass.RoomList().back()));
            game.FurnishRoom();
        }
        CHECK(pass.BP.GetCurrentLevel() == pass.BP.LevelMax());
        CHECK(pass.PopBPMainCount == (pass.Traits.IsOlder ? 0 : 1));
        CHECK(pass.GetLevelRewardCount() == pass.BP.LevelMax() + 1);
        game.Run(1);
        game.Look("furnished");
        game.Click("BattlePassButton");
        game.Run(8);
        game.Look("main");

        // With nothing left to buy for them, tokens are neither sold nor found.
        CHECK(pass.GetLevelCoinCnt(ClientMgr::Instance().CurLevelId()) == 0);
        CHECK_FALSE(pass.CanShowLevelStartTip());
        pass.BP.SetStatus(BattlePass::BpStatus::Golden, true);
        game.PassSeconds(pass.GetActivityLeftTime() / 1000 - 3600);
        pass.BP.SpecialOfferTrigger();
        CHECK_FALSE(pass.HasSpecialOffer());
        game.CloseMain();
        CHECK_FALSE(game.Find("Currency/EasterEgg/AddButton"));
        LevelObjWindow::Open(UIWindowType::PopupTip);
        REQUIRE(game.RunUntil([&] { return bool(pass.WidgetNode()); }, 3));
        CHECK(pass.WidgetNode()->Get<Slider>("Root/Slider")->Value() == 1);
    }
}

TEST_CASE("diamonds buy the tokens that are missing, and only a place's first style is a level") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.GoIn();
    int place = game.NextPlace(), price = game.PriceOf(place);

    game.Own(1, price - 2);
    game.PayFor(place);
    game.Run(1);
    CHECK(TestRoom::Shown().OwnNodeCount() == 0);
    CHECK(pass.Tokens() == 1);
    game.Click("CloseButton");  // of the shop
    game.Run(1);
    CHECK(!UIMainGroupController::Instance());

    game.Own(1, price - 1);
    game.Click(TestRoom::Bubble(place));
    game.Run(1);
    game.Look("lack");
    game.Click("UIRoomBubble/Button");
    game.Run(2);
    game.Look("styles");
    game.Choose(0);
    CHECK(game.Diamonds() == 0);
    CHECK(pass.Tokens() == 0);
    CHECK(pass.BP.GetCurrentLevel() == 1);
    CHECK(game.Text("Currency/EasterEgg/Count") == "0");
    CHECK(game.Text("RoomGroup/Room/Progress") == Format("1/{0}", TestRoom::Shown().NodeCount()));

    UserData::SetRes(UserData::Coin, 5000, {});
    std::string first = TestRoom::Saved(place);
    game.TapAt(TestRoom::Shown().GetRoomNodeScreenPos(place));
    game.Choose(1);
    CHECK(TestRoom::Saved(place) != first);
    CHECK(pass.BP.GetCurrentLevel() == 1);

    game.Click("BattlePassButton");
    game.Run(4);
    game.Look("first_level");
    pass.GetDebugCfg().front().ClickCallBack({});  // its reset
    game.AwaitHome();
    CHECK(pass.BP.GetCurrentLevel() == 0);
    CHECK(RoomManager::Instance().GetRoom(pass.CurrentRoom())->OwnNodeCount() == 0);
}

TEST_CASE("whole diamonds are changed for tokens") {
    RoomPassGame game;
    auto& base = const_cast<HomePass::Base&>(game.Pass().ConfigBase());
    struct Case {
        float Rate;
        int Owned, Price, Missing, Diamonds;
    };
    for (Case row :
         {Case{5, 3, 10, 7, 2}, {5, 0, 10, 10, 2}, {0.21f, 0, 63, 63, 300}, {5, 12, 10, 0, 0}, {0, 0, 9, 9, 0}}) {
        base.CurrencyDiamondRate = row.Rate;
        game.Own(row.Owned, 0);
        CHECK(game.Pass().HomeModel.LackFor(row.Price).Tokens == row.Missing);
        CHECK(game.Pass().HomeModel.LackFor(row.Price).Diamonds == row.Diamonds);
    }
}
