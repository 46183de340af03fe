#include <map>
#include <set>

#include "activity.pb.h"
#include "config/features/ScheduleConfigs.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "net/APIManager.h"
#include "net/server/EventCalendar.h"

using Activity::Utils::Day;
using Ferrunkit::Network::EventCalendar;

static Protocol::SGetResActivities AskCalendar(uint64_t time) {
    Clock::Instance().SetUtc(int64_t(time));
    Protocol::SGetResActivities reply;
    for (auto& row : Registered<Ferrunkit::Network::ServerRow>::All()) {
        if (row.Request() == "CGetResActivities") row.Answer(Protocol::CGetResActivities(), reply);
    }
    return reply;
}

TEST_CASE("for years there are three to six events, one pass at most, and each event every quarter") {
    TestEngine engine;
    auto& tables = Tamberlo::Config::Activity::ActivityConfigManager::Instance();
    tables.InitConfig();
    REQUIRE(tables.DefineList.size() == 37);

    constexpr uint64_t First = 19'000, Last = First + 6 * 365, Quarter = 90;
    std::map<std::string, uint64_t> lastStart;
    std::map<std::string, std::set<std::string>> ids;
    for (auto& define : tables.DefineList) lastStart[define->Id] = First;
    for (uint64_t day = First; day <= Last; ++day) {
        CAPTURE(day);
        uint64_t now = day * Day + day * 3'600'000 % Day;
        auto list = AskCalendar(now);
        int open = 0, passes = 0;
        for (auto& run : list.activities()) {
            open += run.start_time() <= now && now < run.end_time();
            passes += run.activity_type().starts_with("OPS_EVENT_TYPE_BP_");
            lastStart.at(run.activity_type()) = run.start_time() / Day;
            ids[run.activity_type()].insert(run.activity_id());
        }
        REQUIRE((open >= 3 && list.activities_size() <= 6 && passes <= 1));
        for (auto& [type, start] : lastStart) REQUIRE_MESSAGE(day - start < Quarter, type);
    }
    CHECK(ids["OPS_EVENT_TYPE_GARDEN"].size() >= 6 * 12);      // a round is a new event
    CHECK(ids["OPS_EVENT_TYPE_BP_MAYPARTY2022"].size() == 1);  // but rooms stay furnished
}

TEST_CASE("a new player meets no event, and no error, while the whole calendar goes by") {
    TestGame game({.BeforeEachStart = [] { EventCalendar::Instance().Only.reset(); }});
    for (uint64_t day = 20'000; day < 20'090; day += 3) {
        game.SkipSeconds((int64_t(day * Day) - Clock::Instance().UtcMilliseconds()) / 1000);
        Ferrunkit::Network::API::APIManager::Instance().HeartBeat();
        game.Frames(10);
        Activity::Model::Instance().ParseActivityServerData(AskCalendar(day * Day + 1000));
        CHECK(Activity::Model::Instance().DebugPrintAll().find("state:Open") == std::string::npos);
    }
    CHECK(Activity::Configure::GetData().Custom.MainActivity.empty());
    for (auto& define : Tamberlo::Config::Activity::ActivityConfigManager::Instance().DefineList) {
        CAPTURE(define->Id);
        CHECK(!Activity::UtilsCustom::CheckOpenType(define->OpenType, define->OpenTypeParam));
        CHECK(!Activity::UtilsCustom::CheckOpenType(define->OpenTypeCustom, define->OpenTypeParamCustom));
    }
}
