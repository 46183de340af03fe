#include "events/common/frame/Entities.h"

#include <algorithm>
#include <utility>

#include "app/buses/EventDispatcher.h"
#include "events/common/frame/MainActivities.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/OldRuns.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"

namespace Activity {

std::string EntityBase::StorageKey() const { return StorageKeyOf(Guid()); }

void EntityBase::InitFromServerData(const Record&) {
    _initialedFromServer = true;
    UpdateState();
}

void EntityBase::UpdateState() {
    if (ManualEnd() || NaturalEnd()) return SetState(State::Closed);
    uint64_t now = Utils::GetServerTime();
    if (now > RewardEndTime()) {
        SetNaturalEnd(true);
        return SetState(State::Closed);
    }
    if (!CheckCondition()) return SetState(State::None);
    SetState(now < EndTime() ? State::Open : State::InReward);
}

State EntityBase::GetState() {
    UpdateState();
    return _state;
}

void EntityBase::SetState(State state) {
    if (state == _state) return;
    State old = std::exchange(_state, state);
    Utils::L("type:{0} state changed from [{1}] to [{2}]", ActivityType(), ToText(old), ToText(state));
    Guarded("an event's change of state", [&, listener = OnStateChanged] { listener(old, state); });
    CommonEvent::DispatchEvent(EventEnum::OnActivityStateChanged, old, state, StartNextActivityState());
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
}

bool EntityBase::CheckCondition() const {
    if (!_initialedFromServer || NaturalEnd() || ManualEnd() || Utils::GetServerTime() < StartTime()) return false;
    return Meets(OpenType(), OpenTypeParam());
}

// What the player has begun stays, also when its tables name a later level by now.
bool EntityBase::Meets(const List<int>& openType, const List<int>& openTypeParam) const {
    constexpr int NoCondition = 0;
    ProxyCustom* proxy = Model::Instance().CustomProxy();
    if (!proxy) return true;
    List<int> conditions = openType.Copy();
    if (MainActivities::HasBegun(ActivityType(), Guid())) {
        std::ranges::replace(conditions, int(Activity::OpenType::PassLevel), NoCondition);
    }
    return proxy->CheckOpenType(Mode(), ActivityType(), conditions, openTypeParam);
}

bool EntityBase::IsActivityOpened() { return Utils::GetServerTime() < EndTime() && CheckCondition(); }

bool EntityBase::IsActivityInReward() const {
    uint64_t now = Utils::GetServerTime();
    return EndTime() <= now && now < RewardEndTime() && CheckCondition();
}

static int64_t TimeUntil(uint64_t time) { return std::max<int64_t>(int64_t(time - Utils::GetServerTime()), 0); }
int64_t EntityBase::GetActivityLeftTime() const { return TimeUntil(EndTime()); }
int64_t EntityBase::GetActivityRewardLeftTime() const { return TimeUntil(RewardEndTime()); }

int EntityBase::GetDayNum(int64_t timeStamp) const {
    uint64_t time = timeStamp > 0 ? uint64_t(timeStamp) : Utils::GetServerTime();
    return int(int64_t(time - StartTime()) / int64_t(Utils::Day));
}

// It tells the state as it last was: whoever looks at an event must not change it.
std::string EntityBase::ToString() const {
    constexpr std::string_view Prefix = "OPS_EVENT_TYPE_";
    std::string type = ActivityType();
    if (type.starts_with(Prefix)) type.erase(0, Prefix.size());
    const char* mode = Mode() == ActivityMode::CustomMode ? "Custom" : "Operating";
    return Format("{0}({1}) state:{2}\n", type, _initialedFromServer ? mode : "null", ToText(_state));
}

// --- The server's runs ----------------------------------------------------------------------------------------------

void EntityOperating::SetManualEnd(bool) { Utils::W("operating activity cannot be end manually"); }

void EntityOperating::InitFromServerData(const Record& record) {
    _activityId = record.ActivityId;
    _startTime = record.StartTime;
    _endTime = record.EndTime;
    _rewardEndTime = record.RewardEndTime;
    _manualEnd = record.ManualEnd;
    EntityBase::InitFromServerData(record);
}

// --- The chains' runs -----------------------------------------------------------------------------------------------

EntityCustom::EntityCustom(const DefineRow& define, const ChainRow& config, Shared<StorageActivityCustomItem> data)
    : _define(define), _config(config), _data(std::move(data)) {
    UpdateState();
}

uint64_t EntityCustom::EndTime() const { return StartTime() + std::max(_config.Duration, 0) * Utils::Second; }

uint64_t EntityCustom::RewardEndTime() const {
    if (ManualEnd()) return _data->ManualEndTime;
    return EndTime() + std::max(_config.DurationReward, 0) * Utils::Second;
}

void EntityCustom::SetNaturalEnd(bool naturalEnd) {
    if (NaturalEnd() == naturalEnd) {
        return Utils::E("SetNaturalEnd failed: _data.NaturalEnd({0}) == naturalEnd({0})", naturalEnd);
    }
    _data->NaturalEnd = naturalEnd;
    _data->NaturalEndTime = naturalEnd ? RewardEndTime() : 0;
    UpdateState();
    Utils::L("custom activity NaturalEnd change to {0}", naturalEnd);
}

void EntityCustom::SetManualEnd(bool manualEnd) {
    if (ManualEnd() == manualEnd) {
        return Utils::E("SetManualEnd failed: _data.ManualEnd({0}) == manualEnd({0})", manualEnd);
    }
    _data->ManualEnd = manualEnd;
    _data->ManualEndTime = manualEnd ? Utils::GetServerTime() : 0;
    MainActivities::SaveMainActivity(ActivityType(), Mode(), UserData(), RewardEndTime(), false);
    UpdateState();
    Utils::L("custom activity ManualEnd change to {0}", manualEnd);
}

void EntityCustom::InitFromServerData(const Record& record) {
    _data->ActivityId = record.ActivityId;
    EntityBase::InitFromServerData(record);
}

State EntityCustom::StartNextActivityState() const {
    const std::string& text = _config.StartNextActivityState;
    for (State state : {State::None, State::Open, State::InReward}) {
        if (text == ToText(state) || text == std::to_string(int(state))) return state;
    }
    return State::Closed;
}

void EntityCustom::UpdateState() {
    if (_data->ActivityId->empty() || StartTime() == 0) return SetState(State::None);
    EntityBase::UpdateState();
}

bool EntityCustom::IsActivityOpened() {
    if (StartTime() == 0 && CheckCondition()) _data->StartTime = Utils::GetServerTime();
    return EntityBase::IsActivityOpened();
}

}  // namespace Activity
