/*
 * Builds the facilities of one map from its tables and its save, and carries their upgrades
 * through. The constructor sorts the rows by level once, and the unlocks, the automatic upgrades
 * and the lookup of the highest level rely on that order. Passed levels unlock and raise
 * facilities through OnLevelPass. Tick ends due deliveries through SpeedUp, which queues their ids
 * in LstUpgradeOK until CheckAndOpen opens the window for them. Levels, deliveries and the counts
 * of the pack's offers are kept in the records of _map.
 */
#include "player/upgrades/HotelUpgradeModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/ConfigText.h"
#include "config/Tables.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/progress/HotelMapModel.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

// When the speed-up pack was paid for a map whose tables, and so its delivery times, weren't at hand.
static std::string PackPaidKey(int mapId) { return "SPEEDUP_PACK_PAID_" + std::to_string(mapId); }

// Reads the note and deletes it, so one payment is applied once. Without a number there, nothing
// is deleted and the result is empty.
static std::optional<int64_t> TakePackPaidTime(int mapId) {
    auto time = ToNumber<int64_t>(Preferences::Instance().GetText(PackPaidKey(mapId)));
    if (time) Preferences::Instance().Delete(PackPaidKey(mapId));
    return time;
}

HotelUpgradeModel::HotelUpgradeModel(int mapId)
    : MapConfig(WorldConfigModel::GetConfigMap(mapId)), _map(HotelMapModel::Instance().GetStorageByMapID(mapId)) {
    // Without a record the model stays empty: no rows, no facilities, no tick and no listener. The
    // blank record only keeps _map usable for the getters and setters.
    if (!_map) {
        DebugUtil::LogError("map not found {0}", mapId);
        _map = Shared<StorageMap>::New();  // outside of the save
        return;
    }
    _rows = HotelConfigManager::Instance().HotelConfigsUpgrade.Copy();
    // The sort is stable, so rows of the same level keep their order from the table.
    std::ranges::stable_sort(_rows, {}, [](auto& row) { return row->Level; });
    // Filled from sorted rows, each list ascends by level. GetMaxConfig needs that, as it takes
    // the last one.
    for (auto& row : _rows) _configs[row->ItemId].push_back(row);
    _candidates = _rows.Where([](auto& row) { return row.ShowPriority > 0 && row.RecommendPriority > 0; });
    // The lowest RecommendPriority comes first; equal ones stay ordered by level.
    std::ranges::stable_sort(_candidates, {}, [](auto& row) { return row->RecommendPriority; });

    // Saved facilities come before the rows are checked, or CheckUnLockItem would take them for
    // locked and add a second record.
    for (auto saved : _map->Upgrades) AddItem(saved);
    // Rows of level 0 come before the higher ones, so a facility unlocked here can be raised later
    // in the same loop.
    for (auto& row : _rows) {
        CheckUnLockItem(*row);
        CheckUpgradeItem(*row);  // in a save that was past these levels before they brought something
    }
    if (_items.empty()) DebugUtil::LogError("{0}map升级模块初始化错误，配置表数据长度{1}", mapId, _rows.size());
    // The items must exist by now, and the pack's flag must be set: OnUnlockAcceleratePack does
    // nothing without it, and the note is already deleted. A payment at 1000, read at 1600, is
    // passed on as 600 seconds ago.
    if (auto paidAt = TakePackPaidTime(mapId)) OnUnlockAcceleratePack(Ferrunkit::Utils::TotalSeconds() - *paidAt);
    ChooseFirstRecommend();

    Whereabouts::Instance().AddTick({this, &HotelUpgradeModel::Tick});  // which ends with this
    EventDispatcher::Instance().AddEventListener(EventEnum::HOTEL_LEVEL_PASS, {this, &HotelUpgradeModel::OnLevelPass});
}

// --- Facilities -----------------------------------------------------------------------------------------------------

Ref<HotelUpgradeItem> HotelUpgradeModel::GetUpgradeItemByID(int id) const {
    auto* item = _items.Find(id);
    return item ? item->get() : nullptr;
}

