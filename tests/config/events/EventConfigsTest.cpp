#include <set>

#include "TestEngine.h"
#include "TestTexts.h"
#include "config/events/CarnivalConfigs.h"
#include "config/events/CountConfigs.h"
#include "config/events/CraftConfigs.h"
#include "config/events/GiftConfigs.h"
#include "config/events/LevelRushConfig.h"
#include "config/events/PassConfigs.h"
#include "config/events/TrackConfigs.h"

using namespace Tamberlo::Config;
using BP::PassConfigManager;

namespace {

struct EventGame : TestEngine {
    EventGame() {
        Log::SetSink([](LogLevel, std::string_view) {});  // texts that can't be used are what these tests are about
    }
    TestTexts Texts;
};

// A text with a row in each of these tables.
std::string TextOf(std::string_view tables) {
    std::string text = "{";
    while (!tables.empty()) {
        size_t end = std::min(tables.find(' '), tables.size());
        text += (text.size() > 1 ? ", \"" : "\"") + std::string(tables.substr(0, end)) + "\": [{\"Id\": 7}]";
        tables.remove_prefix(std::min(end + 1, tables.size()));
    }
    return text + "}";
}

const std::string PassTables = " bpbase bpbundle bproute bpitempreset bpchest btbase bttype btgenerate bttask bttarget";

}  // namespace

TEST_CASE("events know the tables that servers send") {
    EventGame game;
    auto& pass = PassConfigManager::Of;
    struct {
        FeatureConfigManager& Manager;
        const char* Tables;
    } events[] = {
        {pass("BPMayParty2022"), "base bi tutorial"},
        {pass("BPForest2022"), "base bi tutorial flybubble"},
        {pass("BPSuperBowl2023"), "base bi tutorial flybubble rankcore ranktactics rankrewards rankplsyerrandomnames"},
        {ChristmasCarnival::ChristmasCarnivalConfigManager::Instance(),
         "base treelevel bundleconfig exchangedata santaclausshow giftdata leveldata ad"},
        {Easter2022::Easter2022ConfigManager::Instance(), "base tickets levels rewardpool easterbundle tutorial"},
        {EventHalloween2022::EventHalloween2022ConfigManager::Instance(), "base tutorial adreward buyticket node"},
        {EventGarden::EventGardenConfigManager::Instance(), "rewards"},
        {MarchCooking2022::MarchCooking2022ConfigManager::Instance(), "base bi tutorial cookbook foodmaterial"},
        {EventColor::EventColorConfigManager::Instance(), "base bi tutorial group level"},
        {EventConsumeBooster::EventConsumeBoosterConfigManager::Instance(), "base reward"},
        {EventConsumeCurrency::EventConsumeCurrencyConfigManager::Instance(), "base reward"},
        {WinStreak2::WinStreak2ConfigManager::Instance(), "base config"},
        {WinStreakPlus::WinStreakPlusConfigManager::Instance(), "rewards"},
        {Thanksgiving::ThanksgivingConfigManager::Instance(), "base reward"},
        {EventCollectFish::EventCollectFishConfigManager::Instance(), "base rewards box"},
        {EventCorsairGift::EventCorsairGiftConfigManager::Instance(), "reward base"},
        {EventFashionGift::EventFashionGiftConfigManager::Instance(), "group gift"},
        {EventIndependenceDay::EventIndependenceDayConfigManager::Instance(), "base gift"},
        {MagicGift::MagicGiftConfigManager::Instance(), "base rewards"},
        {SimplePass::SimplePassConfigManager::Instance(), "rewards"},
    };
    for (auto& event : events) {
        CAPTURE(event.Manager.Path);
        event.Manager.InitConfig(TextOf(event.Tables));
        CHECK(event.Manager.ConfigFromRemote);
        for (const ConfigTable& table : event.Manager.Tables()) CHECK(table.Any->size() == 1);
    }
}

