#include "TestOffers.h"
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/piggybank/PiggyBankActivityModel.h"
#include "events/piggybank/PiggyBankMainUIController.h"
#include "player/wallet/Currencies.h"
#include "services/store/StoreModel.h"
#include "ui/tasks/TaskSystem.h"

namespace {

// The shipped piggies hold 60 to 120, 120 to 260 and 260 to 600 diamonds, and live for three of the event's five days.
struct PiggyGame : TestEvents {
    PiggyGame() : TestEvents("OPS_EVENT_TYPE_NEW_PIGGY_BANK") {}
    static PiggyBankActivityModel& Bank() { return PiggyBankActivityModel::Instance(); }
    static int Held() { return Bank().GetOneData().DiamondData; }
    static int Diamonds() { return HotelDiamondModel::Instance().DiamondNumber(); }
    static bool IsMainOpen() { return bool(Window(UINameConst::PiggyBankMainUI)); }

    void OpenWith(int diamonds) {
        Bank().Introduce();
        RunCheat("Piggy bank/Fill it", std::to_string(diamonds));
        EventLevels::ClickEntrance(*this, "PiggyBank_UIEntrance");
        Run(0.5);
    }
    void Close() {
        Click("PiggyBankMainUI/Root/BGGroup/CloseButton");
        Run(0.5);
    }
    void TapOn() {
        Run(0.5);
        TapAt({100, 400});
        Frames(2);
    }
    void Picture(const std::string& name, double after = 0.6) {
        Run(after);
        TestGame::Picture("piggy_" + name);
    }
};

}  // namespace

TEST_CASE("a new piggy is introduced once, and says what it lacks") {
    PiggyGame game;
    EventLevels::ClickEntrance(game, "PiggyBank_UIEntrance");
    game.Picture("lead", 1);
    CHECK(game.Text("Board/DescriptionText") == Localized("UI_piggybank_talk3"));
    game.TapOn();
    CHECK(game.Held() == 0);
    game.TapOn();
    game.Picture("main", 1.2);
    CHECK(game.Held() == 20);
    CHECK(game.Text("DialogGroup/NumText") == "20");
    CHECK(game.Text("ScheduleText") == "20/120");
    CHECK(game.Text("CanNotBuyButton") == "$2.99");
    game.Click("PromptButton");
    game.Picture("help");
    game.TapOn();
    game.Close();
    game.Picture("home");

    EventLevels::ClickEntrance(game, "PiggyBank_UIEntrance");
    game.Click("CanNotBuyButton");
    game.Click("ButtonGroup/YesButton");
    game.Run(1.5);
    CHECK(game.Held() == 20);
    CHECK_FALSE(game.IsMainOpen());
    CHECK(game.Window(UINameConst::LevelObjUI));
}

TEST_CASE("the piggy's bar gives most of its length to the minimum") {
    const std::pair<int, float> cases[] = {{0, 0}, {3, 0.07f}, {50, 0.3f}, {100, 0.6f}, {150, 0.8f}, {200, 1}};
    for (auto [diamonds, value] : cases) {
        CHECK(PiggyBankMainUIController::BarValue(diamonds, 100, 200) == doctest::Approx(value));
    }
}

TEST_CASE("levels that are won fill the piggy, up to its brim") {
    PiggyGame game;
    auto play = [&](bool wins) {
        EventLevels::Enter(game);
        (wins ? EventLevels::Win : EventLevels::Lose)(game);
        EventLevels::GoHome(game);
        return game.RunUntil([&] { return bool(game.Find("PiggyBankRewardAni")); }, 5);
    };
    CHECK_FALSE(play(false));
    REQUIRE(play(true));
    game.Picture("gain", 1.6);
    CHECK((game.Held() >= 4 && game.Held() < 9));
    CHECK(game.Text("Amount/NumText") == "+" + std::to_string(game.Held()));
    game.Run(3);
    CHECK_FALSE(game.Find("PiggyBankRewardAni"));

    game.Bank().GetOneData().DiamondData = 118;
    REQUIRE(play(true));
    CHECK(game.Text("Amount/NumText") == "+2");
    game.Run(4.5);
    CHECK(game.Find("TimeGroup/FullText"));
    CHECK_FALSE(play(true));
    CHECK(game.Held() == 120);
}

TEST_CASE("a level's diamonds are shown on every map but the cup's, where they wait") {
    PiggyGame game;
    game.Bank().OnLevelEnd(true);
    for (eMapMode mode : {eMapMode::ChallengeCup, eMapMode::Extreme}) {
        ClientMgr::Instance().CurMapMode = mode;
        TaskSystem::Model::Instance().StartTask();
        game.Run(3);
        CHECK(bool(game.Find("PiggyBankRewardAni")) == (mode == eMapMode::Extreme));
    }
}

TEST_CASE("a level's diamonds are in the piggy though the game ends before it is home again") {
    PiggyGame game;
    EventLevels::Enter(game);
    EventLevels::Win(game);
    int held = game.Held();
    CHECK(held > 0);
    game.CutOff();
    game.FetchList();
    CHECK(game.Held() == held);
}

TEST_CASE("a piggy isn't sold offline") {
    PiggyGame game;
    game.OpenWith(90);
    TestOffers::CheckRefusedOffline(game, "BottomGroup/BuyButton");
}

