/*
 * Keeps the main mission's saved record and draws the missions of each day. The constructor either
 * goes on from the save or starts a new record, and in both cases has runtime missions made for
 * what the record lists. RefreshSubMission pays what is owed, empties the day and draws again if a
 * new day has come. The factory at the top turns a mission's table rows into the prototype that
 * the general mission model works with.
 */
#include "events/activemission/MissionMain.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "events/common/frame/Utils.h"
#include "events/common/missions/MissionMonitors.h"
#include "player/upgrades/HotelUpgradeModel.h"

namespace ActiveMission {

using Activity::Utils::GetDayByMillisecond, Activity::Utils::GetServerTime;

// Needs both the mission's row and the target row its type points to. If either is missing, it
// logs an error and gives no prototype.
std::optional<GeneralGameMission::MissionPrototype> RuntimeMissionGroup::CreateMissionPrototype(int configId) const {
    Row<AMSub> sub = Model::GetSubTaskConfigByID(configId);
    Row<AMTarget> target = sub ? Model::GetTargetByID(sub->MissionType) : nullptr;
    if (!target) {
        Ferrunkit::DebugUtil::LogError("ActiveMission Hasn't Mission PrototypeId {0}", configId);
        return std::nullopt;
    }
    return GeneralGameMission::MissionPrototype{
        .Guid = "ActiveMission_" + std::to_string(configId),
        .MonitorName = target->MonitorType,
        .MonitorTarget = target->MonitorTarget,
        .MonitorCondition = target->MonitorCondition,
        .ProgressMax = sub->MissionParam,
        .Additions = {std::make_shared<MissionSub>(sub, target),
                      std::make_shared<GeneralGameMission::MissionStandardBIAddition>(Model::GUID)}};
}

// Who takes the last gift a day late keeps the missions of that day.
MissionMain::MissionMain(Row<AMMain> config) : Config(config) {
    StorageActiveMainMission& record = Storage();
    if (IsDrawDue()) {
        // Before the clearing, because Owes reads the very records that are about to go.
        Model::Instance().SendOwed();
        record.Clear();
    }
    if (record.Id != Config->Id) {
        // Needed for each new main mission: if Claimed stayed from the one before, CheckMission
        // would skip ahead again.
        SetStatus(MissionStatus::Open);
        record.Id = Config->Id;
        record.StartTime = int64_t(GetServerTime());
    }
    if (record.CurrentSubMission.empty()) {
        RefreshSubMission();
    } else {
        // The save holds only the records, so the runtime missions are made anew around them.
        for (int id : record.CurrentSubMission.Keys()) Model::CreateSubTask(id, false);
    }
}

StorageActiveMainMission& MissionMain::Storage() { return Model::Data().CurrentMission; }

bool MissionMain::IsDrawDue() {
    // Compares day numbers, not hours passed: a draw at 23:59 is out of date at 00:01. A clock
    // that has been set back brings no second draw.
    return GetDayByMillisecond(uint64_t(Model::Data().RefreshTime.Get())) < GetDayByMillisecond(GetServerTime());
}

void MissionMain::RefreshSubMission() {
    Model::Instance().SendOwed();
    Model::ResetMission(true);
    Storage().CompleteCount = 0;
    Storage().CurrentSubMission.Clear();
    // When all missions are claimed on the day of their draw, the list stays empty until
    // CheckNewDay finds the next day.
    if (!IsDrawDue()) return;

    Model::Data().RefreshTime = int64_t(GetServerTime());
    // No red point if the player has the window open and sees the new missions anyway.
    Model::SetHasNewMission(!UIMain::Get());
    UpdateMission();
}

// Nobody can upgrade more than there is.
static bool CanBeDone(const AMSub& mission) {
    // A mission for 3 upgrades is left out when only 2 remain.
    Row<AMTarget> target = Model::GetTargetByID(mission.MissionType);
    return !target || target->MonitorType != GeneralGameMission::Monitor::HotelUpgrade ||
           HotelUpgradeModel::UpgradesLeft(false) >= mission.MissionParam;
}

// A pool that is too small makes a shorter day, which can still be finished.
void MissionMain::UpdateMission() {
    // With LastDay at 5, a player with 5 or more tokens draws from the last pool, with its own
    // count.
    bool isLast = Model::Data().Token >= Config->LastDay;
    std::vector<int> pool;
    for (int id : isLast ? Config->LastSubMissionIds : Config->SubMissionIds) {
        Row<AMSub> mission = Model::GetSubTaskConfigByID(id);
        // An id listed twice in the table goes in once, since the records are kept by id.
        if (mission && std::ranges::count(pool, id) == 0 && CanBeDone(*mission)) pool.push_back(id);
    }
    Random::Instance().Shuffle(pool);
    size_t count = size_t(std::max(0, isLast ? Config->LastSubMissionCount : Config->SubMissionCount));
    // The first ones after the shuffle are the draw: a count of 3 takes 3 out of 5, but only 2 out
    // of 2.
    pool.resize(std::min(count, pool.size()));
    for (int id : pool) Model::CreateSubTask(id, false);
}

}  // namespace ActiveMission
