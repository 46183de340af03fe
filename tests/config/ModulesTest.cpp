/*
 * Tests which tables a module holds when the game and the server both have some, and how a feature
 * picks between a text handed to it and the game's own. FairGame keeps the server's answers as
 * texts; Start sets the list of groups and starts module and hub, and Frames lets the answers
 * arrive. Holds therefore shows the earlier tables before Frames and the new ones after it. What
 * was received outlives a further Start, so the steps of a test build on each other and can't be
 * reordered.
 */
#include "TestEngine.h"
#include "TestTexts.h"
#include "app/buses/SdkEvents.h"
#include "config/features/FeatureConfigManager.h"
#include "config/hub/ConfigHubManager.h"
#include "engine/data/Json.h"
#include "net/account/AccountManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Tamberlo::ConfigHub;

namespace {

struct Prize {
    std::string Name;
    int UserGroup = 0;
    FIELDS(Prize, Name, UserGroup)
};

struct Stall {
    std::string Name;
    FIELDS(Stall, Name)
};

struct FairConfigManager : SegmentedModule<FairConfigManager, Prize, Stall> {
    // The 10 is the lowest server version that is taken: the tests below see version 9 refused and
    // version 10 used.
    static constexpr ModuleInfo Info{"Fair", 99, 10};
};

// A game with the tables of a fair, of which the server can have others.
struct FairGame : TestEngine {
    FairGame() {
        Log::SetSink([](LogLevel, std::string_view) {});  // texts that can't be used are what these tests are about
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
        Ferrunkit::Account::AccountManager::Instance().Login();
        Frames(10);
        // Group 0 gets bear and drum, group 3 gets kite. The rules name the groups the game knows,
        // so any other falls back to group 0.
        Texts["configs/usergroup/fair"] = R"({
            "prize": [{"Name":"bear","UserGroup":0}, {"Name":"kite","UserGroup":3}, {"Name":"drum","UserGroup":0}],
            "stall": [{"Name":"hoops"}],
            "rules": [{"GroupId":0}, {"GroupId":3}]
        })";
        for (std::string prize : {"bell", "boat", "lamp"}) {
            // The ring belongs to UserGroup 4 but is expected in groups 3, 5 and 6: rows from the
            // server are not sorted out by group.
            Texts["server/" + prize] =
                R"({"stall": [], "prize": [{"Name":"ring","UserGroup":4}, {"Name":")" + prize + "\"}]}";
        }
        // The stall table is missing, which makes the whole text unusable.
        Texts["server/broken"] = R"({"prize": []})";
    }
    void Start(const std::string& groups) {
        Texts["server/groups"] = groups;
        Fair.Init();
        ConfigHubManager::Instance().Init();
    }
    // "5 ring bell": the group and its prizes.
    std::string Holds(CacheOperate operate = CacheOperate::None, int64_t duration = -1) {
        std::string prizes;
        for (auto& prize : Fair.GetConfig<Prize>(operate, duration)) prizes += " " + prize->Name;
        // The group is read after GetConfig, because UpdateCache can move the module to another
        // group in that call.
        return std::to_string(Fair.Loaded()->GroupId) + prizes;
    }

    TestTexts Texts;
    FairConfigManager& Fair = FairConfigManager::Instance();
};

}  // namespace

