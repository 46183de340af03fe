#include "TestEngine.h"
#include "TestTexts.h"
#include "app/buses/EventDispatcher.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/TableManager.h"
#include "config/world/WorldConfigManager.h"
#include "config/world/WorldConfigModel.h"

using Tamberlo::ConfigHub::World::WorldConfigManager;

static const char* const s_world = R"({
    "worlds": [{"WorldId":1,"CoinId":102}, {"WorldId":2,"CoinId":150}, {"WorldId":9,"CoinId":151,"IsActivityWorld":true}],
    "maps": [
        {"MapId":11,"WorldId":1,"IsInGame":true,"OpenMap":12,"LevelCount":8,"MapTheme":"Sea"},
        {"MapId":12,"WorldId":1,"IsInGame":true,"OpenMap":13,"LevelCount":20,"MapTheme":"sea"},
        {"MapId":901,"WorldId":9,"IsInGame":true,"IsActivityMap":true,"ActivityMapType":5,"LevelCount":3}
    ],
    "mapthemes": [{"ThemeId":1,"ThemeKey":"Sea"}],
    "mapsusergroup": [{"Id":1,"MapId":11,"UserGroup":0,"Level":"level"}, {"Id":2,"MapId":11,"UserGroup":1,"Level":"b"}],
    "mapsusergroupb": []
})";

TEST_CASE("worlds and maps are known by their ids and by their order") {
    TestEngine engine;
    TestTexts texts;
    DataVisiter home;
    home.ToGlobal();
    TableManager::Instance().InitLocation("configs/home");
    texts["configs/home/room"] = R"([{"id":5,"mapId":12,"IsChallengeCupRoom":true},{"id":2,"mapId":11},
        {"id":3,"mapId":12,"IsChallengeCupRoom":true}])";
    texts["configs/usergroup/world"] = s_world;
    WorldConfigManager::Instance().InitConfig();
    auto& world = WorldConfigModel::Instance();
    world.Init();

    CHECK(world.GetConfigMap(901)->WorldId == 9);
    CHECK_FALSE(world.GetConfigMap(901, true));
    CHECK_FALSE(world.GetConfigMap(13));
    CHECK(world.GetConfigMaps(true).size() == 2);
    CHECK(world.GetConfigMapsByWorld(1).size() == 2);
    CHECK(world.GetConfigMapWithType(5)->MapId == 901);
    CHECK(world.MaxMainLineMapId == 12);
    CHECK(world.GetConfigMapTheme(11));
    CHECK_FALSE(world.GetConfigMapTheme(12));
    CHECK(world.GetConfigWorldByCoinId(151)->WorldId == 9);
    CHECK_FALSE(world.GetConfigWorld(9, true));

    CHECK(world.GetNextHotelMapConfig(11)->MapId == 12);
    CHECK(world.IsTheLastMap(12));  // there is no map 13
    CHECK(world.IsTheLastMapInGame(12));
    CHECK_FALSE(world.IsTheLastMapInGame(901));
    CHECK(world.GetTheLastMapInGame() == 12);
    CHECK(world.IsTheLastWorld(2));
    CHECK_FALSE(world.IsTheLastWorld(0));
    for (int level : {0, 12021, 99001}) CHECK(world.IsLoopLevel(level));
    CHECK_FALSE(world.IsLoopLevel(12020));

    CHECK(world.GetConfigMapExtend(12)->HomeRoomList.size() == 2);
    CHECK(world.DefaultChallengeCupRoomId == 3);

    CHECK(world.GetConfigMapUserGroup(11)->Level == "level");
    CHECK_FALSE(world.GetConfigMapUserGroup(12));
    CHECK_FALSE(world.NeedReloadMapConfig);
    texts["configs/usergroup/world"].replace(std::string_view(s_world).find("\"level\""), 7, "\"other\"");
    WorldConfigManager::Instance().InitConfig();
    EventDispatcher::Instance().DispatchEventImmediately({"OnConfigHubUpdated"});
    CHECK(world.GetConfigMapUserGroup(11)->Level == "other");
    CHECK(world.NeedReloadMapConfig);
}
