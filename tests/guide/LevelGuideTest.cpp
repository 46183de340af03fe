#include "guide/HotelGameGuideManager.h"
#include "guide/Learner.h"
#include "guide/level/HotelGameGuideStepExecutor.h"
#include "guide/overlay/GuideOverlays.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/magic/MagicPotComponent.h"
#include "level/themes/robots/CleanerRobot.h"
#include "player/wallet/HotelItemModel.h"

namespace {

using Happening = HotelGGEventTypeEnum;
using Deed = HotelGGStepActionTypeEnum;

HotelGameGuideManager& LevelGuides() { return HotelGameGuideManager::Instance(); }

// A running level whose only guide is the test's own.
class GuidedLevel : public TestLevel {
public:
    static constexpr int GuideId = 7;

    explicit GuidedLevel(int levelId = 11002) : TestLevel(levelId) { LevelGuides().OpenGuide = true; }

    void Teach(std::vector<HotelGGStep> steps, HotelGGGroup group = {}) {
        auto& config = HotelGGConfigManager::Instance();
        group.Id = GuideId;
        config.GuideGroups = {Row(group)};
        config.GuideSteps = Rows<HotelGGStep>(std::initializer_list<Row<HotelGGStep>>());
        for (HotelGGStep& step : steps) {
            step.GroupId = GuideId;
            config.GuideSteps.push_back(Row(step));
        }
    }
    void Begin(std::vector<HotelGGStep> steps) {
        Teach(std::move(steps));
        REQUIRE(LevelGuides().InitNewGuide(GuideId));
    }
    void Raise(Happening type, int value = 0) {
        HotelGuideGameEvent::Send(type, value);
        Frames(2);
    }
};

}  // namespace

TEST_CASE("the first level teaches each tap on a guest of its own, while the clock waits") {
    TestLevel game(11001, {.Game = {.IsGuided = true}});
    HotelLevelCollection& level = game.Level();
    CHECK(level.RemainGuestCount == 6);
    Learner learner(game);
    double began = Clock::Instance().SinceStart();
    learner.FollowLevelGuide();

    CHECK(Clock::Instance().SinceStart() - began < 45);  // no step has waited in vain
    CHECK(level.Money > 0);
    CHECK(game.Map().GetCanCleanRoomNum() == 0);
    CHECK(ClientMgr::Instance().Waiter->TakeGoodsCout() == 0);
    CHECK(level.LastTime == doctest::Approx(level.LevelTime).epsilon(0.01));
    CHECK_FALSE(LevelGuides().HasDoneGuide(11001));

    SUBCASE("and is done once the level is won") {
        CHECK(Player(game).Play());
        CHECK(level.BornedNormalGuestCount == 6);
        CHECK(LevelGuides().HasDoneGuide(11001));
    }
    SUBCASE("and comes again when it was left") {
        game.Quit();
        game.Enter(11001);
        game.Frames(2);
        CHECK(LevelGuides().IsRunning());
    }
}

TEST_CASE("each level that brings something new shows it, and points at what is there") {
    TestLevel game(11002, {.Game = {.IsGuided = true}});
    Learner learner(game);
    const auto& config = HotelGGConfigManager::Instance();
    for (const auto& group : config.GuideGroups) {
        int levelId = group->TriggerType == Happening::LevelStart ? std::stoi(group->TriggerValue1) : 0;
        if (levelId <= ClientMgr::FirstLevelId) continue;
        INFO(levelId);
        game.Quit();
        game.Enter(levelId);
        game.Frames(2);
        CHECK(LevelGuides().CurrentGuideId() == group->Id);
        for (const auto& step : config.StepsOf(group->Id)) {
            if (step->HoleRadius > 0) CHECK_MESSAGE(FindStepTarget(*step, game.Level()), "step " << step->StepId);
        }
        learner.FollowLevelGuide();
        CHECK(game.Level().LevelPassTime < 1);
        CHECK((game.Map().AllowClickDesk && !game.Level().IsPauseTime));
    }
}

TEST_CASE("what a level has taught comes again until it is won") {
    TestLevel game(44008, {.Game = {.IsGuided = true}});
    Learner learner(game);
    auto isTaught = [&] {
        game.Frames(5);
        return LevelGuides().IsRunning() && game.Level().IsUseTimelineConfig;
    };
    CHECK(isTaught());
    learner.FollowLevelGuide();
    game.Level().GiveUp();
    game.Quit();
    game.Enter(44008);
    CHECK(isTaught());
    game.Level().DebugComplete();
    game.Quit();
    game.Enter(44008);
    CHECK_FALSE(isTaught());
    game.Quit();
    LevelGuides().ForgetGuidesOfMap(44);
    game.Enter(44008);
    CHECK(isTaught());
}

