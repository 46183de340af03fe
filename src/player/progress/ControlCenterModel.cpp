/*
 * Turns the "controlcenter" tables into maps and answers from them which features are unlocked,
 * which parts of the home screen show, which entrances stand in an area and which events show
 * around a level. Row lookups go through Loaded(), which reads the tables on the first need, so a
 * caller doesn't depend on Init having run. A rule is a list of condition types with the
 * parameters at the same positions; IsConditionMet judges one pair and CheckUnlockType the whole
 * list. Entrances and events are registered at run time, joined with their rows, and handed out as
 * filtered, sorted copies.
 */
#include "player/progress/ControlCenterModel.h"

#include <algorithm>
#include <optional>
#include <span>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/RijndaelManager.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Text.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::DebugUtil;
using Tamberlo::Config::ControlCenter::ControlCenterConfigManager;

static const Registered<StartStep> NAMELESS{{"ControlCenterModel", &ControlCenterModel::Init}};

// --- Tables ---------------------------------------------------------------------------------------------------------

static constexpr std::string_view FeatureNames[] = {
    "Upgrade",    "World",          "Fashion",         "Pet",         "Extreme",     "LevelLike",
    "LevelSmile", "LevelMatchRoom", "LevelCancelMove", "ReviveStone", "ReviveAd",    "FBInviteReward",
    "FBLogin",    "RateUs",         "LikeUs",          "DailyBonus",  "FreeGiftTip", "DiamondPack",
    "AdsGift",    "DailyBonusShow", "FailBundle",      "Exhibition",  "RvShop",      "SaveDog"};
// The position is the value: ByName turns an index straight into the enum, so a list of names must
// keep the order of its enum. "World" is at 2 here and at 1 among the features, as in the two
// enums.
static constexpr std::string_view MainUINames[] = {"Upgrade", "Event",          "World",      "Fashion", "Pet",
                                                   "Extreme", "DailyBonusShow", "Exhibition", "SaveDog"};
// Also read by number for the error messages of RegisterSchedule and UnRegisterSchedule, so a new
// eSchedule value needs its name here.
static constexpr std::string_view ScheduleNames[] = {
    "Easter",          "Sakura",        "WinStreak",  "WinStreakLocal", "LevelRush",     "LevelRushLocal",
    "RecallTask",      "SpeedRace",     "Summer",     "Thanksgiving",   "BPXmas2021",    "EventXmas2022",
    "BPValentine2022", "EventColor",    "WinStreak2", "BPMarch2022",    "BPEaster2022",  "BPMayParty2022",
    "Easter2022",      "WinStreakPlus", "Ambassador", "EventGarden",    "Halloween2022", "EventCollectFish"};

// A row's Id is the name of a value, or its number. Of two rows for one value the later holds.
template <class Enum, class T>
static std::map<Enum, Row<T>> ByName(const Rows<T>& rows, std::span<const std::string_view> names) {
    std::map<Enum, Row<T>> found;
    for (const Row<T>& row : rows) {
        auto name = std::ranges::find(names, row->Id);
        // In FeatureNames both "Pet" and "3" give 3. An Id that is neither a name nor a number is
        // dropped without a message.
        std::optional<int> value = name != names.end() ? int(name - names.begin()) : ToNumber<int>(row->Id);
        if (value) found[Enum(*value)] = row;
    }
    return found;
}

