#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/TestProgress.h"
#include "meta/present/GiftBagOpenController.h"
#include "net/ServerSeconds.h"
#include "services/growth/UIController.h"
#include "services/growth/UIOpenButtonController.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using namespace TestOffers;

struct FundGame : TestEvents {
    static constexpr const char *Entrance = "UIGrowthEntranceButton/Root", *Buy = "RightGroup/buyBtn";

    explicit FundGame(int level) : TestEvents(StartAt(level)) { Run(0.5); }

    static TestEventsStart StartAt(int level) {
        return {.Level = level,
                .Game = {.Prepare = [] { Growth::Model::GetData().OpenLevel = 0; },
                         .BeforeEachStart = [] { Fund().IsOffered = true; }}};
    }
    static Growth::Model& Fund() { return Growth::Model::Instance(); }
    static bool IsShown() { return bool(Growth::UIController::Get()); }
    void OpenFund() {
        Click(Entrance);
        Run(0.6);
        REQUIRE(IsShown());
    }
};

}  // namespace

TEST_CASE("the growth fund is for those who have passed its first level, and met it in time") {
    for (auto [level, isShown] : {std::pair(11024, false), {12008, true}, {12009, false}}) {
        CAPTURE(level);
        FundGame game(level);
        CHECK(bool(game.Find(game.Entrance)) == isShown);
        CHECK((game.Fund().GetData().OpenTime.Get() != 0) == isShown);
    }
}

TEST_CASE("a free row is paid once, the others tell what they wait for, and buying frees those reached") {
    FundGame game(11025);
    game.OpenFund();
    Picture(game, "growth");
    int before = Diamonds();
    game.Click("Reward1/can/GetButton");
    game.Frames(2);
    Growth::UIController::Get()->GetReward();
    CHECK(Diamonds() == before + 10);
    CHECK(game.Find("Reward1/got"));

    game.Click("Reward3/btn");  // its level is the next to be played
    game.Run(0.5);
    CHECK(game.Text("MiddleGroup/Title").find("25") != std::string::npos);
    game.Click("ButtonGroup/YesButton");
    game.Click("Reward2/btn");
    CloseNotice(game, "UI_growth_tips_not_purchased");
    Pay(game);
    CHECK(game.Find("Reward2/vfx_Click_003"));
    CHECK(game.Find("buyBtn/purchased"));
    CHECK(game.Find("Reward3/lock"));
    CHECK(Diamonds() == before + 10);
    game.Click("Reward2/can/GetButton");
    game.Frames(2);
    game.Restart();
    CHECK(Diamonds() == before + 70);
    CHECK(game.Fund().CheckGet(2));
}

TEST_CASE("whatever the store answers, the fund is bought just when it is paid, and can be left") {
    FundGame game(11025);
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        game.Fund().GetData().IsBuy = false;
        game.OpenFund();
        game.Click(game.Buy);
        Pay(game, payment, [&] {
            if (payment == Payment::Late) game.Click("closeBtn");
        });
        CHECK(game.Fund().IsBuy() == IsPaid(payment));
        game.TryClick("ButtonGroup/YesButton", 1);
        if (game.IsShown()) game.Click("closeBtn");
        game.Run(0.6);
        CHECK_FALSE(game.IsShown());
        if (payment == Payment::Never) game.Restart();
    }
    game.Fund().GetData().IsBuy = false;
    game.OpenFund();
    CheckRefusedOffline(game, game.Buy);
}

TEST_CASE("the fund opens at the player's row, and takes window and button away when it is over") {
    FundGame game(12006);
    game.OpenFund();
    Picture(game, "growth_later");
    CHECK(game.CanClick(*game.Find("Reward8/btn")));
    CHECK_FALSE(game.CanClick(*game.Find("Reward1/can/GetButton")));
    SUBCASE("by its time") { game.PassDays(30); }
    SUBCASE("with its last row") {
        for (auto& row : game.Fund().GetRewardConfig()) game.Fund().GetData().GiftGetMap.Set(row->Id, true);
    }
    game.Run(1.5);
    CHECK_FALSE(game.IsShown());
    CHECK_FALSE(Growth::UIOpenButtonController::Get());
}