TEST_CASE("who has filled both hands with what nobody wants is shown how to put things away") {
    TestLevel game(11004);
    game.Frames(3);  // the level's own guide has been passed over
    Waiter& waiter = *ClientMgr::Instance().Waiter;
    auto reachForCoffee = [&] {
        for (int hand = 0; hand < 2; ++hand) waiter.TakeItem(HotelItemData::Of(203));
        LevelGuides().OpenGuide = true;
        for (int area : {3, 2, 4}) game.Tap(*game.Map().GetComponentByAreaID(area)->ResponseArea);
        return game.RunUntil([] { return LevelGuides().IsRunning(); }, 4);
    };
    SUBCASE("") {
        REQUIRE(reachForCoffee());
        game.Run(5);
        CHECK(waiter.WorkContainer->WorkList.size() == 2);  // his other jobs wait while the player reads
        Learner(game).FollowLevelGuide();
        CHECK(waiter.TakeGoodsCout() == 2);  // the next guest may want them
    }
    SUBCASE("but not while a guest waits for it") {
        game.Map().SetRoomDirty(8);
        waiter.TakeItem(HotelItemData::Of(201));
        CHECK_FALSE(reachForCoffee());
    }
    SUBCASE("nor where that would lose the level") {
        game.Level().FaildConditions = {eFaildConditionType::Drop};
        CHECK_FALSE(reachForCoffee());
    }
}

TEST_CASE("a step ends by what it waits for, and by nothing else") {
    GuidedLevel game;
    const struct {
        const char* What;
        Happening Waits;
        const char* For;
        Happening Comes;
        int With;
        bool Ends;
    } cases[] = {
        {"one of its numbers", Happening::WorkDone, "105,106", Happening::WorkDone, 106, true},
        {"another number", Happening::WorkDone, "105,106", Happening::WorkDone, 107, false},
        {"any number", Happening::HadSome, "", Happening::HadSome, 202, true},
        {"another event", Happening::HadSome, "", Happening::WorkDone, 202, false},
        {"an event that ends no steps", Happening::CallRoomService, "", Happening::CallRoomService, 0, false},
    };
    for (const auto& one : cases) {
        INFO(std::string(one.What));
        game.Begin({{.FinishType = one.Waits, .FinishParm1 = one.For}});
        game.Raise(one.Comes, one.With);
        CHECK(LevelGuides().IsRunning() == !one.Ends);
        LevelGuides().Reset();
    }

    SUBCASE("a touch counts in the hole alone, and not too soon") {
        game.Begin({{.FinishType = Happening::TouchHole, .FixedDuration = 2, .HasMask = true, .HoleRadius = 80}});
        game.TapAt({667, 375});
        game.Run(2);
        game.TapAt({667 + 85, 375});
        CHECK(LevelGuides().IsRunning());
        game.TapAt({667 + 75, 375});
        CHECK_FALSE(LevelGuides().IsRunning());
    }
    SUBCASE("a tap on what isn't there, or doesn't answer, is given up") {
        const HotelGGStep atNobody{.FinishType = Happening::TouchArea,
                                   .HasMask = true,
                                   .HoleBindType = HotelGGHoleBindTypeEnum::Guest,
                                   .HoleBindValue = 99,
                                   .HoleRadius = 80};
        game.Begin({atNobody});
        game.Level().Pause();
        game.Run(8);
        CHECK(LevelGuides().IsRunning());  // the player's own pause doesn't count
        game.Level().Resume();
        game.Run(5);
        CHECK(LevelGuides().IsRunning());
        game.Run(2);
        CHECK_FALSE(LevelGuides().IsRunning());

        game.Begin({{.FinishType = Happening::ChooseRoom, .HasMask = true, .HoleRadius = 80}});
        game.Run(8);
        CHECK(LevelGuides().IsRunning());  // nobody has tried
        game.TapAt({667, 375});
        game.Run(7);
        CHECK_FALSE(LevelGuides().IsRunning());
    }
    SUBCASE("two events of one frame end two steps") {
        game.Begin({{.FinishType = Happening::TouchArea}, {.FinishType = Happening::HadSome}});
        HotelGuideGameEvent::Send(Happening::TouchArea);
        game.Raise(Happening::HadSome);
        CHECK_FALSE(LevelGuides().IsRunning());
    }
    SUBCASE("what comes during the player's pause counts after it") {
        game.Begin({{.FinishType = Happening::WorkDone}});
        game.Level().Pause();
        game.Raise(Happening::WorkDone);
        CHECK(LevelGuides().IsRunning());
        game.Level().Resume();
        game.Frames(1);
        CHECK_FALSE(LevelGuides().IsRunning());
    }
}

