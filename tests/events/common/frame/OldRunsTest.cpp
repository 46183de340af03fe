#include "events/TestEvents.h"
#include "events/coloring/Model.h"
#include "events/common/frame/Utils.h"

TEST_CASE("the records of runs that are long over leave the save") {
    TestEvents game("OPS_EVENT_TYPE_WIN_STREAK2");
    auto& records = Activity::Configure::GetData().ActivityWinStreak2;
    std::vector<std::string> runs = {game.Event().StorageKey()};
    for (int round = 0; round < 3; ++round) {
        game.ToNextRound();
        runs.push_back(game.Event().StorageKey());
    }
    CHECK(records.Keys() == std::vector{runs[2], runs[3]});

    // Events may share a place in the save: the one that runs keeps its record, however many have come since.
    for (const char* other : {"Activity_a", "Activity_b", "Activity_c"}) records.GetOrAdd(other);
    game.FetchList();
    CHECK(records.Keys() == std::vector<std::string>{runs[3], "Activity_b", "Activity_c"});
}

TEST_CASE("colouring keeps one record of each group of pictures") {
    TestEvents game("OPS_EVENT_TYPE_EVENTCOLOR");
    const size_t groups = EventColor::Model::ConfigMgr().GroupList.size();
    for (size_t round = 0; round < groups + 3; ++round) game.ToNextRound();
    CHECK(Activity::Configure::GetData().ActivityEventColor.size() == groups);
}
