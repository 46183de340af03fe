#pragma once
#include <memory>
#include <string>
#include <vector>

#include "config/world/WorldTables.h"
#include "engine/data/OrderedMap.h"
#include "player/upgrades/HotelUpgradeItem.h"

// Where finished deliveries may be shown, and whether nothing else is going on there.
struct ArrivalPlace {
    bool (*IsFree)();
};

// The facilities of a map and their upgrades: which are unlocked, what is being delivered, what to buy next, and what
// their products are worth. The tables of the map must be loaded. It ticks and listens for as long as it is there.
class HotelUpgradeModel : public Object {
public:
    using Items = std::vector<Ref<HotelUpgradeItem>>;  // in the order in which they were unlocked

    explicit HotelUpgradeModel(int mapId);

    Row<Tamberlo::ConfigHub::World::Maps> MapConfig;

    // --- Facilities, by their ids -----------------------------------------------------------------------------------
    Ref<HotelUpgradeItem> GetUpgradeItemByID(int id) const;  // none while it is locked
    bool IsUnlock(int id) const { return _items.Has(id); }
    bool IsUpgrade(int id) const { return LevelOf(id) > 0; }
    bool IsMaxLevel(int id) const;
    Items GetAllItems() const;
    Items GetAllUpgrading() const;
    Items GetAllCanUgradItems() const;  // whether or not the player can pay
    OrderedMap<int, int> DicUpgradeItemLvMap() const;

    const OrderedMap<int, Rows<HotelUpgradeConfig>>& Cfgs() const { return _configs; }  // each from its level 0 on
    Rows<HotelUpgradeConfig> GetUpgradeLstByID(int id) const { return _configs.Get(id); }
    Row<HotelUpgradeConfig> GetConfigByID(int id) const { return ConfigAt(id, LevelOf(id)); }
    Row<HotelUpgradeConfig> GetNextConfigByID(int id) const;  // at the highest level that one
    Row<HotelUpgradeConfig> GetMaxConfig(int id) const;

    // How many deliveries the player can still begin in their newest hotel, whether it is built or not; with those that
    // run, how many can still arrive there.
    static int UpgradesLeft(bool countsRunning);

    // --- Products, at the level of the facility that makes them -----------------------------------------------------
    int GetItemLevelByID(int itemId) const;
    List<int> GetItemPrice(int itemId) const;  // with that of what it is made from, by the guest's patience
    std::string GetCombineImage(int itemId, bool isForUI) const;  // which also shows the level of what it is made from
    int GetLoveValue(int itemId) const { return GetLoveValue(itemId, GetItemLevelByID(itemId)); }
    int GetLoveValue(int itemId, int level) const;
    float GetTimeCost(int itemId) const;
    static int MoveSpeedItemId();  // the facility that makes the staff faster

    // --- Deliveries -------------------------------------------------------------------------------------------------
    void StartUpgrade(int id);
    void SpeedUp(int id);  // one that runs arrives at once; the caller has taken the price
    void AfterWatchVideo(int id);
    bool CheckAndOpen();  // shows those that have arrived; false when none has

    std::vector<int> LstUpgradeOK;  // arrived, and not shown yet
    bool CanShowArrive = false;     // they may show themselves
    bool Pause = false;             // nothing arrives

    // --- What to buy next -------------------------------------------------------------------------------------------
    int GetRecommendID() const { return _recommended ? _recommended->ItemId : -1; }     // the facility
    int CurRecommendUpgradeID() const { return _recommended ? _recommended->Id : -1; }  // its row
    void CheckUpgradeRecommendUpgradeID();  // at the end of a level: sets NeedRecommend
    bool UpgradeCDOver();                   // the window may open by itself again, which counts as done
    bool ShowUpgradeBtnRedPoint() const;

    bool NeedRecommend = false;

    // --- The pack that halves all deliveries of the map, and when it is offered --------------------------------------
    bool IsUnLockUpgradeAcceleratePack() const { return _map->UnLockUpgradeAcceleratePack; }
    void UnLockUpgradeAcceleratePack() { _map->UnLockUpgradeAcceleratePack = true; }
    void OnUnlockAcceleratePack(int64_t secondsAgo = 0);  // for those that were running
    static void OnUnlockAcceleratePackAway(int mapId);    // the same, as soon as that map is built again

    int TempUpgradeCount() const { return _map->TempUpgradeCount; }  // begun since the last offer
    void SetTempUpgradeCount(int count) { _map->TempUpgradeCount = count; }
    int TempPopUpAcceleratePackCount() const { return _map->TempPopUpAcceleratePackCount; }  // offers in this round
    void SetTempPopUpAcceleratePackCount(int count) { _map->TempPopUpAcceleratePackCount = count; }
    int64_t LastPopUpAcceleratePackTime() const { return _map->LastPopUpAcceleratePackTime; }
    void SetLastPopUpAcceleratePackTime(int64_t seconds) { _map->LastPopUpAcceleratePackTime = seconds; }

    bool EnableAddTempUpgradeCount() const;
    bool IsMeetPopUpAcceleratePackCountAndTime() const;
    bool IsPopUpCountUseUp() const;
    bool TryResetTempPopUpAcceleratePackCount();

    // --- For the debug tools ----------------------------------------------------------------------------------------
    void DEBUG_printCombineImage() const;
    void DEBUG_timeover();
    void DEBUG_CleanRecommendIds() { _map->FilterRecommendUpgradeID.Clear(); }
    void DEBUG_UnlockUpgradeAcceleratePack() { UnLockUpgradeAcceleratePack(); }
    void DEBUG_LockUpgradeAcceleratePack() { _map->UnLockUpgradeAcceleratePack = false; }

private:
    friend class HotelUpgradeItem;

    int LevelOf(int id) const;  // 0 while it is locked
    Row<HotelUpgradeConfig> ConfigAt(int id, int level) const;
    void AddItem(Shared<StorageMapUpgradeItem> storage);
    bool CheckUnLockItem(const HotelUpgradeConfig& row);
    bool CheckUpgradeItem(const HotelUpgradeConfig& row);
    void OnLevelPass();
    void Tick(float seconds);
    bool MayShowArrivals() const;

    void ChooseFirstRecommend();
    void UpdateRecommend();
    bool IsNextStep(const HotelUpgradeConfig& row);
    void AddFilter(int rowId);  // never recommended again
    bool IsOfferRestOver() const;

    Shared<StorageMap> _map;
    Rows<HotelUpgradeConfig> _rows;  // all of them, by level
    OrderedMap<int, Rows<HotelUpgradeConfig>> _configs;
    OrderedMap<int, std::unique_ptr<HotelUpgradeItem>> _items;
    Rows<HotelUpgradeConfig> _candidates;  // to recommend, in that order
    Row<HotelUpgradeConfig> _recommended;
    float _runTime = 0;
};
