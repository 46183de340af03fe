/*
 * Checks how HotelConfigManager turns the tables of a map, and those of the whole game, into
 * levels, rewards and lookups. A map needs the world first, which names its level counts and the
 * tables its group uses; then its text is put in place, and InitMapConfigs reads it before levels
 * are asked for. A remote text is used instead of the local one as long as it is complete, and a
 * load that fails leaves the earlier tables standing. The last tests cover the bad words and the
 * order of windows.
 */
#include "TestEngine.h"
#include "TestRemoteConfig.h"
#include "TestTexts.h"
#include "app/util/MaskWord.h"
#include "config/ConfigText.h"
#include "config/core/DialogOrder.h"
#include "config/core/HotelConfigManager.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigManager.h"
#include "config/world/WorldConfigModel.h"

namespace {

// A world with map 11, and 12 as the last one.
struct TestHotel : TestEngine {
    TestTexts Texts;
    DataVisiter Home;
    TestRemoteConfig Remote;
    HotelConfigManager& Hotel = HotelConfigManager::Instance();

    TestHotel() {
        Home.ToGlobal();
        Texts["configs/map11config/mapconfigs"] = Texts["configs/map12config/mapconfigs"] = "";
    }

    // Map 12 with chapters of ten levels; the third has no reward at its end.
    void LoadMap12(int levels, int loop, int limit, const std::string& loopRows) {
        // With 30 levels, a loop of 5 and a limit of 47, levels 31 to 47 are not in the table and
        // have to be made from 26 to 30.
        WorldConfigModel::Maps map{.MapId = 12, .LevelCount = levels, .LoopLevelCount = loop, .LevelLimit = limit};
        // The group row names the tables by their keys in the text below, so both must agree. The
        // world has to be set before InitMapConfigs, which depends on it.
        SetWorld(WriteFields(map),
                 R"({"MapId":12,"Level":"level","LevelLoop":"loop","UpgradeData":"data","SpecialGuest":"vip"})");
        Rows<HotelLevelConfig> rows;
        for (int i = 1; i <= levels; ++i) {
            // TimeOut equals the level number, so a made level shows which one it came from. The
            // chapter is rounded up: (10 + 9) / 10 is 1 and (11 + 9) / 10 is 2.
            rows.push_back(Row(HotelLevelConfig{.LevelId = 12000 + i,
                                                .LevelNumber = i,
                                                .TimeOut = i,
                                                .ObjectiveType = i % 5,
                                                .ObjectiveValue = 100,
                                                .RoomStayTime = {5, 6},
                                                .Chapter = (i + 9) / 10,
                                                .Reward = i == 10 || i == 20 ? "101,5" : ""}));
        }
        Texts["configs/map12config/mapconfigs"] =
            R"({"upgrade":[],"data":[],"vip":[{"LevelId":12026,"OrderCount":3}],"specialguest_extreme":[],)"
            R"("dynamicdifficulty":[{"Id":1,"FailRange":[3]},{"Id":2,"FailRange":[0,2]},{"Id":3,"FailRange":[3,5]}],)"
            R"("hoteltimeline":[],"toolsareaconfigs":[],"itemsconfigs":[],"responsearea":[],"guestgroup":[],)"
            R"("keepwin":[],"level":)" +
            WriteFields(rows) + R"(,"loop":)" + loopRows + "}";
        REQUIRE(Hotel.InitMapConfigs(12));
    }

    void SetWorld(const std::string& maps, const std::string& groups) {
        Texts["configs/usergroup/world"] = R"({"worlds":[],"mapthemes":[],"mapsusergroupb":[],"maps":[)" + maps +
                                           R"(],"mapsusergroup":[)" + groups + "]}";
        Tamberlo::ConfigHub::World::WorldConfigManager::Instance().InitConfig();
        WorldConfigModel::Instance().Init();
    }
};

// Row 1 changes the first round of repeated levels, row 2 the later ones. Chapter holds places
// within a round: the third level gives Reward1 and the fifth Reward2. ObjectiveValue0 is added
// where ObjectiveType is 0.
const char* const s_loops =
    R"([{"Id":1,"GuestCount":2,"Timeout":10,"ObjectiveValue0":7,"RoomStayTime":[1,2],"Chapter":[3,5],"Reward1":"a","Reward2":"b"},
        {"Id":2,"Timeout":20,"RoomStayTime":[1,2]}])";

}  // namespace

