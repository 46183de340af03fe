#include "TestPayments.h"
#include "events/passes/home/RoomPassGame.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "player/fashion/HotelFashionModel.h"

TEST_CASE("rooms are ordinary again however those of a pass are left") {
    RoomPassGame game;
    game.GoIn();
    SUBCASE("by the button") { game.Click("LeftBottomGroup/Return"); }
    SUBCASE("by the end of the pass") {
        game.Click("BattlePassButton");
        game.ToEnd();
    }
    SUBCASE("by a room that can't be shown") { game.Pass().HomeModel.ChangeRoom(4999); }
    SUBCASE("by another scene") { SceneFsm::Instance().ChangeScene(SceneType::Home, {false}); }
    SUBCASE("by a level") {
        game.Click("BattlePassButton");
        game.Click("BtnNextGoToLevel");
        game.Run(2);
        game.Look("goal");
        game.Click("LevelGroup/PlayButtonGroup");
        REQUIRE(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame && EventLevels::Level().IsStart; }));
        CHECK(!FeatureRoomMode::Current());
        EventLevels::GoHome(game);
    }
    SUBCASE("by a post card's room") {
        auto card = PostCardModel::GetConfigByRoomId(game.Pass().CurrentRoom());
        PostCardRoomModel::I().Init(game.Pass().CurrentRoom());
        PostCardRoomModel::I().EntryPostCardRoom(card);
        REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::PostCardMainUI)); }));
        CHECK(!game.Shows("UIMainHome"));
        game.Click("LeftBottomGroup/Return");
    }
    game.AwaitHome();
    game.CheckRoomsAreOrdinary();
    CHECK(!game.Shows("UIMain"));
}

TEST_CASE("a pass is entered by its button, from the map, by its post card and by a purchase") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.Click("UINotice/Root/CloseButton");
    game.Run(1);
    bool showsMain = false;
    auto buy = [&] {
        pass.BP.Purchase(2);
        Pay(game, Payment::Paid);
        CHECK(pass.Tokens() == 60);
        showsMain = true;
    };
    SUBCASE("button") {
        game.Own(11, 0);
        CHECK(!pass.EntranceNode()->Find("Reminder")->IsOn());
        game.Own(12, 0);  // two places
        game.Run(1);
        CHECK(pass.EntranceNode()->Find("Reminder")->IsOn());
        EventLevels::ClickEntrance(game, pass.EntranceNode()->Name);
    }
    SUBCASE("map") {
        SceneFsm::Instance().ChangeScene(SceneType::Chapter, {ClientMgr::Instance().CurWorldId()});
        game.Run(3);
        pass.HomeModel.EnterRoom();
    }
    SUBCASE("post card") {
        PostCardModel::I().EnterCurrentActivityRoom(PostCardModel::GetConfigById(pass.Traits.PostCard));
    }
    SUBCASE("purchase") { buy(); }
    SUBCASE("purchase in the cup, which is left for it") {
        ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
        buy();
    }
    game.AwaitRoom(pass.CurrentRoom());
    CHECK(game.Shows("UIMainHome"));
    CHECK(game.Shows("UIMain") == showsMain);
    CHECK(pass.HomeModel.IsInRoom());
    CHECK(ClientMgr::Instance().IsMapMain());
    CHECK(!UIMainGroupController::Instance());
}

TEST_CASE("who enters a pass by its button still gets the day's notice") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.Click("UINotice/Root/CloseButton");
    game.Run(1);
    pass.GetData().LastAutoOpenTime = 0;
    EventLevels::ClickEntrance(game, pass.EntranceNode()->Name);
    game.AwaitRoom(pass.CurrentRoom());
    game.CloseMain();
    game.Restart();
    CHECK(game.RunUntil([&] { return game.Shows("UINotice"); }));
}

TEST_CASE("the wardrobe leads to the track on which an outfit is won") {
    RoomPassGame game("BPValentine2022");
    game.Click("UINotice/Root/CloseButton");
    game.Run(1);
    REQUIRE(UIManager::Instance().OpenWindow(UINameConst::UIFashion, UIWindowType::Normal));
    game.Run(1);
    constexpr int holidayOutfit = 103;
    auto outfit = HotelFashionModel::Instance().GetConfig(holidayOutfit);
    HotelFashionModel::JumpToOrigin(HotelFashionModel::FashionOrigin(outfit->Origin));
    game.AwaitRoom(game.Pass().CurrentRoom());
    CHECK(game.Shows("UIMain"));
    CHECK(!game.Window(UINameConst::UIFashion));
    CHECK(!UIMainGroupController::Instance());
    CHECK(ClientMgr::Instance().IsStartPlay);
}

TEST_CASE("a place that was furnished by the post card is a level of the pass, once") {
    RoomPassGame game;
    HomePass& pass = game.Pass();
    game.Click("UINotice/Root/CloseButton");
    game.Own(100, 100);
    PostCardRoomModel::I().Init(pass.CurrentRoom());
    PostCardRoomModel::I().EntryPostCardRoom(PostCardModel::GetConfigByRoomId(pass.CurrentRoom()));
    game.AwaitRoom(pass.CurrentRoom());
    game.PayFor(game.NextPlace());
    game.Choose(0);
    REQUIRE(pass.BP.GetCurrentLevel() == 0);

    pass.HomeModel.EnterRoom();
    game.AwaitRoom(pass.CurrentRoom());
    CHECK(pass.BP.GetCurrentLevel() == 1);
    game.PayFor(game.NextPlace());
    game.Choose(0);
    pass.HomeModel.ReturnNormalRoom();
    game.AwaitHome();
    pass.HomeModel.EnterRoom();
    game.AwaitRoom(pass.CurrentRoom());
    CHECK(pass.BP.GetCurrentLevel() == 2);
}
