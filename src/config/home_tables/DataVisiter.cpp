/*
 * Answers lookups in the home's tables, whose rows come from TableManager. Each lookup goes
 * through Table::Read(), which fetches the rows once and indexes them by id; lookups by another
 * column scan the rows in table order. The nodes grouped by room and the views of rooms are kept
 * in maps of their own, filled on demand and not cleared here.
 */
#include "config/home_tables/DataVisiter.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/home_tables/HomeViewConfig.h"
#include "config/home_tables/TableManager.h"
#include "engine/data/Text.h"

static const Framework::Offered<DataVisiter> NAMELESS;

template <class T>
DataVisiter::Table<T>& DataVisiter::Table<T>::Read() {
    // The flag, not an empty All, tells that the table was fetched, so a table without rows isn't
    // asked for again.
    if (IsRead) return *this;
    IsRead = true;
    All = TableManager::Instance().GetTable<T>();
    for (const Row<T>& row : All) {
        // Of rows with the same id the first wins here, while All keeps both.
        if (!ById.Has(row->id)) ById.Set(row->id, row);
    }
    return *this;
}

Row<TableRoom> DataVisiter::GetRoomCfg(int roomId) { return _rooms.Read().ById.Get(roomId); }

const OrderedMap<int, Row<TableRoom>>& DataVisiter::GetRooms() { return _rooms.Read().ById; }

Row<TableRoom> DataVisiter::GetRoomCfgByResId(int roomResId) {
    return _rooms.Read().All.First(&TableRoom::RoomRes_id, roomResId);
}

Rows<TableRoom_Node> DataVisiter::GetRoomNodeCfg(int roomId) {
    // The first call groups all nodes at once, in table order within each room.
    if (_nodesOfRooms.empty()) {
        for (const Row<TableRoom_Node>& node : _nodes.Read().All) _nodesOfRooms[node->Nod_Room_ID].push_back(node);
    }
    return _nodesOfRooms.Get(roomId);
}

Row<TableRoom_Node> DataVisiter::GetNodeConfigById(int nodeId) { return _nodes.Read().ById.Get(nodeId); }

Row<TableRoom_Node> DataVisiter::GetNodeConfigByItem(int itemId) {
    Row<TableRoom_Item> item = GetItemConfig(itemId);
    if (!item) return nullptr;
    // The item "300101_2" gives "300101" and so node 300101. Without a "_" the whole itemId is
    // tried as the number.
    auto nodeId = ToNumber<int>(item->itemId.substr(0, item->itemId.find('_')));
    return nodeId ? GetNodeConfigById(*nodeId) : nullptr;
}

Rows<TableRoom_Item> DataVisiter::GetRoomItemConfig() { return _items.Read().All; }

Row<TableRoom_Item> DataVisiter::GetItemConfig(std::string_view itemId) {
    return _items.Read().All.First(&TableRoom_Item::itemId, std::string(itemId));
}

Row<TableRoom_Item> DataVisiter::GetItemConfig(int id) { return _items.Read().ById.Get(id); }

Rows<TableRoom_Item> DataVisiter::GetItemConfigContaisId(std::string_view text) {
    // "101_" also finds "300101_2", and an empty text finds every row.
    return _items.Read().All.Where([&](auto& item) { return item.itemId.find(text) != std::string::npos; });
}

const OrderedMap<int, Row<TableRoom_ItemType>>& DataVisiter::GetAllTableItemType() { return _itemTypes.Read().ById; }

Row<TableRoom_ItemType> DataVisiter::GetTableItemType(int typeId) { return _itemTypes.Read().ById.Get(typeId); }

std::string DataVisiter::GetSoundName(int soundId) {
    Row<TableSound> sound = _sounds.Read().ById.Get(soundId);
    return sound ? sound->sound_name : "";
}

int DataVisiter::GetGlobalNumberConfig(std::string_view key) {
    // An empty key gives 0 even if a row has an empty key. A stored 0 looks the same as a missing
    // row.
    auto row = _numbers.Read().All.First([&](auto& one) { return !key.empty() && one.key == key; });
    return row ? row->value : 0;
}

std::string DataVisiter::GetGlobalStringConfig(std::string_view key) {
    auto row = _strings.Read().All.First([&](auto& one) { return !key.empty() && one.key == key; });
    return row ? row->value : "";
}

Row<TableStory> DataVisiter::GetTableStory(int id) { return _stories.Read().ById.Get(id); }

Row<TableStory_Role> DataVisiter::GetTableRole(int id) { return _roles.Read().ById.Get(id); }

Row<TableGuide> DataVisiter::GetTableGuide(int id) { return _guides.Read().ById.Get(id); }

Rows<TableGuide> DataVisiter::GetTableGuides() { return _guides.Read().All; }

Rows<TableGlobal_Item> DataVisiter::GetItemConfigs() { return _globalItems.Read().All; }

Rows<TableCooking_Room> DataVisiter::GetCookingRoomConfigs() { return _cookingRooms.Read().All; }

Row<TableWheel_Expend> DataVisiter::GetSpinCostConfig(int count) {
    Rows<TableWheel_Expend>& costs = _spinCosts.Read().All;
    // The count is an index from 0: with three rows, 0 gives the first, and 2 or 7 the third.
    // Negative counts are raised to 0 before the conversion to size_t, which would otherwise make
    // them huge and pick the last row.
    return costs.empty() ? nullptr : costs[std::clamp<size_t>(std::max(count, 0), 0, costs.size() - 1)];
}

std::shared_ptr<const Home::Core::HomeViewConfig> DataVisiter::GetRoomNodeViewConfig(int roomResId) {
    if (auto* known = _views.Find(roomResId)) return *known;
    try {
        // 15 is Base, Offset, OldFur and Anim together (1 + 2 + 4 + 8).
        std::string folder = "RoomRes/Configs/Room/Room" + std::to_string(roomResId);
        auto view = std::make_shared<const Home::Core::HomeViewConfig>(15, folder, "tarvik");
        _views.Set(roomResId, view);
        return view;
    } catch (const std::exception& error) {
        // A failure isn't kept, so the next call reads the texts and logs again.
        Log::Error(error.what());
        return nullptr;
    }
}