TEST_CASE_FIXTURE(TestHotel, "levels past the last one are made from the last ones") {
    LoadMap12(30, 5, 47, s_loops);
    struct {
        int level, base, round;
        const char* reward;
    } cases[] = {{12030, 12030, 0, ""},  {12031, 12026, 1, ""}, {12033, 12028, 1, "a"},
                 {12035, 12030, 1, "b"}, {12036, 12026, 2, ""}, {12047, 12027, 2, ""}};
    // Level 12033 is the third past the end, so it is made from 12028 in round 1. Level 12047 is
    // the 17th, which would be round 4 with base 12027, but the round stops at 2, the number of
    // loop rows.
    for (auto& [id, base, round, reward] : cases) {
        auto level = Hotel.GetAnyHotelLevelConfigById(id);
        REQUIRE(level);
        CHECK(Hotel.GetLoopLevelId(id) == round);
        // The number is that of the level asked for, not of its base.
        CHECK(level->LevelNumber == id % 1000);
        CHECK(level->TimeOut == base % 1000 + 10 * round);  // each row of the test adds ten more
        CHECK(level->Chapter == 3 + round);
        CHECK(level->Reward == reward);
        // The row of the round is added once, not summed over rounds: 6 + 2 is 8 in round 1 and in
        // round 2.
        CHECK(level->RoomStayTime[1] == (round ? 8 : 6));
        CHECK(level->ObjectiveValue == (round == 1 && base % 5 == 0 ? 107 : 100));
    }
    // Two calls give two objects, so a change to one made level doesn't reach the other.
    auto one = Hotel.GetAnyHotelLevelConfigById(12031), other = Hotel.GetAnyHotelLevelConfigById(12031);
    CHECK_FALSE(one == other);
    CHECK_FALSE(Hotel.GetAnyHotelLevelConfigById(12031, LevelDifficulty::Extreme));
    CHECK_FALSE(Hotel.GetAnyHotelLevelConfigById(13001));
    CHECK(Hotel.GetAllLevelConfigs().size() == 47);

    // The guests of base level 12026 answer for 12031 under the new id. They must be copies, as
    // the table itself still has to say 12026 afterwards.
    CHECK(Hotel.GetSpecialGuestConfigs(12031)[0]->LevelId == 12031);
    CHECK(Hotel.HotelConfigsSpecialGuest[0]->LevelId == 12026);
    CHECK(Hotel.GetSpecialGuestConfigs(12030).empty());
    Hotel.IsExtremeMode.Set([] { return true; });
    // Extreme mode reads specialguest_extreme, which is empty here.
    CHECK(Hotel.GetSpecialGuestConfigs(12031).empty());

    Hotel.LevelFailureCount.Set([](int level) { return level == 12001 ? 3 : 6; });
    // Three failures fit row 3 with its range 3 to 5. Row 1 also starts at 3 but has no upper end,
    // so it is passed over. Six failures fit no row.
    CHECK(Hotel.GetDynamicDifficultyConfigByLevel(12001)->Id == 3);
    CHECK_FALSE(Hotel.GetDynamicDifficultyConfigByLevel(12002));

    // A loop of no levels leaves nothing to repeat, and further down a loop table without rows has
    // nothing to add. Both must give null for levels past the 30th.
    LoadMap12(30, 0, 40, s_loops);  // broken tables make no level
    CHECK_FALSE(Hotel.GetAnyHotelLevelConfigById(12031));
    LoadMap12(30, 5, 40, "[]");
    CHECK_FALSE(Hotel.GetAnyHotelLevelConfigById(12031));
}

TEST_CASE_FIXTURE(TestHotel, "a finished map plays its last levels over and over") {
    LoadMap12(30, 5, 100, s_loops);
    int over = 7;
    Hotel.OverLevelCount.Set([&](int) { return over; });
    // Past the limit of 100 there is no level until the map counts as clean.
    CHECK_FALSE(Hotel.GetHotelLevelConfigById(12150));
    Hotel.IsCleanLevel.Set([](int map) { return map == 12; });
    // On a clean map the count of levels played over picks the level from 12100 on: 7 gives 12097
    // and 10 gives 12100, whether 12100 or 12150 was asked for. Level 12099 lies below the limit
    // and stays itself.
    CHECK(Hotel.GetHotelLevelConfigById(12100)->LevelId == 12097);
    CHECK(Hotel.GetHotelLevelConfigById(12150)->LevelId == 12097);
    over = 10;
    CHECK(Hotel.GetHotelLevelConfigById(12150)->LevelId == 12100);
    CHECK(Hotel.GetHotelLevelConfigById(12099)->LevelId == 12099);
}

