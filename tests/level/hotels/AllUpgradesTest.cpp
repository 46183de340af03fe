#include "engine/draw/Screen.h"
#include "level/Player.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"

namespace {

void EnterWithAllUpgrades(TestLevel& game, int levelId) {
    CAPTURE(levelId);
    game.Enter(levelId, {.Change = [](HotelLevelConfig&) { Upgrades::GrantAll(); }, .IsRunning = false});
    REQUIRE(game.RunUntil([] { return TestLevel::Level().IsStart; }, 120));
    for (const Ref<HotelBaseComponent>& facility : game.Map().HotelComponents) {
        auto best = ClientMgr::Instance().UpgradeModel->GetMaxConfig(facility->ID());
        if (best) CHECK_MESSAGE(facility->Level() == best->Level, facility->HungNode());
    }
}

void WinWithAllUpgrades(TestLevel& game, int levelId) {
    CAPTURE(levelId);
    EnterWithAllUpgrades(game, levelId);
    CHECK_MESSAGE(Player(game).Play(), game.Level().GetCurrent() << " of " << game.Level().CompleteTarget);
    game.Quit();
}

// In the first the upgrades arrive on the map that stands; for the others it is built with them.
void WinLevelsThatComeAgain(const ShippedHotel& hotel) {
    TestHotels game(hotel);
    WinWithAllUpgrades(game, hotel.LastLevelId() + 1);
    if (!hotel.IsOfEvent()) CHECK(ClientMgr::Instance().CurLevelId() == hotel.LastLevelId() + 2);

    auto map = WorldConfigModel::GetConfigMap(hotel.MapId);
    if (!LongRun::IsOn()) {
        EnterWithAllUpgrades(game, hotel.LevelId(map->LevelLimit));
        CHECK(Player(game).PlayUntil([] { return TestLevel::Level().GetCurrent() > 0; }));
        return;
    }
    for (int number = map->LevelLimit - map->LoopLevelCount + 1; number <= map->LevelLimit; ++number) {
        WinWithAllUpgrades(game, hotel.LevelId(number));
    }
}

}  // namespace

TEST_CASE("in every hotel the levels that come again are won with all upgrades") {
    ForEachHotel(&WinLevelsThatComeAgain);
}

TEST_CASE("in a paused level nothing on the map moves") {
    for (int levelId : {11025, 31005}) {
        CAPTURE(levelId);
        TestLevel game(levelId, {.Change = [](HotelLevelConfig&) { Upgrades::GrantAll(); }});
        float busy = Clock::Instance().Time() + 40;
        Player(game).PlayUntil([&] { return Clock::Instance().Time() > busy; });
        game.Level().Pause();
        game.Run(4);  // what was in the air lands, and goes
        std::vector<uint8_t> before = Screen::Instance().Shot().Bytes;
        game.Run(0.4);
        CHECK((Screen::Instance().Shot().Bytes == before));
    }
}
