/*
 * Follows a level from its end to the way home: the offer to go on for diamonds or a video, the
 * notice of a broken rule, the lost level, the result with its coins, and the chests of rewards.
 * The cases take balances before an action and compare them after it, since what matters is that
 * something is paid exactly once, also when buttons are pressed in haste, windows are closed early
 * or the game is cut off. Payment comes first and the windows only count up to it, so what is
 * shown and what is owned are checked apart.
 */
#include "LevelWindows.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "meta/cup/Model.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/levelend/LevelResultController.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/progress/HotelLevelRewardModel.h"

using namespace LevelWindows;

// The goal has to be met before End, which decides between the result and the offer to go on.
// Rewards are already paid when this returns, so callers take their balances before it.
static void WinAndWaitForResult(TestLevel& game) {
    game.Level().AddMoney(40);
    game.Level().AddCurrentMainObject(game.Level().CompleteTarget);
    game.Level().End();
    GameBIManager::Instance().LevelInfo = {};  // nobody is paid by the report for analytics
    REQUIRE(game.RunUntil([] { return bool(LevelResultController::Get()); }));
}

TEST_CASE("each chance to go on is paid once, at a rising price; the third brings shoes") {
    TestLevel game(11006, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}; }});
    OwnDiamonds(100);
    // The price rises with each purchase and stays at 15 from the third on; the four together take
    // 51 of the 100 diamonds.
    for (int price : {9, 12, 15, 15}) {
        int before = Diamonds(), bought = game.Level().BuyReviveCnt;
        float left = game.Level().LastTime;
        game.Level().End();
        REQUIRE(game.RunUntil([&] { return bool(game.Find("Tag")); }));
        CHECK(game.Text("Tag") == std::to_string(price));
        CHECK(game.Text("Objective1") == Format("0/{0}", game.Level().CompleteTarget));
        // The goal isn't reached, but the rule has not been broken: time has run out, no guest was
        // missed.
        CHECK((game.Find("Objective1/No") && game.Find("Goal1/Yes")));
        // The offer after two purchases, so the third, is the first to show the shoes.
        CHECK(bool(game.Find("Chance1/Speed")) == (bought >= 2));
        Hammer(game, "ConfirmButton");
        game.Run(0.3);
        CHECK(Diamonds() == before - price);
        CHECK(game.Level().BuyReviveCnt == bought + 1);
        // Each purchase adds 60 seconds. The tolerance is for the 0.3 seconds that have been
        // played since.
        CHECK(game.Level().LastTime == doctest::Approx(left + 60).epsilon(0.01));
    }

    // One diamond short of 15: nothing may be taken, and the level has to wait behind its window
    // instead of ending.
    OwnDiamonds(14);
    game.Level().End();
    game.Click("ConfirmButton");
    CHECK(Diamonds() == 14);
    CHECK(game.Level().IsPause);
    CHECK(game.Window(UINameConst::LevelChanceUI));
}

TEST_CASE("a lost level stands still until the player has chosen, and is lost again as soon as it has gone on") {
    TestLevel game(11006, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}; }});
    OwnDiamonds(100);
    // Breaks rule 3 without waiting for a guest to lose patience.
    CommonEvent::DispatchEvent(EventEnum::MISS_GUEST);
    game.Frames(2);
    game.Level().Resume();  // as at the end of a guide that had paused it too
    game.Click("ConfirmButton");
    // The purchase must still work and set the level going, although it was no longer paused when
    // the button was pressed.
    CHECK(!game.Level().IsPause);
    CommonEvent::DispatchEvent(EventEnum::MISS_GUEST);  // while the window is still closing
    game.Frames(2);
    // The second loss falls into the closing of the first window. Were it dropped, the level would
    // run on with a broken rule.
    CHECK(game.Level().IsPause);
    game.Click("ConfirmButton");
    CHECK(game.Level().FaildReason.empty());
}

