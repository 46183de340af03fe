#include "LongRun.h"
#include "events/giftdrop/GiftDropGame.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/themes/figures/RandomGiftComponent.h"

using namespace TestGiftDrop;

// Serves the guests, and taps each gift once when it has landed.
static void PlayGathering(GiftDropGame& game, int levelId) {
    REQUIRE(StraightToLevel::Prepare(levelId));
    EventLevels::Enter(game);
    std::vector<Ref<HotelBaseComponent>> tapped;
    auto newGift = [&]() -> Ref<HotelBaseComponent> {
        for (const auto& gift : TestLevel::Map().RandomGiftsInMap) {
            if (gift->As<RandomGiftComponent>()->IsEnable && !std::ranges::count(tapped, gift)) return gift;
        }
        return nullptr;
    };
    Player player(game);
    while (player.PlayUntil([&] { return bool(newGift()); }) && EventLevels::Level().IsStart) {
        tapped.push_back(newGift());
        game.Tap(tapped.back()->Host());
    }
    game.Run(1);
    EventLevels::GoHome(game);
}

// Without upgrades this player loses four levels in ten. The short form plays one day, which has to bring its share.
TEST_CASE("five levels and the free bundle a day let the tree reach its top before the carnival ends") {
    constexpr int levelsADay = 5, days = 11, freeBundle = 1;
    GiftDropGame game;
    const int firstLevel = TestEvents::FirstLevel(), lastLevel = firstLevel + 8;
    int price = 0, levelId = firstLevel, daysPlayed = LongRun::IsOn() ? days : 1;
    for (const auto& stage : Model::Tables().TreeLevelList) price += stage->UnlockCostCount;
    for (int day = 0; day < daysPlayed; ++day) {
        if (day > 0) game.PassDays(1);
        REQUIRE(game.Carnival().IsActivityOpened());
        game.Carnival().BuyBundle(freeBundle);
        for (int i = 0; i < levelsADay; ++i) {
            PlayGathering(game, levelId);
            levelId = levelId == lastLevel ? firstLevel : levelId + 1;
        }
    }
    CHECK(Owned(Stocking) * days >= price * daysPlayed);
}
