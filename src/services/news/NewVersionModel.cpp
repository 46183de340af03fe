/*
 * Hands out the gift for an update, once for each version, with its state in the hotel save. Check
 * raises CanGetNewVersionReward and queues the task, TryShowReward opens the window while that
 * flag stands, and Claim lowers it, notes the version and grants the items.
 */
#include "services/news/NewVersionModel.h"

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "config/core/HotelConfigManager.h"
#include "save/Save.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

// The check opens the window itself, so the task's opening step has nothing left to do.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {NewVersionModel::TaskTriggerName, &NewVersionModel::TryShowReward, &TaskSystem::AlreadyShown}};

// The version must be counted as GetVersionCode counts, because that is the number Claim records
// and this lookup searches for.
void NewVersionModel::Check(int version) {
    StorageHotel& hotel = Save::Hotel();
    if (hotel.VersionRewardGots.Contains(version)) {
        return Ferrunkit::DebugUtil::Log("the gift of version {0} has been claimed", version);
    }
    hotel.CanGetNewVersionReward = true;
    TaskSystem::Model::Instance().InsertTaskAtLast(TaskTriggerName);  // home may be up before the save notices
}

bool NewVersionModel::TryShowReward() {
    // With an empty gift the flag stays up, so the window can still come once the config has a
    // row.
    if (!Save::Hotel().CanGetNewVersionReward || Gift().empty()) return false;
    return bool(UIManager::Instance().OpenWindow("TarvikUI/NewVersionReward/NewVersionReward", UIWindowType::Normal));
}

// Only the first row of the table is read.
Rewards::Items NewVersionModel::Gift() {
    const auto& rows = HotelConfigManager::Instance().NewVersionRewardConfigs;
    if (rows.empty()) return {};
    return Rewards::Of(rows[0]->BundleItemList, rows[0]->BundleItemCountList);
}

bool NewVersionModel::Claim() {
    StorageHotel& hotel = Save::Hotel();
    if (!hotel.CanGetNewVersionReward) return false;
    // Lowered before anything is granted, so a second call returns false and grants nothing.
    hotel.CanGetNewVersionReward = false;
    hotel.VersionRewardGots.Add(Ferrunkit::PlatformBridge::Instance().GetVersionCode());
    for (const ItemData& item : Gift()) {
        Rewards::Grant({item}, {ItemChangeReason::UpdateReward, std::to_string(item.Id)});
    }
    return true;
}