TEST_CASE("a pass has its way and its tasks from the event's text alone") {
    EventGame game;
    auto& pass = PassConfigManager::Of("BPFarm2022");
    const std::string shipped = "configs/events/bpfarm2022/eventbpfarm2022", theme = "base bi tutorial flybubble";
    std::string withoutTargets = PassTables.substr(0, PassTables.rfind(' '));
    game.Texts[shipped] = R"({"base": [{"Id": 1}], "bi": [], "tutorial": [], "flybubble": [], "bpbase": [{"Id": 1}]})";
    struct {
        const char* Name;
        std::string Text;
        bool IsRemote;
        int Base;  // the Id of its settings
        bool HasRoute;
    } cases[] = {
        {"all tables", TextOf(theme + PassTables), true, 7, true},
        {"one of the theme is missing", TextOf("base bi tutorial" + PassTables), false, 1, true},
        {"one of the way is missing", TextOf(theme + withoutTargets), true, 7, false},
        {"all tables again", TextOf(theme + PassTables), true, 7, true},
        {"no text", "", false, 1, false},
        {"no tables", "[1, 2", false, 1, false},
    };
    for (auto& one : cases) {
        CAPTURE(one.Name);
        pass.InitConfig(one.Text);
        CHECK(pass.ConfigFromRemote == one.IsRemote);
        CHECK(pass.BaseList[0]->Id == one.Base);
        for (const ConfigTable& table : pass.BPConfig.Tables()) CHECK(table.Any->IsNull() == !one.HasRoute);
    }

    pass.InitConfig(TextOf(theme + PassTables));
    BP::BPConfigManager running = pass.BPConfig;
    game.Texts[shipped] = "";
    pass.InitConfig("");
    CHECK(pass.BPConfig.BPRouteList.size() == 1);  // nothing has taken its place
    game.Texts[shipped] = TextOf(theme);
    pass.InitConfig("");
    CHECK(pass.BPConfig.BPRouteList.IsNull());
    CHECK(running.BPRouteList.size() == 1);
}

TEST_CASE("players on a board never share a name, even when there are too few") {
    EventGame game;
    using Name = BP::RankPlsyerRandomNames;
    Rows<Name> names{Row<Name>({1, "Mila"}), Row<Name>({2, "Otis"}), Row<Name>({3, "Linh"})};
    std::vector<std::string> board{"Otis"};
    for (int i = 0; i < 5; ++i) board.push_back(BP::DrawName(names, board));
    CHECK(std::set(board.begin(), board.begin() + 3) == std::set<std::string>{"Mila", "Otis", "Linh"});
    CHECK(std::set(board.begin(), board.end()).size() == board.size());
    CHECK(BP::DrawName({}, board) == "");
}

TEST_CASE("a level rush needs its settings and a task") {
    EventGame game;
    struct {
        const char* Text;
        bool IsOk;
        size_t Tasks;
    } cases[] = {
        {R"({"levelrushbase": [{"Id": 1}], "levelrushtask": [{"Id": 1}, {"Id": 2}]})", true, 2},
        {R"({"levelrushbase": [{"Id": 1}], "levelrushtask": []})", false, 0},
        {R"({"levelrushtask": [{"Id": 1}]})", false, 1},
        {R"({"LevelRushBase": [{"Id": 1}], "levelrushtask": [{"Id": 1}]})", false, 1},
        {R"({"levelrushbase": null, "levelrushtask": null})", false, 0},
        {"", false, 0},
        {"[]", false, 0},
        {"{", false, 0},
    };
    for (auto& one : cases) {
        CAPTURE(one.Text);
        LevelRushConfigData data(one.Text);
        CHECK(data.IsDataOK() == one.IsOk);
        CHECK(data.TaskCfgs.size() == one.Tasks);
    }
}

TEST_CASE("steps of a guide and names of analytics are found in any case") {
    EventGame game;
    Rows<Events::Tutorial> steps{Row<Events::Tutorial>({"t2_3", 5}), Row<Events::Tutorial>({"T2_3", 6})};
    CHECK(Events::FindTutorial(steps, "T2_3") == 5);
    CHECK(Events::FindTutorial(steps, "T2") == 0);
    Rows<Events::BI> names{Row<Events::BI>({"ShowMainUI", "", "SHOWN"})};
    CHECK(Events::FindBi(names, "showmainui") == "SHOWN");
    CHECK(Events::FindBi({}, "ShowMainUI") == "");
}
