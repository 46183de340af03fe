#include "debug/cheats/DebugModel.h"
#include "events/common/frame/ProbeGame.h"
#include "events/common/frame/ProxyCustom.h"

using Activity::eCustomStatus;
using Activity::ProxyCustom;
using Activity::State;

// A run lasts a day, and can be claimed for another.
static std::string ChainLink(int id, int group, const char* type, const char* trigger = "Immediately",
                             const char* next = "Closed") {
    return Json::Object({{"Id", id},
                         {"GroupId", group},
                         {"ActivityType", type},
                         {"Duration", 86400},
                         {"DurationReward", 86400},
                         {"TriggerMode", trigger},
                         {"Available", true},
                         {"StartNextActivityState", next}})
        .Write();
}

static std::string Chains(const std::string& groups, const std::vector<std::string>& links) {
    std::string text = R"("group": [)" + groups + R"(], "entity": [)";
    for (const std::string& link : links) text += link + ',';
    text.back() = ']';
    return text;
}

static std::string OpenRuns() {
    std::string open;
    for (const char* type : {"A", "B", "C"}) {
        if (Probe::Of(type).IsActivityOpened()) open += type + Probe::Of(type).UserData();
    }
    return open;
}

TEST_CASE("a chain runs over days and restarts, past an event that the game lacks, and ends the novice's time") {
    ProbeGame game({.Types = {"A", "B"}, .HasChains = true},
                   Chains(R"({"Id": 1, "UnlockDays": 2, "ValidType": "Novice", "NoviceDepend": 1})",
                          {ChainLink(1, 1, "A", "Immediately", "InReward"), ChainLink(2, 1, "UNBUILT"),
                           ChainLink(3, 1, "B"), ChainLink(4, 1, "A", "NextDay")}));
    game.Restart(60);
    game.FetchList();
    CHECK(OpenRuns() == "");  // the same day counts once

    game.PassDays(5);
    CHECK(OpenRuns() == "A1");
    CHECK(Probe::Of("A").StorageKey() == "Activity_1");
    uint64_t start = Probe::Of("A").StartTime();
    game.Run(2);
    game.CutOff(600);
    game.FetchList();
    CHECK(OpenRuns() == "A1");
    CHECK(Probe::Of("A").StartTime() == start);

    game.PassDays(1);
    CHECK(Probe::Of("A").IsActivityInReward());
    CHECK(OpenRuns() == "B3");

    Probe::Of("B").SetManualEnd(true);
    game.Run(1);
    CHECK(Probe::Of("B").GetState() == State::Closed);
    CHECK(OpenRuns() == "");  // the next one waits for another day

    game.Restart(86'400);
    game.FetchList();
    CHECK(OpenRuns() == "A4");
    CHECK(ProxyCustom::Status() == eCustomStatus::Novice);

    game.PassDays(3);
    CHECK(OpenRuns() == "");
    CHECK(ProxyCustom::Status() == eCustomStatus::NonNovice);
    CHECK(Activity::Configure::GetData().Custom.CustomList.size() == 3);

    RunCheat("Live events/Reset the chains");
    game.PassDays(1);
    CHECK(OpenRuns() == "A1");
}

TEST_CASE("a chain waits for the server's run of its type, and for the pause after it") {
    ProbeGame game({.Types = {"C"}, .HasChains = true},
                   Chains(R"({"Id": 1, "UnlockDays": 2})", {ChainLink(7, 1, "C")}));
    game.PassDays(1);
    CHECK(OpenRuns() == "C");
    game.ToEnd();
    CHECK(OpenRuns() == "");
    game.PassDays(1);
    CHECK(OpenRuns() == "C7");
}

TEST_CASE("saved runs that don't fit the table are dropped, and an event can bring its chain up to date") {
    auto addRuns = [] {
        for (int id : {99, 1, 1, 1}) {
            auto item = Shared<StorageActivityCustomItem>::New();
            item->Id = id;
            item->ActivityType = id == 1 ? "B" : "A";
            Activity::Configure::GetData().Custom.CustomList.Add(item);
        }
    };
    ProbeGame game({.Types = {"A"}, .HasChains = true},
                   Chains(R"({"Id": 1})", {ChainLink(1, 1, "A"), ChainLink(2, 1, "A"), ChainLink(3, 1, "A")}));
    for (const char* error : {"is not exist", "beyond the max count", "数据不一致"}) game.ExpectError(error);
    addRuns();
    game.Restart();
    game.FetchList();
    CHECK(Activity::Configure::GetData().Custom.CustomList.size() == 1);
    CHECK(OpenRuns() == "A1");

    ProxyCustom& chains = *Activity::Model::Instance().CustomProxy();
    uint64_t now = Activity::Utils::GetServerTime();
    CHECK(!chains.SyncActivityCustom(1, "A", "id", now, 0));
    CHECK(chains.SyncActivityCustom(3, "A", "id", now, 0));
    CHECK(!chains.SyncActivityCustom(2, "A", "id", now, 0));
    game.FetchList();
    CHECK(OpenRuns() == "A3");
    CHECK(Probe::Of("A").StartTime() == now);
}
