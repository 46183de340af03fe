#include <algorithm>

#include "app/core/Registered.h"
#include "config/ContentCheck.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/HomeViewConfig.h"
#include "config/home_tables/TableManager.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"

// What must hold in the tables of the home, and between them and the views of its rooms.

// A view tells of all nodes of its room, and its styles are those that the player can choose from, besides what stands
// there at first.
static void CheckView(ContentCheck& check, const TableRoom& room) {
    auto& home = DataVisiter::Instance();
    std::string path = Format("RoomRes/Configs/Room/Room{0}", room.RoomRes_id);
    auto view = home.GetRoomNodeViewConfig(room.RoomRes_id);
    if (!view) return check.Say(path, "can't be read");

    auto nodes = home.GetRoomNodeCfg(room.id).Where([](auto& node) { return !node.Node_Count; });
    if (int(nodes.size()) != room.SumNodeCount)
        check.Say("configs/home/room", Format("room {0}: SumNodeCount isn't the number of its nodes", room.id));
    for (auto& node : nodes) {
        auto shown = std::ranges::find(view->roomNodes, node->id, &Home::Core::RoomNodeCfg::id);
        std::vector<std::string> styles;
        if (shown != view->roomNodes.end()) {
            for (auto& style : shown->ItemCfgs) {
                if (!style.oldFurItemCfg->isOld) styles.push_back(style.id);
            }
        }
        std::vector<std::string> sold;
        for (auto& item : home.GetItemConfigContaisId(std::to_string(node->id) + '_')) sold.push_back(item->itemId);
        std::ranges::sort(styles);
        std::ranges::sort(sold);
        if (styles != sold) check.Say(path, Format("node {0}: other styles than in room_item", node->id));
        for (const std::string& style : styles) {
            std::string drawing = Format("{0}/{1}", room.RoomRes_id, style);
            std::string icon = Format("Icon{0}/{1}_2d_256", room.RoomRes_id, style.substr(style.rfind('#') + 1));
            for (const std::string& name : {drawing, icon}) {
                if (!Content::Instance().FindSprite(name)) check.Say(path, "there is no drawing " + name);
            }
        }
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    auto& home = DataVisiter::Instance();
    auto& tables = TableManager::Instance();
    for (auto& [id, room] : home.GetRooms()) CheckView(check, *room);
    home.GetAllTableItemType();
    home.GetSoundName(0);
    home.GetGlobalStringConfig("-");
    home.GetTableGuide(0);
    tables.GetTable<TableFragment>();
    tables.GetTable<TableTransport>();

    auto in = [&](const char* table) { return check.In(std::string("configs/home/") + table); };
    in("room")
        .Ids("room", "v.id")
        .Lead("map", "v.mapId")
        .Lead("node", "v.Start_Node")
        .Lead("room sound", "v.Sound_Id")
        .Lead("item", "v.UnlockCost")
        .Lead("text", "v.Room_Name")
        .Drawn("WorldRoomIcon", "v.icon");
    in("room_node")
        .Ids("node", "v.id")
        .Lead("room", "v.Nod_Room_ID")
        .Lead("node", "v.Node_Next v.Node_Hide")
        .Lead("kind of furniture", "v.Nod_Type_ItemType")
        .Lead("item", "v.Unlock_Cost v.PostCard_Cost");
    in("room_item").Ids("style", "v.id").Lead("item", "v.Item_Price v.unlockItemID");
    in("room_itemtype")
        .Ids("kind of furniture", "v.id")
        .Lead("text", "v.Item_TypeName")
        .Drawn("UIDecorationMainAtlas", "v.Item_RoomRes");
    in("sound").Ids("room sound", "v.id");
    in("guide").Lead("text", "v.textGuide").Drawn("GuideAtlas", "v.npcName");
    in("transport").Lead("item", "v.resourceId");
}};