TEST_CASE("a module has the server's tables as soon as they can be used") {
    FairGame game;
    int updates = 0;
    Ferrunkit::EventManager::Instance().Subscribe<Ferrunkit::SDKEvents::ConfigHubUpdatedEvent>(
        [&](const Ferrunkit::SDKEvents::ConfigHubUpdatedEvent&) { ++updates; });
    // Each row starts with what the row before left. Version 11 loses to the 12 already held, and
    // an equal version replaces it. Group 6 is taken with version 10 although group 5 had 12, so
    // versions count within a group. A text without all tables sends the module back to the game's
    // group 0.
    struct {
        const char* Name;
        int Group, Version;
        const char* Text;
        const char *AtStart, *Afterwards;
    } starts[] = {
        {"the server's first", 5, 12, "bell", "0 bear drum", "5 ring bell"},
        {"an older one", 5, 11, "boat", "5 ring bell", "5 ring bell"},
        {"one of the same age", 5, 12, "boat", "5 ring bell", "5 ring boat"},
        {"too old for the game", 6, 9, "lamp", "5 ring boat", "5 ring boat"},
        {"another group", 6, 10, "lamp", "5 ring boat", "6 ring lamp"},
        {"without all tables", 7, 12, "broken", "6 ring lamp", "0 bear drum"},
    };
    for (auto& start : starts) {
        CAPTURE(start.Name);
        game.Start(Json::Array({Json::Object({{"Module", "config_fair"},
                                              {"Group", start.Group},
                                              {"Version", start.Version},
                                              {"Percent", 100},
                                              {"Text", std::string("Server/") + start.Text}})})
                       .Write());
        CHECK(game.Holds() == start.AtStart);
        game.Frames(10);
        CHECK(game.Holds() == start.Afterwards);
    }
    // One event comes for each start, even where the tables stay the same.
    CHECK(updates == int(std::size(starts)));
    CHECK_FALSE(game.Fair.IsRemote());
    // Stall comes from the game again too, since the tables change together.
    CHECK(game.Fair.GetConfig<Stall>().size() == 1);
}

TEST_CASE("a module that is pinned to a group stays with it") {
    FairGame game;
    ConfigHubManager& hub = ConfigHubManager::Instance();
    const std::string row = R"({"Module":"config_fair","Version":12,)";
    const std::string bell = row + R"("Group":5,"Percent":100,"Text":"Server/bell"})";
    // At 0 percent the server wouldn't choose this group by itself; it can come only through the
    // pin.
    const std::string boat = row + R"("Group":3,"Percent":0,"Text":"Server/boat"})";
    const std::string lamp = row + R"("Group":6,"Percent":100,"Text":"Server/lamp"})";
    game.Start("[" + bell + "]");
    game.Frames(10);
    // UseCache pins the module to the group it has now. Later the server chooses 6, but the pin
    // holds 5 until UpdateCache moves it.
    CHECK(game.Holds(CacheOperate::UseCache) == "5 ring bell");

    game.Start("[" + lamp + "]");
    game.Frames(10);
    CHECK(game.Holds(CacheOperate::UseCache) == "5 ring bell");
    CHECK(game.Fair.IsGroupIdChanged());
    CHECK(game.Holds(CacheOperate::UpdateCache) == "6 ring lamp");
    CHECK_FALSE(game.Fair.IsGroupIdChanged());

    // Another machine of the player has no texts yet. It asks for that of the group, though the server would choose
    // another now.
    auto pin = StorageManager::Instance().GetStorage<StorageCommon>()->ConfigHub["config_fair"];
    // Clearing the cache drops the received texts, while the pin lives in the player's storage and
    // stays. Until the answer arrives, group 3 is played with the game's own kite.
    hub.DebugCacheL1ClearAll();
    pin->UserGroup = 3;
    game.Start("[" + bell + "," + boat + "]");
    CHECK(game.Holds() == "3 kite");
    game.Frames(10);
    CHECK(game.Holds() == "3 ring boat");
    // The hub still reports the server's choice of 5, though the module plays group 3.
    CHECK(hub.GetGroupIdSpecified("config_fair") == 5);

    hub.DebugCacheL1ClearAll();
    hub.CheckRemoteConfig();  // brings that of the pin alone
    game.Frames(10);
    CHECK(hub.CacheExist("config_fair", 3));
    CHECK_FALSE(hub.CacheExist("config_fair", 5));

    hub.DebugCacheL1ClearAll();
    pin->UserGroup = 9;  // which nobody knows
    game.Start("[]");
    CHECK(game.Holds() == "0 bear drum");

    // The pin lasts 60000 milliseconds, the last one included: at now + 60000 it still holds, and
    // one later both getters give -1.
    CHECK(game.Holds(CacheOperate::UpdateCache, 60000) == "0 bear drum");
    int64_t now = Clock::Instance().UtcMilliseconds();
    Clock::Instance().SetUtc(now + 60000);
    CHECK(game.Fair.GetCacheGroupId() == 0);
    CHECK(game.Fair.GetCacheCreateTime() == now);
    Clock::Instance().SetUtc(now + 60001);
    CHECK(game.Fair.GetCacheGroupId() == -1);
    CHECK(game.Fair.GetCacheCreateTime() == -1);
}

