#include "events/TestEvents.h"

#include <algorithm>
#include <fstream>

#include "TestFolder.h"
#include "debug/StraightToLevel.h"
#include "engine/data/Preferences.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "net/APIManager.h"
#include "net/server/EventCalendar.h"

using Activity::Utils::Day;
using Ferrunkit::Network::EventCalendar;
using Ferrunkit::Network::API::APIManager;

static Json ReadTables(const std::string& path) {
    std::ifstream file(ProjectFolder() / "content/Configs" / (path + ".json"));
    return Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
}

int OpeningLevel(const std::vector<std::string>& types) {
    constexpr int MostWins = 3;  // of most tests
    static const Json events = ReadTables("Module/activity"), worlds = ReadTables("UserGroup/world");
    int lastBefore = 0;
    for (const Json& row : events["define"]) {
        if (types.empty() || std::ranges::count(types, row["Id"].Text())) {
            lastBefore = std::max(lastBefore, row["OpenTypeParam"][0].Int());
        }
    }
    const int hotel = lastBefore / 1000, number = lastBefore % 1000 + 1;
    for (const Json& map : worlds["maps"]) {  // in the order in which they are played
        if (map["MapId"].Int() == hotel && number + MostWins <= map["LevelCount"].Int()) return lastBefore + 1;
        if (map["MapId"].Int() > hotel) return map["MapId"].Int() * 1000 + 1;
    }
    throw std::invalid_argument("no hotel has these events");
}

static int& LevelOfTest() {
    static int level = 0;
    return level;
}

int TestEvents::FirstLevel() { return LevelOfTest(); }

static const Json& CalendarRow(const std::string& type) {
    for (const Json& row : std::as_const(EventCalendar::Instance().Rows)) {
        if (row["ActivityType"].Text() == type) return row;
    }
    throw std::invalid_argument("the calendar has no " + type);
}

static void OfferOnly(const TestEventsStart& start, uint64_t firstDay) {
    Json rows = Json::Array();
    for (const std::string& type : start.Types) {
        Json row = CalendarRow(type);
        row.Set("Offset", firstDay % row["EveryDays"].UInt64(1));
        if (!start.HasChains) row.Remove("InChain");
        rows.Add(std::move(row));
    }
    EventCalendar::Instance().Rows = std::move(rows);
    EventCalendar::Instance().Only.reset();
}

// The first start has no events: it makes the save.
static TestStart WithEvents(const TestEventsStart& start) {
    auto firstDay = std::make_shared<uint64_t>();
    const int level = LevelOfTest() = start.Level ? start.Level : OpeningLevel(start.Types);
    TestStart game = start.Game;
    game.Prepare = [=] {
        *firstDay = uint64_t(Clock::Instance().UtcMilliseconds()) / Day;
        REQUIRE(StraightToLevel::Prepare(level));
        if (start.Game.Prepare) start.Game.Prepare();
    };
    game.BeforeEachStart = [=] {
        if (start.Game.BeforeEachStart) start.Game.BeforeEachStart();
        if (*firstDay) OfferOnly(start, *firstDay);
    };
    return game;
}

TestEvents::TestEvents(TestEventsStart start) : TestGame(WithEvents(start)), _types(start.Types) { FetchList(); }

Activity::EventModel& TestEvents::Event(size_t index) const {
    return *Activity::Model::Instance().Find(_types.at(index));
}

void TestEvents::FetchList() {
    auto& registry = Activity::Model::Instance();
    Preferences::Instance().Delete(registry.ListTimeKey);
    registry.RequestActivityInfosFromServer();
    REQUIRE_MESSAGE(RunUntil([&] { return Preferences::Instance().Has(registry.ListTimeKey); }), "no list has come");
    if (registry.IsDownloading()) CHECK(WaitUntil([&] { return !registry.IsDownloading(); }));
    Frames(2);
}

void TestEvents::GiveTables(const std::string& json, size_t index) {
    Activity::EventModel& run = Event(index);
    run.InitFromServerData(
        {run.ActivityId(), run.ActivityType(), run.StartTime(), run.EndTime(), run.RewardEndTime(), false, json});
}

bool TestEvents::WaitFor(std::string_view path, double seconds) {
    return RunUntil([&] { return bool(Find(path)); }, seconds);
}

// The game doubts a clock that is hours ahead of the last word of the server, so that is asked for the time.
void TestEvents::PassSeconds(int64_t seconds) {
    auto& api = APIManager::Instance();
    SkipSeconds(seconds);
    uint64_t now = uint64_t(Clock::Instance().UtcMilliseconds());
    api.HeartBeat();
    REQUIRE(RunUntil([&] { return api.GetLastSyncLocalTime() >= now; }));
    Frames(3);
    FetchList();
}

void TestEvents::PassUntil(uint64_t time) {
    REQUIRE(time > Activity::Utils::GetServerTime());
    PassSeconds(int64_t(time - Activity::Utils::GetServerTime()) / 1000 + 2);
}

void TestEvents::ToRewardTime() { PassUntil(Event().EndTime()); }
void TestEvents::ToEnd() { PassUntil(Event().RewardEndTime()); }
void TestEvents::ToNextRound() { PassUntil(Event().StartTime() + CalendarRow(_types[0])["EveryDays"].UInt64() * Day); }
