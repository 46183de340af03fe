/*
 * Runs the event from the save: it finds the main mission that is due, keeps the runtime missions
 * in step with their records, and tells listeners of each change. Init loads the tables and calls
 * TakeUpSave, which drops all state in memory and goes through CheckPop and CheckMission to
 * CreateMain. From then on OnFrame looks for a new day and for claims, while finished missions
 * arrive as events. Status says whether a main mission runs, and much of the code relies on
 * _currentTask being there when it does.
 */
#include "events/activemission/Model.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "events/activemission/UIEntrance.h"
#include "events/activemission/UIMain.h"
#include "events/activemission/UINotice.h"
#include "events/common/missions/GeneralGameMissionModel.h"
#include "level/ClientMgr.h"
#include "meta/progress/OpenConditions.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

namespace ActiveMission {

using GeneralGameMission::GeneralGameMissionModel;

static const Activity::OtherDebtor<Model> NAMELESS;
static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};

// Gives the first row with this id, or null if there is none.
template <class T>
static Row<T> RowWithId(const Rows<T>& rows, int id) {
    auto found = std::ranges::find_if(rows, [id](const Row<T>& row) { return row->Id == id; });
    return found == rows.end() ? nullptr : *found;
}

// An empty table gives -1, which the comparisons below must cope with.
static int LastMainIndex() { return int(Model::ConfigMgr().AMMainList.size()) - 1; }
static bool IsMainClaimed() { return MissionMain::Storage().State == int(MissionStatus::Claimed); }

void Model::Init() {
    ConfigMgr().InitConfig();
    // Emptied first, so that a second Init doesn't enter each reward twice.
    _randomReward.Clear();
    for (const auto& reward : ConfigMgr().AMRewardList) _randomReward.AddRandomConfig({reward->Id, reward->Weght});

    // Gives up the registration of an earlier Init, so that only one entrance stays registered.
    ControlCenterModel::LogoutEntrance(GUID, _guid);
    _guid = ControlCenterModel::RegisterEntrance(GUID, &UIEntrance::IsShow, &UIEntrance::Create);
    auto& bus = EventDispatcher::Instance();
    bus.ListenOnce(EventEnum::SomeGeneralMissionCompleted, {this, &Model::OnSomeGeneralMissionComplete});
    bus.ListenOnce(EventEnum::HotelLevelEnd, {this, &Model::OnLevelEnd});
    GeneralGameMissionModel::Instance().RegisterMissionDependentModule({this, &Model::TakeUpSave});
    // Only after the tables are loaded, since choosing the main mission reads them.
    TakeUpSave();
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
}

// Nothing is kept of the save before: that may have stood at another main mission, or at none.
void Model::TakeUpSave() {
    // Stopped first, because a claim still being shown would go on to work on the new save.
    _presentation.Stop();
    RewardQueue.clear();
    _currentTask.reset();
    // Follows the reset of _currentTask at once, since a running status promises that there is
    // one. It is also what remains if CheckMission finds the event still locked.
    SetStatus(Status::None);
    ResetMission(false);
    // The value doesn't change; the call brings the red point in line with the save.
    SetHasNewMission(Data().CanRrefresh);
    // Must come before CheckMission, which sets the start time and moves the index that the notice
    // is decided by.
    CheckPop();
    CheckMission();
}

std::vector<TaskSystem::TaskEntity> Model::FillTasks() {
    // Neither window comes up during a level; the notice also needs its saved flag and a running
    // main mission.
    auto isNoticeDue = [this] { return !ClientMgr::Instance().IsInTheGame && Data().IsPop && IsRunning(); };
    auto isRewardDue = [this] { return !ClientMgr::Instance().IsInTheGame && CheckHasMissionCompleted(); };
    return {{CheckFilterNotice, {this, isNoticeDue}, [] { UINotice::Open(); }},
            {CheckFilterMain, {this, isRewardDue}, [] { UIMain::Open(); }}};
}

Row<AMBase> Model::ConfigBase() { return ConfigMgr().AMBaseList.empty() ? nullptr : ConfigMgr().AMBaseList[0]; }
Row<AMSub> Model::GetSubTaskConfigByID(int id) { return RowWithId(ConfigMgr().AMSubList, id); }
Row<AMTarget> Model::GetTargetByID(int id) { return RowWithId(ConfigMgr().AMTargetList, id); }
StorageActiveMission& Model::Data() { return Save::Hotel().ActiveMission; }

