#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "meta/aquarium/FishConfigManager.h"
#include "save/records/StorageFishMain.h"

namespace FishAndDeco {

enum class FishPoolState { Locked, Unlocked };

inline constexpr int NewInstance = -1;  // in place of an instance id: it has no record yet
inline constexpr int InStorage = 0;     // in place of a pool's id: it is in no tank
inline constexpr int AnyPool = -1;

// The aquarium's part of the save. Each fish and each decoration is a record under an instance id.
class StorageFishMainManager : public Singleton<StorageFishMainManager> {
public:
    static constexpr int FirstPoolId = 100;

    void Clear() { Root().Clear(); }

    // --- Pools ------------------------------------------------------------------------------------------------------
    int GetUserSelectFishPoolID();  // the first question selects and unlocks the first pool
    void SetUserSelectFishPool(int poolId) { Root().UserSelectFishPool = poolId; }
    Shared<StorageFishPool> GetFishPoolStorage(int poolId) { return Root().PoolDic.GetOrAdd(poolId); }
    bool IsUnlocked(int poolId) { return GetFishPoolStorage(poolId)->State == int(FishPoolState::Unlocked); }
    void SetFishPoolState(int poolId, FishPoolState state) { GetFishPoolStorage(poolId)->State = int(state); }
    void MarkFishPoolRedMark(int poolId) { GetFishPoolStorage(poolId)->RedMark = true; }

    // --- Fish and decorations ---------------------------------------------------------------------------------------
    StorageDictionary<int, StorageFish>& GetAllFish() const { return Root().FishDic; }
    StorageDictionary<int, StorageDeco>& GetAllDeco() const { return Root().DecoDic; }
    // For an id that has no record they make one, in storage, and change the id to its own.
    Shared<StorageFish> GetFishStorage(int& instanceId, const Tables::Item& item);
    Shared<StorageDeco> GetDecoStorage(int& instanceId, const Tables::Item& item);
    int AddRecord(const Tables::Item& item);  // of either kind; answers its instance id

    int GetFishCount(int rawId, int poolId) const;
    int GetDecoCount(int rawId, int poolId) const;
    int GetCount(const Tables::Item& item, int poolId) const;
    std::optional<int> FirstInStorage(const Tables::Item& item) const;
    int GetFishPoolFishCount(int poolId) const { return int(GetCurrentPutInFishDic(poolId).size()); }
    int GetCurrentFishPoolFishCount() const { return GetFishPoolFishCount(Root().UserSelectFishPool); }
    std::vector<std::pair<int, Shared<StorageFish>>> GetCurrentPutInFishDic(int poolId) const;
    std::vector<std::pair<int, Shared<StorageDeco>>> GetCurrentPutInDecoDic(int poolId) const;

    StorageList<StorageFishPoolPendingItem>& GetAllPendingItems() const { return Root().PendingItems; }
    void AddNewPendingItem(int itemId, int count, bool showed);
    StorageDictionary<int, bool>& GetNewItemInfo() const { return Root().NewItems; }

    // --- Rewards ----------------------------------------------------------------------------------------------------
    StorageDictionary<int, bool>& GetRewardInfo() const { return Root().RewardDic; }
    int GetViewedRewardProgress() const { return Root().ViewedRewardProgress; }
    void SetViewedRewardProgress(int progress) { Root().ViewedRewardProgress = progress; }

private:
    static StorageFishMain& Root();
};

}  // namespace FishAndDeco
