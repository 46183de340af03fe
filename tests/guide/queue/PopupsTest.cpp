#include "TestGame.h"
#include "config/core/HotelConfigManager.h"
#include "guide/legacy/GuideSubSystem.h"
#include "guide/popups/RateUsModel.h"
#include "guide/popups/UIPopupManager.h"
#include "level/ClientMgr.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/unlock/UIUnlockPanelController.h"
#include "meta/unlock/UnlockController.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace {

// A player who has come far enough to be asked, and hasn't answered yet.
void BeAskedForRating(TestGame& game) {
    REQUIRE(game.RunUntil([] { return !TaskSystem::Model::Instance().IsInCheckTask(); }));
    Save::Hotel().RateUsData.Finished = false;
    CHECK_FALSE(RateUsModel::Instance().ShouldPopUpRateUs());
    HotelConfigManager::Instance().HotelGlobalConfig->RateUsUnlockLevel = 11001;
}

}  // namespace

TEST_CASE("the longer the game is installed, the more days lie between two questions for a rating") {
    TestGame game;
    BeAskedForRating(game);
    for (auto [daysLater, gap] : {std::pair{0, 1}, {5, 2}, {30, 7}}) {
        CAPTURE(gap);
        game.SkipDays(daysLater);
        RateUsModel::Instance().PopUpRateUs();
        game.Click("RateUs/CloseButton");
        game.Run(0.5);
        game.SkipDays(gap - 1);
        CHECK_FALSE(RateUsModel::Instance().ShouldPopUpRateUs());
        game.SkipDays(1);
        CHECK(RateUsModel::Instance().ShouldPopUpRateUs());
    }
}

TEST_CASE("home asks for a rating until the player has given one") {
    TestGame game;
    BeAskedForRating(game);
    auto& queue = TaskSystem::Model::Instance();
    queue.StartTask();
    game.Click("RateUs/FirstButton");
    game.Click("Stars/Star2");
    CHECK(game.Text("StoreReview/Root/Text") == Localized("UI_review_few"));
    game.Click("Stars/Star5");
    CHECK(game.Text("StoreReview/Root/Text") == Localized("UI_review_many"));
    game.Click("StoreReview/Root/OKButton");
    CHECK(game.RunUntil([&] { return !queue.IsInCheckTask(); }, 2));
    CHECK_FALSE(RateUsModel::Instance().IsFirstPop);

    game.SkipDays(10);
    queue.StartTask();
    game.Run(1);
    CHECK_FALSE(game.Window(RateUsModel::WindowPath));
}

TEST_CASE("an upgrade is advised after a level, also beside stars that can be spent, and then not for some levels") {
    TestRoom room({.Stars = 5}, {.Prepare = [] { StandAt(11010); }});
    auto& queue = TaskSystem::Model::Instance();
    for (bool isAdvised : {true, false}) {
        ClientMgr::Instance().UpgradeModel->NeedRecommend = true;
        queue.StartTask();
        room.Run(1);
        CHECK(UIManager::Instance().IsWindowOpen(UINameConst::UpgradeUI) == isAdvised);
        if (isAdvised) room.Click("HotelUpgrade/Root/BGGroup/CloseButton");
        REQUIRE(room.RunUntil([&] { return !queue.IsInCheckTask(); }));
    }
}

TEST_CASE("requests for popups are answered one at a time, the lowest priority first") {
    using enum UI::PopUps::PopupSubSystem::PopupType;
    TestGame game;
    auto& popups = UI::PopUps::UIPopupManager::Instance();
    int ends = 0;
    popups.RegisterOnPopingEnd([&] { ++ends; });
    popups.Add({RateUs, 1, 5});
    popups.Add({LikeUs, 1, 2});
    popups.Add({BindFacebook, 1, 5});

    for (auto [endsThen, isAsked] : {std::pair{1, false}, {2, true}, {2, true}}) {
        popups.TryPopup();
        popups.TryPopup();
        game.Frames(3);
        CHECK(ends == endsThen);
        CHECK(bool(game.Window(RateUsModel::WindowPath)) == isAsked);
    }
}

TEST_CASE("a guide of the older table waits for its target, comes once, and leads to the next") {
    TestGame game;
    auto& guides = GuideSubSystem::Instance();
    Ref<Node> target = UIMainGroupController::Instance()->IntegrationBtn();
    REQUIRE(guides.Trigger(GuideTrigger::RoomLevelUp));
    game.Run(1);
    CHECK_FALSE(game.Window(UINameConst::UIGuidePortrait));
    guides.RegisterTarget(GuideTargetType::RoomExpBar, target);
    game.Run(1);
    REQUIRE(game.Window(UINameConst::UIGuidePortrait));
    CHECK_FALSE(game.CanClick(*target));

    guides.RegisterTarget(GuideTargetType::MainPlay, UIMainGroupController::Instance()->GoTinyGame());
    game.TapAt({600, 400});
    game.Run(1);
    REQUIRE(game.Window(UINameConst::UIGuidePortrait));  // this one leaves its target free, and no other
    CHECK(game.CanClick(*UIMainGroupController::Instance()->GoTinyGame()));
    CHECK_FALSE(game.CanClick(*target));
    guides.FinishCurrent();
    CHECK(guides.isFinished("play_on"));
    CHECK_FALSE(guides.Trigger(GuideTrigger::RoomLevelUp));
}

TEST_CASE("a hotel's window offers to open it when the keys are enough") {
    TestGame game;
    for (auto [held, button] : {std::pair{3, "UnLockButton"}, {2, "LockButton"}}) {
        int closings = 0;
        UnlockController::Open({held, 3, 53}, [&] { ++closings; });
        CHECK(game.Text("Unlock/Text/NumberText") == Format("{0}/3", held));
        game.Click(Format("ButtonGroup/{0}", button));
        game.Run(1);
        CHECK(closings == 1);
        CHECK(UIMainGroupController::Instance()->IsUIOut() == (held < 3));
    }
}

TEST_CASE("the panel of new pieces sends them to the room, at once when it is tapped") {
    TestGame game;
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    UIUnlockPanelController::Items pieces;
    SUBCASE("two") {
        pieces = {room->GetNode(300101)->GetItem("300101_1"), room->GetNode(300118)->GetItem("300118_1")};
    }
    SUBCASE("none") {}
    int closings = 0;
    UIUnlockPanelController::Show(pieces, [&] { ++closings; });
    CHECK(bool(game.Find("UnlockItem2")) == !pieces.empty());
    CHECK_FALSE(game.Find("UnlockItem3"));
    game.TapAt({600, 400});
    game.TapAt({600, 400});
    game.Run(1.8);
    CHECK(closings == 1);
    CHECK_FALSE(game.Window(UINameConst::UIUnlockPanel));
}
