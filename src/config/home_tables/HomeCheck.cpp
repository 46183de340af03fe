/*
 * Checks the home's tables against each other and against the views, templates and icons of the
 * rooms. The feature registered at the end runs CheckRooms first, which looks at the ids of rooms,
 * then at two guided nodes, then makes one RoomCheck for each room that has a start node. After
 * that it declares which columns hold ids, references and sprites, and leaves those to
 * ContentCheck. Problems are reported through Say and checking goes on, so one run can list many.
 */
#include "config/home_tables/HomeCheck.h"

#include <algorithm>

#include "app/core/Registered.h"
#include "config/ContentCheck.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/HomeViewConfig.h"
#include "config/home_tables/TableManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"

// What must hold in the tables of the home, and between them and the views of its rooms.

namespace {

constexpr int LastMainRoom = 500, EventMap = 9999;
constexpr size_t MostStyles = 4;  // that the panel shows

// One room that can be entered.
class RoomCheck {
public:
    // The room is held by reference; its row stays alive in DataVisiter's table. The nodes are
    // only those of this room.
    RoomCheck(ContentCheck& check, const TableRoom& room)
        : _check(check), _room(room), _nodes(DataVisiter::Instance().GetRoomNodeCfg(room.id)) {}

    void Run() {
        // The view comes first because ViewOf dereferences it without a test.
        _view = DataVisiter::Instance().GetRoomNodeViewConfig(_room.RoomRes_id);
        if (!_view) return Say("its view can't be read");
        // Node_Count set means that the node is left out: a room of 12 nodes, 2 of them with
        // Node_Count, needs a SumNodeCount of 10.
        auto counted = _nodes.Where([](auto& node) { return !node.Node_Count; });
        if (int(counted.size()) != _room.SumNodeCount) Say("SumNodeCount isn't the number of its nodes");
        auto next = DataVisiter::Instance().GetRoomCfg(_room.id + 1);
        // With 10 counted nodes the next room may ask for 10 but not for 11. A room without a
        // successor skips this.
        if (next && next->UnlockNodeCount > int(counted.size())) Say("the next room asks for more nodes than it has");

        NeedTemplate(Format("room2d_Room{0}", _room.RoomRes_id));
        if (_room.NeedClean) NeedTemplate(Format("room2d_Room{0}_clean", _room.RoomRes_id));
        // Must run before the loop below, which reads _reached.
        Reach(_room.Start_Node);
        for (auto& node : counted) {
            // Exhibition items and nodes with is_Specail 1 need no Node_Next that leads to them.
            bool isOffered = _reached.contains(node->id) || node->isExhibitionItem || node->is_Specail == 1;
            if (!isOffered) Say(Format("no Node_Next leads to node {0}", node->id));
        }
        for (auto& node : _nodes) CheckNode(*node);
    }

private:
    void Say(const std::string& problem) {
        _check.Say("configs/home/room", Format("room {0}: {1}", _room.id, problem));
    }

    void NeedTemplate(const std::string& name) {
        std::string path = Format("RoomRes/Templets/Room/Room{0}/{1}.xml", _room.RoomRes_id, name);
        if (!Content::Instance().Has(path)) Say("there is no " + path);
    }

    void Reach(int nodeId) {
        auto node = _nodes.First(&TableRoom_Node::id, nodeId);
        // Ends at ids that aren't nodes of this room, and at nodes already reached, so a loop in
        // Node_Next can't recurse forever.
        if (!node || !_reached.insert(nodeId).second) return;
        for (int next : node->Node_Next) Reach(next);
    }

    const Home::Core::RoomNodeCfg* ViewOf(int64_t nodeId) const {
        // The pointer leads into _view and is valid as long as that is held.
        auto found = std::ranges::find(_view->roomNodes, nodeId, &Home::Core::RoomNodeCfg::id);
        return found == _view->roomNodes.end() ? nullptr : &*found;
    }

    // Whether the place of one node depends on the other, through however many.
    bool StandsOn(int64_t nodeId, int64_t other, std::set<int64_t>& asked) const {
        // CheckNode passes one id as both nodes to find loops. If 300101 has the key "300102_1"
        // and 300102 the key "300101_2", the call for 300101 goes on to 300102, meets 300101 there
        // and returns true. The set asked ends the search in loops that don't contain the other
        // node.
        auto* shown = ViewOf(nodeId);
        if (!shown || !asked.insert(nodeId).second) return false;
        for (auto& style : shown->ItemCfgs) {
            for (auto& place : style.offsetItemCfg->pos) {
                auto below = ToNumber<int64_t>(place->key.substr(0, place->key.find('_')));
                if (below && (*below == other || StandsOn(*below, other, asked))) return true;
            }
        }
        return false;
    }

