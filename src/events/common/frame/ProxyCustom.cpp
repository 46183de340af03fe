/*
 * Runs the chains of events that the game starts by itself, one after the other within each group.
 * Init reads the tables, turns saved items back into runs, and then lets each chain move on. After
 * that, a new day or a run's change of state calls UpdateEntity, which starts at most one run for
 * each group and asks the registry for a fresh list if any was added. The registry gets the runs
 * from GetActivityCustom and GetEntity. Each chain's run has an item in the save, so progress
 * lasts beyond the session.
 */
#include "events/common/frame/ProxyCustom.h"

#include <algorithm>

#include "events/common/frame/MainActivities.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"

namespace Activity {

static StorageActivityCustom& ChainData() { return Configure::GetData().Custom; }

// These words are also compared with the tables' ValidType in IsValid, so they must match what the
// tables say.
const char* ToText(eCustomStatus status) {
    if (status == eCustomStatus::None) return "None";
    return status == eCustomStatus::Novice ? "Novice" : "NonNovice";
}

// Together with RunsOf this is a quota: a type with two rows in a chain may have two runs there,
// and no more.
int ProxyCustom::Chain::RowsOf(const std::string& type) const {
    return int(std::ranges::count(Rows, type, &ChainRow::ActivityType));
}

int ProxyCustom::Chain::RunsOf(const std::string& type) const {
    return int(std::ranges::count(Runs, type, &EntityCustom::ActivityType));
}

// An empty chain counts as complete. Otherwise there must be a run for each row and all must be
// closed: three rows with three runs, one still in reward, isn't complete.
bool ProxyCustom::Chain::IsComplete() const {
    auto isClosed = [](auto& run) { return run->GetState() == State::Closed; };
    return Rows.empty() || (Runs.size() >= Rows.size() && std::ranges::all_of(std::vector(Runs), isClosed));
}

// --- Start and end --------------------------------------------------------------------------------------------------

void ProxyCustom::Init() {
    // The order matters: Restore needs the tables, and the chains can only move on once the old
    // runs, the player's status and the count of days are known. Events must be registered before
    // this, or their rows are left out.
    ReadTables();
    auto& items = ChainData().CustomList;
    // Goes through a copy, since items that no longer fit are removed from the saved list on the
    // way.
    for (const Item& item : std::vector<Item>(items.begin(), items.end())) {
        if (!Restore(item)) items.Remove(item);
    }
    UpdateStatus();
    UpdateTime();
    UpdateEntity(true);
    // Listening starts last, so that nothing that happens during the set-up moves the chains
    // early.
    _listening.Add(EventEnum::OnActivityStateChanged, {this, &ProxyCustom::OnActivityStateChanged});
}

// Empties only what is in memory; the saved items stay. Without this, a second Init would add each
// group again.
void ProxyCustom::Dispose() {
    _listening.Clear();
    _groups.clear();
    _defines.clear();
    _rows.clear();
    _chains.clear();
    _customRuns.clear();
    _operatingRuns.clear();
}

void ProxyCustom::ReadTables() {
    auto& tables = Tamberlo::Config::Activity::ActivityConfigManager::Instance();
    tables.InitConfig();
    if (!tables.BaseList.empty()) _base = *tables.BaseList[0];
    for (const auto& group : tables.GroupList) _groups.push_back(*group);
    for (const auto& define : tables.DefineList) {
        // The first define of an id wins, and a repeated one is only reported.
        if (!_defines.emplace(define->Id, *define).second) Utils::E("define [{0}] repeated", define->Id);
    }
    // Remembers across all rows which chain a type was first seen in.
    std::map<std::string, int> groupOfType;
    for (const auto& row : tables.EntityList) AddRow(*row, groupOfType);
}

// A chain passes over the events that this game doesn't have: it would wait for them for ever.
void ProxyCustom::AddRow(const ChainRow& row, std::map<std::string, int>& groupOfType) {
    const std::string& type = row.ActivityType;
    // Each row is kept here by id, even one that no chain takes up, because saved items are looked
    // up by that id.
    if (!_rows.emplace(row.Id, row).second) {
        auto known = groupOfType.find(type);
        int group = known == groupOfType.end() ? row.GroupId : known->second;
        return Utils::E("[{0} (group:{1})] repeated id:{2}", type, group, row.Id);
    }
    if (!row.Available || !Model::Instance().IsRegistered(type)) return;
    // The emplace leaves a known type where it is: first seen in group 2, a row for group 5 gets 2
    // back and isn't added to chain 5.
    int group = groupOfType.emplace(type, row.GroupId).first->second;
    if (group != row.GroupId) {
        return Utils::E("[{0} (group:{1})] cannot being in multiple group (group:{2})", type, group, row.GroupId);
    }
    _chains[group].Rows.push_back(row);
}

// False for an item that doesn't fit the table any more.
bool ProxyCustom::Restore(const Item& item) {
    const std::string& type = item->ActivityType;
    auto row = _rows.find(item->Id);
    if (row == _rows.end()) {
        Utils::E("[{0} (id:{1})] is not exist, it will be removed.", type, item->Id.Get());
        return false;
    }
    if (!FindDefine(type, ", it will be removed.")) return false;
    // The item is kept, though without a run, so the player's progress isn't lost while this game
    // lacks the event.
    if (!Model::Instance().IsRegistered(type)) return true;

    const Chain& chain = _chains[row->second.GroupId];
    // Checked before the run is added: with two rows of a type, the first two items are restored
    // and a third is taken out of the save.
    if (chain.RunsOf(type) >= chain.RowsOf(type)) {
        Utils::E("[{0} (group:{1})] is beyond the max count({2}/{3}), it will be removed.", type, row->second.GroupId,
                 chain.RunsOf(type), chain.RowsOf(type));
        return false;
    }
    AddRun(row->second, item);
    return true;
}

// --- Runs -----------------------------------------------------------------------------------------------------------

const DefineRow* ProxyCustom::FindDefine(const std::string& activityType, const char* consequence) const {
    // The pointer leads into the map of defines and holds until Dispose empties it.
    auto define = _defines.find(activityType);
    if (define != _defines.end()) return &define->second;
    Utils::E("define of [activityType:{0}] cannot be found{1}", activityType, consequence);
    return nullptr;
}

// The item goes into the save at once. Its user data is the row's id as text, by which the run is
// found again later.
ProxyCustom::Item ProxyCustom::NewItem(const ChainRow& row) {
    Item item = Item::New();
    item->Id = row.Id;
    item->ActivityType = row.ActivityType;
    item->UserData = std::to_string(row.Id);
    ChainData().CustomList.Add(item);
    return item;
}

void ProxyCustom::AddRun(const ChainRow& row, const Item& item) {
    // The lookup throws for an unknown type, so each caller makes sure of the define first.
    auto run = std::make_shared<EntityCustom>(_defines.at(item->ActivityType), row, item);
    _chains[row.GroupId].Runs.push_back(run);
    // GetEntity finds the run by this key, while the chain keeps the order in which runs were
    // added.
    _customRuns[run->UserData()] = run;
}

// A copy: an event that hears of its run's state may add runs.
std::vector<std::shared_ptr<EntityCustom>> ProxyCustom::AllRuns() const {
    std::vector<std::shared_ptr<EntityCustom>> runs;
    for (auto& [group, chain] : _chains) runs.insert(runs.end(), chain.Runs.begin(), chain.Runs.end());
    return runs;
}

std::shared_ptr<EntityBase> ProxyCustom::GetEntity(ActivityMode mode, const std::string& activityType,
                                                   const std::string& activityId, const std::string& userData) {
    const DefineRow* define = FindDefine(activityType);
    if (!define) return nullptr;
    if (mode == ActivityMode::OperatingMode) {
        // Made when first asked for and then given out again for the same type and id, so an event
        // keeps its run when a new list comes.
        auto& run = _operatingRuns[{activityType, activityId}];
        if (!run) run = std::make_shared<EntityOperating>(*define);
        return run;
    }
    // A chain's run is never made here; it must have been added already, and its type must match
    // as well.
    auto run = _customRuns.find(userData);
    if (run != _customRuns.end() && run->second->ActivityType() == activityType) return run->second;
    Utils::E("[userData:{0}], custom entity cannot be found when initial custom activity", userData);
    return nullptr;
}

bool ProxyCustom::CheckOpenType(ActivityMode mode, const std::string& activityType, const List<int>& openType,
                                const List<int>& openTypeParam) const {
    // Only the server's runs are tested for the kind of player here. A chain is tested once, when
    // its first run is to start.
    if (mode == ActivityMode::OperatingMode) {
        const DefineRow* define = FindDefine(activityType);
        if (!define || !IsValid(define->ValidType)) return false;
    }
    return UtilsCustom::CheckOpenType(openType, openTypeParam);
}

std::map<std::string, std::string> ProxyCustom::GetActivityCustom() {
    // Moves the chains on first, so that a run due just now is already in the answer.
    UpdateEntity();
    std::map<std::string, std::string> running;
    std::string lines;
    for (auto& run : AllRuns()) {
        // One run for each type: the first that isn't closed is taken, and a later one of the same
        // type is reported and left out.
        if (running.contains(run->ActivityType())) {
            Utils::E("custom({0}) repeated.", run->ActivityType());
        } else if (run->GetState() != State::Closed) {
            running[run->ActivityType()] = run->UserData();
            lines += Format("Type:{0}, UserData:{1}\n", run->ActivityType(), run->UserData());
        }
    }
    Utils::L("GetActivityCustom:\n{0}", lines);
    return running;
}

std::string ProxyCustom::DescribeChains() {
    std::string text;
    // Takes each chain as a copy, so runs added while the states are being asked for don't disturb
    // the loop.
    for (auto [group, chain] : _chains) {
        text += Format("ChainID:{0}  ", group);
        for (auto& run : chain.Runs)
            text += Format("ActivityID:{0} State:{1} ", run->UserData(), ToText(run->GetState()));
        text += '\n';
    }
    return text;
}

// --- The player -----------------------------------------------------------------------------------------------------

eCustomStatus ProxyCustom::Status() { return eCustomStatus(ChainData().Status.Get()); }

// Any word other than the two names, an empty one included, means that the event is for everybody.
bool ProxyCustom::IsValid(const std::string& validType) {
    bool isForSome = validType == ToText(eCustomStatus::Novice) || validType == ToText(eCustomStatus::NonNovice);
    return !isForSome || validType == ToText(Status());
}

bool ProxyCustom::UpdateStatus() {
    auto keepsNovice = [this](const GroupRow& group) {
        return group.ValidType == "Novice" && group.NoviceDepend && !_chains[group.Id].IsComplete();
    };
    eCustomStatus old = Status();
    // There is no way back from NonNovice, whatever the chains or the level say later.
    if (old == eCustomStatus::NonNovice) return false;
    // The level counts only for the first decision: with a limit of 20, level 20 is a novice and
    // 21 isn't. After that a novice remains one while a novice group with NoviceDepend is
    // incomplete.
    bool isNovice = old == eCustomStatus::None ? Configure::GetCurLevelId() <= _base.LevelNovice
                                               : std::ranges::any_of(_groups, keepsNovice);
    ChainData().Status = int(isNovice ? eCustomStatus::Novice : eCustomStatus::NonNovice);
    if (Status() == old) return false;
    Utils::L("state changed: statusOld({0}), statusNew({1})", ToText(old), ToText(Status()));
    return true;
}

// Counts the days on which the player has come; true when this is a new one.
bool ProxyCustom::UpdateTime() {
    StorageActivityCustom& data = ChainData();
    uint64_t now = Utils::GetServerTime();
    // Only a later day counts, so a clock that was set back adds nothing. Coming back on day 103
    // after day 100 adds one, not three.
    if (Utils::GetDayByMillisecond(data.LastLoginTime) >= Utils::GetDayByMillisecond(now)) return false;
    data.LastLoginTime = now;
    // The count goes up inside this call's arguments, so taking out the log line would stop the
    // counting.
    Utils::L("data changed: LoginTime({0})", ++data.LoginTime);
    return true;
}

// --- Along the chains -----------------------------------------------------------------------------------------------

void ProxyCustom::Update() {
    for (auto& run : AllRuns()) run->UpdateState();
    // A new day may unlock a group or end a wait, so the chains are tried again then.
    if (UpdateTime()) UpdateEntity();
}

void ProxyCustom::OnActivityStateChanged(const BaseEvent& event) {
    State state = event.Get<State>(1);
    // The chains move on only when a run has closed, or has reached the state that came with the
    // event as its third value.
    if (state != State::Closed && state != event.Get<State>(2)) return;
    // Goes first, since the end of the last novice chain can change the status and so open groups
    // meant for the others.
    UpdateStatus();
    UpdateEntity();
}

void ProxyCustom::UpdateEntity(bool isInitialising) {
    bool isAnyNew = false;
    // Every group gets its turn, as this operator doesn't stop at the first true.
    for (const GroupRow& group : _groups) isAnyNew |= Advance(group);
    // New runs reach their models by way of a fresh list. During Init that request is left out.
    if (isAnyNew && !isInitialising) Model::Instance().RequestActivityInfosFromServer();
}

bool ProxyCustom::Advance(const GroupRow& group) {
    const Chain& chain = _chains[group.Id];
    if (chain.Rows.empty()) return false;
    int days = ChainData().LoginTime;
    Utils::L("{0}  解锁天数{1} 登陆天数{2}", group.Id, group.UnlockDays, days);
    const ChainRow* row = days < group.UnlockDays ? nullptr : NextRow(group, chain);
    if (!row || !FindDefine(row->ActivityType, ".")) return false;
    // Another run may hold the type just now. Nothing has been saved yet, so the row is simply
    // tried again at the next update.
    if (!MainActivities::CheckActivityIsMain(row->ActivityType, ActivityMode::CustomMode, std::to_string(row->Id),
                                             Utils::GetServerTime())) {
        return false;
    }
    AddRun(*row, NewItem(*row));
    Utils::L("create new entity: type({0}), group({1}), id({2})", row->ActivityType, group.Id, row->Id);
    return true;
}

static bool HasWaitedDays(const ChainRow& row, uint64_t since) {
    // At least one day, even if the table says 0. Days are counted by number, not by 24 hours:
    // from late evening to just after the change of day is already one.
    int wait = std::max(row.TriggerParam, 1);
    auto days = int64_t(Utils::GetDayByMillisecond(Utils::GetServerTime()) - Utils::GetDayByMillisecond(since));
    Utils::L("{0}  解锁天数{1} 登陆天数{2}", row.Id, wait, days);
    return days >= wait;
}

const ChainRow* ProxyCustom::NextRow(const GroupRow& group, const Chain& chain) {
    // The first row starts without regard to its trigger; only the group's kind of player matters,
    // and it isn't asked about again for later rows.
    if (chain.Runs.empty()) return IsValid(group.ValidType) ? &chain.Rows.front() : nullptr;
    auto last = chain.Runs.back();
    State state = last->GetState();
    if (state != State::Closed && state != last->StartNextActivityState()) return nullptr;
    if (chain.Runs.size() >= chain.Rows.size()) return nullptr;

    for (size_t i = 0; i < chain.Rows.size(); ++i) {
        // Starts at the place after the runs so far and wraps round, passing types that are used
        // up. With rows A, B, C and runs A and C, it looks at C, then A, and takes B.
        const ChainRow& row = chain.Rows[(chain.Runs.size() + i) % chain.Rows.size()];
        if (chain.RunsOf(row.ActivityType) >= chain.RowsOf(row.ActivityType)) continue;
        if (row.TriggerMode == "Immediately") return &row;
        if (row.TriggerMode != "NextDay") continue;
        // A row that waits for its day ends the search, so no later row overtakes it. The wait
        // counts from the end of the rewards if the last run is closed, else from the end of the
        // event.
        return HasWaitedDays(row, state == State::Closed ? last->RewardEndTime() : last->EndTime()) ? &row : nullptr;
    }
    return nullptr;
}

static void EndByHand(StorageActivityCustomItem& item, uint64_t time) {
    item.ManualEnd = true;
    item.ManualEndTime = time;
}

// Brings the saved runs of one type up to a larger count given from outside; true when it did. A
// type without saved runs or with an equal count is left alone, and a smaller count is only
// reported.
bool ProxyCustom::SyncActivityCustom(int runCount, const std::string& activityType, const std::string& activityId,
                                     uint64_t startTime, uint64_t endTime) {
    std::vector<Item> items;
    for (const Item& item : ChainData().CustomList) {
        if (item->ActivityType == activityType) items.push_back(item);
    }
    int known = int(items.size());
    if (known == 0 || runCount == known) return false;
    if (runCount < known) {
        Utils::E("数据不一致:groupId:{0}|{1} activityType:{2}", runCount, known, activityType);
        return false;
    }

    int id = 0;
    for (const Item& item : items) {
        id = std::max<int>(id, item->Id);
        if (item->StartTime == 0) item->StartTime = startTime;
        // More runs are known elsewhere, so those saved here must be over; an end that was already
        // noted is kept.
        if (!item->ManualEnd) EndByHand(*item, startTime);
    }
    for (int place = known; place < runCount; ++place) {
        // Goes on from the highest saved id. With 11 and 12 known and a count of 4, it tries 13
        // and 14; an id without a row still uses up its place.
        auto row = _rows.find(++id);
        if (row == _rows.end() || !FindDefine(row->second.ActivityType)) continue;
        Item item = NewItem(row->second);
        item->ActivityId = activityId;
        item->StartTime = startTime;
        // With an end time, all added runs end then. Without one, only the last stays open and
        // those before it end at the start time.
        if (endTime > 0 || place < runCount - 1) EndByHand(*item, endTime > 0 ? endTime : startTime);
        AddRun(row->second, item);
    }
    UpdateEntity();
    return true;
}

}  // namespace Activity