// A result of 0 can also mean unlocked but not upgraded yet; IsUnlock tells the two apart.
int HotelUpgradeModel::LevelOf(int id) const {
    auto item = GetUpgradeItemByID(id);
    return item ? item->Level() : 0;
}

bool HotelUpgradeModel::IsMaxLevel(int id) const { return IsUnlock(id) && GetUpgradeItemByID(id)->IsMax(); }

HotelUpgradeModel::Items HotelUpgradeModel::GetAllItems() const {
    Items items;
    for (auto& [id, item] : _items) items.push_back(*item);
    return items;
}

HotelUpgradeModel::Items HotelUpgradeModel::GetAllUpgrading() const {
    Items items = GetAllItems();
    std::erase_if(items, [](auto& item) { return !item->IsUpgrading(); });
    return items;
}

HotelUpgradeModel::Items HotelUpgradeModel::GetAllCanUgradItems() const {
    Items items = GetAllItems();
    std::erase_if(items, [](auto& item) {
        // The check for a row must precede the look at its ShowPriority. ShowUpgradeBtnRedPoint
        // also relies on each item here having a row.
        return item->IsUpgrading() || item->IsMax() || !item->Config() || item->Config()->ShowPriority < 1;
    });
    return items;
}

OrderedMap<int, int> HotelUpgradeModel::DicUpgradeItemLvMap() const {
    OrderedMap<int, int> levels;
    for (auto& [id, item] : _items) levels.Set(id, item->Level());
    return levels;
}

Row<HotelUpgradeConfig> HotelUpgradeModel::ConfigAt(int id, int level) const {
    auto* rows = _configs.Find(id);
    return rows ? rows->First(&HotelUpgradeConfig::Level, level) : nullptr;
}

Row<HotelUpgradeConfig> HotelUpgradeModel::GetNextConfigByID(int id) const {
    // At level 2 of 5 this is the row of level 3, at level 5 that of level 5, and for a locked
    // facility that of level 1.
    return ConfigAt(id, LevelOf(id) + (IsMaxLevel(id) ? 0 : 1));
}

Row<HotelUpgradeConfig> HotelUpgradeModel::GetMaxConfig(int id) const {
    auto* rows = _configs.Find(id);
    return rows ? rows->back() : nullptr;
}

int HotelUpgradeModel::UpgradesLeft(bool countsRunning) {
    int mapId = HotelUtils::GetMapIdByLevelId(HotelMapModel::Instance().GetLatestLevelId());
    auto map = HotelMapModel::Instance().GetStorageByMapID(mapId);
    if (!map) return 0;
    Rows<HotelUpgradeConfig> rows;
    Rows<HotelUpgradeDataConfig> prices;
    // The tables are read from the text of that map, since this is static and can't use the rows
    // of a model.
    LoadTables(LoadText(Format("Configs/Map{0}Config/mapconfigs", mapId)),
               {{"upgrade", rows}, {"upgradedata", prices}});
    auto takesDiamonds = [&](const HotelUpgradeConfig& row) {  // the step that leads to it has the price
        // Without a row for the step or a price for it, the step counts as one that takes no
        // diamonds.
        auto step = rows.First([&](auto& other) { return other.ItemId == row.ItemId && other.Level == row.Level - 1; });
        auto price = step ? prices.First(&HotelUpgradeDataConfig::Id, step->Id) : nullptr;
        return price && price->Diamond > 0;
    };
    int count = 0;
    for (auto saved : map->Upgrades) {
        count += int(std::ranges::count_if(rows, [&](const Row<HotelUpgradeConfig>& row) {
            // Take a facility at level 1 with a delivery running, shown rows for 2, 3 and 4, and
            // diamonds asked for the step from 3 to 4. Row 2 counts only with countsRunning, row 3
            // counts, row 4 doesn't: 2 with the running one, 1 without.
            if (row->ItemId != saved->Id || row->Level <= saved->Level || row->ShowPriority < 1) return false;
            bool isRunning = saved->Lasttime != 0 && row->Level == saved->Level + 1;
            return isRunning ? countsRunning : !takesDiamonds(*row);
        }));
    }
    return count;
}

