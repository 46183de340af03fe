/*
 * Plays the Thanksgiving tile board from collecting leaves to the rewards they buy. TilesGame
 * starts a run of the event, waits for the board and adds tokens by cheat; the cases then pick
 * tiles through the window or unlock them directly in the model. Leaves come from served orders in
 * won levels, from videos and from store bundles, and all these end in the one count that
 * TokensCount reports. Several cases restart the game, cut it off or end the run midway, to prove
 * that tokens and rewards survive and are not paid twice.
 */
#include "TestAds.h"
#include "TestPayments.h"
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/tiles/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"
#include "level/orders/OrderAttrManager.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/StoreModel.h"

namespace {

using namespace EventLevels;
using TileBoard = Thanksgiving::Model;

// The board of the first day is open.
struct TilesGame : TestEvents {
    // Item ids in the player's wallet, not amounts. The leaves are the tokens that the board
    // takes.
    static constexpr int Diamonds = 101, Leaves = 157;

    explicit TilesGame(int tokens = 0) : TestEvents("OPS_EVENT_TYPE_THANKSGIVING") {
        // The board must be open before tokens are added, as the cases start from its screen.
        REQUIRE(RunUntil([] { return IsBoardOpen(); }));
        RunCheat("Thanksgiving/Add tokens", std::to_string(tokens));
        Run(0.6);
    }
    static TileBoard& Model() { return TileBoard::Instance(); }
    static bool IsBoardOpen() { return bool(Thanksgiving::UIMain::Get()); }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    // The orders of the current level that still carry a leaf, which is how a case learns what the
    // level offers.
    static int Marked() { return OrderAttrManager::Instance().GetOrderCountRemain(OrderAttrType::Thanksgiving); }
    // Writes the number of finished orders straight into the level's order data, so a case can win
    // or lose with a chosen number served without playing the guests.
    static void Serve(int orders) {
        OrderAttrManager::Instance().GetOrderBase(OrderAttrType::Thanksgiving)->CountFinished = orders;
    }
    void Pick(int tile) {
        Click(Format("CellGroup/{0}/Root", tile));
        // Waits out the flight of the token and the opening of the tile. A case that wants to
        // interrupt them has to click the tile itself.
        Run(3.5);
    }
};

}  // namespace

TEST_CASE("whichever tiles are picked, they hold the rewards in the order of the table") {
    TilesGame game(30);
    int diamonds = game.Owned(game.Diamonds);
    // Tile 7 is picked twice, but the second pick costs nothing: 30 tokens pay for tiles 7, 0 and
    // 19 at 10 each, and the count ends at 0. The third reward of the table is 3 diamonds, so it
    // lies under tile 19.
    for (int tile : {7, 7, 0, 19}) game.Pick(tile);
    CHECK(game.Owned(game.Diamonds) == diamonds + 3);
    CHECK(game.Text("CurrencyGroup/Count") == "0");
    game.Picture("tiles_board");

    game.Pick(1);
    // No tokens are left, so the tile stays closed and a notice covers the board.
    CHECK_FALSE(game.Model().TileIsUnlock(1));
    CHECK_FALSE(game.CanClick(*game.Find("CellGroup/1/Root")));  // under the notice

    game.Restart();
    game.FetchList();
    game.Run(2);
    // On the second start the board doesn't open by itself; it has to be reached through the
    // entrance.
    CHECK_FALSE(game.IsBoardOpen());
    ClickEntrance(game, "EventThanksGiving_Entrance");
    game.Run(1);
    // The opened tiles keep their rewards over the restart: 7 was first and shows 400, 19 was
    // third and shows 3.
    CHECK(game.Text("CellGroup/7/Root/FG/Number") == "x400");
    CHECK(game.Text("CellGroup/19/Root/FG/Number") == "x3");
    CHECK_FALSE(game.Find("CellGroup/1/Root/FG"));
    game.Click("HelpButton");
    game.Run(1);
    game.Picture("tiles_help");
    CHECK(game.Find("ThanksGivingMainHelp"));
}

TEST_CASE("with the last tile, leaves are neither sold nor found any more") {
    TilesGame game(210);
    // The model opens every tile but 0, so that the last one goes through the window and the gift
    // and video buttons are seen to vanish with it.
    for (int tile = 1; tile < TileBoard::CELL_COUNT; ++tile) REQUIRE(game.Model().RewardUnlock(tile));
    CHECK(game.Find("GiftGroup"));
    CHECK(game.Model().BundleCanBuy());
    game.Pick(0);
    game.Picture("tiles_all_open");
    CHECK_FALSE(game.Find("GiftGroup"));
    CHECK_FALSE(game.Find("VideoButton"));
    CHECK_FALSE(game.Model().BundleCanBuy());
    CHECK_FALSE(game.Model().CanShowLevelStartTip());
    Enter(game);
    CHECK(game.Marked() == 0);
}

