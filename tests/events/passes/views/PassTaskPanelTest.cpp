#include "events/passes/views/PassWindows.h"

#include "events/EventLevels.h"
#include "player/progress/HotelMapModel.h"

TEST_CASE("a finished task is paid once, wherever its showing is cut short") {
    for (double seconds : {0.5, 2.8, 4.7, 6.8, 8.0}) {
        CAPTURE(seconds);
        PassWindows game;
        int task = game.FirstDaily(), points = game.BT().GetTaskExp(task);
        game.FinishFirstDaily();
        UIMain::Open(game.Pass());
        game.Run(seconds);
        game.Look("cut" + std::to_string(int(seconds)));
        game.CloseWindows();
        CHECK(UIMask::MaskCount() == 0);
        CHECK_FALSE(game.Shows("BPWinLevelUp"));

        game.OpenMain();
        CHECK(game.Points() == points);
        CHECK(game.FirstDaily() != task);
        CHECK(game.Find("BPComMain"));
        CHECK_FALSE(game.BP().IsLevelChanged());
    }
}

TEST_CASE("a finished task brings the pass up at home, also to who has been there today") {
    PassWindows game;
    EventLevels::ClickEntrance(game, game.Pass().EntranceNode()->Name);
    game.Run(2);
    REQUIRE(game.Main());
    game.CloseWindows();
    game.FinishFirstDaily();
    TaskSystem::Model::Instance().StartTask();
    CHECK(game.RunUntil([&] { return bool(game.Main()); }, 10));
}

TEST_CASE("a card takes its new task for diamonds, or for an advert that ends while it is hidden") {
    PassWindows game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(5); }});
    Videos videos;
    game.OpenMain();
    for (bool byAdvert : {false, true}) {
        game.Main()->ChangeTab(UIMain::Tab::BattleTask);
        game.Settle();
        int old = game.FirstDaily();
        auto card = game.Main()->GetTaskCell(TaskType::Daily, 0);
        game.Tap(*card->RefreshButton());
        game.Run(0.6);
        game.Look("refresh");
        game.Click(byAdvert ? "ButtonGroup/ButtonAD" : "ButtonGroup/Button");
        if (byAdvert) {
            game.Main()->ChangeTab(UIMain::Tab::BattlePass);
            videos.End(true);
            game.Settle();
            game.Click("TabGroup/Button2");
        }
        game.Settle();
        CHECK(game.FirstDaily() != old);
        CHECK(card->Host().Get<Label>("Root/Doing/Desc")->Text() == game.BT().GetTaskDesc(game.FirstDaily()));
        CHECK(game.Owned(PassGame::Diamonds) == 0);
    }
    int levelId = ClientMgr::Instance().CurLevelId();
    ClientMgr::Instance().SetCurLevelId(11031);  // locked, as all stars of its hotel are there
    HotelMapModel::Instance().SetGotStartNumber(11, 999);
    game.Click("BtnNextGoToLevel");
    game.Run(1);
    CHECK(game.Main());
    ClientMgr::Instance().SetCurLevelId(levelId);
    game.Click("BtnNextGoToLevel");
    game.Run(1);
    game.Look("play");
    CHECK_FALSE(game.Main());
}

TEST_CASE("an advert opens a waiting card, and the special task slides away until its next turn") {
    PassWindows game({.Language = "de"});
    Videos videos;
    auto hidesSpecial = [&] { return game.Find("BTComMain/Root/Content")->AnchoredPosition().X < -100; };
    game.BP().AddLevel(game.BP().LevelMax() - 1, false);
    game.BP().LevelViewed();
    game.BT().Debug_AddProgress("9999");
    game.OpenMain();
    CloseChest(game);
    game.Click("TabGroup/Button2");
    game.Settle();
    game.Look("waiting");
    CHECK(hidesSpecial());

    Node& card = game.Main()->GetTaskCell(TaskType::Daily, 0)->Host();
    game.Tap(*card.Find("Root/Wait/AdSkip"));
    videos.End(false);
    game.Run(1.5);
    REQUIRE(card.Find("Root/Wait/AdSkip")->IsActive());
    game.Tap(*card.Find("Root/Wait/AdSkip"));
    videos.End(true);
    game.Run(1.5);
    game.Settle();
    CHECK(card.Find("Root/Doing")->IsActive());

    game.Click("TabGroup/Button1");
    game.PassSeconds(game.BT().GetConfigTaskType(TaskType::Special)->Cd);
    game.Click("TabGroup/Button2");
    game.Settle();
    CHECK_FALSE(hidesSpecial());
    game.Look("special_again");
}
