/*
 * Ties an event to the run it has at the moment, and answers questions about that run with false,
 * 0 or "" while there is none. InitFromServerData is the way in: it fetches the run from the
 * chains' proxy by the record's mode, type, id and user data, hooks itself to the run's state, and
 * brings that state up to date. From then on the getters pass straight through to the run. The
 * download calls go to the registry under the run's id, and count only while the run is open or in
 * reward.
 */
#include "events/common/frame/ModelBase.h"

#include <algorithm>
#include <utility>

#include "app/buses/EventDispatcher.h"
#include "events/common/frame/ActivityMusic.h"
#include "events/common/frame/Entities.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskSystem.h"

namespace Activity {

// True just for the first call; Dispose clears the flag, so an event can be set up again
// afterwards.
bool EventModel::Init() { return !std::exchange(_initialed, true); }

void EventModel::Dispose() {
    DropEntity();
    _initialed = false;
}

// A run that has been let go lives on in its chain, and must not speak for the next one.
void EventModel::DropEntity() {
    // The hook holds a pointer to this model, so it must be cleared before the pointer to the run
    // is let go.
    if (_entity) _entity->OnStateChanged = nullptr;
    _entity = nullptr;
}

// When the lookup finds nothing, the old run is dropped as well and the event is left without one.
// Only a missing proxy leaves the old run in place.
void EventModel::InitFromServerData(const Record& record) {
    ProxyCustom* proxy = Model::Instance().CustomProxy();
    if (!proxy) return Utils::E("[{0}], proxy cannot be found when initial custom activity", record.ActivityType);
    auto entity = proxy->GetEntity(record.Mode, record.ActivityType, record.ActivityId, record.UserData);
    // The proxy gives back the same object for a run it already knows. A record that merely
    // changes the times therefore keeps the run, and only a different one cuts the old link.
    if (entity != _entity) DropEntity();
    if (!entity) return;

    _entity = entity;
    entity->InitFromServerData(record);
    entity->OnStateChanged = {this, &EventModel::OnActivityStateUpdate};
    // Done at once rather than left to the next frame, so that whoever asks right after this gets
    // a state that fits the new record.
    entity->UpdateState();
    if (ActivityType() != entity->ActivityType()) {
        return Utils::E("type not match: {0} <=> {1}", ActivityType(), entity->ActivityType());
    }
    Utils::L("Init from server, type[{0}], id[{1}], manualEnd[{2}], activityMode[{3}]", record.ActivityType,
             record.ActivityId, record.ManualEnd, ToText(record.Mode));
}

// --- The run --------------------------------------------------------------------------------------------------------

bool EventModel::IsActivityOpened() { return _entity && _entity->IsActivityOpened(); }
// Whoever hasn't joined gets no time of rewards here, while IsRunning below still counts the run,
// so its files can still be fetched.
bool EventModel::IsActivityInReward() { return _entity && _entity->IsActivityInReward() && IsJoinedActivity(); }
bool EventModel::IsRunning() const { return _entity && (_entity->IsActivityOpened() || _entity->IsActivityInReward()); }

std::string EventModel::ActivityId() const { return _entity ? _entity->ActivityId() : ""; }
std::string EventModel::UserData() const { return _entity ? _entity->UserData() : ""; }
// An empty key also keeps the event out of the list of debtors, so without a run it is never asked
// what it owes.
std::string EventModel::StorageKey() const { return _entity ? _entity->StorageKey() : ""; }
uint64_t EventModel::StartTime() const { return _entity ? _entity->StartTime() : 0; }
uint64_t EventModel::EndTime() const { return _entity ? _entity->EndTime() : 0; }
uint64_t EventModel::RewardEndTime() const { return _entity ? _entity->RewardEndTime() : 0; }
bool EventModel::ManualEnd() const { return _entity && _entity->ManualEnd(); }
ActivityMode EventModel::Mode() const { return _entity ? _entity->Mode() : ActivityMode::OperatingMode; }
State EventModel::GetState() { return _entity ? _entity->GetState() : State::None; }

void EventModel::UpdateState() {
    if (_entity) _entity->UpdateState();
}

void EventModel::SetManualEnd(bool manualEnd) {
    if (_entity) _entity->SetManualEnd(manualEnd);
}

void EventModel::SetAliveTime(int seconds) {
    if (_entity) _entity->SetAliveTime(seconds);
}

int64_t EventModel::GetActivityLeftTime() const { return _entity ? _entity->GetActivityLeftTime() : 0; }
int64_t EventModel::GetActivityRewardLeftTime() const { return _entity ? _entity->GetActivityRewardLeftTime() : 0; }

// Without a run this is empty text, not a formatted zero, so callers can tell "no event" from "no
// time left".
std::string EventModel::GetActivityLeftTimeString() const {
    return _entity ? CommonUtils::FormatLongToTimeStr(GetActivityLeftTime()) : "";
}

std::string EventModel::GetActivityRewardLeftTimeString() const {
    return _entity ? CommonUtils::FormatLongToTimeStr(GetActivityRewardLeftTime()) : "";
}

int EventModel::GetDayNum(int64_t timeStamp) const { return _entity ? _entity->GetDayNum(timeStamp) : 0; }
std::string EventModel::ToString() const { return _entity ? _entity->ToString() : ""; }

// --- Its files ------------------------------------------------------------------------------------------------------

DownloadUtils::FileList EventModel::GetOtherResFiles() { return ActivityBGMDownLoad::Model::GetResAll(); }

// The state of the files is looked up anew before the question is put. A run that is neither open
// nor in reward answers false, even if its files are there.
bool EventModel::IsActivityResAllDownloaded() {
    if (!IsRunning()) return false;
    Model::Instance().CheckActivityResState(ActivityId());
    return Model::Instance().IsActivityResourcesDownloaded(ActivityId());
}

void EventModel::TryPullActivityRes() {
    if (!IsRunning()) return;
    Model::Instance().CheckActivityResState(ActivityId());
    Model::Instance().TryPullActivityRes(ActivityId());
}

void EventModel::LogDownload(const char* outcome) {
    if (!IsRunning()) return;
    // A chain's run is named by its user data, which is the id of its row in the table; a run from
    // the server by its activity id.
    Utils::L("活动[{0}] ID:{1} {2} ", ActivityType(), Mode() == ActivityMode::CustomMode ? UserData() : ActivityId(),
             outcome);
}

void EventModel::OnDownloadResFailed() { LogDownload("下载失败"); }

void EventModel::OnDownloadFinished() {
    LogDownload("下载完成");
    // Caps a rate that was reported above 1: 1.02 becomes 1, while 0.98 stays as it is.
    Progress = std::min(Progress, 1.f);
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
    // Comes after the update has been sent out, so listeners have heard of the files before the
    // tasks of home are queued.
    for (const std::string& task : CheckTaskList()) TaskSystem::Model::Instance().InsertTaskAtLast(task);
}

}  // namespace Activity