TEST_CASE("a piggy pays what it holds exactly once, however its purchase ends") {
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        PiggyGame game;
        int before = game.Diamonds();
        game.OpenWith(90);
        game.Click("BuyButton");
        Pay(game, payment);
        if (IsPaid(payment)) {
            CHECK(game.Text("PiggyBankReward/Root/Amount/NumText") == "90");
            CHECK_FALSE(game.IsMainOpen());
            game.Picture("bought");
            game.Click("RewardButton");
        }
        game.CutOff();
        game.FetchList();
        game.Run(2);
        CHECK(game.Diamonds() == before + (IsPaid(payment) ? 90 : 0));
        CHECK(game.Bank().GetActivedPiggyId() == (IsPaid(payment) ? 2 : 1));
    }
}

TEST_CASE("a piggy that is paid late is paid out, whatever has become of it") {
    PiggyGame game;
    int before = game.Diamonds(), paid = 90;
    game.OpenWith(90);
    game.Click("BuyButton");
    SUBCASE("the event is over") {
        Pay(game, Payment::Late, [&] { game.ToEnd(); });
    }
    SUBCASE("the event is over, and the game starts anew") {
        Pay(game, Payment::AfterRestart, [&] { game.ToEnd(); });
    }
    SUBCASE("the next round has begun, and keeps its first piggy") {
        Pay(game, Payment::AfterRestart, [&] { game.ToNextRound(); });
        game.FetchList();
        CHECK(game.Bank().GetActivedPiggyId() == 1);
    }
    SUBCASE("it has been emptied") {
        Pay(game, Payment::Late, [&] { game.Bank().GetOneData().DiamondData = 20; });
        paid = 120;
    }
    CHECK(game.Diamonds() == before + paid);
}

TEST_CASE("after the last piggy the event is over for the player, until its next round") {
    PiggyGame game;
    int before = game.Diamonds();
    for (int capacity : {120, 260, 600}) {
        game.OpenWith(capacity);
        game.Picture("full");
        CHECK(game.Find("MiddleGroup/DescriptionText"));
        game.Click("BuyButton");
        Pay(game);
        game.Click("RewardButton");
        game.Run(2);
    }
    CHECK(game.Diamonds() == before + 980);
    CHECK_FALSE(game.Bank().IsActivityOpened());
    CHECK_FALSE(game.Find("PiggyBank_UIEntrance"));
    game.ToNextRound();
    CHECK(game.Bank().IsActivityOpened());
    CHECK(game.Held() == 0);
}

TEST_CASE("closing a piggy whose time is up starts its next life, which ends with the event") {
    const struct {
        int Held;
        bool IsCleared;
        std::vector<const char*> Answers;
        int Left;
    } cases[] = {
        {40, false, {}, 40},
        {40, true, {"ButtonGroup/YesButton"}, 20},
        {90, false, {"ButtonObject/CancelButton"}, 90},
        {90, true, {"ButtonObject/CancelButton", "ButtonGroup/YesButton"}, 20},
    };
    PiggyGame game;
    game.PassDays(3);
    for (auto& one : cases) {
        CAPTURE(&one - cases);
        game.Bank().GetConfig()->IsTimeoutClear = one.IsCleared;
        game.Bank().GetOneData().EndTimestamp = 1;
        game.OpenWith(one.Held);
        game.Close();
        for (const char* answer : one.Answers) game.Click(answer);
        game.Run(0.5);
        CHECK_FALSE(game.IsMainOpen());
        CHECK(game.Held() == one.Left);
        CHECK(game.Bank().GetOneData().EndTimestamp == int64_t(game.Bank().EndTime()));
    }
}

TEST_CASE("when the event has ended there is a last chance for a piggy that can be bought") {
    PiggyGame game;
    int before = game.Diamonds();
    game.OpenWith(60);  // the least
    game.ToRewardTime();
    game.Close();
    game.Picture("warning");
    game.Click("ButtonObject/CancelButton");
    game.TapOn();
    SUBCASE("taken") {
        game.Click("ButtonObject/BuyButton");
        Pay(game);
        CHECK(game.Diamonds() == before + 60);
    }
    SUBCASE("refused") {
        game.Click("ButtonObject/CancelButton");
        game.Frames(2);
        CHECK(game.Text("Board/DescriptionText") == "Off it trots. Until next time!");
        CHECK(game.Diamonds() == before);
    }
    game.Run(1);
    CHECK_FALSE(game.IsMainOpen());
    CHECK_FALSE(game.Find("PiggyBankWarning"));
    CHECK_FALSE(game.Find("PiggyBank_UIEntrance"));
}

TEST_CASE("tables that come late don't end the event, and a product of no piggy is owned up to") {
    PiggyGame game;
    Activity::EventModel& run = game.Event();
    Activity::Record record{run.ActivityId(), run.ActivityType(), run.StartTime(), run.EndTime(), run.RewardEndTime()};
    record.ConfigJson = R"({"activityconfig": []})";
    game.Bank().InitFromServerData(record);
    RunCheat("Piggy bank/Forget all piggies");
    CHECK(game.Bank().GetActivedPiggyId() == -1);
    game.Run(1);

    int before = game.Diamonds();
    game.ExpectError("configId ERROR");
    StoreModel::Instance().Purchase(18);
    Pay(game);
    CHECK(game.Diamonds() == before);
    CHECK(game.Find("ButtonGroup/YesButton"));

    record.ConfigJson = R"({"piggylist": [], "activityconfig": [
        {"Id": "2", "UnlockLevel": 11005, "RewardUp": 9}, {"Id": "10", "RewardUp": 9}]})";
    game.Bank().InitFromServerData(record);
    CHECK(game.Bank().IsActivityOpened());
    CHECK(game.Bank().GetActivedPiggyId() == 10);
    CHECK(game.Bank().AddRandomDiamondData() == 0);
}