Row<AMSub> Model::GetRandomConfig(int missionType) {
    std::vector<Row<AMSub>> rows;
    for (const auto& row : ConfigMgr().AMSubList) {
        if (row->MissionType == missionType) rows.push_back(row);
    }
    if (!rows.empty()) return rows[size_t(Random::Instance().Range(0, int(rows.size())))];
    Ferrunkit::DebugUtil::LogError("不存在任务类型：{0}", missionType);
    return nullptr;
}

// Draws by the weights entered in Init, and gives null if nothing could be drawn.
Row<AMReward> Model::GetRandomReward() {
    const RandomUtil::RandomConfig* drawn = _randomReward.GetRandomValue();
    return drawn ? RowWithId(ConfigMgr().AMRewardList, drawn->Id) : nullptr;
}

Row<AMReward> Model::RewardOf(int id) {
    auto [reward, isNew] = _rewards.try_emplace(id);
    // Drawn on the first question and kept until Claim erases it, so Owes can ask repeatedly
    // without changing the reward. A null is kept as well. The map isn't saved, so a restart draws
    // anew.
    if (isNew) reward->second = GetRandomReward();
    return reward->second;
}

void Model::SetHasNewMission(bool hasNew) {
    Data().CanRrefresh = hasNew;
    Tamberlo::RedPointCenter::Instance().Set(GUID, hasNew);
}

void Model::SetStatus(Status status) {
    // The new status is in place before the listeners run, so those that ask IsRunning get the new
    // answer.
    Status old = std::exchange(_status, status);
    OnTaskStatusEvent(old, status);
}

bool Model::IsUnlocked() const {
    Row<AMBase> base = ConfigBase();
    return base && Activity::UtilsCustom::CheckOpenType(base->OpenType, base->OpenTypeParam);
}

// The notice comes before the first main mission, and when the game starts between two later ones.
void Model::CheckPop() {
    // Once set, the flag is left alone here.
    if (!IsUnlocked() || Data().IsPop) return;
    int index = Data().CurrentMissionIndex;
    if (IsMainClaimed()) {
        // With 4 main missions the last index is 3: a claimed one at 1 or 2 brings the notice, one
        // at 0 or 3 doesn't.
        Data().IsPop = index >= 1 && index < LastMainIndex();
    } else {
        Data().IsPop = index == 0 && MissionMain::Storage().StartTime <= 0;
    }
}

void Model::CheckMission() {
    // The status stays None while locked, which lets OnLevelEnd try again after a later level.
    if (!IsUnlocked()) return;
    if (IsMainClaimed()) {
        // After the last main mission the index stays where it is, so each later start comes to
        // Pause again.
        if (Data().CurrentMissionIndex >= LastMainIndex()) return SetStatus(Status::Pause);
        ++Data().CurrentMissionIndex;
    } else if (ConfigMgr().AMMainList.empty()) {
        return SetStatus(Status::None);
    }
    CreateMain();
}

// An outfit that the player has bought or won elsewhere.
static bool IsGiftInVain(const AMMain& main) {
    auto item = HotelItemModel::GetItemConfigByID(main.RewardID);
    if (!item || HotelItemModel::GetItemTypeById(main.RewardID) != eBoosterType::Fashion) return false;
    HotelFashionModel& fashion = HotelFashionModel::Instance();
    // An outfit owned only for a time doesn't count, so its gift is still worth earning.
    return fashion.IsOwned(item->SubId) && !fashion.HasTimeLeft(item->SubId);
}

void Model::CreateMain() {
    // Passes over main missions whose gift is in vain, but never over the last one, because the
    // loop ends there. This also happens on a restart, if the gift was bought while its mission
    // was running.
    int index = std::max(0, Data().CurrentMissionIndex.Get());
    while (index < LastMainIndex() && IsGiftInVain(*ConfigMgr().AMMainList[size_t(index)])) ++index;
    // A saved index beyond the table is pulled back: 5 with 4 rows is saved as 3, and the check
    // below then ends in Pause.
    Data().CurrentMissionIndex = std::min(index, LastMainIndex());
    if (index > LastMainIndex()) return SetStatus(Status::Pause);
    _currentTask = std::make_unique<MissionMain>(ConfigMgr().AMMainList[size_t(index)]);
    SetStatus(index == 0 ? Status::Start : Status::Restart);
    // After SetStatus, because Model ignores this event while nothing runs. It marks missions that
    // have already reached their goal.
    CommonEvent::DispatchEvent(EventEnum::SomeGeneralMissionCompleted);
}

