/*
 * Drives the magic gift through a scripted game: points raise its level, its window plays the
 * climb, and a purchase pays out what the level holds. GiftGame wraps the shared event fixture
 * with the window, the entrance and the model, so a case usually grows the gift, opens the window,
 * clicks the buy button and compares what the player owns before and after. In the tables the game
 * starts with, a level takes three points: 0 to 2 are level one, 3 to 5 level two, 6 to 8 level
 * three, and 9 is the top. The model is a singleton, so each case builds its own GiftGame before
 * it touches the gift.
 */
#include "TestOffers.h"
#include "engine/motion/Figure.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/WholeRun.h"
#include "events/magicgift/MagicGiftModel.h"
#include "events/magicgift/UIMain.h"

namespace {

using namespace TestOffers;

struct GiftGame : TestEvents {
    static constexpr const char *Entrance = "EventMagicGift_UIEntrance", *Buy = "Right/btnBuy";

    GiftGame() : TestEvents("OPS_EVENT_TYPE_MAGIC_GIFT") {}

    static Activity::MagicGift::Model& Gift() { return Activity::MagicGift::Model::Instance(); }
    static bool IsShown() { return bool(Window(Activity::MagicGift::UIMain::Path)); }
    // Makes one AddProgress call per point, and none for zero or less. The result is ignored, so a
    // case may ask for more points than the gift can take.
    static void Grow(int points) {
        while (points-- > 0) Gift().AddProgress();
    }
    // The window may pop up by itself, so this first gives it a chance to. The entrance is clicked
    // only if it stayed away.
    void Open() {
        if (!RunUntil(&IsShown, 2)) Click(Entrance);
        Run(0.5);
    }
    void Close() {
        Click("EventMagicGift/Root/CloseButton");
        Run(0.5);
    }
    std::string Animation() { return Find("Giftossa")->Get<FigureGraphic>()->Animation(); }
    // Swaps the tables of the running gift while id, type and times stay the same. The levels are
    // JSON objects joined by commas, without the outer brackets, and there are three equal rewards
    // of 7 pieces of item 101.
    void UseLevels(const std::string& levels) {
        std::string reward = R"({"RewardGroupId": 1, "ItemId": [101], "ItemCount": [7], "ChestLook": 1})";
        Activity::Record run{.ActivityId = Gift().ActivityId(), .ActivityType = Gift().ActivityType()};
        run.StartTime = Gift().StartTime();
        run.EndTime = run.RewardEndTime = Gift().EndTime();
        run.ConfigJson = R"({"base": [)" + levels + R"(], "rewards": [)" + reward + "," + reward + "," + reward + "]}";
        Gift().InitFromServerData(run);
    }
};

}  // namespace

TEST_CASE("however the purchase of the magic gift ends, what is paid arrives once and ends the offer") {
    // Each kind of payment gets a game of its own, so a purchase in one round can't decide the
    // checks of the next.
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        GiftGame game;
        game.Grow(6);
        game.Gift().Shown();
        int diamonds = Diamonds(), shoes = Owned(601);
        game.Open();
        game.Click(game.Buy);
        Pay(game, payment, [&] {
            if (payment == Payment::Late) game.Close();
        });
        if (IsPaid(payment)) CloseChest(game);
        // The list is fetched again before the checks, so a paid offer that came back with it, or
        // a second delivery, would show in them.
        game.FetchList();
        CHECK(Diamonds() - diamonds == (IsPaid(payment) ? 183 : 0));
        CHECK(Owned(601) - shoes == (IsPaid(payment) ? 3 : 0));
        CHECK(game.IsShown() == !IsPaid(payment));
        CHECK(bool(game.Find(game.Entrance)) == !IsPaid(payment));
        // The call itself adds a point to an unpaid gift, which is why it comes last.
        CHECK(game.Gift().AddProgress() == !IsPaid(payment));
    }
}

TEST_CASE("a magic gift that is paid after its run brings what was ordered, and leaves the next run alone") {
    GiftGame game;
    game.Grow(3);
    game.Gift().Shown();
    int diamonds = Diamonds();
    game.Open();
    game.Click(game.Buy);
    // doctest runs the case from the top for each subcase, so the flag starts as false both times.
    bool isNextRun = false;
    SUBCASE("no run goes on") {}
    SUBCASE("the next one has begun") { isNextRun = true; }
    Pay(game, Payment::Late, [&] {
        game.ToEnd();
        if (isNextRun) game.ToNextRound();
    });
    // Three points are level two, which holds 138. The order keeps that amount even though the run
    // it was placed in is over when the payment arrives.
    CHECK(Diamonds() == diamonds + 138);
    CHECK(game.Gift().IsActivityOpened() == isNextRun);
    if (isNextRun) CHECK(game.Gift().GameProgress() == 0);
}