TEST_CASE("who pays the fund after its time has it for good, in an earlier hotel too") {
    FundGame game(12006);
    game.OpenFund();
    game.Click(game.Buy);
    Pay(game, Payment::Late, [&] { game.SkipDays(31); });
    StandAt(11030);
    game.Restart();
    game.Run(1);
    game.OpenFund();
    CHECK_FALSE(game.Find("TimerGroup/TimerText"));
    int before = Diamonds();
    for (auto& row : game.Fund().GetRewardConfig()) {
        if (row->Id == 6 || row->Id == 8) CHECK(game.Fund().Claim(*row) == (row->Id == 6));
    }
    CHECK(Diamonds() == before + 80);
}

TEST_CASE("free rows that were reached when the fund ends come home in a chest, once, and later ones don't") {
    FundGame game(11029);
    game.Fund().GetData().GiftGetMap.Set(1, true);
    int shoes = Owned(601);
    game.Restart(31 * 86'400);
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(UINameConst::GiftBagWindow)); }));
    CHECK(Owned(601) == shoes + 2);
    CloseChest(game);
    StandAt(12011);
    game.Restart();
    game.Run(3);
    CHECK_FALSE(game.Fund().CheckGet(7));
    CHECK_FALSE(Growth::UIOpenButtonController::Get());

    game.Fund().GetData().OpenTime = uint64_t(ServerSeconds());  // the clock had been ahead, and is set right
    game.Restart();
    game.Run(1);
    CHECK(Growth::UIOpenButtonController::Get());
    game.Restart(31 * 86'400);
    game.Run(1);
    CHECK(game.Fund().CheckGet(7));
}

TEST_CASE("a chest tells the fund's free reward from the one still to be bought, and the guides lead on to it") {
    using enum HotelWorldGuideStepEnum;
    FundGame game(11024);
    auto& guides = HotelWorldGuideManager::Instance();
    EventLevels::Enter(game);
    EventLevels::Win(game);
    UIManager::Instance().CloseWindow(UINameConst::LevelResult, true);
    ClientMgr::Instance().QuitLevel();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("Root/can/CountText")); }));
    game.Run(1);
    CHECK(game.Text("Root/can/CountText") == "10");
    CHECK(game.Text("Root/cant/CountText") == "60");
    Picture(game, "growth_stamp");
    for (int step = 1; step < 200; ++step) {
        if (step != int(WorldGuide_Growth_Enter) && step != int(WorldGuide_Growth))
            guides.SaveStep(HotelWorldGuideStepEnum(step));
    }
    guides.OpenGuide = true;
    int before = Diamonds();
    CloseChest(game);

    Learner learner(game);
    for (int step = 0; step < 4; ++step) {
        REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
        game.Run(3);
        if (step == 0) CHECK(TaskSystem::Model::Instance().CurrentTaskName() == "GrowthGuide");
        Picture(game, Format("growth_guide_{0}", step));
        learner.FollowStep();
    }
    CHECK((guides.IsFinished(WorldGuide_Growth_Enter) && guides.IsFinished(WorldGuide_Growth)));
    CHECK(Diamonds() == before + 10);
    game.Click("closeBtn");
    CHECK(game.RunUntil([] { return TaskSystem::Model::Instance().CurrentTaskName() != "GrowthGuide"; }));
}

TEST_CASE("the fund's red dot stays off after a look at the window, even with a reward left in it") {
    FundGame game(11025);
    EventLevels::Enter(game);
    EventLevels::Win(game);
    EventLevels::GoHome(game);
    game.Run(1.5);
    CHECK(game.Fund().NeedShowRedPoint());
    game.OpenFund();
    game.Click("closeBtn");
    game.Run(1.5);
    CHECK_FALSE(game.Fund().CheckGet(1));
    CHECK_FALSE(game.Fund().NeedShowRedPoint());
}