TEST_CASE("a tile is paid for and pays exactly once, wherever the game is cut off") {
    TilesGame game(30);
    // Two tiles take 20 of the 30 tokens, which leaves exactly the price of tile 5, whose reward
    // is the third one, 3 diamonds.
    for (int tile : {0, 1}) game.Model().RewardUnlock(tile);
    game.Run(3);
    int diamonds = game.Owned(game.Diamonds);
    // Runs after each cut. Tile 5 is unlocked once more: if the cut came before the payment this
    // opens it, otherwise it must change nothing. Both ways end with no tokens and 3 diamonds
    // more.
    auto goOn = [&] {
        game.FetchList();
        game.Model().RewardUnlock(5);
        CHECK(game.Model().TokensCount() == 0);
        CHECK(game.Owned(game.Diamonds) == diamonds + 3);
    };
    CHECK(game.CutOffAtEverySave([&] { game.Pick(5); }, goOn) > 0);
}

TEST_CASE("a run that ends while a token flies takes nothing, and leaves the screen free") {
    TilesGame game(10);
    // A bare click instead of Pick, so that the run ends before the token has landed.
    game.Click("CellGroup/3/Root");
    game.ToEnd();
    game.Run(2);
    CHECK_FALSE(game.IsBoardOpen());
    CHECK_FALSE(game.Model().EntranceNode());
    CHECK(game.TryClick("IntegrationButton", 2));
}

TEST_CASE("only won levels pay their leaves, in turn and up to the cap") {
    // One game plays these rows in order. Paid is what the level adds to the tokens: with 158
    // earned before and 5 served, the cap of 160 leaves room for 2.
    const struct {
        const char* Name;
        int EarnedBefore, Offered, Served;
        void (*End)(TestGame&);
        int Paid;
    } levels[] = {{"won", 0, 4, 3, &Win, 3},
                  {"lost", 3, 5, 2, &Lose, 0},
                  {"won without any", 3, 5, 0, &Win, 0},
                  {"won near the cap", 158, 5, 5, &Win, 2},
                  {"at the cap", 160, 0, 0, &Win, 0}};
    TilesGame game;
    for (auto& level : levels) {
        INFO(std::string(level.Name));
        // Sets what levels have paid so far, so the cap is reached without playing dozens of
        // levels. The tokens themselves are not touched, hence the comparison with the count read
        // next.
        game.Model().GetData().TokenByLevel = level.EarnedBefore;
        int tokens = game.Model().TokensCount();
        Enter(game);
        CHECK(game.Marked() == level.Offered);
        game.Serve(level.Served);
        level.End(game);
        CHECK(game.Model().TokensCount() == tokens + level.Paid);
        // The widget is checked after wins, and it is there whenever the level offered leaves,
        // even if none was served.
        if (level.End == &Win) CHECK(bool(game.Model().WidgetNode()) == (level.Offered > 0));
        GoHome(game);
    }
}

TEST_CASE("a leaf that has been served is warned of, and counted beside the result") {
    TilesGame game(7);
    Enter(game);
    REQUIRE(Player(game).PlayUntil([&] { return game.Model().OrdersServed() == 1; }));
    game.Run(0.6);
    game.Picture("tiles_level");
    AskToQuit(game);
    game.Run(1);
    CHECK(game.Text("ThanksGivingWarning/Root/CountText") == "x1");
    game.Picture("tiles_warning");
    game.Click("BottomGroup/Continue");
    Win(game);
    // The result first shows the 7 tokens from before the level and then counts up to 8.
    CHECK(game.Text("ThanksGivingSchedule/Root/Text") == "7");
    game.Run(3);
    CHECK(game.Text("ThanksGivingSchedule/Root/Text") == "8");
    game.Picture("tiles_result");
}

TEST_CASE("the play button shows the token that the next level pays, that of a pass as well") {
    for (auto [type, token] :
         {std::pair{"OPS_EVENT_TYPE_THANKSGIVING", 157}, {"OPS_EVENT_TYPE_BP_VALENTINE2022", 174}}) {
        // The plain TestEvents is used because the type changes with the round and TilesGame is
        // bound to one event.
        TestEvents game(type);
        Enter(game);
        GoHome(game);
        Ref<Node> icon = game.Find("LevelRushIcon/Image");
        REQUIRE(icon);
        CHECK(icon->Get<Image>()->Picture() == HotelItemModel::GetItemSprite(token));
    }
}

TEST_CASE("each day allows two more videos, and those not watched are kept") {
    TilesGame game;
    // With a second day begun, 2 + 2 videos are allowed. The first of the five is broken off and
    // uses up none of them, so four are paid with 5 tokens each, 20 in all.
    game.PassDays(1);
    Videos videos;
    for (bool isWatched : {false, true, true, true, true}) {
        game.Click("VideoButton");
        videos.End(isWatched);
        game.Run(2);
    }
    CHECK(game.Text("CurrencyGroup/Count") == "20");
    CHECK(game.Text("VideoButton/Timer").starts_with("23:5"));
    game.Click("VideoButton");
    // The sixth click must not start a video, so the number shown stays at 5.
    CHECK(videos.Shown() == 5);
    game.Picture("tiles_videos");
}