TEST_CASE("an event begins the guide that names it, once in a level") {
    GuidedLevel game;
    game.Teach({{.DelayEndTime = 1}}, {.TriggerType = Happening::WorkDone, .TriggerValue1 = "3", .BlackAreaList = {4}});
    int ended = 0;
    auto work = [&](int area) {
        HotelGuideGameEvent::Send(Happening::WorkDone, area, [&] { ++ended; });
        game.Frames(2);
    };
    work(2);
    CHECK((!LevelGuides().IsRunning() && ended == 1));
    work(3);
    CHECK((LevelGuides().IsRunning() && ended == 1 && game.Level().IsInGuide));
    CHECK(LevelGuides().IsAreaIdInBlackList(4));
    game.Run(1.1);
    CHECK((ended == 2 && !game.Level().IsInGuide && !LevelGuides().IsAreaIdInBlackList(4)));
    work(3);
    CHECK_FALSE(LevelGuides().IsRunning());
}

TEST_CASE("what a step does to the level") {
    GuidedLevel game;
    auto act = [&](Deed deed, const char* parameter) {
        game.Begin({{.ActionType1 = deed, .ActionParm1 = parameter, .FinishType = Happening::Immediately}});
        game.Frames(3);
    };
    Waiter& waiter = *ClientMgr::Instance().Waiter;

    SUBCASE("the log tells which guest can't leave") {
        game.ExpectError("Guest ID the first");
        act(Deed::GuestLeaveRoom, "the first");
    }
    SUBCASE("a pause and a stopped clock end with the guide") {
        game.Begin(
            {{.ActionType1 = Deed::PauseGame, .ActionType2 = Deed::PauseTime, .FinishType = Happening::Immediately},
             {.ActionType1 = Deed::WaitForSeconds, .ActionParm1 = "2.5", .FinishType = Happening::WaitForSecondsEnd}});
        game.Run(2.4);
        CHECK((game.Level().IsPause && game.Level().IsPauseTime));
        game.Run(0.3);
        CHECK((!game.Level().IsPause && !game.Level().IsPauseTime && game.Map().AllowClickDesk));
    }
    SUBCASE("hands are filled and emptied") {
        act(Deed::PickTwoItems, "0");
        CHECK(waiter.TakeGoodsCout() == 0);
        act(Deed::PickTwoItems, "202");
        act(Deed::PickTwoItems, "203");
        CHECK((waiter.IsFullGoods() && !waiter.GetItem(202)));
        act(Deed::DropItem, "1");
        CHECK((waiter.LeftWorkGoods && !waiter.RightWorkGoods));
    }
    SUBCASE("rooms get dirty") {
        act(Deed::WhichRoomDirty, "eight");
        CHECK(game.Map().GetCanCleanRoomNum() == 0);
        act(Deed::WhichRoomDirty, "8");
        CHECK(game.Map().GetCanCleanRoomNum() == 1);
        act(Deed::RoomDirty, "");
        CHECK(game.Map().GetCanCleanRoomNum() == 3);
    }
    SUBCASE("an item is given") {
        int before = HotelItemModel::Instance().ItemNumber(604);
        act(Deed::FreeItem, "604");
        CHECK(HotelItemModel::Instance().ItemNumber(604) == before + 1);
    }
}

TEST_CASE("a step reaches what only some hotels have, and does nothing with a parameter that it can't use") {
    const struct {
        int LevelId;
        Deed Does;
        const char *Useless, *Parameter;
        bool (*IsDone)();
    } cases[] = {
        {31001, Deed::SetCleanerRobotEnergy, "low", "1.5",
         [] { return std::abs(ClientMgr::Instance().CleanerRobot->Energy() - 1.5f) < 0.2f; }},
        {44002, Deed::CreatHotelGhost, "3,75,0,1", "1,75,0,1", [] { return !HotelGhost::GhostsInMap().empty(); }},
        {44001, Deed::SetMagicPotInService, "0", "1", [] { return MagicPotComponent::OfMap()->IsKeepServiceForever; }},
        {11002, Deed::ShowRepeatLike, nullptr, "", [] { return TestLevel::Level().NeedShowRepeatLike; }},
    };
    GuidedLevel game;
    for (const auto& one : cases) {
        INFO(one.LevelId);
        LevelGuides().OpenGuide = false;
        game.Quit();
        game.Enter(one.LevelId);
        for (const char* parameter : {one.Useless, one.Parameter}) {
            if (!parameter) continue;
            game.Begin({{.ActionType1 = one.Does, .ActionParm1 = parameter, .FinishType = Happening::Immediately}});
            game.Frames(2);
            CHECK(one.IsDone() == (parameter == one.Parameter));
        }
    }
}
