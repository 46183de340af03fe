#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/paths/PointNode.h"
#include "level/paths/PointNodeParent.h"

// Such a level ends before its time only when nobody is left standing in the hotel or before it.
static void AllowAnything(HotelLevelConfig& level) {
    level.TimeOut = 560;
    level.ObjectiveValue = 0;
    level.FailType = {};
}

static void PlayToLastGuest(TestLevel& game) {
    CHECK(Player(game).Play());
    CHECK(game.Level().LevelPassTime < 400);
}

TEST_CASE("a level that doesn't fit its hotel is logged, and played to its last guest") {
    using Level = HotelLevelConfig;
    const struct {
        const char *Fault, *Logged;
        void (*Change)(Level&);
    } cases[] = {
        {"an unknown room", "999", [](Level& level) { level.RoomType = {999}, level.RoomTypeWeight = {1}; }},
        {"an unknown order", "999",
         [](Level& level) { level.RoomServiceItems = {999}, level.RoomServiceWeight = {1}; }},
        {"an unknown group", "999",
         [](Level& level) { level.GuestTypeGroup = {999}, level.GuestTypeGroupWeight = {1}; }},
        {"short lists", "11005", [](Level& level) { level.GuestCount += 3; }},
        {"batches without conditions", "11005", [](Level& level) { level.GeneratorCondition = {}; }},
        {"no club", "come for the club", [](Level& level) { level.SpaceVisitGuestTags = {0, 1, 0, 1}; }},
        {"no bath", "has bathers", [](Level& level) { level.BathGuestTimeline = {3, 3}; }},
        {"no fountain", "no fountain is open",
         [](Level& level) {
             HotelConfigManager::Instance().GetGuestGroupConfigById(level.GuestTypeGroup[0])->HotDuration = 5;
         }},
    };
    for (const auto& one : cases) {
        SUBCASE(one.Fault) {
            TestLevel game(11001);
            game.Quit();
            game.ExpectError(one.Logged);
            game.ExpectError("");  // and whatever follows from it
            game.Enter(11005, {.Change = [&](Level& level) { AllowAnything(level), one.Change(level); }});
            PlayToLastGuest(game);
            CHECK(game.Level().RemainGuestCount == 0);
        }
    }
}

TEST_CASE("a facility that nobody can get to is logged, and the level is played to its last guest") {
    using enum eHotelComponentType;
    for (auto [levelId, kind] : {std::pair(11005, Room), {11005, Tool}, {12011, HotSpring}, {13006, Slot}}) {
        SUBCASE(ToText(kind)) {
            TestLevel game(levelId / 1000 * 1000 + 1);
            game.Quit();
            game.Enter(levelId, {.Change = &AllowAnything});
            game.ExpectError("路径");
            game.ExpectError("");
            int cutOff = game.Map().GetComponentByType(kind)->ShadowNodeId();
            for (const Ref<PointNode>& point : game.Map().PointPath->Nodes()) {
                std::erase_if(point->connects, [&](PointNode* next) { return next->id == cutOff; });
            }
            PlayToLastGuest(game);
        }
    }
}
