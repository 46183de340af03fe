#pragma once
#include <memory>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "app/core/Registered.h"
#include "events/common/frame/OwedRewards.h"
#include "events/common/frame/Record.h"
#include "services/content/DownloadUtils.h"

namespace Activity {

class EntityBase;

// What the model of every live event is: it holds the run that the registry has given it, and answers whether the event
// is open, has its files, and how long it lasts. Without a run all is false, 0 or empty.
class EventModel : public ManagerBase, public DownloadingListener, public Debtor {
public:
    virtual std::string ActivityType() const = 0;                          // "OPS_EVENT_TYPE_GARDEN"
    virtual std::vector<std::string> CheckTaskList() const { return {}; }  // tasks of home, queued when files have come

    virtual bool Init();  // false when that has been done
    virtual void Dispose();
    // For each new run, and again whenever its times change or it opens or ends. An event calls this one first, then
    // reads its tables. If it throws, the event stays closed.
    virtual void InitFromServerData(const Record& record);
    virtual void TakePaid() {}  // after that: what was paid for when there was no run to use it in
    void DropEntity();

    virtual bool IsJoinedActivity() { return true; }  // who hasn't has no time of rewards
    virtual bool IsActivityOpened();                  // a chain's run begins when this is first true
    virtual bool IsActivityInReward();
    virtual bool IsActivityOpenedWithRes() { return IsActivityOpened() && IsActivityResAllDownloaded(); }
    virtual bool IsActivityInRewardWithRes() { return IsActivityInReward() && IsActivityResAllDownloaded(); }
    virtual bool IsActivityActiveWithRes() { return IsActivityOpenedWithRes() || IsActivityInRewardWithRes(); }

    EntityBase* Entity() const { return _entity.get(); }
    std::string ActivityId() const;
    std::string UserData() const;
    std::string StorageKey() const;  // of the run's record in the save
    uint64_t StartTime() const;
    uint64_t EndTime() const;
    uint64_t RewardEndTime() const;
    bool ManualEnd() const;
    ActivityMode Mode() const;
    State GetState();
    void UpdateState();
    void SetManualEnd(bool manualEnd);  // these two only change a chain's run
    void SetAliveTime(int seconds);

    std::string DebtorType() const override { return ActivityType(); }
    std::string DebtorId() const override { return ActivityId(); }
    std::string RunKey() const override { return StorageKey(); }
    uint64_t PaysUntil() const override { return RewardEndTime(); }
    bool CanPay() override { return IsActivityOpened() || IsActivityInReward(); }

    int64_t GetActivityLeftTime() const;  // milliseconds
    int64_t GetActivityRewardLeftTime() const;
    std::string GetActivityLeftTimeString() const;
    std::string GetActivityRewardLeftTimeString() const;
    int GetDayNum(int64_t timeStamp = 0) const;  // whole days from the start until then, or until now
    std::string ToString() const;

    virtual DownloadUtils::FileList GetOtherResFiles();  // what it lacks besides its own files: the events' music
    virtual float GetDownloadProgress() { return _entity ? Progress : 0; }
    virtual bool IsActivityResAllDownloaded();
    virtual void TryPullActivityRes();
    void OnDownloadVersionFileFailed() override {}
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float rate) override { Progress = rate; }
    float Progress = 0;

protected:
    void OnFrame() override { UpdateState(); }
    // Not for the state that a run has when it is first handed over.
    virtual void OnActivityStateUpdate(State /*oldState*/, State /*newState*/) {}

private:
    bool IsRunning() const;  // open or in reward, whatever the event's own rules say
    void LogDownload(const char* outcome);

    std::shared_ptr<EntityBase> _entity;
    bool _initialed = false;
};

// The one model of an event. Events that share their rules name what they share as Base.
//   class Model : public Activity::ModelBase<Model> {
//   public:
//       static constexpr const char* TypeName = "EventGarden.Model";
//       std::string ActivityType() const override { return "OPS_EVENT_TYPE_GARDEN"; }
template <class T, class Base = EventModel>
class ModelBase : public Base {
public:
    using Base::Base;

    static T& Instance() { return HasInstance() ? static_cast<T&>(*s_instance) : Make(); }
    static bool HasInstance() { return s_instance && !s_instance->IsGone(); }

protected:
    ~ModelBase() override {
        if (s_instance == this) s_instance = nullptr;
    }

private:
    static T& Make() {
        auto made = std::make_unique<T>();
        T& instance = *made;
        s_instance = &instance;
        ManagerBase::TakeIn(std::move(made), T::TypeName);
        ManagerBase::Init(instance);
        return instance;
    }

    static inline ModelBase* s_instance = nullptr;
};

struct EventRow {
    EventModel& (*Model)();
};

// All it takes for the game to start an event; one line in the model's own file:
//   static const Activity::LiveEvent<EventGarden::Model> NAMELESS;
template <class T>
struct LiveEvent : Registered<EventRow> {
    LiveEvent() : Registered({[]() -> EventModel& { return T::Instance(); }}) {}
};

}  // namespace Activity
