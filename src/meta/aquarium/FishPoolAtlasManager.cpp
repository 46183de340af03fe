#include "meta/aquarium/FishPoolAtlasManager.h"

#include <algorithm>
#include <tuple>

#include "meta/aquarium/FishPoolBI.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"

namespace FishAndDeco::FishPoolAtlasManager {

// What only rewards bring is no riddle of the album's; but once it is owned, there is no other way from the storage.
static bool IsListedOn(Tab tab, const Tables::Item& item) {
    if (item.IfReward && StorageFishMainManager::Instance().GetCount(item, AnyPool) == 0) return false;
    if (tab == Tab::Deco) return IsDeco(item);
    return IsFish(item) && (item.QualityLevel != 0) == (tab == Tab::RareFish);
}

static std::tuple<int, bool, int> RankOf(const ItemRow& item) {
    auto& save = StorageFishMainManager::Instance();
    int owned = save.GetCount(*item, AnyPool);
    if (IsFish(*item)) return {-owned, false, item->Id};
    return {owned == 0, item->Pool != save.GetUserSelectFishPoolID(), item->Id};
}

std::vector<ItemRow> EntriesOf(Tab tab) {
    std::vector<ItemRow> entries;
    for (const ItemRow& item : FishConfigManager::Instance().ItemConfigList()) {
        if (IsListedOn(tab, *item)) entries.push_back(item);
    }
    std::ranges::sort(entries, {}, RankOf);
    return entries;
}

ActionCode TryPutOne(const ItemRow& item) {
    Ref<FishPool> tank = FishPoolManager::Instance().ShownPool();
    if (!tank || (!IsFish(*item) && !IsDeco(*item))) return ActionCode::ErrorUnknown;
    if (IsDeco(*item) && item->Pool > 0 && item->Pool != tank->Id()) return ActionCode::ErrorPoolNotMatch;
    if (IsFish(*item) && tank->IsFull()) return ActionCode::ErrorFull;
    std::optional<int> stored = StorageFishMainManager::Instance().FirstInStorage(*item);
    if (!stored) return ActionCode::ErrorNoItem;

    auto& pools = FishPoolManager::Instance();
    IsFish(*item) ? pools.AddStorageFish(*stored) : pools.AddStorageDeco(*stored);
    FishPoolBI::SendActionEventBI(item->Id, FishPoolBI::ACTION_PUT);
    return ActionCode::OK;
}

ActionCode TryPickOne(const ItemRow& item) {
    Ref<FishPool> tank = FishPoolManager::Instance().ShownPool();
    if (!tank || (!IsFish(*item) && !IsDeco(*item))) return ActionCode::ErrorUnknown;
    Ref<FishPoolItemBase> first = tank->FirstOf(item->Id);
    if (!first) return ActionCode::ErrorNoItem;

    auto& pools = FishPoolManager::Instance();
    IsFish(*item) ? pools.PickFish(first->GetInstanceId()) : pools.PickDeco(first->GetInstanceId());
    FishPoolBI::SendActionEventBI(item->Id, FishPoolBI::ACTION_PICK_ATLAS);
    return ActionCode::OK;
}

}  // namespace FishAndDeco::FishPoolAtlasManager