    void CheckNode(const TableRoom_Node& node) {
        auto* shown = ViewOf(node.id);
        if (!shown) return Say(Format("its view lacks node {0}", node.id));
        // Drawn are the view's styles apart from old furniture, sold are the itemIds in room_item;
        // the two sets must be equal. Old furniture still needs its template.
        std::set<std::string> drawn, sold;
        for (auto& style : shown->ItemCfgs) {
            NeedTemplate(style.id);
            if (!style.oldFurItemCfg->isOld) drawn.insert(style.id);
        }
        // The "_" ends the number: without it 300101 would also find "3001010_1".
        for (auto& item : DataVisiter::Instance().GetItemConfigContaisId(Format("{0}_", node.id))) {
            sold.insert(item->itemId);
            CheckStyle(*item);
        }
        // A node may go without styles only if it isn't counted and some node of the room names it
        // in Node_Hide.
        bool isClearedAway = bool(_nodes.First([&](auto& one) { return std::ranges::count(one.Node_Hide, node.id); }));
        if (drawn != sold) Say(Format("node {0} has other styles than in room_item", node.id));
        if (drawn.empty() && !(node.Node_Count && isClearedAway)) Say(Format("node {0} has no style", node.id));
        if (drawn.size() > MostStyles && !_room.IsExhibitionRoom) Say(Format("node {0} has too many styles", node.id));
        // Each node starts with an empty set, as ids left from an earlier search would cut this
        // one short.
        if (std::set<int64_t> asked; StandsOn(node.id, node.id, asked))
            Say(Format("node {0} stands on itself", node.id));
    }

    void CheckStyle(const TableRoom_Item& item) {
        constexpr int byOwningAnItem = 2;
        // Any level above 0 is reported, and unlocking by an owned item is accepted only in
        // exhibition rooms.
        if (item.Unlock_lv > 0 || (item.unlockType == byOwningAnItem && !_room.IsExhibitionRoom)) {
            Say(Format("nothing unlocks the style {0}", item.itemId));
        }
        // Only what follows the last "#" names the icon. Without a "#", rfind gives npos, and npos
        // + 1 is 0, so the whole itemId is used: "300101_2" with RoomRes_id 12 needs
        // "Icon12/300101_2_2d_256".
        std::string icon =
            Format("Icon{0}/{1}_2d_256", _room.RoomRes_id, item.itemId.substr(item.itemId.rfind('#') + 1));
        if (!Content::Instance().FindSprite(icon)) Say("there is no drawing " + icon);
    }

    ContentCheck& _check;
    const TableRoom& _room;
    Rows<TableRoom_Node> _nodes;
    std::shared_ptr<const Home::Core::HomeViewConfig> _view;
    // Ids of the nodes that can be reached from Start_Node through Node_Next.
    std::set<int> _reached;
};

// The next room is that of the next id; what isn't on that way lies beyond it.
void CheckRoomIds(ContentCheck& check) {
    auto& home = DataVisiter::Instance();
    for (auto& [id, room] : home.GetRooms()) {
        auto say = [&](const char* problem) {
            check.Say("configs/home/room", Format("room {0}: {1}", room->id, problem));
        };
        bool isMain = !room->IsActivityRoom && !room->IsChallengeCupRoom && !room->IsExhibitionRoom;
        // Works both ways: a hotel room with id 501 is reported, and so is an event room with id
        // 500.
        if (isMain != (id <= LastMainRoom)) say("only the rooms of hotels have ids up to 500");
        // Hotel rooms must follow each other without a gap: room 37 needs room 36. Room 1 has none
        // before it.
        if (isMain && id > 1 && !home.GetRoomCfg(id - 1)) say("there is no room before it");
        if (room->IsActivityRoom && room->mapId != EventMap) say("that of an event has the map 9999");
    }
}

// The guides of the first levels wait for these to be on offer, which a free node never is.
void CheckGuidedNodes(ContentCheck& check) {
    for (int id : {300101, 300107}) {
        auto node = DataVisiter::Instance().GetNodeConfigById(id);
        // "150,20" passes. "150,0" is free, and "1500,3" fails because the comma is part of the
        // prefix. A missing node is reported too.
        if (node && node->Nod_Room_ID == 1 && node->Unlock_Cost.starts_with("150,") && node->Unlock_Cost != "150,0")
            continue;
        check.Say("configs/home/room_node", Format("node {0} must be in the first room and cost stars", id));
    }
}

}  // namespace

void CheckRooms(ContentCheck& check) {
    CheckRoomIds(check);
    CheckGuidedNodes(check);
    for (auto& [id, room] : DataVisiter::Instance().GetRooms()) {
        // Rooms without a start node get only the checks of their ids.
        if (room->Start_Node > 0) RoomCheck(check, *room).Run();
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    auto& home = DataVisiter::Instance();
    auto& tables = TableManager::Instance();
    CheckRooms(check);
    check.Exists("map or event", [](const std::string& id) {
        // Text that isn't a number counts as map 0. The event map is accepted without asking
        // WorldConfigModel.
        int map = ToNumber<int>(id).value_or(0);
        return map == EventMap || WorldConfigModel::IsConfigExistMap(map);
    });
    // The results of these calls don't matter, nor do the ids and the key; they are made so that
    // the tables are read.
    home.GetAllTableItemType();
    home.GetSoundName(0);
    home.GetGlobalStringConfig("-");
    home.GetTableGuide(0);
    tables.GetTable<TableFragment>();
    tables.GetTable<TableTransport>();

    auto in = [&](const char* table) { return check.In(std::string("configs/home/") + table); };
    // A name given to Ids is the one that Lead uses for references, also from other tables:
    // Start_Node here refers to the "node" ids of room_node below.
    in("room")
        .Ids("room", "v.id")
        .Lead("map or event", "v.mapId")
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
