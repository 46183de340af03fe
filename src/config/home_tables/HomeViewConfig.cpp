/*
 * Builds the view of a room from up to four kinds of text. Base makes the nodes and styles and
 * sets their order; Offset, OldFur and Anim are then joined to these by id. Base must therefore
 * come first, and without it roomNodes stays empty.
 */
#include "config/home_tables/HomeViewConfig.h"

#include <algorithm>
#include <stdexcept>

#include "config/ConfigText.h"
#include "config/Tables.h"

namespace Home::Core {

template <class Node>
static Rows<Node> LoadNodes(const std::string& path, const std::string& project, const char* kind) {
    Rows<Node> nodes;
    // The project's text replaces the plain one as a whole; they aren't merged. An invalid project
    // text throws instead of falling back, and if neither exists the result is empty.
    for (const std::string& name : {path + '/' + kind + '_' + project, path + '/' + kind}) {
        NullableText text = LoadText(name);
        if (text.IsNull()) continue;
        std::string error;
        if (LoadTables(text, {{"nodes", nodes, TableNeed::Optional}},
                       {.ShippedAs = name, .ExactNames = true, .Error = &error}))
            break;
        throw std::runtime_error(name + ": " + error);
    }
    return nodes;
}

// Gives each known node and style what a text says of it; the first node and style of an id take it.
template <class Node, class Item>
static void Join(std::vector<RoomNodeCfg>& nodes, const Rows<Node>& read, Row<Node> RoomNodeCfg::* nodePart,
                 Row<Item> RoomItemCfg::* itemPart) {
    for (const Row<Node>& from : read) {
        auto node = std::ranges::find(nodes, from->id, &RoomNodeCfg::id);
        // Nodes that Base doesn't have are dropped. If a text names a node twice, the later record
        // replaces the earlier.
        if (node == nodes.end()) continue;
        (*node).*nodePart = from;
        for (RoomItemCfg& item : node->ItemCfgs) {
            for (const Row<Item>& fromItem : from->items) {
                if (fromItem->id != item.id) continue;
                item.*itemPart = fromItem;
                break;
            }
        }
    }
}

HomeViewConfig::HomeViewConfig(int viewType, const std::string& path, const std::string& projectName) {
    if (viewType & Base) {
        for (const Row<BaseNodeCfg>& from : LoadNodes<BaseNodeCfg>(path, projectName, "Base")) {
            // This reference holds only until roomNodes grows again, so the node's styles are
            // added before the next one is made.
            RoomNodeCfg& node = roomNodes.emplace_back();
            node.id = from->id;
            node.baseNodeCfg = from;
            for (const Row<BaseItemCfg>& fromItem : from->items) {
                RoomItemCfg& item = node.ItemCfgs.emplace_back();
                item.id = fromItem->id;
                item.baseItemCfg = fromItem;
            }
        }
    }
    // Node and Item are deduced from the member pointers. A further kind needs its own bit, 16,
    // which the 15 passed by DataVisiter wouldn't include.
    auto load = [&]<class Node, class Item>(int type, const char* kind, Row<Node> RoomNodeCfg::* nodePart,
                                            Row<Item> RoomItemCfg::* itemPart) {
        if (viewType & type) Join(roomNodes, LoadNodes<Node>(path, projectName, kind), nodePart, itemPart);
    };
    load(Offset, "Offset", &RoomNodeCfg::offsetNodeCfg, &RoomItemCfg::offsetItemCfg);
    load(OldFur, "OldFur", &RoomNodeCfg::oldFurNodeCfg, &RoomItemCfg::oldFurItemCfg);
    load(Anim, "Anim", &RoomNodeCfg::animNodeCfg, &RoomItemCfg::animItemCfg);
}

}  // namespace Home::Core