// Clearing removes the runtime missions but not their saved records. In either case the group is
// active afterwards, which missions need before they can be created.
void Model::ResetMission(bool isClear) {
    GeneralGameMissionModel& missions = GeneralGameMissionModel::Instance();
    if (isClear) missions.ClearMissionForGroupTag(RuntimeMissionGroup::Tag);
    if (missions.HasActivatedGroup(RuntimeMissionGroup::Tag)) return;
    missions.ActivateMissionGroup(std::make_shared<RuntimeMissionGroup>());
}

int Model::CreateSubTask(int idOrType, bool isType) {
    Row<AMSub> row = isType ? GetRandomConfig(idOrType) : GetSubTaskConfigByID(idOrType);
    if (!row) return -1;
    // An existing runtime mission is kept, and GetOrAdd below keeps an existing record with its
    // state. So the same call serves a new draw and a restored save.
    if (!GetMissionInfo(row->Id)) {
        GeneralGameMissionModel::Instance().CreateRuntimeMission(RuntimeMissionGroup::Tag,
                                                                 GUID + std::to_string(row->Id), row->Id, true);
    }
    MissionMain::Storage().CurrentSubMission.GetOrAdd(row->Id);
    return row->Id;
}

GeneralGameMission::MissionPtr Model::GetMissionInfo(int id) {
    return GeneralGameMissionModel::Instance().FindMission(RuntimeMissionGroup::Tag, id);
}

void Model::UpdateMissionInfo() {
    for (auto [id, record] : MissionMain::Storage().CurrentSubMission) {
        auto mission = GetMissionInfo(id);
        // A claimed mission still has its goal reached; without the last test it would become
        // Complete again and be paid twice.
        if (!mission || !mission->HasReachedGoal() || record->State == int(MissionStatus::Claimed)) continue;
        record->State = int(MissionStatus::Complete);
    }
    // Catches tokens that came without Claim, such as those of missions settled through Owes. It
    // reads _currentTask, so callers check IsRunning first.
    if (!IsMainClaimed() && Data().Token >= _currentTask->Config->CompleteEnergy) {
        _currentTask->SetStatus(MissionStatus::Complete);
    }
}

bool Model::CheckHasMissionCompleted() {
    if (!IsRunning()) return false;
    // Brings the records up to date first, since progress may have reached a goal that no event
    // has reported yet.
    UpdateMissionInfo();
    for (auto [id, record] : MissionMain::Storage().CurrentSubMission) {
        if (record->State == int(MissionStatus::Complete) && GetMissionInfo(id)) return true;
    }
    return _currentTask->Status() == MissionStatus::Complete;
}

void Model::OnSomeGeneralMissionComplete() {
    if (!IsRunning()) return;
    UpdateMissionInfo();
    TellChange();
}

void Model::OnLevelEnd(const BaseEvent& event) {
    // Only matters until the event has started: a level may have unlocked it. From Pause nothing
    // starts here.
    if (!event.Get<bool>(1) || _status != Status::None) return;
    CheckPop();
    CheckMission();
}

void Model::OnFrame() {
    if (!IsRunning()) return;
    // The day comes first, so that ids queued on the old day meet the new records in ShowReward.
    CheckNewDay();
    ShowReward();
}

void Model::CheckNewDay() {
    _timer += float(Clock::Instance().Delta());
    // Looks once a second rather than each frame. The timer begins at 1, so the first frame looks
    // at once.
    if (_timer < 1) return;
    _timer = 0;
    // Without any draw so far there is no day to replace.
    if (Data().RefreshTime <= 0 || !MissionMain::IsDrawDue()) return;
    _currentTask->RefreshSubMission();
    TellChange();
}

void Model::SendBiEvent(std::string_view name, const std::string& data2, const std::string& data3) {
    ZovuzAD::SendGameEvent(name, "TASK", data2, data3);
}

}  // namespace ActiveMission
