#include "events/passes/home/RoomPassGame.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/views/PassNotices.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "guide/story/DialogueModel.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "services/share/TestSharing.h"
#include "ui/lists/TableView.h"
#include "ui/window/UIRoot.h"

TEST_CASE("the guides of a pass lead from its notice through room and tracks, and spend nothing") {
    for (const char* name : RoomPasses) {
        INFO(std::string(name));
        RoomPassGame game(name);
        HomePass& pass = game.Pass();
        game.Own(0, 100);
        auto& guides = HotelWorldGuideManager::Instance();
        CHECK(pass.Owes().empty());
        guides.OpenGuide = true;
        pass.BeginGuidesOf(game.Descriptor.Path("UINotice"));
        auto last = game.Descriptor.Guide(pass.Traits.IsOlder ? 2 : 3);
        Learner learner(game);
        for (int turn = 0; turn < 30 && !guides.IsFinished(last); ++turn) {
            game.Run(1);
            learner.FollowStep();
        }
        CHECK(guides.IsFinished(last));
        if (pass.Traits.IsOlder) {  // else it leads on to a level
            auto main = Passes::UIHomePassMain::Get(pass);
            CHECK(main->Host().GetAll<VariVovir::TableView>().at(0)->GetCell(1));  // the list is back at its start
        }
        CHECK(learner.Steps == (pass.Traits.IsOlder ? 5 : 6));
        CHECK(game.Diamonds() == 100);
        CHECK(pass.Owes().size() == 1);  // the first gift has been seen there, and comes home if it is left lying
        game.Run(1);
        CHECK((pass.Traits.IsOlder ? game.Shows("UIHelp") : bool(LevelObjWindow::Get())));
    }
}

TEST_CASE("the guide of a notice begins by itself, and leads on") {
    RoomPassGame game("BPValentine2022");
    auto& guides = HotelWorldGuideManager::Instance();
    UIManager::Instance().CloseAllOpenWindows(true);
    guides.OpenGuide = true;
    Passes::UINotice::Open(game.Pass(), [] {});
    REQUIRE(game.RunUntil([&] { return guides.CurrentStep() == game.Descriptor.Guide(1); }, 2));
    Learner(game).FollowStep();
    CHECK_FALSE(game.Shows("UINotice"));
}

TEST_CASE("the story of a room is followed by the main window, and its end leads on to the next room") {
    SUBCASE("an older pass") {
        RoomPassGame game("BPValentine2022");
        DialogueModel::Instance().IsTold = true;
        game.Click("Root/ConfirmButton");
        game.Run(4);
        CHECK(!game.Shows("UIMain"));
        game.Click("SkipButton");
        CHECK(game.RunUntil([&] { return game.Shows("UIMain"); }));
    }
    SUBCASE("an older one, entered for its main window") {
        RoomPassGame game("BPValentine2022");
        game.Click("UINotice/Root/CloseButton");
        DialogueModel::Instance().IsTold = true;
        bool isEntered = false;
        game.Pass().HomeModel.EnterRoom(true, [&] { isEntered = game.Shows("UIMain"); });
        REQUIRE(game.RunUntil([&] { return bool(game.Find("SkipButton")); }));
        CHECK(isEntered);
        game.Run(1);
        game.Look("story_over_main");
        game.Click("SkipButton");
        game.Run(2);
        game.CloseMain();
        CHECK(game.CanClick(*game.Find("Return")));
    }
    SUBCASE("an older one, whose photo is shared") {
        RoomPassGame game("BPValentine2022");
        TestOutlets::Use();
        game.GoIn();
        DialogueModel::Instance().IsTold = true;
        game.Pass().HomeModel.OnRoomCompleteShowOver();
        game.Click("UIPostcardsShare/Root/PlayButtonGroup");
        game.Click("ShareSheet/Root/OKButton");
        game.Run(1);
        game.Look("story_after_sharing");
        game.Click("SkipButton");
        CHECK(game.RunUntil([&] { return TestRoom::Shown().Id() == game.Pass().RoomList().back(); }));
    }
    SUBCASE("a newer one") {
        RoomPassGame game;
        game.GoIn();
        DialogueModel::Instance().IsTold = true;
        game.Pass().HomeModel.OnRoomCompleteShowOver();
        game.Click("UIPostcardsShare/Root/CloseButton");
        game.Run(2);
        CHECK(TestRoom::Shown().Id() == game.Pass().RoomList().front());
        game.Click("SkipButton");
        CHECK(game.RunUntil([&] { return TestRoom::Shown().Id() == game.Pass().RoomList().back(); }));
    }
}

TEST_CASE("leaving the game after a photo doesn't tell the end of the next room too early") {
    RoomPassGame game;
    auto lookAway = [&] {
        World::Instance().TellPause(true);
        World::Instance().TellPause(false);
        game.Run(2);
    };
    game.GoIn();
    game.Pass().HomeModel.OnRoomCompleteShowOver();
    game.Click("UIPostcardsShare/Root/CloseButton");
    game.AwaitRoom(game.Pass().RoomList().back());
    DialogueModel::Instance().IsTold = true;
    lookAway();
    CHECK(!game.Find("SkipButton"));

    TestRoom::Shown().Data().GetStorageRoom().AlreadyComplete = true;
    CommonEvent::DispatchEvent(EventEnum::OnRoomCompleteShow);
    game.Run(1);
    game.Pass().HomeModel.OnRoomCompleteShowOver();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("UIPostcardsShare/Root/CloseButton")); }));
    lookAway();
    CHECK(!game.Find("SkipButton"));
    game.Click("UIPostcardsShare/Root/CloseButton");
    game.Run(2);
    CHECK(game.Find("SkipButton"));
}
