/*
 * Checks the tables of a pass, binds them to a saved run and moves its level, points and golden
 * status. FaultOf is the gate: the lookups index by ids and levels and fall back on the last
 * level, which works on tables it has passed. Load comes next, since progress is read and written
 * through the run it sets. AddExp and AddLevel store the new state, then tell the bus, then look
 * for a special offer.
 */
#include "events/passes/engine/BattlePassModel.h"

#include <algorithm>
#include <climits>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Text.h"
#include "events/common/frame/Utils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelEnergyModel.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

namespace BattlePass {

const char* ToString(BpBIType action) {
    // The action's value is the index, unchecked, so the names have to keep the order of BpBIType
    // and a new action needs one here.
    constexpr const char* names[] = {"ShowWinBuyBundle", "TaskCreate",   "TaskRefresh",   "TaskFinish",
                                     "TaskExpire",       "TaskAdUnlock", "BuyBundle",     "ItemChangeBP",
                                     "ItemChangeBPAD",   "ItemChangeLV", "ItemChangeTask"};
    return names[int(action)];
}

// --- A run ----------------------------------------------------------------------------------------------------------

static constexpr int MostDraws = 1000;  // out of a chest, and of chests in one place

// Counts and weights belong to items by position: a count may not be missing, and weights may be
// fewer than the items but not more. A chest without draws passes whatever its weights; otherwise
// one has to be above 0, or nothing could be drawn.
static const char* FaultOfChest(const Row<BPChest>& chest) {
    if (!chest) return "a route names a chest that isn't there";
    if (chest->ItemCount.size() < chest->Item.size()) return "an item of a chest has no count";
    if (chest->ItemTime < 1) return nullptr;
    if (chest->ItemTime > MostDraws) return "a chest draws too often";
    bool canDraw = std::ranges::any_of(chest->ItemWeight, [](int weight) { return weight > 0; });
    return canDraw && chest->ItemWeight.size() <= chest->Item.size() ? nullptr : "a chest's weights don't fit";
}

const char* BattlePassModel::FaultOf(const BPConfigManager& config) {
    if (config.BPBaseList.empty()) return "there are no tables of the pass";
    int position = 0, levels = 0;
    for (const Row<BPRoute>& route : config.BPRouteList) {
        // GetConfigRoute takes an id for an index, so the ids have to run 0, 1, 2 without a gap.
        if (route->Id != position++) return "a route's id isn't its position";
        if (route->Type < int(RouteType::Head) || route->Type > int(RouteType::Chest)) return "a route has no type";
        // levels++ runs for level routes alone, so other routes may stand between them.
        // GetConfigLevel uses the level as an index into _levels.
        if (RouteType(route->Type) == RouteType::Level && route->Level != levels++) return "the levels have a gap";
        for (auto [item, count] :
             {std::pair(route->ItemFree, route->ItemCountFree), std::pair(route->ItemGolden, route->ItemCountGolden)}) {
            // A negative item names a chest by its opposite: -7 means chest 7.
            if (item >= 0) continue;
            if (count > MostDraws) return "too many chests lie in one place";
            if (const char* fault = FaultOfChest(config.BPChestList.First(&BPChest::Id, -item))) return fault;
        }
    }
    return levels > 0 ? nullptr : "there is no level";
}

// One model serves run after run, so what came from the last run is dropped first: its levels
// would shift the new ones, and its drawn rewards would turn up again. Of several chest routes the
// last one counts.
void BattlePassModel::Load(const BPConfigManager& config, Shared<StorageBPHome> run) {
    _config = config;
    _run = std::move(run);
    _levels.clear();
    _drawn.clear();
    _routeChest = nullptr;
    for (const Row<BPRoute>& route : Routes()) {
        if (RouteType(route->Type) == RouteType::Level) _levels.push_back(route);
        if (RouteType(route->Type) == RouteType::Chest) _routeChest = route;
    }
    UpdateExtraEnergy(false);
    SpecialOfferTrigger();
}

bool BattlePassModel::HasRaised(const BaseEvent& event) const { return event.Get<Ref<Object>>().Get() == this; }

// --- Its event ------------------------------------------------------------------------------------------------------

int64_t BattlePassModel::GetServerTime() { return int64_t(Activity::Utils::GetServerTime()); }

void BattlePassModel::Report(BpBIType action, const std::string& data1, const std::string& data2,
                             const std::string& data3) const {
    if (std::string name = _owner.GetBIInfo(action); !name.empty()) ZovuzAD::SendGameEvent(name, data1, data2, data3);
}

ItemChangeReason BattlePassModel::ReasonOf(BpBIType action) const {
    return ZovuzAD::ParseItemChangeReason(_owner.GetBIInfo(action));
}

void BattlePassModel::UpdateExtraEnergy(bool sendEvent) { HotelEnergyModel::Instance().UpperLimitUpdate(sendEvent); }

// --- Tables ---------------------------------------------------------------------------------------------------------

SpritePtr BattlePassModel::GetExpIcon() const { return ResourcesManager::Instance().GetSprite(Atlas(), BpBase().Icon); }

TemplatePtr BattlePassModel::GetExpFlyEffect() const {
    return ResourcesManager::Instance().LoadResource<Template>("UI/" + ResPath() + BpBase().IconFlyEffect);
}

Row<BPRoute> BattlePassModel::GetConfigRoute(int id) const {
    return Routes()[id >= 0 && id < int(Routes().size()) ? id : LevelMax()];
}

// With levels 0 to 2, levels 3 and 8 both get the row of level 2, and so does a negative one.
Row<BPRoute> BattlePassModel::GetConfigLevel(int level) const {
    return level < 0 || IsLevelMax(level) ? _levels.back() : _levels[level];
}

// No row gives defaultValue, but a row that isn't among the routes gives -1, which can't be used
// as an index.
int BattlePassModel::GetRouteIndex(const Row<BPRoute>& cfg, int defaultValue) const {
    if (!cfg) return defaultValue;
    auto found = std::ranges::find(Routes(), cfg);
    return found == Routes().end() ? -1 : int(found - Routes().begin());
}

Row<BPItemPreset> BattlePassModel::GetConfigItemPreset(int id) const {
    return _config.BPItemPresetList.First(&BPItemPreset::Id, id);
}

Row<BPChest> BattlePassModel::GetConfigChest(int id) const { return _config.BPChestList.First(&BPChest::Id, id); }

// --- The golden pass ------------------------------------------------------------------------------------------------

BpStatus BattlePassModel::GetStatus(bool viewed) const {
    return BpStatus(viewed ? Data().StatusView.Get() : Data().Status.Get());
}

// StatusView stays behind, so that StatusChanged() can tell of the change until StatusViewed() is
// called.
void BattlePassModel::SetStatus(BpStatus status, bool dispatchEvent) {
    Data().Status = int(status);
    if (dispatchEvent) CommonEvent::DispatchEvent(EventEnum::BattlePassOnStatusChanged, this);
}

// --- Levels and points ----------------------------------------------------------------------------------------------

int BattlePassModel::GetExpNeeded(int level) const { return std::max(1, GetConfigLevel(level)->Exp); }

// Reads the table's raw value, unlike GetExpNeeded, so that a level that asks for nothing shows as
// full. 5 of 20 points give 0.25; there is no cap at 1.
float BattlePassModel::GetExpProgress(int level, int exp) const {
    int needed = GetConfigLevel(level)->Exp;
    return needed < 1 ? 1 : float(exp) / float(needed);
}

std::string BattlePassModel::GetExpString(int level, int exp) const {
    return Format("{0}/{1}", exp, GetConfigLevel(level)->Exp);
}

// Each level beyond the last is a chest.
int BattlePassModel::ChestsBetween(int oldLevel, int newLevel) const {
    // With LevelMax() 2, going from level 0 to 5 earns 3 chests and from 4 to 5 earns 1. A step
    // backwards earns none.
    return _routeChest ? std::max(0, newLevel - std::max(oldLevel, LevelMax())) : 0;
}

// Takes the points of each level that they fill, and answers the level after those.
static int FillLevels(const BattlePassModel& pass, int64_t& points) {
    int level = pass.GetCurrentLevel();
    // Say levels 0 to 2 need 10, 20 and 30 points and there are 125 at level 0. The loop uses 60
    // and stops at level 3 with 65; the division adds 2 levels of 30, so the answer is 5, with 5
    // points left. GetExpNeeded is at least 1, so the division can't meet a 0.
    for (; !pass.IsLevelMax(level) && points >= pass.GetExpNeeded(level); ++level) points -= pass.GetExpNeeded(level);
    const int64_t filled = std::max<int64_t>(points, 0) / pass.GetExpNeeded(level);  // beyond the last they are alike
    points -= filled * pass.GetExpNeeded(level);
    return int(std::min<int64_t>(level + filled, INT_MAX));
}

int BattlePassModel::LevelAfter(int exp) const {
    int64_t points = int64_t(Exp()) + exp;
    return FillLevels(*this, points);
}

// Storage comes before the bus, so a listener finds the new state in the model and the old one in
// the event's values. An amount below 1 does nothing. Without dispatchEvent the BI event still
// goes out.
void BattlePassModel::AddExp(int exp, bool effective, bool dispatchEvent) {
    if (exp < 1) return;
    int oldLevel = GetCurrentLevel(), oldExp = Exp();
    if (effective) {
        int64_t left = int64_t(oldExp) + exp;
        const int level = FillLevels(*this, left);
        Data().Level = level;
        Data().Exp = int(left);
        Data().Chests += ChestsBetween(oldLevel, level);
    }
    DebugUtil::Log("OnExpChanged1:levelOld-{0}, expOld-{1}, expAdded-{2}", oldLevel, oldExp, exp);
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnExpChangedBI, this, oldLevel, oldExp, exp);
    if (dispatchEvent) CommonEvent::DispatchEvent(EventEnum::BattlePassOnExpChanged, this, oldLevel, oldExp, exp);
    SpecialOfferTrigger();
}

// The points gathered so far stay as they are. LevelViewed isn't touched either, so
// IsLevelChanged() can report the step until the player has seen it.
void BattlePassModel::AddLevel(int levels, bool dispatchEvent) {
    int oldLevel = GetCurrentLevel(), level = oldLevel + levels;
    Data().Level = level;
    Data().Chests += ChestsBetween(oldLevel, level);
    DebugUtil::Log("OnLevelChanged1:levelOld-{0}, _data.Level-{1}, level-{2}", oldLevel, level, levels);
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnLevelChangedBI, this, oldLevel, level, levels);
    if (dispatchEvent) CommonEvent::DispatchEvent(EventEnum::BattlePassOnLevelChanged, this, oldLevel, level, levels);
    SpecialOfferTrigger();
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::string BattlePassModel::Debug_AddExp(const std::string& arg) {
    auto exp = ToNumber<int>(arg);
    if (!exp) return "bad arg";
    AddExp(*exp, true, true);
    return "ok";
}

std::string BattlePassModel::Debug_AddLevel(const std::string& arg) {
    auto levels = ToNumber<int>(arg);
    if (!levels) return "bad arg";
    AddLevel(*levels, true);
    return "ok";
}

}  // namespace BattlePass