// A missing key gives an empty value: no row, no area, or false from the map of bools.
template <class Map>
static typename Map::mapped_type FindOrNone(const Map& map, const typename Map::key_type& key) {
    auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

static bool IsKnownCondition(int type) {
    return type >= int(UnlockType::ArriveLevel) && type <= int(UnlockType::LastLoginTimeLess);
}

// Parameters beyond the last condition are accepted. A rule without conditions passes too: its
// feature is unlocked from the start.
static bool IsReadable(const ControlCenterModel::MainControl& rule) {
    if (rule.UnlockParam.size() >= rule.UnlockType.size() && std::ranges::all_of(rule.UnlockType, IsKnownCondition)) {
        return true;
    }
    DebugUtil::LogError("the rule of the feature {0} can't be read: it stays locked", rule.Id);
    return false;
}

ControlCenterModel::ControlCenterModel() = default;
ControlCenterModel::~ControlCenterModel() = default;

void ControlCenterModel::Init() { Instance().ReadTables(); }

ControlCenterModel& ControlCenterModel::Loaded() {
    if (!Instance()._hasTables) Init();
    return Instance();
}

void ControlCenterModel::ReadTables() {
    auto& tables = ControlCenterConfigManager::Instance();
    tables.InitConfig(Ferrunkit::Utils::ReadFromLocal("controlcenter"));
    _base = tables.MainBaseList.empty() ? nullptr : tables.MainBaseList.front();
    _rules = ByName<eMainControl>(tables.MainControlList, FeatureNames);
    // What stays in _rules has known types and a parameter for each of them, so ParamAt and
    // IsConditionMet don't throw for it. GetUnlockParam relies on this as well.
    std::erase_if(_rules, [](const auto& entry) { return !IsReadable(*entry.second); });
    _mainUIRules = ByName<ControlCenterMainUIType>(tables.MainUIList, MainUINames);
    _scheduleRows = ByName<eSchedule>(tables.ScheduleList, ScheduleNames);
    // The flag must be set before the entrances are registered: RegisterEntrance calls Loaded(),
    // which would otherwise come back here without end. A later Init stops at this line, so the
    // entrance rows and registrations of the first reading stay.
    if (std::exchange(_hasTables, true)) return;
    for (const auto& row : tables.MainUIEntranceList) _entranceRows[row->Id] = row;
    RegisterBuiltInEntrances();
}

Row<ControlCenterModel::MainBase> ControlCenterModel::Base() { return Loaded()._base; }

const Rows<Tamberlo::Config::ControlCenter::OtherConfig>& ControlCenterModel::OtherConfigs() {
    // Called for its effect: InitConfig has to run before the list is handed out.
    Loaded();
    return ControlCenterConfigManager::Instance().OtherConfigList;
}

// --- Conditions -----------------------------------------------------------------------------------------------------

// Unsigned: a beginning that lies in the future makes it very long.
static int64_t WholeSecondsBetween(int64_t from, int64_t to) { return int64_t(uint64_t(to - from) / 1000); }

static int64_t InstallAge() {
    return WholeSecondsBetween(int64_t(Save::Common().InstalledAt), Ferrunkit::Utils::GetTimeStamp());
}

// None until the server has answered.
static std::optional<int64_t> TimeAway(int needed) {
    int64_t login = CommonUtils::GetLastLoginTime(), sync = CommonUtils::GetLastSyncServerTime();
    int64_t away = WholeSecondsBetween(login, sync);
    DebugUtil::Log("SinceLastLogin: login({0}), sync({1}), delta({2}), need({3})", login, sync, away, needed);
    return login != 0 && sync != 0 ? std::optional(away) : std::nullopt;
}

static bool IsPlayerOfType(int type) {
    constexpr int payer = 1, nonPayer = 2;
    bool hasPaid = Save::Common().RevenueUSDCents != 0;
    return type == payer ? hasPaid : type != nonPayer || !hasPaid;
}

static bool IsConditionMet(UnlockType type, int param) {
    switch (type) {
        case UnlockType::ArriveLevel: return param < 1 || HotelUtils::IsArrivedLevel(param);
        case UnlockType::PassLevel: return param < 1 || HotelUtils::IsPassLevel(param);
        case UnlockType::PlayerType: return IsPlayerOfType(param);
        // An install time one millisecond ahead of the clock gives 18446744073709551 seconds: that
        // meets RegisterTimeGreater for every int and RegisterTimeLess for none.
        case UnlockType::RegisterTimeGreater: return InstallAge() >= param;
        case UnlockType::RegisterTimeLess: return InstallAge() <= param;
        // An empty optional compares less than any value, so an unknown time fails this test by
        // itself.
        case UnlockType::LastLoginTimeGreater: return TimeAway(param) >= param;
        // Here the same comparison would succeed, so an unknown time is turned into the largest
        // one and fails too.
        case UnlockType::LastLoginTimeLess: return TimeAway(param).value_or(INT64_MAX) <= param;
    }
    // Reached through rules of other tables, which don't pass IsReadable.
    throw std::out_of_range("there is no condition of the type " + std::to_string(int(type)));
}

static int ParamAt(const List<int>& params, size_t index) {
    if (index >= params.size()) throw std::out_of_range("a condition lacks its parameter");
    return params[index];
}

// The conditions are joined by "and", and the first unmet one ends the walk: what stands behind it
// isn't looked at, nor whether it has a parameter. An empty list is met.
bool ControlCenterModel::CheckUnlockType(const List<int>& types, const List<int>& params, bool showLog) {
    for (size_t i = 0; i < types.size(); ++i) {
        if (IsConditionMet(UnlockType(types[i]), ParamAt(params, i))) continue;
        if (showLog) DebugUtil::LogError("the condition of the type {0} with {1} isn't met", types[i], params[i]);
        return false;
    }
    return true;
}

// The type and the level of the last condition that names one.
static std::optional<std::pair<UnlockType, int>> LevelGate(const List<int>& types, const List<int>& params) {
    // Walks backwards. The index is compared before it is counted down, so the unsigned value
    // doesn't wrap inside the body. Types {1, 2} with {10, 8} give PassLevel and 8.
    for (size_t i = types.size(); i-- > 0;) {
        auto type = UnlockType(types[i]);
        if (type == UnlockType::ArriveLevel || type == UnlockType::PassLevel) return {{type, ParamAt(params, i)}};
    }
    return std::nullopt;
}

// True in the window before the level gate opens: for ArriveLevel 10, once level 7 is arrived at
// and as long as level 10 isn't. For a gate of 3 or less the lower bound falls below 1, which
// counts as met. Conditions other than the last level gate aren't judged; without a level gate,
// just an empty list answers true.
bool ControlCenterModel::IsArrivePreviousShowCondition(const List<int>& types, const List<int>& params) {
    constexpr int levelsAhead = 3;
    auto gate = LevelGate(types, params);
    if (!gate) return types.empty();
    auto [type, level] = *gate;
    return level < 1 || (IsConditionMet(type, level - levelsAhead) && !IsConditionMet(type, level));
}

// 0 stands for no level gate as well as for a gate below level 1.
int ControlCenterModel::ArrivePreviousShowLevelOffset(const List<int>& types, const List<int>& params) {
    auto gate = LevelGate(types, params);
    return gate && gate->second >= 1 ? HotelUtils::ArrivedLevelOffset(gate->second) : 0;
}

bool ControlCenterModel::ContainMapMode(const List<std::string>& modes) {
    // A null list puts no restriction, while an empty one that isn't null fits no mode. "All" has
    // this meaning only when it stands alone.
    if (modes.IsNull() || (modes.size() == 1 && modes[0] == "All")) return true;
    // On the world's map the word "Chapter" alone counts, and the current map mode isn't asked.
    if (SceneFsm::Instance().GetCurrSceneType() == SceneType::Chapter) return std::ranges::count(modes, "Chapter") > 0;
    eMapMode current = Whereabouts::Instance().CurMapMode;
    // A table may write a mode as its name or as its number.
    return std::ranges::any_of(
        modes, [=](const std::string& mode) { return mode == ToText(current) || ToNumber<int>(mode) == int(current); });
}

// --- Features -------------------------------------------------------------------------------------------------------

Row<ControlCenterModel::MainControl> ControlCenterModel::GetConfig(eMainControl feature) {
    return FindOrNone(Loaded()._rules, feature);
}

bool ControlCenterModel::IsUnlock(eMainControl feature) {
    auto rule = GetConfig(feature);
    return rule && CheckUnlockType(rule->UnlockType, rule->UnlockParam);
}

// For a rule without an ArriveLevel condition GetUnlockParam answers 0, so the map of level 0 is
// the one compared.
bool ControlCenterModel::IsUnlockInMap(eMainControl feature, int mapId) {
    return IsUnlock(feature) &&
           mapId >= HotelUtils::GetMapIdByLevelId(GetUnlockParam(feature, UnlockType::ArriveLevel));
}

bool ControlCenterModel::IsActiveInMapMode(eMainControl feature) {
    auto rule = GetConfig(feature);
    return rule && ContainMapMode(rule->MapMode);
}

bool ControlCenterModel::IsPreviousUnlock(eMainControl feature) {
    auto rule = GetConfig(feature);
    return rule && IsArrivePreviousShowCondition(rule->UnlockType, rule->UnlockParam);
}

int ControlCenterModel::PreviousUnlockOffset(eMainControl feature) {
    auto rule = GetConfig(feature);
    return rule ? ArrivePreviousShowLevelOffset(rule->UnlockType, rule->UnlockParam) : 0;
}

// Takes the first condition of the type, where LevelGate takes the last. 0 may mean no rule, no
// such condition, or a parameter that is 0.
int ControlCenterModel::GetUnlockParam(eMainControl feature, UnlockType type) {
    auto rule = GetConfig(feature);
    if (!rule) return 0;
    const int* found = std::ranges::find(rule->UnlockType, int(type));
    return found == rule->UnlockType.end() ? 0 : rule->UnlockParam[size_t(found - rule->UnlockType.begin())];
}

Row<ControlCenterModel::MainUI> ControlCenterModel::GetConfigMainUI(ControlCenterMainUIType part) {
    return FindOrNone(Loaded()._mainUIRules, part);
}

// Show is a level to arrive at; below 1 the part shows from the start, as far as the map mode
// allows.
bool ControlCenterModel::MainUIIsShow(ControlCenterMainUIType part) {
    auto rule = GetConfigMainUI(part);
    return rule && ContainMapMode(rule->MapMode) && IsConditionMet(UnlockType::ArriveLevel, rule->Show);
}

// --- Entrances ------------------------------------------------------------------------------------------------------

void ControlCenterModel::RegisterBuiltInEntrances() {
    std::vector<BuiltInEntrance> all = Registered<BuiltInEntrance>::All();
    std::ranges::sort(all, {}, &BuiltInEntrance::Name);  // the same numbers in every build
    // Entrances of equal CurrentOrder keep this order in GetEntranceInfosByArea, whose sort is
    // stable.
    for (const BuiltInEntrance& one : all) RegisterEntrance(std::string(one.Name), one.IsShow, one.Create);
}

int ControlCenterModel::RegisterEntrance(const std::string& id, EntranceFuncIsShow isShow, EntranceFuncCreate create,
                                         bool isMultiple) {
    ControlCenterModel& self = Loaded();
    auto row = self.GetConfigEntrance(id);
    // Refused here, so cfg is set in each entry of _entrances; GetEntranceInfosByArea reads it
    // unchecked.
    if (!row) {
        DebugUtil::LogError("the config of entrance({0}) cannot be found", id);
        return 0;
    }
    // CurrentOrder is what the areas sort by; a registration sets it back to the table's Order.
    row->CurrentOrder = row->Order;
    self._isMultiple[id] = isMultiple;
    // One id may be registered several times. The uid tells the entries apart; it counts from 1,
    // which leaves 0 free for the failure above.
    self._entrances.push_back({id, GetUID(), std::move(isShow), std::move(create), row});
    return self._entrances.back().uid;
}

// Needs no tables: nothing is in _entrances before RegisterEntrance has loaded them. A pair that
// isn't there is ignored.
void ControlCenterModel::LogoutEntrance(const std::string& id, int uid) {
    std::erase_if(Instance()._entrances, [&](const EntranceInfo& one) { return one.t == id && one.uid == uid; });
}

void ControlCenterModel::LogoutEntrance(const std::string& id) {
    std::erase_if(Instance()._entrances, [&](const EntranceInfo& one) { return one.t == id; });
}

ControlCenterModel::EntranceInfos ControlCenterModel::GetEntranceInfo(const std::string& id) {
    // A copy, so entrances may be registered or logged out while the caller walks the answer.
    EntranceInfos found = Loaded()._entrances;
    std::erase_if(found, [&](const EntranceInfo& one) { return one.t != id; });
    return found;
}

ControlCenterModel::EntranceInfos ControlCenterModel::GetEntranceInfosByArea(int area) {
    constexpr int foldedArea = 3;
    EntranceInfos found = Loaded()._entrances;
    std::erase_if(found, [&](const EntranceInfo& one) { return one.cfg->Area != area; });
    // Entrances of order 5, 9 and 9 come out as 9, 9, 5 with the older 9 first. Area 3 turns the
    // whole list round, to 5, 9, 9 with the newer 9 first.
    std::ranges::stable_sort(found, std::greater(), [](const EntranceInfo& one) { return one.cfg->CurrentOrder; });
    if (area == foldedArea) std::ranges::reverse(found);
    return found;
}

bool ControlCenterModel::IsEntranceTypeMultiple(const std::string& id) { return FindOrNone(Loaded()._isMultiple, id); }

Row<ControlCenterModel::MainUIEntrance> ControlCenterModel::GetConfigEntrance(const std::string& id) const {
    return FindOrNone(Loaded()._entranceRows, id);
}

bool ControlCenterModel::CanCreateButton(const std::string& id) const {
    auto row = GetConfigEntrance(id);
    return row && row->IsVisible != 0;
}

// The areas come from InitArea, not from the tables; before that call the answer is none.
Ref<UIEntranceArea> ControlCenterModel::GetEntranceAreaByID(int area) const { return FindOrNone(_areas, area); }

// --- Events around a level ------------------------------------------------------------------------------------------

Row<ControlCenterModel::Schedule> ControlCenterModel::GetConfigSchedule(eSchedule kind) {
    return FindOrNone(Loaded()._scheduleRows, kind);
}

// The row is looked up here and kept with the entry, so GetSchedules goes on using it after a
// later Init. A second registration of a kind leaves the first in place and is just logged.
void ControlCenterModel::RegisterSchedule(eSchedule kind, OnCreateFun create) {
    bool isNew = _schedules.try_emplace(kind, UIScheduleInfo{kind, std::move(create), GetConfigSchedule(kind)}).second;
    if (!isNew) DebugUtil::LogError("repeat type:{0}", ScheduleNames[int(kind)]);
}

void ControlCenterModel::UnRegisterSchedule(eSchedule kind) {
    if (_schedules.erase(kind) == 0)
        DebugUtil::LogError("schedule of type {0} cannot be found.", ScheduleNames[int(kind)]);
}

std::vector<ControlCenterModel::UIScheduleInfo> ControlCenterModel::GetSchedules() const {
    std::vector<UIScheduleInfo> shown;
    for (const auto& [kind, info] : _schedules) {
        // An event is hidden by a missing row, by an Order of 0 or less, or by the map mode.
        if (info.Cfg && info.Cfg->Order > 0 && ContainMapMode(info.Cfg->MapMode)) shown.push_back(info);
    }
    // The map is walked in the order of eSchedule, and the stable sort keeps that order among
    // events of equal Order.
    std::ranges::stable_sort(shown, std::greater(), [](const UIScheduleInfo& info) { return info.Cfg->Order; });
    return shown;
}
