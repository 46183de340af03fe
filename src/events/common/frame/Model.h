#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "events/common/frame/ResHotUpdate.h"

namespace Ferrunkit::Network::API::Protocol {
class SGetResActivities;
enum ErrorCode : int;
}  // namespace Ferrunkit::Network::API::Protocol

namespace Activity {

class ProxyCustom;

// The registry of live events: it asks the server which there are, and hands each model its run once for every change.
class Model : public Manager<Model>, public ResHotUpdate {
public:
    using ServerList = Ferrunkit::Network::API::Protocol::SGetResActivities;
    static constexpr const char* TypeName = "ActivityModel";
    // The preferences that hold the last answer, and the second in which it came.
    static constexpr const char *ListKey = "ACTIVITY_SERVER_DATA_V2", *ListTimeKey = "ACTIVITY_EXPIRE_TIME_V2";

    Model();
    ~Model() override;

    void Register(EventModel& activity);
    void Unregister(EventModel& activity);
    bool IsRegistered(const std::string& activityType) const { return bool(Find(activityType)); }
    Ref<EventModel> Find(const std::string& activityType) const;

    std::vector<Debtor*> Debtors() const;

    void Init();
    void Dispose();
    void RestartRuns();  // lets go of all runs, takes up the chains as they are saved, and asks for the list
    ProxyCustom* CustomProxy() const { return _proxy.get(); }  // none before Init

    void RequestActivityInfosFromServer();
    void RequestActivityInfosFromLocal();  // applies the stored answer while that is fresh
    void ParseActivityServerData(const ServerList& data);

    // Of the last list.
    bool CheckHasTestActivity(const std::string& activityType) const { return _testGuids.contains(activityType); }
    bool CheckActivityIsTest(const std::string& activityType, const std::string& guid) const;

    std::string DebugPrintAll() const;

private:
    // What an event was last given.
    struct CheckData {
        std::string ActivityId, UserData;
        uint64_t StartTime, EndTime, RewardEndTime;
        bool ManualEnd, IsOpen;
        bool operator==(const CheckData&) const = default;
    };

    void InitImmediately() override;
    void OnFrame() override;
    void OnList(const ServerList& data);
    void OnListError(Ferrunkit::Network::API::Protocol::ErrorCode code, const std::string& text,
                     const ServerList* reply);
    bool Prepare(Record& record);
    void Apply(const Record& record, uint64_t now);
    bool NoteChange(const Record& record, bool isOpen);

    std::vector<Ref<EventModel>> _activities;
    std::map<std::string, CheckData> _checkDatas;  // these by type
    std::map<std::string, std::string> _testGuids;
    std::unique_ptr<ProxyCustom> _proxy;
    bool _waitsForLogin = false;
    float _sinceDebts = 0;  // were looked at: seconds
};

}  // namespace Activity
