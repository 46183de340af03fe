// Which group of pictures a run plays, and how far the player is in it.
#include <algorithm>

#include "events/coloring/Model.h"
#include "events/common/frame/Utils.h"
#include "save/Save.h"

namespace EventColor {

static int64_t ServerNow() { return int64_t(Activity::Utils::GetServerTime()); }
static Row<Group> FindGroup(int groupId) { return Model::ConfigMgr().GroupList.First(&Group::GroupId, groupId); }
static int LastGroupId() { return Model::ConfigMgr().GroupList.back()->GroupId; }

// A group that has never begun doesn't run out.
static std::optional<int64_t> WhenRunOut(const StorageEventColor& record, const Group& group) {
    int64_t end = record.CurrentActivityStartTime + group.AliveTime * int64_t(Activity::Utils::Hour);
    return record.CurrentActivityStartTime > 0 && ServerNow() >= end ? std::optional(end) : std::nullopt;
}

int Model::GetCurrentGroup() {
    if (!ConfigBase()) return CurrentGroupId = 0;
    if (GetData().CurrentGroup != 0 || ChooseGroup()) FollowGroup();
    return CurrentGroupId;
}

// The group of an earlier run goes on, or the one after it begins. False when there is none left.
bool Model::ChooseGroup() {
    int groupId = AdoptEarlierRecord();
    bool hasEnded = GetData().CurrentActivityEndTime >= 1;
    if (groupId == SeriesClosed || (hasEnded && groupId >= LastGroupId())) {
        CloseSeries(std::min(groupId, LastGroupId()));
        return false;
    }
    groupId = std::max(groupId, 1);
    if (hasEnded) {
        SetData(Shared<StorageEventColor>::New());
        GetData().CurrentActivityStartTime = int64_t(StartTime());
        ++groupId;
    }
    GetData().CurrentGroup = groupId;
    return true;
}

// Makes the record of the highest group this run's too, and answers that group; 0 when there is none. Runs that share
// a record have a copy each after a restart: the one that was stored last is the one that has been played on.
int Model::AdoptEarlierRecord() {
    Shared<StorageEventColor> highest;
    for (const auto& [key, record] : Activity::Configure::GetData().ActivityEventColor) {
        if (record->CurrentGroup == SeriesClosed) return SeriesClosed;
        Row<Group> group = FindGroup(record->CurrentGroup);
        if (!group || group->GroupId < (highest ? highest->CurrentGroup.Get() : 1)) continue;
        if (auto end = WhenRunOut(*record, *group)) record->CurrentActivityEndTime = *end;
        highest = record;
    }
    if (!highest) return 0;
    SetData(highest);
    return highest->CurrentGroup;
}

void Model::SetData(Shared<StorageEventColor> record) {
    auto& records = Activity::Configure::GetData().ActivityEventColor;
    records.Remove(StorageKey());
    records.Add(StorageKey(), std::move(record));
}

void Model::CloseSeries(int groupId) {
    GetData().CurrentGroup = CurrentGroupId = groupId;
    IsSubActivityOpen = false;
    _group = FindGroup(groupId);
    EndByHand();
}

void Model::FollowGroup() {
    StorageEventColor& record = GetData();
    CurrentGroupId = record.CurrentGroup;
    _group = FindGroup(CurrentGroupId);
    if (!_group) return CloseSeries(CurrentGroupId);
    if (auto end = WhenRunOut(record, *_group)) {
        record.CurrentActivityEndTime = *end;
        IsSubActivityOpen = false;
        return;
    }

    bool hasBegun = record.CurrentActivityStartTime > 0;
    if (!hasBegun && !EventBase::IsActivityOpened()) return;
    if (!hasBegun) record.CurrentActivityStartTime = StartTime() ? int64_t(StartTime()) : ServerNow();
    IsSubActivityOpen = true;
    LoadHistoryData();
    if (hasBegun) StartDownColorRes(CurrentGroupId);
}

// Only a chain's run really ends by it.
void Model::EndByHand() {
    if (!ManualEnd()) SetManualEnd(true);
}

bool Model::HasGroupRunOut() const { return _group && WhenRunOut(GetData(), *_group); }
bool Model::HasNextGroup() const { return CurrentGroupId > 0 && FindGroup(CurrentGroupId + 1); }
int64_t Model::GetLeftTime() const { return IsSubActivityOpen ? GetActivityLeftTime() : 0; }

bool Model::HasPicturesLeft() const {
    auto isLeft = [this](const Row<Level>& level) { return !IsClaimed(level->Id); };
    return std::ranges::any_of(GetGroupLevel(CurrentGroupId), isLeft);
}

bool Model::HasUseForPigment() const {
    return HasPicturesLeft() || (ConfigBase()->CanSavePaint != 0 && HasNextGroup());
}

// --- Pictures -------------------------------------------------------------------------------------------------------

std::vector<Row<Level>> Model::GetGroupLevel(int groupId) {
    std::vector<Row<Level>> levels;
    for (const Row<Level>& level : ConfigMgr().LevelList) {
        if (level->GroupId == groupId) levels.push_back(level);
    }
    std::ranges::sort(levels, {}, [](const Row<Level>& level) { return level->Id; });
    return levels;
}

Row<Level> Model::GetLevelData(int levelId) { return ConfigMgr().LevelList.First(&Level::Id, levelId); }

// The group ends with its last picture.
void Model::UnLockLevel(int levelId) {
    StorageEventColor& record = GetData();
    std::vector<Row<Level>> levels = GetGroupLevel(record.CurrentGroup);
    auto done = std::ranges::find(levels, levelId ? levelId : CurrentLevelId, [](auto& level) { return level->Id; });
    size_t next = done == levels.end() ? 0 : size_t(done - levels.begin()) + 1;
    if (!levels.empty()) {
        int nextId = levels[std::min(next, levels.size() - 1)]->Id;
        record.CurrentLevel = nextId;
        if (!record.UnLockLevel.Contains(nextId)) record.UnLockLevel.Add(nextId);
    }
    if (next < levels.size()) return;
    EndByHand();
    record.CurrentActivityEndTime = int64_t(RewardEndTime());
}

}  // namespace EventColor
