/*
 * Works out the price, bonus, time and picture of a product from how far its facility is upgraded.
 * A product leads through the facility table to its maker, the maker to its level, and product and
 * level together to a row of the upgrade table. Nothing is cached, so an upgrade shows in the next
 * call. Prices and pictures also look one step back, to what the product is made from.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "player/upgrades/HotelUpgradeModel.h"

// What the products of a map are worth, and how they look, as far as their facilities are upgraded.

using Ferrunkit::DebugUtil;

static const Rows<ToolsAreaConfig>& Facilities() { return HotelConfigManager::Instance().ToolsAreaConfigs; }

// What a list of the facility says of one of its products; 0 when it doesn't make that, or the list doesn't fit.
static int BesideProduct(const ToolsAreaConfig& facility, const List<int>& list, int itemId) {
    // Entries at the same place belong together: with outputs 11 and 12 and a list of 5 and 6,
    // product 12 gives 6. An unknown product gets the place past the end and so 0.
    size_t place = size_t(std::ranges::find(facility.Output, itemId) - facility.Output.begin());
    return list.size() == facility.Output.size() && place < list.size() ? list[place] : 0;
}

int HotelUpgradeModel::MoveSpeedItemId() { return HotelConfigManager::Instance().HotelGlobalConfig->MoveSpeedItemId; }

int HotelUpgradeModel::GetItemLevelByID(int itemId) const {
    if (itemId < 1) return 0;
    for (auto& facility : Facilities()) {
        // The first facility with an entry other than 0 decides. A locked maker also yields 0,
        // just like a product that nobody makes.
        if (int maker = BesideProduct(*facility, facility->RelateID, itemId)) return LevelOf(maker);
    }
    return 0;
}

List<int> HotelUpgradeModel::GetItemPrice(int itemId) const {
    // The product must stay first, because its row sets the length of the price.
    std::vector<int> parts{itemId};
    for (auto& facility : Facilities()) {
        int input = BesideProduct(*facility, facility->ItemNeed, itemId);
        if (input == 0) continue;
        DebugUtil::LogWarning("生成消耗品价格");
        parts.push_back(input);
    }
    std::vector<int> price;
    for (int part : parts) {
        auto row = ConfigAt(part, GetItemLevelByID(part));
        if (!row) {
            DebugUtil::LogError("{0} >> {1} upgradeCfgNull", part, GetItemLevelByID(part));
            // One missing row voids the whole price, so no partial sum is returned.
            return {0, 0, 0};
        }
        if (part == itemId) price.resize(row->Cost.size());
        // Own prices of 10, 8, 6 and an input's 3, 2 make 13, 10, 6. Places that the input lacks
        // stay as they are, and extra ones are ignored.
        for (size_t i = 0; i < std::min(price.size(), row->Cost.size()); ++i) price[i] += row->Cost[i];
    }
    return List<int>(std::move(price));
}

std::string HotelUpgradeModel::GetCombineImage(int itemId, bool isForUI) const {
    // Makers that need no input are left out, which also makes the access to ItemNeed[0] below
    // valid.
    Rows<ToolsAreaConfig> makers = Facilities().Where(
        [&](auto& facility) { return !facility.ItemNeed.empty() && std::ranges::count(facility.Output, itemId); });
    if (makers.empty()) {
        DebugUtil::LogError("产出物无生产工具 {0}", itemId);
        return "";
    }
    auto row = ConfigAt(itemId, GetItemLevelByID(itemId));
    if (!row || !row->IsCombine) return "";
    // With several makers the last one's first input counts. At input level 2 the entry "2#pot"
    // gives "pot". The sign belongs to the search, or level 1 would also match an entry for level
    // 12.
    std::string inputLevel = Format("{0}#", GetItemLevelByID(makers.back()->ItemNeed[0]));
    for (const std::string& entry : isForUI ? row->CombineImageUI : row->CombineImage) {
        if (entry.starts_with(inputLevel)) return entry.substr(inputLevel.size());
    }
    return "";
}

int HotelUpgradeModel::GetLoveValue(int itemId, int level) const {
    auto row = ConfigAt(itemId, level);
    return row ? row->LoveBonus : 0;
}

float HotelUpgradeModel::GetTimeCost(int itemId) const {
    auto row = ConfigAt(itemId, GetItemLevelByID(itemId));
    return row ? row->TimeCost : 0;
}

void HotelUpgradeModel::DEBUG_printCombineImage() const {
    DebugUtil::Log("打印合并产出对应关系");
    for (auto& row : _rows) {
        if (!row->IsCombine) continue;
        DebugUtil::Log("产出ID {0}", row->ItemId);
        for (const std::string& entry : row->CombineImage) {
            size_t sign = entry.find('#');
            // Entries without the sign are left out of the log, since they can't be split into
            // level and picture.
            if (sign != entry.npos) DebugUtil::Log("{0} = {1}", entry.substr(0, sign), entry.substr(sign + 1));
        }
    }
    DebugUtil::Log("打印完成_________________");
}