TEST_CASE("won levels make the magic gift grow, and it pops up at first and at each new level of its own") {
    GiftGame game;
    REQUIRE(game.RunUntil(&game.IsShown));
    game.Run(1);
    Picture(game, "gift_1");
    CHECK(game.Text("SliderProgress/Text") == "0/3");
    game.Close();
    Picture(game, "gift_home");
    game.Grow(1);

    // Progress is the total after the level, counted on from the one point given above: a loss
    // leaves 1, a win makes 2, and the next win makes 3, which is a new level and so pops up.
    const struct {
        bool Wins;
        int Progress;
        bool PopsUp;
    } levels[] = {{false, 1, false}, {true, 2, false}, {true, 3, true}};
    for (const auto& level : levels) {
        EventLevels::Enter(game);
        (level.Wins ? EventLevels::Win : EventLevels::Lose)(game);
        game.Frames(2);
        CHECK(game.Gift().GameProgress() == level.Progress);
        CHECK(game.Gift().IsPopup() == level.PopsUp);
        EventLevels::GoHome(game);
    }
    // 3 and 20 would be 23, but the points stop at 9.
    game.Grow(20);
    CHECK(game.Gift().GameProgress() == 9);
}

TEST_CASE("the window plays the magic gift's climb level by level, and sells only when it is near its end") {
    GiftGame game;
    game.Grow(2);
    game.Open();
    game.Close();
    // The window last showed 2 points, level one, and now finds 7, level three. It therefore has
    // two climbs to play, and the click on the buy button falls into them.
    game.Grow(5);
    game.Open();
    game.Click(game.Buy);
    for (const char* animation : {"Lv1_Lv2", "Lv2_Idle", "Lv2_Lv3", "Lv3_Idle"}) {
        REQUIRE(game.RunUntil([&] { return game.Animation() == animation; }, 5));
        game.Run(0.6);
        Picture(game, std::string("gift_") + animation);
    }
    game.Run(1);
    CHECK_FALSE(game.Window(PaymentSheet::Path));
    // 7 points are one past the 6 where level three begins, hence 1 of 3.
    CHECK(game.Text("SliderProgress/Text") == "1/3");
    CHECK(game.Text("Right/Count") == "x183");
    CHECK(game.Text("Right/Discount") == "-55%");

    game.Close();
    // 7 and 2 reach the top at 9, where no next level is left and the bar has no text.
    game.Grow(2);
    game.Open();
    game.Run(4);
    Picture(game, "gift_4");
    CHECK(game.Animation() == "Lv4_Idle");
    CHECK(game.Text("SliderProgress/Text") == "");
    CheckRefusedOffline(game, game.Buy);
}

TEST_CASE("the magic gift's bar spans the way to the next level, and new tables replace the old") {
    GiftGame game;
    game.UseLevels(R"({"Id": 1}, {"Id": 2, "PassLevelCount": 2}, {"Id": 3, "PassLevelCount": 5})");
    // Level two begins at 2 points and level three at 5. With 4 points the bar therefore shows 4 -
    // 2 = 2 out of 5 - 2 = 3.
    CHECK(game.Gift().GetProgressForShow(4) == 2);
    CHECK(game.Gift().GetMaxProgress(4) == 3);
    CHECK(game.Gift().GetRewards(4).ItemCount[0] == 7);

    // Refused are a single level, a second level without its count, and four levels without Ids
    // beside three rewards.
    for (const char* unfit : {R"({"Id": 1})", R"({"Id": 1}, {"Id": 2})",
                              R"({}, {"PassLevelCount": 1}, {"PassLevelCount": 2}, {"PassLevelCount": 3})"}) {
        CHECK_THROWS(game.UseLevels(unfit));
    }
}

TEST_CASE("the magic gift has its point in the very frame in which the win is recorded") {
    GiftGame game;
    game.Gift().Shown();
    EventLevels::Enter(game);
    Routines::Start(WholeRun::WinWithoutChapterChest());
    // The run stops in the first frame that counts the win, and no other frame passes before the
    // check. A point that came a frame later would fail it.
    REQUIRE(game.RunUntil([] { return WholeRun::Wins() == 1; }));
    CHECK(game.Gift().GameProgress() == 1);
}