// --- What levels bring ----------------------------------------------------------------------------------------------

void HotelUpgradeModel::AddItem(Shared<StorageMapUpgradeItem> storage) {
    int id = storage->Id;
    // The first record of an id wins; a later one with the same id is ignored.
    if (!IsUnlock(id)) _items.Set(id, std::make_unique<HotelUpgradeItem>(*this, std::move(storage)));
}

bool HotelUpgradeModel::CheckUnLockItem(const HotelUpgradeConfig& row) {
    // Only the row of level 0 unlocks, and only once. True means that the facility is new, which
    // OnLevelPass announces.
    if (row.Level != 0 || IsUnlock(row.ItemId) || !HotelUtils::IsArrivedLevel(row.UnlockLevelId)) return false;
    auto storage = Shared<StorageMapUpgradeItem>::New();
    storage->Id = row.ItemId;

    // One that looks like another facility, and goes by that one's level, comes as far as that is.
    auto tool = HotelConfigManager::Instance().GetToolsAreaConfigById(row.ItemId);
    // The level is set before the item is built on the record. If the other facility is at 3 and
    // this one's table ends at 2, it starts at 2. If the other is still locked, it starts at 0.
    if (tool && tool->LevelDependImage)
        storage->Level = std::min(LevelOf(tool->Image), GetMaxConfig(row.ItemId)->Level);
    // The save and the item share this one record, so what the item writes to it is in the save
    // too.
    _map->Upgrades.Add(storage);
    AddItem(storage);
    return true;
}

bool HotelUpgradeModel::CheckUpgradeItem(const HotelUpgradeConfig& row) {
    auto item = GetUpgradeItemByID(row.ItemId);
    // A facility that the player has already brought this far is left alone, so an automatic
    // upgrade never lowers it.
    if (!item || item->Level() >= row.Level) return false;
    if (row.AutoUpgradeLevelId < 1 || !HotelUtils::IsArrivedLevel(row.AutoUpgradeLevelId)) return false;
    item->UpgradeNow(row.Level);
    return true;
}

void HotelUpgradeModel::OnLevelPass() {
    bool isChanged = false;
    // Unlocking comes first for each row, so that the upgrade check finds the new facility. Both
    // use the order by level.
    for (auto& row : _rows) {
        if (CheckUnLockItem(*row)) {
            CommonEvent::DispatchEvent(EventEnum::HOTEL_COMPONENT_UNLOCK, row->ItemId);
            isChanged = true;
        }
        isChanged |= CheckUpgradeItem(*row);
    }
    for (auto& [id, item] : _items) item->ResetWatchRVTimes();
    if (isChanged) UpdateRecommend();
}

// --- Deliveries -----------------------------------------------------------------------------------------------------

void HotelUpgradeModel::StartUpgrade(int id) {
    auto item = GetUpgradeItemByID(id);
    if (!item) return;
    item->StartUpgrade();
    // StartUpgrade reports nothing, so a running delivery is the sign that it worked. If this was
    // the recommended facility, its row is struck off and the next candidate takes over.
    if (!item->IsUpgrading() || id != GetRecommendID()) return;
    DebugUtil::LogWarning("升级推荐：过滤恰到好处的点击");
    AddFilter(_recommended->Id);
    UpdateRecommend();
}

void HotelUpgradeModel::SpeedUp(int id) {
    auto item = GetUpgradeItemByID(id);
    // Without a running delivery nothing is queued, so the arrival window doesn't get an id for
    // which nothing came.
    if (!item || !item->IsUpgrading()) return;
    item->UpgradeNow();
    LstUpgradeOK.push_back(id);
}

void HotelUpgradeModel::AfterWatchVideo(int id) {
    if (auto item = GetUpgradeItemByID(id)) item->AfterWatchVideo();
}

