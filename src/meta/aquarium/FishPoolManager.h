#pragma once
#include <map>
#include <memory>

#include "app/buses/EventDispatcher.h"
#include "meta/aquarium/FishConfigManager.h"
#include "player/analytics/ItemChangeReason.h"

class Node;

namespace FishAndDeco {

class FishPool;

// Whether the aquarium is open, what becomes of granted fish, decorations and tanks, and which tank is shown.
class FishPoolManager : public Manager<FishPoolManager> {
public:
    static constexpr const char* TypeName = "FishAndDeco.FishPoolManager";

    FishPoolManager();
    ~FishPoolManager() override;

    bool IsFunctionOpen() const { return HasAnyPoolItem() || (ReachOpenLevel() && ReachOpenTime()); }
    bool HasAnyPoolItem() const;
    bool ReachOpenLevel() const;
    bool ReachOpenTime() const;
    void OnClickEntrance();

    // --- Grants -----------------------------------------------------------------------------------------------------
    // Each copy goes into the selected tank if it can, else into storage. No limit is checked: ask IsItemCountReachMax.
    void AddItem(int itemId, int count, const ItemChangeReasonArgs& reason = {});
    void AddItemDirectly(int itemId, int count);  // without events
    void AddPool(int poolId);
    int DealWithPendingItems();  // answers the instance id of the last one that went into the tank, or -1

    bool IsItemCountReachMax(int itemId) const;  // so is that of an unknown item
    bool IsFishCountReachMax(int rawId) const;
    bool IsDecoCountReachMax(int rawId) const;
    int GetPendingItemCount(int itemId) const;

    // --- The scene --------------------------------------------------------------------------------------------------
    void Init();  // a new tank for each pool
    void Enter(int poolId);
    void Exit();
    void SwitchFishPool(int poolId, const Action& onSwitched = nullptr);  // whoever calls it saves the selection
    void UpdateWithTime(float seconds);
    Ref<FishPool> GetFishPool(int poolId) const;
    Ref<FishPool> ShownPool() const { return _shown; }  // none outside of the aquarium

    // --- What goes into the shown tank, and out of it; outside of the aquarium nothing happens -----------------------
    void AddStorageFish(int instanceId);
    void AddStorageDeco(int instanceId);
    void AddNewFish(int rawId);
    void AddNewDeco(int rawId);
    void SpawnRandomFish();
    void PickFish(int instanceId);
    void PickDeco(int instanceId);

    // --- Badges -----------------------------------------------------------------------------------------------------
    static constexpr const char* RedPointKey_FishPool = "fishPool";
    static constexpr const char* RedPointKey_FishPool_Atlas = "fishPool.atlas";
    static constexpr const char* RedPointKey_FishPool_Atlas_NormalFish = "fishPool.atlas.normalFish";
    static constexpr const char* RedPointKey_FishPool_Atlas_RareFish = "fishPool.atlas.rareFish";
    static constexpr const char* RedPointKey_FishPool_Atlas_Deco = "fishPool.atlas.deco";
    static constexpr const char* RedPointKey_FishPool_Reward = "fishPool.reward";

    static std::string GetItemRedPointKey(const Tables::Item& item);  // "" for an unknown kind
    static void BindRedPoint(const Ref<Node>& badge, const std::string& key);
    void UpdateRedPoint();
    void UpdateRewardRedPoint();
    void MarkItemAsNew(int itemId);
    void RemoveItemRedPoint(int itemId);

private:
    bool IsAtLimit(const ItemRow& item) const;
    bool Place(const ItemRow& item, int instanceId);
    void Put(const ItemRow& item, int instanceId);
    void UnloadResource();
    void OnPoolItemChanged(const BaseEvent& event);

    std::map<int, std::unique_ptr<FishPool>> _pools;
    Ref<FishPool> _shown;
};

}  // namespace FishAndDeco
