/*
 * Turns the event's config into lookup tables and refuses those that the hunt couldn't be played
 * with. Read drops repeated rows, brings chests and bundles into order, and then checks the track
 * and the bundles. The lookups by level, ticket type and bundle number lean on these checks.
 * Rewards are drawn by weight, without putting back those already drawn.
 */
#include "events/egghunt/HuntTables.h"

#include <algorithm>
#include <set>

#include "app/core/DebugUtil.h"
#include "app/util/RandomUtil.h"

namespace Easter2022 {

static void Demand(bool holds, const char* what) {
    if (!holds) throw std::runtime_error(std::string("its tables don't fit: ") + what);
}

// Ids 1, 2, 2, 3 keep three rows, with the first 2; the dropped one is logged.
template <class Record, class List>
static std::vector<Row<Record>> WithoutRepeats(const List& rows, int Record::* key, const char* name) {
    std::vector<Row<Record>> kept;
    std::set<int> seen;
    for (const Row<Record>& row : rows) {
        if (seen.insert((*row).*key).second) {
            kept.push_back(row);
        } else {
            Ferrunkit::DebugUtil::Log("config of Easter2022 {0}({1}) repeated", name, (*row).*key);
        }
    }
    return kept;
}

HuntTables HuntTables::Read(const std::string& configJson) {
    auto& config = Config::Easter2022ConfigManager::Instance();
    config.InitConfig(configJson);
    Demand(!config.BaseList.empty(), "there is no base row");

    HuntTables tables;
    tables._base = config.BaseList.front();
    for (const Row<Tickets>& row : WithoutRepeats(config.TicketsList, &Tickets::Id, "Tickets Id")) {
        tables._tickets.emplace(row->Type, row);
    }
    auto levels = WithoutRepeats(config.LevelsList, &Levels::Id, "Level Id");
    for (const Row<Levels>& row : WithoutRepeats(levels, &Levels::Level, "Level level")) {
        tables._levels.emplace(row->Level, row);
    }
    // The map runs by ascending level, and GetSavePoint and GetRewardFirst need the chests in that
    // order.
    for (const auto& [level, row] : tables._levels) {
        if (HasChest(*row)) tables._chests.push_back(row);
    }
    tables._rewards = WithoutRepeats(config.RewardPoolList, &RewardPool::Id, "RewardPool Id");
    tables._bundles = WithoutRepeats(config.EasterBundleList, &EasterBundle::Id, "Bundle Id");
    std::ranges::sort(tables._bundles, {}, [](const Row<EasterBundle>& row) { return row->Id; });

    // With a WinCount of 0, a streak of 0 would already meet -failures >= WinCount in GetIsfaild
    // and force an empty egg.
    Demand(tables._base->WinCount > 0, "no egg could be won");
    for (TicketType type : {TicketType::Egg, TicketType::Revive}) {
        Demand(tables._tickets.contains(int(type)), "a kind of ticket is missing");
    }
    tables.CheckTrack();
    tables.CheckBundles();
    return tables;
}

void HuntTables::CheckTrack() const {
    Demand(_levels.size() > 1 && _levels.begin()->first == 0, "the track has no start");
    // The levels are distinct and start at 0, so counting shows a gap: 0, 1, 3 are 3 rows where 4
    // are needed.
    Demand(int(_levels.size()) == ProgressCount() + 1, "the track has a gap");
    Demand(HasChest(GetConfigByProgress(ProgressCount())), "the track ends without a chest");
    for (const auto& [level, row] : _levels) {
        Demand(!Pool(*row, PoolType::Normal).empty(), "a normal pool is empty");
        // A failed round draws its three rewards from the gold pool, without repeats; a won one
        // takes a normal reward and two gold ones.
        Demand(int(Pool(*row, PoolType::Gold).size()) >= RewardsInRound, "a gold pool is too small");
        Demand(row->ItemCount.size() >= row->ItemId.size(), "an item has no count");
    }
}

void HuntTables::CheckBundles() const {
    int number = 0;
    for (const Row<EasterBundle>& row : _bundles) {
        // GetEasterBundleById uses the number as an index, and Grant offers the next bundle by
        // adding 1.
        Demand(row->Id == ++number && row->BundleId == number, "the bundles aren't numbered from 1 on");
        Demand(!row->ItemId.empty() && row->ItemCount.size() >= row->ItemId.size(), "a bundle lacks items or counts");
    }
}

const Levels& HuntTables::GetConfigByProgress(int level) const {
    // at() finds a row because CheckTrack has ruled out gaps. On a track that ends at 5, level 7
    // gives the row of 5.
    return *_levels.at(std::clamp(level, 0, ProgressCount()));
}

Row<RewardPool> HuntTables::GetPoolById(int id) const {
    auto found = std::ranges::find(_rewards, id, [](const Row<RewardPool>& row) { return row->Id; });
    return found == _rewards.end() ? nullptr : *found;
}

Row<EasterBundle> HuntTables::GetEasterBundleById(int bundleId) const {
    return bundleId >= 1 && bundleId <= int(_bundles.size()) ? _bundles[bundleId - 1] : nullptr;
}

std::vector<Row<RewardPool>> HuntTables::Pool(const Levels& level, PoolType type) const {
    int poolId = type == PoolType::Gold ? level.IdGold : level.IdNormal;
    std::vector<Row<RewardPool>> pool;
    for (const Row<RewardPool>& row : _rewards) {
        if (row->PoolId == poolId && row->Weight > 0) pool.push_back(row);
    }
    return pool;
}

std::vector<int> HuntTables::GetRandomPoolRewards(int level, PoolType type, int count) const {
    RandomUtil picker;
    for (const Row<RewardPool>& row : Pool(GetConfigByProgress(level), type)) {
        picker.AddRandomConfig(RandomUtil::RandomConfig{row->Id, row->Weight});
    }
    std::vector<int> ids;
    // Needs a pool of at least count rows, as each pass removes the one it drew; CheckTrack
    // ensures this for what DrawEggs asks.
    while (int(ids.size()) < count) {
        ids.push_back(picker.GetRandomValue()->Id);
        picker.RemoveRandomConfig(ids.back());
    }
    return ids;
}

}  // namespace Easter2022