TEST_CASE("whoever has left stays in sight while the notice tells of it") {
    TestLevel game(43012, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}, level.TimeOut = 900; }});
    // Nobody is served, so in the end a guest leaves by himself; that can take long, hence the
    // wide limit.
    REQUIRE(game.RunUntil([&] { return !game.Level().FaildReason.empty(); }, 600));
    game.Run(2);
    auto ring = game.Find("LevelFailShort/Mistake"), band = game.Find("LevelFailShort/Place/Root/Band");
    REQUIRE((ring && band));
    // The place where the guest's needs are shown, brought into the ring's own coordinates, so
    // that it can be compared with the ring's area.
    Vec3 leaver = ring->ToLocal(game.Level().TheFailData.FailGuest->NeedsIndicatorPosition());
    CHECK(ring->Area().Contains(leaver.Flat()));
    // Ring and band don't overlap when their centres are at least half of both heights apart.
    // Heights of 200 and 100 need 150; one unit is allowed for rounding, so 149 still passes.
    float between = std::abs(band->ToLocal(ring->Position()).Y);
    CHECK(between + 1 >= (ring->Size().Y + band->Size().Y) / 2);
    // Left while the notice is still up. The offer that would follow it must not open at home.
    game.Quit();
    game.Run(3);
    CHECK_FALSE(game.Window(UINameConst::LevelChanceUI));  // nobody is asked at home whether to go on
}

TEST_CASE("a video lets a level go on once, when it is watched to its end, and leaves the price as it is") {
    TestLevel game(11006, {.Change = [](HotelLevelConfig& level) { level.FailType = {3}; }});
    Videos videos;
    // The reason is set by hand, so the window shows the rule as broken.
    game.Level().FaildReason = {eFaildConditionType::MissGuest};
    game.Level().End();
    Hammer(game, "VideoButton");
    CHECK(videos.Shown() == 1);
    CHECK((game.Find("VideoChance/Chance2") && game.Find("Goal1/No")));
    // A video that isn't watched to its end gives nothing, but the button stays and can be used
    // again.
    videos.End(false);
    CHECK(game.Level().IsPause);
    game.Click("VideoButton");
    videos.End(true);
    CHECK(!game.Level().IsPause);
    CHECK(game.Level().FaildReason.empty());

    game.Run(1);
    game.Level().End();
    REQUIRE(game.RunUntil([&] { return bool(game.Find("Tag")); }));
    // The video is used up for this level. It didn't count as a purchase, so the price is still
    // the first one, 9.
    CHECK(!game.Find("VideoButton"));
    CHECK(game.Text("Tag") == "9");
}

TEST_CASE("a level that is given up pays half, once, and each way out tells home what comes next") {
    const struct {
        const char* Button;
        bool Retry, Upgrade;
    } ways[] = {{"RetryButton", true, false},
                {"ContinueButton", false, true},
                {"LevelFailed/Root/BGGroup/CloseButton", false, false}};
    TestLevel game(11006);
    int failures = 0;
    for (auto& way : ways) {
        // The first round uses the level entered above; later ones come from home and have to
        // enter it again.
        if (failures > 0) game.Enter(11006);
        auto& next = GameStaticMemberManager::Instance();
        // Each way may set only its own flag, so what the last round left is cleared first.
        next.IsRetryUINow = next.IsFailUpgrade = false;
        int coins = Coins();
        game.Level().AddMoney(51);
        game.Level().End();
        Hammer(game, "LevelChance/Root/BGGroup/CloseButton");
        REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::LevelFail)); }));
        // The character appears from the second loss of the level on.
        CHECK(bool(game.Find("LevelCharacter")) == (failures > 0));
        Hammer(game, way.Button);
        CHECK(next.IsRetryUINow == way.Retry);
        CHECK(next.IsFailUpgrade == way.Upgrade);
        REQUIRE(game.RunToHome());
        game.Run(1);
        // Half of 51 is rounded down to 25, and comes once however often the buttons were hit.
        CHECK(Coins() == coins + 25);
        CHECK(GameHelper::GetLevelFailureCount(11006) == ++failures);
    }
}

