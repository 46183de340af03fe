/*
 * Reads and writes the aquarium's records in the save. Fish and decorations lie in two
 * dictionaries keyed by instance id, and a record's PoolId alone tells whether it is in a tank or
 * in storage. Counts and lists are therefore found by walking the records, with no separate totals
 * to keep in step. Templates serve both kinds, with RawIdOf hiding the different field names.
 */
#include "meta/aquarium/StorageFishMainManager.h"

#include <climits>

#include "engine/core/Random.h"
#include "save/StorageManager.h"

namespace FishAndDeco {

static int RawIdOf(const StorageFish& fish) { return fish.FishId; }
static int RawIdOf(const StorageDeco& deco) { return deco.DecoId; }

// Draws until an id is unused in this dictionary. Ids start at 0, so none can equal NewInstance.
// Fish and decorations are checked apart, so one of each may share an id.
template <class Record>
static int NewInstanceId(const StorageDictionary<int, Record>& records) {
    for (;;) {
        int id = Random::Instance().Range(0, INT_MAX);
        if (!records.Has(id)) return id;
    }
}

template <class Record>
static std::vector<int> InstancesOf(const StorageDictionary<int, Record>& records, int rawId, int poolId) {
    std::vector<int> found;
    for (auto [id, record] : records) {
        // A negative poolId matches any place, while InStorage matches stored copies only. With
        // one copy in pool 100 and one in storage, AnyPool finds two, and 100 or 0 finds one.
        if (RawIdOf(*record) == rawId && (poolId < 0 || record->PoolId == poolId)) found.push_back(id);
    }
    return found;
}

// Compares the pool exactly: unlike InstancesOf, it does not treat AnyPool as a wildcard. The
// vector is a separate list, so a caller may change a record's PoolId while walking it.
template <class Record>
static auto RecordsIn(const StorageDictionary<int, Record>& records, int poolId) {
    std::vector<std::pair<int, Shared<Record>>> found;
    for (auto [id, record] : records) {
        if (record->PoolId == poolId) found.emplace_back(id, record);
    }
    return found;
}

StorageFishMain& StorageFishMainManager::Root() { return *StorageManager::Instance().GetStorage<StorageFishMain>(); }

int StorageFishMainManager::GetUserSelectFishPoolID() {
    // 0 stands for no selection. The aquarium's scene writes it when the selected pool is gone,
    // and the next call here falls back to the first pool.
    if (Root().UserSelectFishPool == 0) {
        SetUserSelectFishPool(FirstPoolId);
        SetFishPoolState(FirstPoolId, FishPoolState::Unlocked);
        MarkFishPoolRedMark(FirstPoolId);
    }
    return Root().UserSelectFishPool;
}

Shared<StorageFish> StorageFishMainManager::GetFishStorage(int& instanceId, const Tables::Item& item) {
    auto& all = GetAllFish();
    // The id decides, not the item: an existing record is returned as it is, and the item's RawId
    // is used only for a new one.
    if (!all.Has(instanceId)) {
        instanceId = NewInstanceId(all);
        all.GetOrAdd(instanceId)->FishId = item.RawId;
    }
    return all[instanceId];
}

Shared<StorageDeco> StorageFishMainManager::GetDecoStorage(int& instanceId, const Tables::Item& item) {
    auto& all = GetAllDeco();
    if (!all.Has(instanceId)) {
        instanceId = NewInstanceId(all);
        Shared<StorageDeco> deco = all.GetOrAdd(instanceId);
        deco->DecoId = item.RawId;
        // Deco multiplies its shown size by this, so at 0 nothing would be seen.
        deco->Scale = 1;
    }
    return all[instanceId];
}

int StorageFishMainManager::AddRecord(const Tables::Item& item) {
    // Passed by reference and replaced by the new record's id. An item of neither kind leaves it
    // at NewInstance, which is then the answer.
    int instanceId = NewInstance;
    if (IsFish(item)) GetFishStorage(instanceId, item);
    if (IsDeco(item)) GetDecoStorage(instanceId, item);
    return instanceId;
}

int StorageFishMainManager::GetFishCount(int rawId, int poolId) const {
    return int(InstancesOf(GetAllFish(), rawId, poolId).size());
}

int StorageFishMainManager::GetDecoCount(int rawId, int poolId) const {
    return int(InstancesOf(GetAllDeco(), rawId, poolId).size());
}

int StorageFishMainManager::GetCount(const Tables::Item& item, int poolId) const {
    if (IsFish(item)) return GetFishCount(item.RawId, poolId);
    return IsDeco(item) ? GetDecoCount(item.RawId, poolId) : 0;
}

std::optional<int> StorageFishMainManager::FirstInStorage(const Tables::Item& item) const {
    std::vector<int> stored = IsFish(item) ? InstancesOf(GetAllFish(), item.RawId, InStorage)
                                           : InstancesOf(GetAllDeco(), item.RawId, InStorage);
    if (stored.empty()) return std::nullopt;
    return stored.front();
}

std::vector<std::pair<int, Shared<StorageFish>>> StorageFishMainManager::GetCurrentPutInFishDic(int poolId) const {
    return RecordsIn(GetAllFish(), poolId);
}

std::vector<std::pair<int, Shared<StorageDeco>>> StorageFishMainManager::GetCurrentPutInDecoDic(int poolId) const {
    return RecordsIn(GetAllDeco(), poolId);
}

// Each call appends its own entry; two grants of the same item are not merged.
void StorageFishMainManager::AddNewPendingItem(int itemId, int count, bool showed) {
    auto entry = Shared<StorageFishPoolPendingItem>::New();
    entry->Id = itemId;
    entry->Count = count;
    entry->ShowedInMain = showed;
    GetAllPendingItems().Add(entry);
}

}  // namespace FishAndDeco