// Nothing changes under the player's hands: what is due in a level arrives after it.
void HotelUpgradeModel::Tick(float seconds) {
    constexpr float quietAtFirst = 1;  // seconds
    // A pause also stops the clock of the first second. A level doesn't, as the time is added
    // before that check.
    if (Pause) return;
    if (_runTime <= quietAtFirst) _runTime += seconds;
    if (Whereabouts::Instance().IsInTheGame) return;
    for (auto& [id, item] : _items) {
        if (item->IsDue()) SpeedUp(id);
    }
    // Only the window waits for the first second; deliveries that are due end before that.
    if (_runTime > quietAtFirst && !LstUpgradeOK.empty() && MayShowArrivals()) CheckAndOpen();
}

bool HotelUpgradeModel::MayShowArrivals() const {
    auto isFree = [](const ArrivalPlace& place) { return place.IsFree(); };
    // One free place is enough, and with none registered the answer is false.
    return CanShowArrive && std::ranges::any_of(Registered<ArrivalPlace>::All(), isFree);
}

bool HotelUpgradeModel::CheckAndOpen() {
    if (LstUpgradeOK.empty()) return false;
    if (UIManager::Instance().OpenWindow(UINameConst::DeliveryUI)) return true;
    // Only the announcement is dropped; the upgrades were made in SpeedUp. When the window opens,
    // the ids stay in the list.
    LstUpgradeOK.clear();  // or it would be tried in every frame
    return false;
}

// --- The pack that halves deliveries --------------------------------------------------------------------------------

void HotelUpgradeModel::OnUnlockAcceleratePack(int64_t secondsAgo) {
    if (!IsUnLockUpgradeAcceleratePack()) return;
    // The age is turned back into a time of the device, from which each item works out what was
    // left at the payment.
    for (auto& [id, item] : _items) item->OnUnlockAcceleratePack(Ferrunkit::Utils::TotalSeconds() - secondsAgo);
}

void HotelUpgradeModel::OnUnlockAcceleratePackAway(int mapId) {
    // The time of payment is kept, so that the wait until the map is built doesn't count against
    // the player.
    Preferences::Instance().SetText(PackPaidKey(mapId), std::to_string(Ferrunkit::Utils::TotalSeconds()));
}

bool HotelUpgradeModel::IsOfferRestOver() const {
    // Callers must have checked MapConfig. With a SpeedupCD of 3600 the rest is over after 3601
    // seconds, not at 3600. The stored time must come from this same clock.
    return Ferrunkit::Utils::GetTimeStampSeconds() - LastPopUpAcceleratePackTime() > MapConfig->SpeedupCD;
}

bool HotelUpgradeModel::EnableAddTempUpgradeCount() const {
    return MapConfig && Whereabouts::Instance().CurLevelId() >= MapConfig->SpeedupPopUpLevel;
}

bool HotelUpgradeModel::IsPopUpCountUseUp() const {
    if (!MapConfig) return false;
    // A limit below 1 means that the pack is never offered. Otherwise the offers are used up only
    // while the rest lasts: with a limit of 2 and 2 made, this turns false once it is over, even
    // before the count is reset.
    if (MapConfig->SpeedupBoxTimes < 1) return true;
    return TempPopUpAcceleratePackCount() >= MapConfig->SpeedupBoxTimes && !IsOfferRestOver();
}

bool HotelUpgradeModel::IsMeetPopUpAcceleratePackCountAndTime() const {
    return MapConfig && TempUpgradeCount() >= MapConfig->SpeedupTims && !IsPopUpCountUseUp();
}

bool HotelUpgradeModel::TryResetTempPopUpAcceleratePackCount() {
    // A round that still has offers left keeps its count, however long ago the last one was.
    if (!MapConfig || TempPopUpAcceleratePackCount() < MapConfig->SpeedupBoxTimes || !IsOfferRestOver()) return false;
    SetTempPopUpAcceleratePackCount(0);
    return true;
}

void HotelUpgradeModel::DEBUG_timeover() {
    for (auto& [id, item] : _items) item->DEBUG_timeover();
}