TEST_CASE("the result counts up to what the level has paid already, and lets the player go only then") {
    TestLevel game(11006);
    int coins = Coins(), stars = StarModel::Instance().StarNumber();
    game.Level().LikeCount = 4;
    WinAndWaitForResult(game);
    int paid = Coins() - coins;
    // The coins are already owned, but the window starts from the old balance so that it can count
    // up.
    CHECK(game.Text("CoinButton") == std::to_string(coins));
    CHECK(game.Text("StarButton") == std::to_string(stars));
    // Impatient taps must neither close the window nor cut the counting short.
    for (int second = 0; second < 3; ++second) {
        game.TapAt({100, 100});
        game.Run(1);
    }
    CHECK_FALSE(game.Find("ContinueButton"));

    REQUIRE(game.RunUntil([&] { return bool(game.Find("ContinueButton")); }, 7));
    CHECK(game.Text("CoinsGained/Count") == std::to_string(paid));
    CHECK(game.Text("CoinButton") == std::to_string(coins + paid));
    CHECK(game.Text("StarButton") == std::to_string(stars + 1));
    CHECK(game.Text("Likes/Coins") == std::to_string(4 * game.Map().CurMapConfig->LikeMultiplier));
    // Videos has not been set up in this case, so there is nothing to double the coins with.
    CHECK(!game.Find("DoubleButton"));
    game.TapAt({100, 100});
    REQUIRE(game.RunToHome());
    // The way home pays nothing on top; the window only showed what had been given.
    CHECK(Coins() == coins + paid);
}

TEST_CASE("a result without a star has its way out too") {
    TestLevel game(11001);
    LevelResultController::Open(UIWindowType::Fixed, {0, 11001, 1});
    CHECK(!game.Find("StarButton"));
    game.Click("ContinueButton");
    CHECK(game.RunToHome());
}

TEST_CASE("the result's video doubles the coins once, also when the window has gone before its end") {
    TestLevel game(11006);
    Videos videos;
    int coins = Coins();
    WinAndWaitForResult(game);
    int paid = Coins() - coins;
    game.Click("DoubleButton");
    // A failed video leaves the single pay and keeps the button for another try.
    videos.End(false);
    CHECK(Coins() == coins + paid);
    Hammer(game, "DoubleButton");
    SUBCASE("it is still there") {
        videos.End(true);
        game.Run(2);
        CHECK(!game.Find("DoubleButton"));
        CHECK(game.Text("CoinsGained/Count") == std::to_string(2 * paid));
        CHECK(game.Text("CoinButton") == std::to_string(coins + 2 * paid));
        // Watching the video to its end also takes away the permission to show another advert.
        CHECK(!ClientMgr::Instance().CanShowAd);
    }
    SUBCASE("it has gone") {
        // The window closes while the video runs; its reward must not depend on the window and is
        // paid at home.
        LevelResultController::Get()->CloseWindowWithinUIMgr(true);
        REQUIRE(game.RunToHome());
        videos.End(true);
    }
    CHECK(Coins() == coins + 2 * paid);
}

TEST_CASE("a game that is cut off while the result is shown keeps all that was paid, once") {
    TestLevel game(11006);
    Videos videos;
    WinAndWaitForResult(game);
    // Empty on purpose: the game is cut off as soon as the result is open, before anything has
    // been counted.
    SUBCASE("as it opens") {}
    SUBCASE("while the doubled coins fly") {
        game.Click("DoubleButton");
        videos.End(true);
        game.Run(1.1);
    }
    // Read before the cut, in the middle of the flight if there is one: the coins are owned from
    // the start, and the flight is only a show. The next level has to be unlocked by then as well.
    int coins = Coins(), stars = StarModel::Instance().StarNumber();
    game.CutOff();
    CHECK(Coins() == coins);
    CHECK(StarModel::Instance().StarNumber() == stars);
    CHECK(ClientMgr::Instance().CurLevelId() == 11007);
}

