#pragma once
#include <optional>

#include "app/core/SubSystem.h"
#include "config/home_tables/HomeTables.h"
#include "player/wallet/ItemData.h"

// The fragments among the resources (UserData): enough of a kind make a booster, and a box holds some of any kind.
class ItemFragmentSubSystem : public Framework::GlobalSystem<ItemFragmentSubSystem> {
public:
    static constexpr const char* TypeName = "ItemFragmentSubSystem";

    void ReLoadConfig();  // it is read when it is first needed

    static bool IsFragment(int id);
    static bool WillRandomFragment(const ItemData& item);
    ItemData Random(const ItemData& box);  // anything else stays what it is

    int GetFragment2ItemCost(int id);
    bool CosumeFragment2Item(int id);                          // whether the player has enough; it spends nothing
    std::optional<ItemData> Fragment2Item(int id, int count);  // what so many make

private:
    const Rows<TableFragment>& Fragments();

    Rows<TableFragment> _fragments;
};
