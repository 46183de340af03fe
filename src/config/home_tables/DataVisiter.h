#pragma once
#include <memory>

#include "app/core/SubSystem.h"
#include "config/home_tables/HomeTables.h"

namespace Home::Core {
class HomeViewConfig;
}

// Looks things up in the older tables of the home. A table is read when it is first asked for, then kept.
class DataVisiter : public Framework::GlobalSystem<DataVisiter> {
public:
    static constexpr const char* TypeName = "Gameplay.DataVisiter";

    // What isn't there is none.
    Row<TableRoom> GetRoomCfg(int roomId);
    const OrderedMap<int, Row<TableRoom>>& GetRooms();
    Row<TableRoom> GetRoomCfgByResId(int roomResId);
    Rows<TableRoom_Node> GetRoomNodeCfg(int roomId);
    Row<TableRoom_Node> GetNodeConfigById(int nodeId);
    Row<TableRoom_Node> GetNodeConfigByItem(int itemId);
    Rows<TableRoom_Item> GetRoomItemConfig();
    Row<TableRoom_Item> GetItemConfig(std::string_view itemId);
    Row<TableRoom_Item> GetItemConfig(int id);
    Rows<TableRoom_Item> GetItemConfigContaisId(std::string_view text);  // wherever the text stands in the itemId
    const OrderedMap<int, Row<TableRoom_ItemType>>& GetAllTableItemType();
    Row<TableRoom_ItemType> GetTableItemType(int typeId);
    std::string GetSoundName(int soundId);
    int GetGlobalNumberConfig(std::string_view key);
    std::string GetGlobalStringConfig(std::string_view key);
    Row<TableStory> GetTableStory(int id);
    Row<TableStory_Role> GetTableRole(int id);
    Row<TableGuide> GetTableGuide(int id);
    Rows<TableGuide> GetTableGuides();
    Rows<TableGlobal_Item> GetItemConfigs();
    Rows<TableCooking_Room> GetCookingRoomConfigs();
    Row<TableWheel_Expend> GetSpinCostConfig(int count);  // the last row for all later spins

    // How a room looks, by the id of its resources; null when its texts are invalid.
    std::shared_ptr<const Home::Core::HomeViewConfig> GetRoomNodeViewConfig(int roomResId);

private:
    template <class T>
    struct Table {
        Rows<T> All;
        OrderedMap<int, Row<T>> ById;
        bool IsRead = false;

        Table& Read();
    };

    Table<TableRoom> _rooms;
    Table<TableRoom_Node> _nodes;
    Table<TableRoom_Item> _items;
    Table<TableRoom_ItemType> _itemTypes;
    Table<TableSound> _sounds;
    Table<TableGlobal_Config_Number> _numbers;
    Table<TableGlobal_Config_String> _strings;
    Table<TableStory> _stories;
    Table<TableStory_Role> _roles;
    Table<TableGuide> _guides;
    Table<TableGlobal_Item> _globalItems;
    Table<TableCooking_Room> _cookingRooms;
    Table<TableWheel_Expend> _spinCosts;
    OrderedMap<int, Rows<TableRoom_Node>> _nodesOfRooms;
    OrderedMap<int, std::shared_ptr<const Home::Core::HomeViewConfig>> _views;
};
