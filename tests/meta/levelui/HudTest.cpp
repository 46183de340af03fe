/*
 * Plays real levels and checks the head-up display against the state of the level behind it:
 * clock, goal, boosters, the waiter's hands and jobs, pause and quitting. Levels are entered with
 * their config changed beforehand, mostly to set a single rule whose breach can then be read from
 * FaildReason and from the notice. Two made-up warnings are registered for the whole file but stay
 * silent until Warnings::Hold is set, which the last case does to see which of them is asked
 * first.
 */
#include "LevelWindows.h"
#include "level/Player.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "meta/levelui/LossWarning.h"
#include "services/settings/SetModel.h"

using namespace LevelWindows;

namespace {

// Two events with something to lose, in opposite turns at quitting and at declining.
struct Warnings : Singleton<Warnings> {
    // Both warnings ask this one flag whether there is something to lose. It starts as false, so
    // they don't step into the quitting of the cases before.
    bool Hold = false;
    // One letter for each warning opened, in order, so that it shows both which one came and that
    // no other came with it.
    std::string Opened;
    // The two answers of the warning opened last; a test calls them in place of pressing its
    // buttons.
    Action GiveUp, GoOn;
};
// The letter is a template argument because the registration takes a plain function, which could
// not carry it otherwise.
template <char name>
void OpenWarning(Action giveUp, Action goOn) {
    Warnings::Instance().Opened += name;
    Warnings::Instance().GiveUp = giveUp;
    Warnings::Instance().GoOn = goOn;
}
// The first number is the turn at quitting, the second at declining, and the lower goes first: 'Q'
// wins the one with 901 against 902, 'D' the other.
const Registered<LossWarning> NAMELESS{{902, 901, [] { return Warnings::Instance().Hold; }, &OpenWarning<'D'>}};
const Registered<LossWarning> NAMELESS{{901, 902, [] { return Warnings::Instance().Hold; }, &OpenWarning<'Q'>}};

}  // namespace

TEST_CASE("the HUD follows the clock and the goal") {
    TestLevel game(11006, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}; }});
    auto& level = game.Level();
    // The pause keeps the clock from running on between setting a time and reading its label.
    level.Pause();
    level.LevelTime = 200;
    // Fractions are cut off, not rounded: 125.9 shows as 02:05. With 200 seconds in all the bar is
    // still green at 62 and already red at exactly 60.
    const struct {
        float Left;
        const char *Text, *Bar;
    } clocks[] = {{125.9f, "02:05", "FillAreaGreen"},
                  {62, "01:02", "FillAreaGreen"},
                  {60, "01:00", "FillAreaRed"},
                  {3e9f, "Infinite", "FillAreaGreen"}};
    for (auto& clock : clocks) {
        level.LastTime = clock.Left;
        game.Frames(1);
        CHECK(game.Text("Timer/Time") == clock.Text);
        CHECK(game.Find(clock.Bar));
    }
    // One rule in FailType makes one goal beside the main one.
    CHECK(game.Find("MinorGoals/Goal1"));
    CHECK(!game.Find("MinorGoals/Goal2"));

    // One coin short must not count as finished; the single coin that follows has to fill the bar
    // to exactly 1.
    level.AddMoney(level.CompleteTarget - 1);
    game.Run(0.5);
    CHECK(game.Text("CurrentCount") == std::to_string(level.CompleteTarget - 1));
    CHECK(!game.Find("Finished"));
    level.AddMoney(1);
    game.Run(0.5);
    CHECK(game.Find("Finished"));
    CHECK(game.Find("ProgressSlider")->Get<Slider>()->Value() == 1);
}

TEST_CASE("a booster in a level is spent only when it helps, and the level waits while one is bought") {
    TestLevel game(11005, {.Change = [](HotelLevelConfig&) { UnlockBoosters(); }});
    Own(Broom, 1), Own(Tea, 0), OwnDiamonds(100);
    // No guest has come yet for whom the broom would do anything, so the click has to leave it in
    // stock.
    game.Click("Boost1");
    CHECK(Owned(Broom) == 1);

    // A guest waiting to check in gives the tea a use. As none is owned, the first click opens the
    // offer instead and pauses the level.
    game.WaitForGuest(GuestServiceState::WaitCheckIn);
    game.Click("Boost2");
    CHECK(game.Level().IsPause);
    game.Click("ConfirmButton");
    CHECK(!game.Level().IsPause);
    // The size of the pack is taken from the stock, so the test holds whatever the config sells.
    int bought = Owned(Tea);
    game.Run(1);
    game.Click("Boost2");
    game.Frames(2);
    CHECK(Owned(Tea) == bought - 1);
    CHECK(game.Text("Boost2/BuyButton") == std::to_string(bought - 1));
}