TEST_CASE_FIXTURE(TestHotel, "a chapter without a reward at its end shows the last one that has it") {
    LoadMap12(30, 5, 30, s_loops);
    auto levels = Hotel.GetLevelChapterLevelCfgs(3);
    REQUIRE(levels.size() == 10);
    // Level 30 has no reward, so the chapter shows level 20 in its place, TimeOut included, but
    // with the id and chapter of level 30. The shared table must keep its own row 20 unchanged.
    CHECK(levels[9]->Reward == "101,5");
    CHECK(levels[9]->Chapter == 3);
    CHECK(levels[9]->LevelId == 12030);
    CHECK(levels[9]->TimeOut == 20);
    CHECK(Hotel.HotelConfigsLevel[19]->LevelId == 12020);
    CHECK(Hotel.GetLevelChapterLevelCfgs(1)[0]->LevelId == 12001);
    CHECK(Hotel.GetLevelChapterLevelCfgs(0).empty());
}

TEST_CASE_FIXTURE(TestHotel, "a map is loaded whole, with the tables of the player's group, or not at all") {
    // Map 12 gets no group row, which is why it can't be loaded at the end. Level_B finds the
    // table level_b, as case doesn't count in table names.
    SetWorld(
        R"({"MapId":11,"LevelCount":2,"LevelLimit":2}, {"MapId":12})",
        R"({"Id":1,"MapId":11,"Level":"Level_B","LevelLoop":"levelloop","UpgradeData":"data","SpecialGuest":"vips"})");
    std::string& text = Texts["configs/map11config/mapconfigs"];
    const std::string others = R"({"levelloop":[], "hoteltimeline":[], "dynamicdifficulty":[], "toolsareaconfigs":[],
        "itemsconfigs":[], "responsearea":[], "keepwin":[], "guestgroup":[{"Id":3}], "vips":[{"LevelId":1}], )";
    // Level 11009 stands in a table the group doesn't name. The rows of upgrade and data are
    // joined by position: Coins becomes 70 instead of 500, and Name stays as upgrade has it. The
    // surplus row of data does no harm.
    text = others + R"("level":[{"levelid":11009}], "level_b":[{"levelid":11001}],
        "upgrade":[{"Id":4,"ItemId":101,"Level":2,"Coins":500,"Name":"n"}], "data":[{"Coins":70,"Cost":[1,2]},{}],
        "specialguest":[{"LevelId":2}]})";
    REQUIRE(Hotel.InitMapConfigs(11));
    CHECK(Hotel.GetHotelLevelConfigById(11001));
    CHECK(Hotel.GetUpgradeConfigByIDAndLevel(101, 2)->Coins == 70);
    CHECK(Hotel.GetUpgradeConfigByIDAndLevel(101, 2)->Name == "n");
    CHECK(Hotel.HotelConfigsSpecialGuest[0]->LevelId == 1);
    // Without a specialguest_extreme table, extreme mode takes specialguest, not the vips of the
    // group.
    CHECK(Hotel.HotelConfigsSpecialGuestExtreme[0]->LevelId == 2);
    CHECK(Hotel.GuestGroupConfigsExtreme[0]->Id == 3);
    // The extreme guest groups fall back on the usual ones, but as rows of their own.
    CHECK_FALSE(Hotel.GuestGroupConfigsExtreme.IsSame(Hotel.GuestGroupConfigs));
    // The pet groups may be missing without stopping the load.
    CHECK(Hotel.PetGroupConfigs.IsNull());

    // The remote text wins as long as it can be used.
    Remote["map11configs"] = others + R"("level_b":[{"LevelId":11001,"Reward":"far"}], "upgrade":[], "data":[]})";
    REQUIRE(Hotel.InitMapConfigs(11));
    CHECK(Hotel.GetHotelLevelConfigById(11001)->Reward == "far");
    // Unusable are an empty text, one that is no object, one cut off, one without the needed
    // tables, and one where an upgrade row has no partner in data. The local text then takes over,
    // whose level has no reward.
    for (std::string broken :
         std::initializer_list<std::string>{"", "[]", "{", R"({"upgrade":[]})", others + R"("level_b":[], "data":[]})",
                                            others + R"("level_b":[], "upgrade":[{}], "data":[]})"}) {
        Remote["map11configs"] = broken;
        REQUIRE(Hotel.InitMapConfigs(11));
        CHECK(Hotel.GetHotelLevelConfigById(11001)->Reward == "");
    }

    // A trial whose tables are gone plays with those of all others.
    const Tamberlo::ConfigHub::MetaData trial{100, 100, 1};
    Tamberlo::ConfigHub::World::WorldConfigManager::Instance().InitConfig(&trial, R"({"worlds":[], "mapthemes":[],
        "mapsusergroupb":[], "maps":[{"MapId":11,"LevelCount":2,"LevelLimit":2}, {"MapId":12}], "mapsusergroup":
        [{"Id":2,"MapId":11,"UserGroup":1,"Level":"gone","LevelLoop":"gone","UpgradeData":"gone"}]})");
    WorldConfigModel::Instance().Init();
    REQUIRE(Hotel.InitMapConfigs(11));
    // Level 11001 stands only in level_b, which the trial's text doesn't name, so the usual
    // group's tables were used.
    CHECK(Hotel.GetHotelLevelConfigById(11001));

    // A map that can't be loaded leaves the old one in place.
    CHECK_FALSE(Hotel.InitMapConfigs(12));  // no group
    // This empties the entry in Texts, as text is a reference to it. The remote text is still the
    // last broken one, so neither source is left.
    text = "";
    CHECK_FALSE(Hotel.InitMapConfigs(11));
    CHECK(Hotel.GetHotelLevelConfigById(11001));
    CHECK(Hotel.HotelConfigsUpgrade.size() == 1);
}

