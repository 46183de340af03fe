#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/diamondgift/DiamondGiftController.h"
#include "player/wallet/Currencies.h"
#include "services/store/window/UIStore.h"

namespace {

using namespace TestOffers;

struct DealGame : TestEvents {
    static constexpr const char *Entrance = "DiamondGiftButton", *Buy = "DiamondGift/Root/Button";

    explicit DealGame(int diamonds, int level = 11021) : TestEvents(TestEventsStart{.Level = level}) {
        Deal().TriggersAfterLevels = true;
        HotelDiamondModel::Instance().SetDiamondNumber(diamonds);
    }

    static DiamondGiftModel& Deal() { return DiamondGiftModel::Instance(); }
    static bool IsShown() { return bool(Window(DiamondGift::DiamondGiftController::Path)); }
    bool PopsAfterLevel() {
        EventLevels::Enter(*this);
        EventLevels::GoHome(*this);
        return RunUntil(&IsShown, 3);
    }
};

}  // namespace

TEST_CASE("the diamond gift comes after a level, is bought once, and doesn't come again in that hotel") {
    DealGame game(100);
    CHECK_FALSE(game.Deal().CheckShow());
    REQUIRE(game.PopsAfterLevel());
    game.Run(0.6);
    Picture(game, "diamond");
    game.Click("BGGroup/CloseButton");
    HotelDiamondModel::Instance().SetDiamondNumber(99);  // the pack stays the one for 100
    int shoes = Owned(601);
    EventLevels::ClickEntrance(game, game.Entrance);
    game.Click(game.Buy);
    game.Run(2);
    CHECK(Diamonds() == 99 - 40);
    CHECK(Owned(601) - shoes == 15);
    CHECK_FALSE(game.Find(game.Entrance));
    CHECK_FALSE(game.PopsAfterLevel());
}

TEST_CASE("too few diamonds lead to the shop, and cost nothing") {
    DealGame game(17);
    REQUIRE(game.PopsAfterLevel());
    game.Click(game.Buy);
    CHECK(game.RunUntil([] { return bool(Store::UIStore::Get()); }, 3));
    CHECK(Diamonds() == 17);
    CHECK(game.Deal().CheckShow());
}

TEST_CASE("when its time is up the diamond gift goes, with its open window") {
    DealGame game(500);
    REQUIRE(game.PopsAfterLevel());
    game.PassSeconds(7100);
    CHECK(game.IsShown());
    game.PassSeconds(100);
    game.Run(1);
    CHECK_FALSE(game.IsShown());
    CHECK_FALSE(game.Find(game.Entrance));
}

TEST_CASE("the diamond gift spares new players") { CHECK_FALSE(DealGame(100, 11010).PopsAfterLevel()); }
