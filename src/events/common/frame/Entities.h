#pragma once
#include <memory>

#include "config/features/ScheduleConfigs.h"
#include "engine/core/Delegate.h"
#include "events/common/frame/Record.h"
#include "save/records/StorageHotelActivity.h"

namespace Activity {

using DefineRow = Tamberlo::Config::Activity::Define;
using ChainRow = Tamberlo::Config::Activity::Entity;

// One run of an event: who it is, its times, and the state that follows from them. It tells of each change of state.
class EntityBase {
public:
    virtual ~EntityBase() = default;

    virtual std::string ActivityType() const = 0;
    virtual std::string ActivityId() const = 0;
    virtual std::string UserData() const = 0;
    virtual uint64_t StartTime() const = 0;
    virtual uint64_t EndTime() const = 0;        // of playing
    virtual uint64_t RewardEndTime() const = 0;  // of claiming
    virtual bool NaturalEnd() const = 0;
    virtual bool ManualEnd() const = 0;
    virtual ActivityMode Mode() const = 0;
    virtual const List<int>& OpenType() const = 0;
    virtual const List<int>& OpenTypeParam() const = 0;
    std::string Guid() const { return Mode() == ActivityMode::CustomMode ? UserData() : ActivityId(); }
    std::string StorageKey() const;

    virtual void SetNaturalEnd(bool) {}
    virtual void SetManualEnd(bool manualEnd) = 0;
    virtual void SetAliveTime(int /*seconds*/) {}
    virtual void InitFromServerData(const Record& record);
    virtual State StartNextActivityState() const { return State::Closed; }  // at which its chain goes on

    virtual void UpdateState();
    State GetState();  // brings it up to date first
    bool CheckCondition() const;
    bool Meets(const List<int>& openType, const List<int>& openTypeParam) const;
    virtual bool IsActivityOpened();
    bool IsActivityInReward() const;

    int64_t GetActivityLeftTime() const;
    int64_t GetActivityRewardLeftTime() const;
    int GetDayNum(int64_t timeStamp) const;
    std::string ToString() const;

    Delegate<void(State oldState, State newState)> OnStateChanged;

protected:
    void SetState(State state);

private:
    State _state = State::None;
    bool _initialedFromServer = false;
};

// A run whose times the server has chosen.
class EntityOperating final : public EntityBase {
public:
    explicit EntityOperating(const DefineRow& define) : _define(define) {}

    std::string ActivityType() const override { return _define.Id; }
    std::string ActivityId() const override { return _activityId; }
    std::string UserData() const override { return ""; }
    uint64_t StartTime() const override { return _startTime; }
    uint64_t EndTime() const override { return _endTime; }
    uint64_t RewardEndTime() const override { return _rewardEndTime; }
    bool NaturalEnd() const override { return false; }
    bool ManualEnd() const override { return _manualEnd; }
    ActivityMode Mode() const override { return ActivityMode::OperatingMode; }
    const List<int>& OpenType() const override { return _define.OpenType; }
    const List<int>& OpenTypeParam() const override { return _define.OpenTypeParam; }

    void SetManualEnd(bool) override;  // refuses
    void InitFromServerData(const Record& record) override;

private:
    DefineRow _define;
    std::string _activityId;
    uint64_t _startTime = 0, _endTime = 0, _rewardEndTime = 0;
    bool _manualEnd = false;
};

// A run of one of the game's own chains. It begins when somebody first finds it open.
class EntityCustom final : public EntityBase {
public:
    EntityCustom(const DefineRow& define, const ChainRow& config, Shared<StorageActivityCustomItem> data);

    int Id() const { return _data->Id; }
    std::string ActivityType() const override { return _data->ActivityType; }
    std::string ActivityId() const override { return _data->ActivityId; }
    std::string UserData() const override { return _data->UserData; }
    uint64_t StartTime() const override { return _data->StartTime; }
    uint64_t EndTime() const override;
    uint64_t RewardEndTime() const override;
    bool NaturalEnd() const override { return _data->NaturalEnd; }
    bool ManualEnd() const override { return _data->ManualEnd; }
    ActivityMode Mode() const override { return ActivityMode::CustomMode; }
    const List<int>& OpenType() const override { return _define.OpenTypeCustom; }
    const List<int>& OpenTypeParam() const override { return _define.OpenTypeParamCustom; }

    void SetNaturalEnd(bool naturalEnd) override;
    void SetManualEnd(bool manualEnd) override;
    void SetAliveTime(int seconds) override { _config.Duration = seconds; }
    void InitFromServerData(const Record& record) override;
    State StartNextActivityState() const override;
    void UpdateState() override;
    bool IsActivityOpened() override;

private:
    DefineRow _define;
    ChainRow _config;
    Shared<StorageActivityCustomItem> _data;
};

}  // namespace Activity
