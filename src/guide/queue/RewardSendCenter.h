#pragma once
#include <string>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "save/records/StorageLeaderboards.h"

struct DebugCfg;

namespace RewardSendCenter {

// Keeps in the save what an event owes the player, and hands it over at home when its time has come: one reward a
// visit, in their order. Events reach it by RESIGTER_SENDCENTER_REWARD, with a record, and LOGOUT_SENDCENTER_REWARD.
class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "RewardSendCenter.Model";
    static constexpr const char* TaskName = "CheckRewardSendCenter";
    using Record = Shared<StorageRewardSendCenter>;

    void Init();
    void Dispose() { _listening.Clear(); }

    void Resigter(const std::string& type, Record record);  // in place of the one before
    void Logout(const std::string& type);
    Record PeekData() const;  // the first one, or none
    std::vector<Record> AllData() const;
    bool AutoPop();  // pays the first that is due; false when none is

    // --- For the debug panel ----------------------------------------------------------------------------------------
    static std::vector<DebugCfg> GetDebugCfg();
    void DebugPrint() const;
    bool DebugForcePop();  // due or not

private:
    void Deliver(const std::string& type, Action onSeen);
    void OnRegister(const BaseEvent& event);
    void OnLogout(const BaseEvent& event);

    Listening _listening;
};

// An event whose rewards are reported as its end, with the third value of their reason.
//   static const Registered<RewardSendCenter::ReportsFinish> NAMELESS{{"OPS_EVENT_TYPE_..."}};
struct ReportsFinish {
    std::string_view Name;  // its type
};

}  // namespace RewardSendCenter
