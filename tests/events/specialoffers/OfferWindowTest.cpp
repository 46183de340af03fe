/*
 * Plays special offers through a simulated game, from the window that pops up after a level to the
 * payment and the goods. OpenStarterPack is the short way in: it wins level 11022 and clicks the
 * home entrance, after which a case clicks the buy button and lets Pay answer for the store. Goods
 * are compared with a balance read before the purchase, so the starting amounts don't matter.
 * Windows and payments need game time, which is why Run or RunUntil stands between an action and
 * its check.
 */
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "events/specialoffers/OfferGame.h"
#include "ui/tasks/TaskSystem.h"

namespace {

constexpr const char* StarterBuy = "HotelStarterPack/Root/Button";
constexpr const char* StarterButton = "1_HotelStarterPackButton";

bool IsStarterPackShown() { return bool(TestGame::Window(UINameConst::StarterOfferUI)); }

void OpenStarterPack(OfferGame& game) {
    game.EndLevel(11022, true);
    EventLevels::ClickEntrance(game, StarterButton);
}

}  // namespace

TEST_CASE("the starter pack pops up after its level, once, and stays behind its button until it is bought") {
    OfferGame game;
    EventLevels::Enter(game);
    EventLevels::Win(game);
    EventLevels::GoHome(game);
    REQUIRE(game.RunUntil(&IsStarterPackShown, 10));
    game.Run(0.6);
    TestOffers::Picture(game, "starter");
    CHECK(game.Text(StarterBuy) == "$1.99");
    // The countdown has just begun from a whole day, so hours and minutes are fixed while the
    // seconds may already differ.
    CHECK(game.Text("HotelStarterPack/Root/Text").starts_with("23:59:"));
    CHECK(game.Find("goods/reward5"));
    CHECK_FALSE(game.Find("goods/reward6"));
    game.Click("Root/close");
    game.Run(1);
    // Once closed, the pack must not come up by itself again; from here on it is reached through
    // its button.
    CHECK_FALSE(game.Offers().PopUI());

    int diamonds = TestOffers::Diamonds();
    EventLevels::ClickEntrance(game, StarterButton);
    game.Click(StarterBuy);
    Pay(game);
    game.Run(1.5);
    CHECK(TestOffers::Diamonds() - diamonds == 110);
    CHECK(Save::Hotel().HasGotStarterPack);
    CHECK_FALSE(IsStarterPackShown());
    CHECK_FALSE(game.Find(StarterButton));
}

TEST_CASE("whatever the store answers, an offer is paid once or stays on sale") {
    // Each answer of the store gets a game of its own, so a purchase in one round can't change the
    // next.
    for (Payment payment : {Payment::Cancelled, Payment::Late, Payment::AfterRestart}) {
        CAPTURE(int(payment));
        OfferGame game;
        OpenStarterPack(game);
        int shoes = TestOffers::Owned(601);
        game.Click(StarterBuy);
        Pay(game, payment, [&] {
            // The day passes between the click and the answer, so a late payment arrives for an
            // offer that has run out and must still deliver its six items.
            if (payment == Payment::Late) game.SkipSeconds(OfferGame::Day);  // the offer is over by then
        });
        game.Run(2);
        CHECK(TestOffers::Owned(601) - shoes == (IsPaid(payment) ? 6 : 0));
        // An empty string means that no offer is left on sale; "1" is the starter pack, which an
        // unpaid attempt must leave there.
        CHECK(game.OnSale() == (IsPaid(payment) ? "" : "1"));
        CHECK(IsStarterPackShown() == !IsPaid(payment));
    }
}

TEST_CASE("nothing is sold without a network, or when the time is up") {
    OfferGame game;
    OpenStarterPack(game);
    SUBCASE("offline") { TestOffers::CheckRefusedOffline(game, StarterBuy); }
    SUBCASE("too late") {
        game.SkipSeconds(OfferGame::Day);
        game.Click(StarterBuy);
        game.Run(1);
        // Neither the payment sheet nor the entrance may exist after a full day, even though the
        // buy button was clicked.
        CHECK_FALSE(game.Window(PaymentSheet::Path));
        CHECK_FALSE(game.Find(StarterButton));
    }
}

TEST_CASE("levels bring no offer to a new player, but the third day does, at whatever level") {
    OfferGame game(11019);
    for (int level = 11001; level < 11020; ++level) {
        // Three losses and then a win on each of the 19 levels from 11001 to 11019 make 76
        // endings, none of which may start an offer.
        for (bool isWin : {false, false, false, true}) game.EndLevel(level, isWin);
    }
    CHECK(game.OnSale() == "");
    game.Restart(4 * OfferGame::Day);
    CHECK(game.OnSale() == "9");
    CHECK(game.RunUntil([] { return bool(TestGame::Window(UINameConst::OtherSpecialOfferUI)); }, 5));
}

TEST_CASE("cheats start, show and clear offers, each of which has its button") {
    OfferGame game(12005, "de");
    for (const char* chain : {"1", "2", "5"}) RunCheat("Special offers/Start a chain", chain);
    game.Run(1);
    TestOffers::Picture(game, "buttons");
    // Three chains were started, so three entrances must stand side by side.
    CHECK(UIEntrance::AtHome()->GetEntrances("SpecialOffer").size() == 3);
    game.Offers().GetExistBundles().back()->ShowUI();
    game.Run(0.6);
    TestOffers::Picture(game, "rescue");
    game.Click("Root/close");
    RunCheat("Special offers/Forget all offers");
    game.Run(1);
    RunCheat("Special offers/Show a bundle", "3");
    game.Run(0.6);
    TestOffers::Picture(game, "level");
    CHECK(game.Find("goods/reward6"));
    // Showing a bundle by cheat opens its window without starting an offer, so after the clearing
    // above there is still no entrance.
    CHECK(UIEntrance::AtHome()->GetEntrances("SpecialOffer").empty());
}