TEST_CASE("a list of rewards joins only fragments, grants nothing, and tells of its end once") {
    constexpr int feathers = 801;
    TestGame game;
    Own(feathers, 3);
    int diamonds = Diamonds(), ends = 0;
    // Four rewards make three cells: the two of 101 stay apart, while the feathers, as fragments,
    // are joined to one.
    auto chest = ListGiftBagController::Open(
        {101, feathers, 101, feathers}, {5, 1, 5, 2}, ChestType::Green, [&] { ++ends; }, "For you");
    game.TapAt({100, 100});
    game.Run(1.5);
    CHECK(game.Find("RewardGroup")->ChildCount() == 3);
    CHECK(game.Text("TitleGroup") == "For you");
    // The reference turns empty once the chest is gone, which ends the loop; the 200 only keeps a
    // chest that never closes from hanging the test.
    for (int taps = 0; chest && taps < 200; ++taps) game.TapAt({100, 100});
    game.Run(1);
    CHECK(!chest);
    CHECK(ends == 1);
    // The list only shows. Paying is up to the caller, so neither diamonds nor feathers have
    // changed.
    CHECK(Diamonds() == diamonds);
    CHECK(Owned(feathers) == 3);
}

TEST_CASE("the chapter's chest shows what its tap then pays, once") {
    TestGame game;
    REQUIRE(StraightToLevel::Prepare(11005));
    auto rewards = ClientMgr::Instance().LevelRewardModel;
    int coins = Coins(), diamonds = Diamonds();
    rewards->PopUI();
    game.TapAt({100, 100});
    game.Run(1.5);
    // The open chest has not paid yet; that happens at the next tap.
    CHECK(Coins() == coins);
    auto cells = game.Find("RewardGroup")->Children();
    REQUIRE(cells.size() == 2);
    // The texts are copied now, because the cells go with the window after the tap.
    std::string shownCoins = cells[0]->Get<Label>("Root/CountText")->Text();
    std::string shownDiamonds = cells[1]->Get<Label>("Root/CountText")->Text();
    game.TapAt({100, 100});
    // Called again right after the tap, when it would be easiest to show, and pay, the chest
    // twice.
    rewards->PopUI();
    CHECK(!game.Window("HotelUI/ClaimReward"));
    game.Run(2);
    CHECK(shownCoins == Format("x{0}", Coins() - coins));
    CHECK(shownDiamonds == Format("x{0}", Diamonds() - diamonds));
}

TEST_CASE("in the cup a level costs its fee, once, and its video pays tokens instead of coins") {
    TestLevel game(11006);
    Videos videos;
    StorageChallengeCup& cup = ChallengeCup::Model::GetData();
    cup.IsUnlockChallengeCup = true;
    cup.CurrentHotelId = 11;
    cup.TodaySuccessCount = 1;
    ChallengeCup::Model::Instance().DecoCoinAddNum = 4;
    ChallengeCup::Model::GetChallengeCupReward()->DecoTokenAdFactor = 1.38f;  // 6.9 tokens
    ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
    // The fee of 50 leaves 50, and the video must leave all 100.
    HotelCoinModel::Instance().SetCoin(100);
    SUBCASE("fee") {
        LevelObjWindow::Open(UIWindowType::Fixed, {true, true});
        CHECK(game.Text("ExpenditureTag") == "x50");
        Hammer(game, "PlayButtonGroup");
        CHECK(Coins() == 50);
    }
    SUBCASE("video") {
        Own(ChallengeCup::Model::CurrencyId(), 10);
        LevelResultController::Open(UIWindowType::Fixed, {0, 11006, 6});
        // The count starts at 6, below the 10 tokens owned, and must end at 16: those 10 and the 6
        // of the video. The 6.9 are cut, not rounded, on the button as in the stock.
        CHECK(game.Text("StarButton") == "6");
        REQUIRE(game.RunUntil([&] { return bool(game.Find("DoubleButton")); }));
        CHECK(game.Text("DoubleButton") == "+6 tokens");
        game.Click("DoubleButton");
        videos.End(true);
        game.Run(1.5);
        CHECK(game.Text("StarButton") == "16");
        CHECK(Coins() == 100);
    }
}
