// What the tables of all hotels must add up to.
#include <cstdlib>
#include <set>

#include "level/hotels/ShippedHotels.h"

namespace {

const Rows<HotelLevelConfig>& LevelsOf(TestGame& game, int mapId) {
    RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, mapId));
    REQUIRE(game.WaitUntil([&] { return !fetching.Running(); }));
    REQUIRE(HotelConfigManager::Instance().InitMapConfigs(mapId));
    return HotelConfigManager::Instance().HotelConfigsLevel;
}

void CheckAgainstMeasure(const HotelLevelConfig& level) {
    static const char* const goals[] = {"coins", "likes", "smiles", "matches"};
    Json measured = MeasuredLevel(level.LevelId);
    REQUIRE_MESSAGE(measured.IsObject(), "tools/levels/make.js hasn't played it");
    CHECK(level.ObjectiveValue > 0);
    for (const Json& result : measured[goals[level.ObjectiveType]]) CHECK(level.ObjectiveValue <= result.Int());
    for (const Json& seconds : measured["seconds"]) CHECK(level.TimeOut >= seconds.Int());
    for (const Json& mistakes : measured["mistakes"]) CHECK(mistakes.Int() == 0);
}

}  // namespace

TEST_CASE("each hotel is among those that the tests play, and its levels give the stars that its rooms cost") {
    TestGame game;
    for (const auto& map : WorldConfigModel::GetConfigMaps(true)) {
        if (!map->IsInGame) continue;
        CAPTURE(map->MapId);
        CHECK_MESSAGE(std::ranges::count(ShippedHotels, map->MapId, &ShippedHotel::MapId),
                      "it has no row in ShippedHotels.h");
        CHECK(map->StarLevel == map->LevelCount);
        CHECK(ClientMgr::Instance().MapLockNodesNeedStar(map->MapId) == map->StarLevel);
    }
}

TEST_CASE("no goal asks for more than was measured, each chapter fits its track, and all kinds of level occur") {
    constexpr int ChestsOnTrack = 3;
    TestGame game;
    std::set<int> goals, rules;
    std::set<LevelType> types;
    for (const ShippedHotel& hotel : ShippedHotels) {
        const auto& levels = LevelsOf(game, hotel.MapId);
        for (const auto& level : levels) {
            CAPTURE(level->LevelId);
            CheckAgainstMeasure(*level);
            goals.insert(level->ObjectiveType);
            rules.insert(level->FailType.begin(), level->FailType.end());
            types.insert(level->LevelType);

            if (hotel.IsOfEvent()) continue;  // it gives the rewards
            auto chapter = levels.Where([&](auto& other) { return other.Chapter == level->Chapter; });
            CHECK_FALSE(chapter.back()->Reward.empty());
            CHECK(std::ranges::count_if(chapter, [](auto& one) { return !one->Reward.empty(); }) <= ChestsOnTrack);
        }
    }
    CHECK(goals == std::set{0, 1, 2, 3});
    CHECK(rules == std::set{1, 2, 3, 4, 5});
    CHECK(types == std::set{LevelType::Normal, LevelType::Challenge, LevelType::TopSpeed});
}

TEST_CASE("the levels' tables are what their tool makes, and it has played all as they are now") {
    const std::string tool = ProjectFolder() / "tools/levels/make.js";
    CHECK(std::system(("node '" + tool + "' --check").c_str()) == 0);  // it says what is wrong
}

TEST_CASE("each booster is the reward of the level before the one that opens it, where its guide shows it") {
    TestGame game;
    for (int booster : {601, 602, 603, 604, 605}) {
        int levelId = HotelConfigManager::Instance().GetData_ItemsConfig(booster)->UnlockLevel - 1;
        auto level = LevelsOf(game, levelId / 1000).First(&HotelLevelConfig::LevelId, levelId);
        CHECK_MESSAGE(level->Reward.starts_with(Format("{0},", booster)), booster);
    }
}