TEST_CASE("the gift button leads to bundles, whose leaves pass the cap, until they are sold out") {
    TilesGame game;
    // Levels can't pay any more at 160, which proves that the bundles don't count against that
    // cap: three of them still bring 3 x 30 = 90.
    game.Model().GetData().TokenByLevel = 160;
    CHECK(game.Text("GiftGroup/Count") == "+30");
    game.Click("GiftGroup");
    game.Run(1.5);
    game.Picture("tiles_shop");
    CHECK_FALSE(game.IsBoardOpen());
    for (int bought = 0; bought < 3; ++bought) {
        CHECK(game.Model().BundleCanBuy());
        StoreModel::Instance().Purchase(35);
        Pay(game);
        game.Run(2);
    }
    CHECK(game.Model().TokensCount() == 90);
    CHECK_FALSE(game.Model().BundleCanBuy());
}

TEST_CASE("leaves that are paid for when no run is open wait for the next one") {
    TilesGame game;
    StoreModel::Instance().Purchase(35);
    // The run ends between the purchase and the answer of the store, so the leaves have no run to
    // go to until the next round.
    Pay(game, Payment::Late, [&] { game.ToEnd(); });
    game.ToNextRound();
    CHECK(game.Model().TokensCount() == 30);
    game.Restart();
    game.FetchList();
    // Still 30 and not 60: a restart must not deliver the same purchase again.
    CHECK(game.Model().TokensCount() == 30);
}

TEST_CASE("a player's week ends before the run does, and the next run starts afresh") {
    TilesGame game(25);
    game.Model().RewardUnlock(4);
    game.Click("ThanksGivingPanel/Root/CloseButton");
    // Stops 100 seconds before the week is over; the 200 skipped below then lead 100 seconds past
    // it.
    game.PassSeconds(7 * 86'400 - 100);
    CHECK(game.Model().IsActivityActive());
    UIManager::Instance().CloseAllOpenWindows(true);
    game.SkipSeconds(200);
    game.Run(2);
    CHECK_FALSE(game.Find("EventThanksGiving_Entrance"));
    HotelItemModel::Instance().AddItem(game.Leaves, 5);
    // 25 tokens less 10 for tile 4 leave 15. Leaves added after the week are not counted, or there
    // would be 20.
    CHECK(game.Model().TokensCount() == 15);

    game.ToNextRound();
    CHECK_FALSE(game.Model().TileIsUnlock(4));
    HotelItemModel::Instance().AddItem(game.Leaves, 5);
    // The new run has dropped the old 15 tokens along with the open tile, so just the 5 new ones
    // count.
    CHECK(game.Model().TokensCount() == 5);
}

TEST_CASE("who came late goes on collecting leaves in the time of rewards") {
    TilesGame game;
    // The player's own week would begin 1000 seconds before the run ends, so it reaches into the
    // time of rewards.
    game.Model().GetData().OpenTime = int64_t(game.Model().EndTime()) - 1000;
    game.ToRewardTime();
    CHECK(game.Model().TimeLeftText().starts_with("23"));
    Enter(game);
    CHECK(game.Marked() == 4);
    game.Serve(2);
    Win(game);
    CHECK(game.Model().TokensCount() == 2);
}

TEST_CASE("the guides show all rewards, have them shuffled, and tell where leaves come from") {
    TilesGame game(10);
    game.Click("ThanksGivingPanel/Root/CloseButton");
    game.Run(1);
    // Guides are switched on and reset while the board is closed, so that opening it again plays
    // them.
    HotelWorldGuideManager::Instance().OpenGuide = true;
    game.Model().RepeatGuides();
    Thanksgiving::UIMain::Open();
    game.Run(0.6);
    game.Picture("tiles_preview");
    // The preview shows 60 on tile 0, yet the same tile shows 400 when picked at the end: the
    // place in the preview doesn't decide the reward, the order of picking does.
    CHECK(game.Text("CellGroup/0/Root/FG/Number") == "x60");
    Learner learner(game);
    // The comma runs a guide step at each poll and hands back just the condition after it.
    REQUIRE(game.RunUntil([&] { return learner.FollowStep(), bool(game.Find("CellGroupAnimation")); }));
    game.Run(1);
    game.Picture("tiles_shuffle");
    REQUIRE(game.RunUntil([&] { return learner.FollowStep(), learner.Steps == 9; }));
    game.Pick(0);
    CHECK(game.Text("CellGroup/0/Root/FG/Number") == "x400");
}

TEST_CASE("tables that leave a tile without a reward are refused") {
    TilesGame game;
    // The base table is complete, but a single reward can't fill a board of many tiles, so the
    // load has to throw.
    const char* tables = R"({"base": [{"TokenID": 157, "TokenCost": 1, "TokenFromLevel": [1]}],
        "reward": [{"Items": 101, "ItemsCount": 1, "Order": 1, "ShowOrder": 1}]})";
    CHECK_THROWS(game.GiveTables(tables));
}