TEST_CASE("what the waiter carries is shown, and a tap throws it away") {
    TestLevel game(11003, {.Change = [](HotelLevelConfig& level) { level.FailType = {1}; }});
    REQUIRE(Player(game).PlayUntil([&] { return bool(game.Find("LeftHand")); }));
    CHECK(game.Find("LeftHand/Item")->Get<Image>()->Picture());
    auto& waiter = *ClientMgr::Instance().Waiter;
    // A second piece of the same goods fills the other hand, so that one is left after the throw
    // to try the notice on.
    waiter.TakeItem(waiter.LeftWorkGoods);
    game.Click("LeftHand");
    game.Frames(2);
    CHECK(game.Find("BGLeft"));
    CHECK(game.Level().FaildReason == std::vector{eFaildConditionType::Drop});
    REQUIRE(game.RunUntil([&] { return bool(game.Find("LevelFailShort")); }));
    CHECK(game.Text("DescribeText") == "Something ended up in the bin.");
    game.Tap(*game.Find("RightHand"));  // lit by the notice, which takes all taps
    game.Frames(2);
    // Still one: the tap on the lit right hand went to the notice and threw nothing away.
    CHECK(waiter.TakeGoodsCout() == 1);
}

TEST_CASE("cancelling takes back the waiter's further jobs, which a level may forbid") {
    TestLevel game(11008, {.Change = [](HotelLevelConfig& level) { level.FailType = {5}; }});
    // With no jobs waiting there is nothing to take back, so the rule against it isn't broken.
    game.Click("ClearStep");
    game.Frames(2);
    CHECK(game.Level().FaildReason.empty());

    WorkContainer& jobs = *ClientMgr::Instance().Waiter->WorkContainer;
    // Gives the waiter a job at each unlocked facility that accepts one, more than can be under
    // way at once.
    for (auto& facility : game.Map().HotelComponents) {
        if (facility->IsUnlock() && jobs.EnqueueCheck(*facility))
            jobs.WorkEnqueue(std::make_shared<Work>(Work{facility}));
    }
    REQUIRE(jobs.WorkListCount() > 2);
    game.Click("ClearStep");
    game.Frames(2);
    // The job already begun may stay; those behind it are gone.
    CHECK(jobs.WorkListCount() <= 1);
    CHECK(game.Level().FaildReason == std::vector{eFaildConditionType::CancelMoveStep});
    REQUIRE(game.RunUntil([&] { return bool(game.Find("LevelFailShort")); }));
    CHECK(game.Text("DescribeText") == "Something was taken back.");
}

TEST_CASE("a pause holds the level through the question of quitting, which pays nothing and counts no failure") {
    TestLevel game(11002);
    // Read after entering, so the later checks are about what quitting itself pays or costs.
    int coins = Coins(), energy = Energy();
    game.Level().AddMoney(50);
    game.Click("PauseButton");
    float left = game.Level().LastTime;
    game.Click("BGMToggle");
    CHECK(SetModel::MusicClose());
    CHECK(game.Find("CloseBGM"));
    game.Click("ExitButton");
    game.Run(2);
    // Two seconds with the question open must not move the clock at all.
    CHECK(game.Level().LastTime == left);
    game.Click("ContinueButton");
    CHECK(!game.Level().IsPause);

    game.Click("PauseButton");
    game.Click("ExitButton");
    Hammer(game, "QuitButton");
    REQUIRE(game.RunToHome());
    CHECK(GameBIManager::Instance().LevelInfo.LevelResult == "quit");
    CHECK(Coins() == coins);
    CHECK(Energy() == energy);
    CHECK(GameHelper::GetLevelFailureCount(11002) == 0);
}

TEST_CASE("the first event that has something to lose decides on quitting, and on declining") {
    TestLevel game(11002);
    auto& warnings = Warnings::Instance();
    warnings.Hold = true;
    // The warning takes the place of the last step: the level is still there, and paused, until
    // one of its answers is called.
    for (auto button : {"PauseButton", "ExitButton", "QuitButton"}) game.Click(button);
    CHECK(warnings.Opened == "Q");
    CHECK(game.Level().IsPause);
    warnings.GoOn();
    CHECK(!game.Level().IsPause);

    // The goal isn't reached, so ending the level offers the chance to go on; closing that offer
    // is the declining that 'D' watches.
    game.Level().End();
    game.Click("LevelChance/Root/BGGroup/CloseButton");
    CHECK(warnings.Opened == "QD");
    warnings.GoOn();
    // GoOn has led back to the offer, so it can be declined again. Only GiveUp loses the level,
    // and it counts as one failure although it was declined twice.
    game.Click("LevelChance/Root/BGGroup/CloseButton");
    warnings.GiveUp();
    CHECK(GameHelper::GetLevelFailureCount(11002) == 1);
}