TEST_CASE_FIXTURE(TestHotel, "the tables of the game are known by id, and refused when they can't be right") {
    CHECK_FALSE(Hotel.HotelGlobalConfig);
    std::string& text = Texts["configs/commonconfig/game"];
    text = R"({"global":[{"MaxUserEnergy":5},{"MaxUserEnergy":6}], "shop":[{"Id":1},{"Id":3,"Price":4.99}],
        "items":[{"Id":101}], "charactersound":[{"Character":"Bo","Id":1},{"Character":"BO","Id":2}],
        "userportrait":[{"Id":1,"ItemId":5},{"Id":1,"ItemId":6}], "pushnotification":[{"Id":4,"Text":"full"}],
        "userportraitframe":[]})";
    REQUIRE(Hotel.InitGameConfigs());
    CHECK(Hotel.HotelGlobalConfig->MaxUserEnergy == 5);
    CHECK(Hotel.GetShopConfig(3)->Price == 4.99f);
    CHECK_FALSE(Hotel.GetShopConfig(2));
    // Bo and BO are one key in lower case, and the later row wins. For portraits the first row of
    // an id wins, while the list keeps both.
    CHECK(Hotel.CharacterSoundConfigMap.Get("bo")->Id == 2);
    CHECK(Hotel.PortraitConfigMap.Get(1)->ItemId == 5);
    CHECK(Hotel.PortaitConfigList.size() == 2);
    CHECK(Hotel.NotificationConfigs.Get(4)->Text == "full");

    Remote["game"] = R"({"global":[{}]})";  // a part of the tables doesn't replace them all
    REQUIRE(Hotel.InitGameConfigs());
    CHECK(Hotel.GetShopConfig(3));

    const std::string others = R"({"items":[], "charactersound":[], "userportrait":[], "userportraitframe":[], )";
    // Refused are a text without a global row and one with the same shop id twice. Both sources
    // get it, or the other would step in.
    for (std::string broken :
         {others + R"("global":[], "shop":[]})", others + R"("global":[{}], "shop":[{"Id":1},{"Id":1}]})"}) {
        Remote["game"] = text = broken;
        CHECK_FALSE(Hotel.InitGameConfigs());
        CHECK(Hotel.HotelGlobalConfig->MaxUserEnergy == 5);
    }
}

TEST_CASE_FIXTURE(TestHotel, "the list of bad words keeps blanks within its lines") {
    // The text mixes line ends and has a blank line, which must not become a word. Case is
    // ignored, and "old hat" stays one entry: otherwise "old hut" would fail for its first half.
    Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
        return path == "configs/commonconfig/blacklistword.txt" && (bytes = "grmpf\r\n\nold hat\n", true);
    });
    Hotel.InitMaskWord();
    CHECK_FALSE(Ferrunkit::MaskWord::Check("an Old Hat"));
    CHECK(Ferrunkit::MaskWord::Check("old hut"));
}

TEST_CASE_FIXTURE(TestHotel, "the order of windows can be changed from outside") {
    Texts["configs/commonconfig/conflict"] = R"({"order":[{"OrderId":3,"DialogName":"Offer"}]})";
    // A new DialogOrder is made for each question, so it sees the texts as they are now. An
    // unknown name gives -1, and here case does count.
    CHECK(DialogOrder().Of("Offer") == 3);
    CHECK(DialogOrder().Of("offer") == -1);
    Remote["conflict"] = R"({"order":[{"OrderId":1,"DialogName":"Offer"}]})";
    CHECK(DialogOrder().Of("Offer") == 1);
    Remote["conflict"] = "no tables";
    CHECK(DialogOrder().Of("Offer") == 3);
}
