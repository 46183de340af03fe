/*
 * Draws fragments out of boxes and works out which booster enough fragments of a kind make. Kinds
 * are tied to boosters in WholeOf, while weights and costs come from the config table, which is
 * read on first use. Nothing here changes a balance: the methods answer with items, and the caller
 * grants or spends them.
 */
#include "player/wallet/ItemFragmentSubSystem.h"

#include "app/core/DebugUtil.h"
#include "config/home_tables/TableManager.h"
#include "player/wallet/UserData.h"
#include "ui/lists/IListExtensions.h"

using Ferrunkit::DebugUtil;
using Gameplay::UserData;

static const Framework::Offered<ItemFragmentSubSystem> NAMELESS;

// What fragments of that kind make; None for anything else.
static UserData::ResourceId WholeOf(int id) {
    // IsFragment rests on this switch too, so a new kind of fragment needs a case here as well as
    // a row in the table.
    switch (id) {
        case UserData::fragment_ultra_cooker: return UserData::ultra_cooker;
        case UserData::fragment_double_price: return UserData::double_price;
        case UserData::fragment_instant_cook: return UserData::instant_cook;
        case UserData::fragment_combo_twister: return UserData::combo_twister;
        default: return UserData::None;
    }
}

void ItemFragmentSubSystem::ReLoadConfig() { _fragments = TableManager::Instance().GetTable<TableFragment>(); }

const Rows<TableFragment>& ItemFragmentSubSystem::Fragments() {
    // Everything in here reads the table through this method, so no caller has to load it first.
    if (_fragments.empty()) ReLoadConfig();
    return _fragments;
}

bool ItemFragmentSubSystem::IsFragment(int id) { return WholeOf(id) != UserData::None; }
bool ItemFragmentSubSystem::WillRandomFragment(const ItemData& item) { return item.Id == UserData::fragment_box; }

ItemData ItemFragmentSubSystem::Random(const ItemData& box) {
    if (!WillRandomFragment(box) || Fragments().empty()) {
        DebugUtil::LogError("{0}.Random, cannot randow fragment, id = {1}", TypeName, box.Id);
        return box;
    }
    auto weight = [](const Row<TableFragment>& fragment) { return fragment->weight; };
    // One draw decides the kind for the whole count: a box item with count 3 becomes 3 fragments
    // of a single kind.
    return {VariVovir::IListExtensions::WeightedSelection(Fragments(), 0, weight)->id, box.Count};
}

int ItemFragmentSubSystem::GetFragment2ItemCost(int id) {
    if (auto fragment = Fragments().First(&TableFragment::id, id)) return fragment->compose;
    DebugUtil::LogError("{0}.GetFragment2ItemCost, cannot find fragment config, id = {1}", TypeName, id);
    // An id without a row is logged and priced at 1.
    return 1;
}

bool ItemFragmentSubSystem::CosumeFragment2Item(int id) {
    return IsFragment(id) && UserData::CanAfford(id, GetFragment2ItemCost(id));
}

std::optional<ItemData> ItemFragmentSubSystem::Fragment2Item(int id, int count) {
    if (!IsFragment(id)) return std::nullopt;
    int cost = GetFragment2ItemCost(id);
    // One call makes one booster, however many fragments there are: at a cost of 5, a count of 12
    // still gives 1.
    if (count >= cost) return ItemData{WholeOf(id), 1};
    DebugUtil::LogError("{0}.Fragment2Item, fragment count is not enough, id = {1}, count = {2}, cost = {3}", TypeName,
                        id, count, cost);
    return std::nullopt;
}
