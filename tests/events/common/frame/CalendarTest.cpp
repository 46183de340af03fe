#include <fstream>
#include <map>
#include <regex>
#include <set>

#include "TestFolder.h"
#include "TestTexts.h"
#include "activity.pb.h"
#include "config/ConfigText.h"
#include "config/features/ScheduleConfigs.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "guide/world/WorldGuide.h"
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
    REQUIRE(tables.DefineList.size() >= 37);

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

// What has a guide, a window or a button of its own from a level on, beside live events.
static std::map<int, std::set<std::string>> OtherNews() {
    std::map<int, std::set<std::string>> news;
    for (const WorldGuide& guide : Registered<WorldGuide>::All()) {
        if (guide.Condition == HotelWorldCondition::ArrivedLevel) news[guide.Value].insert("a guide");
    }
    auto read = [](const std::string& file, const char* table) {
        return Json::Parse(LoadText("Configs/" + file))[table];
    };
    const std::set<std::string> questions = {"FBLogin", "RateUs", "LikeUs"};
    for (const Json& row : read("Module/controlcenter", "maincontrol")) {
        if (!questions.contains(row["Id"].Text())) news[row["UnlockParam"][0].Int()].insert(row["Id"].Text());
    }
    const struct {
        const char *File, *Table;
        bool OpensByWin;  // of the level that is named
    } features[] = {{"Module/sevendayscarnival", "core", false}, {"Module/fish", "base", false},
                    {"Module/customguest", "core", true},        {"Module/growth", "base", true},
                    {"Module/leaderboard", "base", true},        {"UserGroup/privilegecard", "privilegecardbase", true},
                    {"Module/activemission", "ambase", true}};
    for (const auto& one : features) {
        const Json row = read(one.File, one.Table)[0];
        news[row["UnlockLevel"].Int(row["OpenTypeParam"][0].Int()) + one.OpensByWin].insert(one.File);
    }
    return news;
}

TEST_CASE("after the first evening no level brings two new features, on whatever day the player gets there") {
    constexpr int FirstEvening = 11008;
    constexpr uint64_t First = 20'000, Round = 90;
    TestEngine engine;
    auto& tables = Tamberlo::Config::Activity::ActivityConfigManager::Instance();
    tables.InitConfig();
    const auto others = OtherNews();
    for (uint64_t day = First; day < First + Round; ++day) {
        CAPTURE(day);
        auto news = others;
        const auto list = AskCalendar(day * Day);
        for (auto& run : list.activities()) {
            auto define = std::ranges::find(tables.DefineList, run.activity_type(), [](auto& row) { return row->Id; });
            news[(*define)->OpenTypeParam[0] + 1].insert(run.activity_type());
        }
        for (auto& [level, names] : news) {
            std::string text;
            for (const std::string& name : names) text += name + " ";
            if (level > FirstEvening) CHECK_MESSAGE(names.size() == 1, level, ": ", text);
        }
    }
}

TEST_CASE("an event's own tables name the level at which it opens, or none") {
    TestEngine engine;
    auto& tables = Tamberlo::Config::Activity::ActivityConfigManager::Instance();
    tables.InitConfig();
    int named = 0;
    for (const Json& event : std::as_const(EventCalendar::Instance().Rows)) {
        const std::string type = event["ActivityType"].Text();
        auto define = std::ranges::find(tables.DefineList, type, [](auto& row) { return row->Id; });
        const Json own = Json::Parse(LoadText(event["Config"].Text()));
        for (const JsonMember& table : own.Members()) {
            for (const Json& row : table.Value) {
                if (row["OpenTypeParam"].IsEmpty()) continue;
                ++named;
                CHECK_MESSAGE(row["OpenTypeParam"][0].Int() == (*define)->OpenTypeParam[0], type, " ", table.Name);
            }
        }
    }
    CHECK(named > 20);
}

TEST_CASE("an event that has begun stays, though its tables name a later level by then") {
    std::string level = "[12001]";
    auto nameLevel = [&] {
        for (std::string table : {"Module/activity", "Events/EventCorsairGift/eventeventcorsairgift"}) {
            std::ifstream file(ProjectFolder() / "content/Configs" / (table + ".json"));
            const std::string text(std::istreambuf_iterator<char>(file), {});
            TestTexts()[LowerCase("Configs/" + table)] = std::regex_replace(text, std::regex(R"(\[12001\])"), level);
        }
    };
    TestEvents game({.Types = {"OPS_EVENT_TYPE_CORSAIR_GIFT"}, .Game = {.BeforeEachStart = nameLevel}});
    CHECK(game.Event().IsActivityOpened());
    level = "[12009]";
    game.Restart(3600);
    game.FetchList();
    CHECK(game.Event().IsActivityOpened());
    game.ToNextRound();
    CHECK_FALSE(game.Event().IsActivityOpened());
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
