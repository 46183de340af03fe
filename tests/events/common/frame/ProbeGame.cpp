#include "events/common/frame/ProbeGame.h"

#include <sstream>

namespace {
template <char Type>
struct ProbeOf : Activity::ModelBase<ProbeOf<Type>, Probe> {
    static constexpr const char* TypeName = "Probe";
    std::string ActivityType() const override { return {Type}; }
};
}  // namespace

static const Activity::LiveEvent<ProbeOf<'A'>> NAMELESS;
static const Activity::LiveEvent<ProbeOf<'B'>> NAMELESS;
static const Activity::LiveEvent<ProbeOf<'C'>> NAMELESS;
static const Activity::LiveEvent<ProbeOf<'D'>> NAMELESS;

static TestEventsStart WithProbes(TestEventsStart start, const std::string& chains) {
    if (!start.Level) start.Level = 11021;  // "D" opens when this one is won
    start.Game.BeforeEachStart = [=, outside = start.Game.BeforeEachStart] {
        TestTexts()["configs/module/activity"] = R"({
            "base": [{"FetchCd": 3600, "LevelNovice": 12001, "AdvanceDays": 3, "OpenCd": 24}],
            "define": [{"Id": "A", "HaveBGM": true, "PathOfBGM": "bg_Festival"}, {"Id": "B"}, {"Id": "C"}, {"Id": "UNBUILT"},
                       {"Id": "D", "OpenType": [1], "OpenTypeParam": [11021]}],)" +
                                                 chains + "}";
        Ferrunkit::Network::EventCalendar::Instance().Rows = Json::Parse(R"([
            {"ActivityType": "A", "InChain": true}, {"ActivityType": "B", "InChain": true},
            {"ActivityType": "C", "InChain": true, "EveryDays": 30, "Days": 5, "RewardDays": 1}])");
        if (outside) outside();
    };
    return start;
}

ProbeGame::ProbeGame(TestEventsStart start, const std::string& chains) : TestEvents(WithProbes(start, chains)) {}

void ProbeGame::List(const std::string& runs) {
    Activity::Model::ServerList list;
    std::istringstream all(runs);
    for (std::string run; std::getline(all, run, ',');) {
        std::istringstream words(run);
        std::string type, id;
        int64_t start, end, rewardEnd;
        words >> type >> id >> start >> end >> rewardEnd;
        auto& listed = *list.add_activities();
        listed.set_activity_type(type);
        listed.set_activity_id(id);
        listed.set_start_time(Began + start * Activity::Utils::Hour);
        listed.set_end_time(Began + end * Activity::Utils::Hour);
        listed.set_reward_end_time(Began + rewardEnd * Activity::Utils::Hour);
        for (std::string word; words >> word;) {
            if (word == "test") listed.set_is_test(true);
            if (word == "ended") listed.set_manual_end(true);
            if (word == "broken") listed.set_config(word);
            if (word.ends_with(".ab")) listed.add_resource_path(word);
        }
    }
    Activity::Model::Instance().ParseActivityServerData(list);
}
