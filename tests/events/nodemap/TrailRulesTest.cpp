/*
 * Checks the rules of the trail: what a node pays, how tickets are earned, bought and spent, how
 * many videos a day count, when the golden pass takes effect, and which tables are refused. Most
 * cases put the stored record into a chosen state, act through the window or the model, and
 * compare the player's items with a count taken just before. RunWith lets a case feed the running
 * trail its own tables with one detail changed.
 */
#include "TestAds.h"
#include "TestPayments.h"
#include "debug/cheats/DebugModel.h"
#include "engine/content/Content.h"
#include "events/nodemap/TrailGame.h"
#include "player/progress/HotelMapModel.h"
#include "ui/texts/LocalizationManager.h"

namespace TestTrail {

// Replaces the first place where the text occurs and keeps the id, type and times of the current
// run, so a game with the trail must be up. The text has to match the table file to the blank; the
// REQUIRE stops a case whose text is no longer there.
static Activity::Record RunWith(const std::string& from, const std::string& to) {
    Model& trail = TrailGame::Trail();
    std::string tables = Content::Instance().Text(std::string(Config::EventHalloween2022ConfigManager::Path) + ".json");
    REQUIRE(tables.find(from) != tables.npos);
    return {.ActivityId = trail.ActivityId(),
            .ActivityType = trail.ActivityType(),
            .StartTime = trail.StartTime(),
            .EndTime = trail.EndTime(),
            .RewardEndTime = trail.RewardEndTime(),
            .ConfigJson = tables.replace(tables.find(from), from.size(), to)};
}

TEST_CASE("a node of the trail pays each of its two rewards once, and the golden one only with the pass") {
    TrailGame game;
    const Config::Node node{
        .Id = 2, .Index = 2, .ItemFree = 101, .ItemCountFree = 1, .ItemGolden = 101, .ItemCountGolden = 10};
    using enum RewardCode;
    // The node stands at index 2 and gives 1 free and 10 golden pieces of the same item, so the
    // sum tells which were paid: 11 for both, 10 when the free one was already claimed. Level 1
    // hasn't reached the node, and Status 1 means the pass is held.
    const struct {
        int Level, Status;
        bool HasFree, HasGolden;
        int Pays;
        RewardCode Answer;
    } cases[] = {{1, 1, false, false, 0, NotReach}, {2, 0, false, false, 1, Ok}, {2, 0, true, false, 0, NotPay},
                 {2, 1, false, false, 11, Ok},      {3, 1, false, true, 1, Ok},  {3, 1, true, false, 10, Ok},
                 {3, 1, true, true, 0, Gained}};
    for (auto [level, status, hasFree, hasGolden, pays, answer] : cases) {
        game.Record().Clear();
        game.Record().Level = level;
        game.Record().Status = status;
        if (hasFree) game.Record().ClaimedNormal.Set(node.Id, 1);
        if (hasGolden) game.Record().ClaimedGolden.Set(node.Id, 1);
        int before = Diamonds();
        CHECK(game.Trail().GetReward(node) == answer);
        // The second claim is made before the diamonds are counted, so a reward paid twice would
        // show up in the sum too.
        CHECK(game.Trail().GetReward(node) != Ok);
        CHECK(Diamonds() - before == pays);
    }
}

TEST_CASE("wins at home grow pumpkins, and with one in hand the trail invites once more that day") {
    using namespace EventLevels;
    TrailGame game;
    game.Decline();
    CHECK(game.Record().TicketCount == 1);
    Enter(game);
    Lose(game);
    GoHome(game);
    CHECK(game.Record().TicketProgress == 0);

    // Starting at 3, the wins make 4, 5 and 6. The sixth turns into a pumpkin and sets the
    // progress back to 0.
    game.Record().TicketProgress = 3;  // of six
    for (int win = 1; win <= 3; ++win) {
        CHECK_FALSE(game.Window(UIEnterTip::Path));
        Enter(game);
        Win(game);
        // Right after the win the widget still shows the old count; the new one is there once it
        // has run for a while.
        CHECK(game.Text("UISchedule/Root/Text") == "Pumpkins: 1");
        game.Run(4);
        CHECK(game.Text("UISchedule/Root/Text") == Format("Pumpkins: {0}", win == 3 ? 2 : 1));
        Picture(game, "trail_widget");
        GoHome(game);
    }
    CHECK(game.Record().TicketProgress == 0);
    // Decline insists on an invitation, so this proves that it came; the next check proves that it
    // doesn't come again.
    game.Decline();
    CHECK_FALSE(game.Trail().CheckAutoPopPassLevel());

    game.Record().TicketProgress = 2;
    // 2 and 5 make 7: six of them become one pumpkin, from 2 to 3, and one is carried over.
    game.Trail().AddTicketProgress(5, "debug");
    CHECK(game.Record().TicketCount == 3);
    CHECK(game.Record().TicketProgress == 1);
}

TEST_CASE("without a pumpkin the trail sends the player home, and in its last two days sells one") {
    TrailGame game;
    game.Enter();
    RunCheat("Pumpkin trail/Set the tickets", "0");
    game.Click("MapPanel/StartButton");
    game.Run(0.5);
    Picture(game, "trail_notice");
    game.Click("UINotice/Root/ConfirmButton");
    REQUIRE(game.RunUntil([] { return bool(LevelObjWindow::Get()); }));
    CHECK(ClientMgr::Instance().CurLevelId() == TestEvents::FirstLevel());
    game.Click("BGGroup/CloseButton");

    game.PassDays(9);
    CHECK_FALSE(game.Trail().CanBuyTicket());
    // The sale is still shut after nine days and open after the tenth.
    game.PassDays(1);
    game.Enter();
    game.Click("MapPanel/StartButton");
    // Turning down the offer brings up the notice that is shown when nothing is for sale, so there
    // are two windows to close.
    game.Click("UIBuyTicket/Root/CloseButton");
    game.Click("UINotice/Root/CloseButton");

    // With two purchases on record the next is the third. The diamonds added below make sure that
    // its price of 20 can be paid.
    game.Record().BuyTicketTime = 2;
    HotelItemModel::Instance().AddItem(101, 20);
    int before = Diamonds();
    game.Click("MapPanel/StartButton");
    game.Run(0.5);
    Picture(game, "trail_ticket");
    game.Click("ButtonGroup/YesButton");
    REQUIRE(game.RunUntil([] { return bool(LevelObjWindow::Get()); }, 1));
    CHECK(before - Diamonds() == 20);
    CHECK(game.Text("PumkinButton") == "1");
    // A price one above what the player owns is refused, and the count of purchases stays at 3.
    CHECK_FALSE(game.Trail().BuyTicket({101, Diamonds() + 1}));
    CHECK(game.Record().BuyTicketTime == 3);
}

TEST_CASE("three boxes of the trail open a day, each for a whole video") {
    TrailGame game;
    game.Enter();
    game.Tap(*game.Find("Place1/ADCell"));
    game.Run(0.5);
    // Before the Videos object below exists, a tap on a box brings just the message to wait.
    CHECK(game.Text("TipBox") == Localized("UI_pleaseWait"));
    Picture(game, "trail_no_video");
    game.TapAt({667, 30});

    Videos videos;
    int before = Diamonds();
    // A video that is broken off gives nothing and leaves the box in place, so the same box can be
    // tapped again for the whole one.
    for (bool watched : {false, true}) {
        game.Tap(*game.Find("Place1/ADCell"));
        game.Frames(3);
        videos.End(watched);
        CHECK(Diamonds() - before == (watched ? 2 : 0));
        CHECK(bool(game.Find("Place1/ADCell")) != watched);
    }
    game.Run(0.2);
    TestOffers::CloseChest(game);
    CHECK(game.Find("Place3/ADCell"));
    CHECK_FALSE(game.Find("Place4/ADCell"));

    // One box was opened above, so two more make three and the fourth request is turned away until
    // the next day.
    for (RewardCode answer : {RewardCode::Ok, RewardCode::Ok, RewardCode::InCd}) {
        CHECK(game.Trail().GetAdReward() == answer);
    }
    game.PassDays(1);
    // The tables are changed so that the outcome is a fixed one, six pieces of item 101. The items
    // are copied out of the callback because they are checked after the call.
    game.Trail().InitFromServerData(RunWith(R"([6, 3, 1],    "ItemTime": 1)", R"([0, 3, 0], "ItemTime": 3)"));
    Rewards::Items found;
    CHECK(game.Trail().GetAdReward([&](const Rewards::Items& items) { found = items; }) == RewardCode::Ok);
    REQUIRE(found.size() == 1);
    CHECK(std::pair(found[0].Id, found[0].Count) == std::pair(101, 6));
}

TEST_CASE("the golden pass opens the gifts behind the player, however late it is paid") {
    for (Payment payment : {Payment::Paid, Payment::Cancelled, Payment::AfterRestart}) {
        TrailGame game;
        game.StandAfter(3);
        // NodeList counts from 0, so this is node 3. Its free gift is taken beforehand, which
        // leaves the golden one as the only thing the node can offer later.
        game.Trail().GetReward(*Model::ConfigMgr().NodeList[2]);
        game.Enter();
        game.Run(0.5);
        Picture(game, "trail_pass");
        CHECK_FALSE(game.Offers(3));
        game.Click("ContentGroup/Button");
        Pay(game, payment);
        // After a restart the player is at home, and the event list has to be fetched before the
        // trail can be entered again.
        if (payment == Payment::AfterRestart) {
            game.FetchList();
            game.Enter();
        }
        game.Run(2);
        CHECK(game.Offers(3) == IsPaid(payment));
        CHECK(bool(UIPurchase::Get()) != IsPaid(payment));
        CHECK(bool(game.Find("ComBuyBundle")) != IsPaid(payment));
    }
}

TEST_CASE("a golden pass that is paid after its run is that of the next") {
    TrailGame game;
    game.Trail().Purchase();
    bool isBoughtAnew = false;
    SUBCASE("which may have another by then") { isBoughtAnew = true; }
    // The payment arrives when the next round is on and gives that round the pass. If it already
    // has one, the late pass is kept for the round after, which is what the last check tells
    // apart.
    Pay(game, Payment::Late, [&] {
        game.ToNextRound();
        if (isBoughtAnew) game.Record().Status = 1;
    });
    CHECK(game.Trail().GetStatus(false) == 1);
    game.ToNextRound();
    CHECK(game.Trail().GetStatus(false) == int(isBoughtAnew));
}

TEST_CASE("tables that don't fit the trail are refused") {
    TrailGame game;
    // Each pair spoils one thing: an interval of zero, another map, two nodes with the same index,
    // a level id changed to 95011, three numbers set to zero, or an empty list.
    const std::pair<const char*, const char*> faults[] = {{R"("TicketInterval": 6)", R"("TicketInterval": 0)"},
                                                          {R"("MapId": 95)", R"("MapId": 44)"},
                                                          {R"("Index":  2)", R"("Index": 3)"},
                                                          {"95010", "95011"},
                                                          {"[6, 3, 1]", "[0, 0, 0]"},
                                                          {R"("BuyTime": [3])", R"("BuyTime": [])"}};
    for (auto [from, to] : faults) {
        CHECK_THROWS_WITH(game.Trail().InitFromServerData(RunWith(from, to)), doctest::Contains("don't fit"));
    }
}

}  // namespace TestTrail
