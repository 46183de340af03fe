#pragma once
#include <unordered_map>

#include "config/features/HomeConfigs.h"
#include "engine/core/Singleton.h"

namespace FishAndDeco {

namespace Tables = Tamberlo::Config::Fish;
using ItemRow = Row<Tables::Item>;
using PoolRow = Row<Tables::FishPool>;
using RewardRow = Row<Tables::FishPoolReward>;
using ActionRow = Row<Tables::FishAction>;

enum class ConfigFishItemType { Fish, Deco };
enum class FishActionType { Move = 1, Idle };

inline bool IsFish(const Tables::Item& item) { return item.ItemType == int(ConfigFishItemType::Fish); }
inline bool IsDeco(const Tables::Item& item) { return item.ItemType == int(ConfigFishItemType::Deco); }

// The tables of the aquarium. An item has its id, by which it is granted, and a raw id among its kind, by which it is
// saved. A row that isn't there is none.
class FishConfigManager : public Singleton<FishConfigManager> {
public:
    void InitConfigs();

    Row<Tables::Base> GetBaseConfig() const { return _base; }
    ItemRow GetItemConfig(int itemId) const { return Find(_itemsById, itemId); }
    ItemRow GetFishConfig(int rawId) const { return Find(_fishByRawId, rawId); }
    ItemRow GetDecoConfig(int rawId) const { return Find(_decosByRawId, rawId); }
    PoolRow GetPoolConfig(int poolId) const { return _pools.First(&Tables::FishPool::Id, poolId); }
    RewardRow GetPoolRewardConfig(int rewardId) const { return _rewards.First(&Tables::FishPoolReward::Id, rewardId); }

    const Rows<Tables::Item>& ItemConfigList() const { return _items; }
    const Rows<Tables::FishPool>& FishPoolConfigList() const { return _pools; }
    const Rows<Tables::FishPoolReward>& GetPoolAllRewardConfigs() const { return _rewards; }
    ItemRow GetRandomFish() const;
    ItemRow GetRandomDeco() const;

    ActionRow GetFishActionConfig(FishActionType type) const;  // the first of that type
    ActionRow GetFishMoveConfig() const { return GetFishActionConfig(FishActionType::Move); }
    ActionRow GetFishIdleConfig() const { return GetFishActionConfig(FishActionType::Idle); }
    ActionRow RandomActionConfig() const;  // by weight
    ActionRow RandomActionButIdle() const;

private:
    using ItemMap = std::unordered_map<int, ItemRow>;
    static ItemRow Find(const ItemMap& items, int key);

    Row<Tables::Base> _base;
    Rows<Tables::FishPool> _pools;
    Rows<Tables::Item> _items;
    Rows<Tables::FishAction> _actions;
    Rows<Tables::FishPoolReward> _rewards;
    ItemMap _itemsById, _fishByRawId, _decosByRawId;
};

}  // namespace FishAndDeco
