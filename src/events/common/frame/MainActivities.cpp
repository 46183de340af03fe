#include "events/common/frame/MainActivities.h"

#include <algorithm>

#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "save/records/StorageHotelActivity.h"

namespace Activity::MainActivities {

static auto& Holders() { return Configure::GetData().Custom.MainActivity; }

bool CheckActivityIsMain(const std::string& activityType, ActivityMode mode, const std::string& guid,
                         uint64_t startTime) {
    Model& registry = Model::Instance();
    if (!registry.CheckHasTestActivity(activityType)) ResetMainActivity(activityType, true);
    auto holder = Holders().Get(activityType);
    if (!holder || holder->Id == guid) return true;
    if (startTime == 0) Utils::E("startTime cannot less or equal zero.");

    uint64_t freeFrom = uint64_t(holder->Endtime);
    if (mode == ActivityMode::CustomMode && holder->ActivityMode == int(ActivityMode::OperatingMode)) {
        freeFrom += registry.CustomProxy()->GetOpenCd() * Utils::Hour;
    }
    return startTime >= freeFrom;
}

bool HasBegun(const std::string& activityType, const std::string& guid) {
    auto holder = Holders().Get(activityType);
    return holder && holder->Id == guid && !holder->IsTest;  // a test's is noted before it opens
}

void SaveMainActivity(const std::string& activityType, ActivityMode mode, const std::string& guid,
                      uint64_t rewardEndTime, bool isTestActivity) {
    auto holder = Holders().GetOrAdd(activityType);
    holder->Id = guid;
    holder->Endtime = int64_t(rewardEndTime);
    holder->ActivityMode = int(mode);
    holder->IsTest = isTestActivity;
}

void ResetMainActivity(const std::string& activityType, bool checkTest) {
    auto holder = Holders().Get(activityType);
    if (holder && (!checkTest || holder->IsTest)) Holders().Remove(activityType);
}

void ClearOutDateActivity(const std::vector<Record>& list) {
    for (const std::string& type : Holders().Keys()) {
        auto holder = Holders()[type];
        if (Utils::GetServerTime() >= uint64_t(holder->Endtime)) continue;
        auto listed = std::ranges::find_if(
            list, [&](const Record& record) { return record.ActivityType == type && holder->Id == record.Guid(); });
        if (listed == list.end() || listed->ManualEnd) Holders().Remove(type);
    }
}

}  // namespace Activity::MainActivities
