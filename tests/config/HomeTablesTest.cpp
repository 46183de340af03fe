/*
 * Feeds small JSON tables to a DataVisiter through a map of texts keyed by path, and checks what
 * its lookups find. The fixture fills the map before a test body runs, and a test can add or
 * replace texts between two calls. The first test looks rows up by id or key, the second joins
 * several texts into the view of one room.
 */
#include "TestEngine.h"
#include "TestTexts.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/HomeViewConfig.h"
#include "config/home_tables/TableManager.h"

namespace {
// The tables of a small home.
struct TestHome : TestEngine {
    TestTexts Texts;
    DataVisiter Home;

    TestHome() {
        TableManager::Instance().InitLocation("configs/home");
        Texts["configs/home/room"] = R"([{"id":3,"RoomRes_id":30},{"id":1,"RoomRes_id":30},{"id":2,"RoomRes_id":7}])";
        Texts["configs/home/room_node"] =
            R"([{"id":305,"Nod_Room_ID":3},{"id":101,"Nod_Room_ID":1},{"id":306,"Nod_Room_ID":3}])";
        // Row 2 has no number before the underscore, row 3 names a node that room_node lacks, and
        // row 4 holds 305 only after the underscore.
        Texts["configs/home/room_item"] =
            R"([{"id":1,"itemId":"305_2"},{"id":2,"itemId":"x_2"},{"id":3,"itemId":"999_1"},
            {"id":4,"itemId":"101_305"}])";
        Texts["configs/home/sound"] = R"([{"id":1,"sound_name":"sea"},{"id":2}])";
        Texts["configs/home/global_config_number"] =
            R"([{"id":1,"value":9},{"id":2,"key":"k","value":5},{"id":3,"key":"K","value":6}])";
        Texts["configs/home/wheel_expend"] = R"([{"id":1,"Expend_Item_num":5},{"id":2,"Expend_Item_num":10}])";
    }
};
}  // namespace

TEST_CASE_FIXTURE(TestHome, "rooms, nodes and furniture of the home are found by their ids") {
    CHECK(Home.GetRoomCfgByResId(30)->id == 3);  // the first of the table
    CHECK(Home.GetRooms().size() == 3);
    CHECK_FALSE(Home.GetRoomCfg(4));

    CHECK(Home.GetRoomNodeCfg(3).size() == 2);
    // Room 2 exists but owns no node: the answer is null rows.
    CHECK(Home.GetRoomNodeCfg(2).IsNull());
    CHECK(Home.GetNodeConfigByItem(1)->id == 305);
    for (int item : {2, 3, 9}) CHECK_FALSE(Home.GetNodeConfigByItem(item));
    CHECK(Home.GetItemConfig("305_2")->id == 1);
    CHECK_FALSE(Home.GetItemConfig("305"));
    // Matches part of an itemId, so 305_2 and 101_305 both count.
    CHECK(Home.GetItemConfigContaisId("305").size() == 2);

    CHECK(Home.GetSoundName(1) == "sea");
    CHECK(Home.GetSoundName(2) == "");
    CHECK(Home.GetSoundName(3) == "");
    CHECK(Home.GetGlobalNumberConfig("K") == 6);
    // Row 1 has no key, yet an empty key must not find its 9.
    CHECK(Home.GetGlobalNumberConfig("") == 0);
    CHECK(Home.GetGlobalStringConfig("K") == "");
    // Out of range counts are held to the first and last row.
    CHECK(Home.GetSpinCostConfig(-3)->Expend_Item_num == 5);
    CHECK(Home.GetSpinCostConfig(99)->Expend_Item_num == 10);
}

TEST_CASE_FIXTURE(TestHome, "the view of a room joins what its texts say of each style") {
    std::string room = "roomres/configs/room/room7/";
    Texts[room + "base"] = R"({"nodes":[]})";
    Texts[room + "base_tarvik"] =
        R"({"nodes":[{"id":305,"renderQueue":40,"items":[{"id":"305_0"},{"id":"305_1"}]},{"id":306,"items":[]}]})";
    // Node 999 is not in base_tarvik and must not add a third node.
    Texts[room + "offset"] =
        R"({"nodes":[{"id":999},{"id":305,"items":[{"id":"305_1","pos":[{"key":"306_1","value":{"x":3,"y":-4.5}}]}]}]})";
    Texts[room + "oldfur"] = R"({"nodes":[{"id":305,"items":[{"id":"305_0","isOld":true}]}]})";
    auto view = Home.GetRoomNodeViewConfig(7);
    REQUIRE(view);
    REQUIRE(view->roomNodes.size() == 2);
    auto& node = view->roomNodes[0];
    CHECK(node.baseNodeCfg->renderQueue == 40);
    CHECK(node.ItemCfgs[0].oldFurItemCfg->isOld);
    // An item that a style's text leaves out still gets a config with default values, so callers
    // need no null check here.
    CHECK_FALSE(node.ItemCfgs[1].oldFurItemCfg->isOld);
    CHECK(node.ItemCfgs[0].offsetItemCfg->pos.empty());
    CHECK(node.ItemCfgs[1].offsetItemCfg->pos[0]->value.y == -4.5f);
    CHECK(node.ItemCfgs[1].animItemCfg->controller == "");
    CHECK(Home.GetRoomNodeViewConfig(7) == view);

    // A text cut off gives no view, and that failure is not kept.
    Texts["roomres/configs/room/room8/base"] = R"({"nodes":)";
    CHECK_FALSE(Home.GetRoomNodeViewConfig(8));
    Texts["roomres/configs/room/room8/base"] = "{}";
    CHECK(Home.GetRoomNodeViewConfig(8));  // asked again, and no node is no fault
}