TEST_CASE("the server's tables count until an update changes those of the game") {
    FairGame game;
    game.Start(R"([{"Module":"config_fair","Version":100,"Group":5,"Percent":100,"Text":"Server/bell"}])");
    game.Frames(10);
    game.Start("[]");
    // An empty list from the server doesn't take back what it sent before.
    CHECK(game.Holds() == "5 ring bell");
    // With the game's own text changed, the tables kept from the server no longer count, so the
    // next start shows swing and not ring bell.
    game.Texts["configs/usergroup/fair"] =
        R"({"prize": [{"Name":"swing"}], "stall": [{"Name":"hoops"}], "rules": [{"GroupId":0}]})";
    game.Start("[]");
    CHECK(game.Holds() == "0 swing");
}

TEST_CASE("a module that is released keeps its tables, and takes no others until it starts again") {
    FairGame game;
    const std::string bell = R"([{"Module":"config_fair","Version":12,"Group":5,"Percent":100,"Text":"Server/bell"}])";
    game.Start(bell);
    // The request is still under way here. Its answer must find the module gone and change
    // nothing, and the hub must no longer list it.
    game.Fair.Release();  // while the answer is on its way
    game.Frames(10);
    CHECK(game.Holds() == "0 bear drum");
    CHECK(ConfigHubManager::Instance().GetStatusInfo().empty());

    game.Start(bell);
    game.Frames(10);
    CHECK(game.Holds() == "5 ring bell");
}

// --- Tables of features ----------------------------------------------------------------------------------------------

namespace {

struct CircusConfigManager : Tamberlo::Config::FeatureTables<CircusConfigManager> {
    static constexpr const char* Path = "Configs/Module/circus";
    Rows<Prize> PrizeList;
    Rows<Stall> StallList;
    // A text handed over needs a key for both tables, or it is not used at all.
    ConfigTables Tables() override { return {PrizeList, StallList}; }

    std::string Holds() const {
        std::string text = ConfigFromRemote ? "event:" : "game:";
        for (auto& prize : PrizeList) text += " " + prize->Name;
        return text + (StallList.IsNull() ? " none" : " " + std::to_string(StallList.size()));
    }
};

}  // namespace

TEST_CASE("a feature takes all of its tables from one text") {
    TestEngine engine;
    TestTexts texts;
    Log::SetSink([](LogLevel, std::string_view) {});
    CircusConfigManager& circus = CircusConfigManager::Instance();
    circus.InitConfig();
    // The flag says event although nothing was loaded, so it is no proof of tables; the rows
    // themselves are null.
    CHECK(circus.Holds() == "event: none");  // there is no text at all

    texts["configs/module/circus"] = R"({"prize": [{"Name":"bear"}], "stall": [{}]})";
    // Field names ignore case, table names do not: name is read, but Prize counts as missing.
    // Further keys are ignored, and a table given as null is accepted and leaves its rows null. In
    // the other cases the whole text is dropped, so tables of two sources don't mix.
    struct {
        const char* Text;
        const char* Holds;
    } cases[] = {
        {"", "game: bear 1"},
        {R"({"prize": [{"name":"bell"}], "stall": [{},{}], "more": 1})", "event: bell 2"},
        {R"({"prize": [{"Name":"bell"}]})", "game: bear 1"},
        {R"({"Prize": [], "stall": []})", "game: bear 1"},
        {R"({"prize": [{"Name":"boat"}], "stall": null})", "event: boat none"},
        {"null", "game: bear 1"},
        {R"({"prize": [{"Name":)", "game: bear 1"},
    };
    for (auto& [text, holds] : cases) {
        CAPTURE(text);
        circus.InitConfig(text);
        CHECK(circus.Holds() == holds);
    }
    // With nothing to fall back on, the game's own text counts even without stall. The bear of the
    // last case must be gone too.
    texts["configs/module/circus"] = R"({"prize": []})";
    circus.InitConfig();
    CHECK(circus.Holds() == "game: none");
}
