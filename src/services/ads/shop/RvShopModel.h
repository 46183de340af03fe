#pragma once
#include <optional>
#include <vector>

#include "app/core/Manager.h"
#include "config/core/GameTables.h"
#include "config/hub/StoreModules.h"
#include "player/wallet/ItemData.h"
#include "ui/tasks/TaskEntity.h"

struct StorageRVShop;

namespace RVShop {

enum class RVShopState { StateNotLaunched, StateLaunched, StateDismissed };

// What a slot offers, or what one claim has given.
struct RvSlotInfo {
    ItemData MainReward;  // of the item 0: the slot has only extras
    bool HasAdditionReward = false;
    std::vector<ItemData> AdditionRewardItems;  // drawn for this claim
    int GotCount = 0;                           // today, before this claim
    int MaxGotCount = 0;
    bool IncludeAllAvailableReward = false;  // by the pass: all claims that were still open

    bool IsOpen() const { return GotCount < MaxGotCount; }
    std::vector<ItemData> AllRewards() const;
};

// The shop that is paid in videos: five slots, which fill up each day of the server. Whoever has the pass empties a
// slot at once, without any.
class RvShopModel : public Manager<RvShopModel>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "Module.RVShop.RvShopModel";
    static constexpr int SlotCount = 5;
    using ShopSlot = Tamberlo::ConfigHub::RvShop::ShopSlot;

    bool LaunchesAtHome = true;

    void Init();
    std::vector<TaskSystem::TaskEntity> FillTasks() override;

    static StorageRVShop& Storage();
    static Tamberlo::ConfigHub::RvShop::Core Core();
    static RVShopState State();
    static bool IsLaunched() { return State() == RVShopState::StateLaunched; }
    static bool VipFlag();
    static int64_t ServerTimeSec();
    static int64_t SecondsToRefresh();  // not above 0 when it is due

    static bool TryLaunch();
    static bool CheckUserGroupUnlockDefine();
    static int GetRvShopCurrentMappingId(int defaultGroup = 1);
    static void TryRefresh();
    static void RefreshRedPoint();
    static void TryOpenView();

    static std::optional<RvSlotInfo> GetSlotInfo(int slot) { return InnerGetSlotInfo(slot, false, false); }
    static std::vector<ItemData> GetAdditionReward(const ShopSlot& slot, int firstClaim, int lastClaim);
    static std::optional<RvSlotInfo> GainRvShopReward(int slot);  // quietly; none when the slot has nothing left

    static void BuyVip();
    static void OnPurchase(const HotelShopConfig& product);

private:
    bool CheckAtHome();
    static std::optional<RvSlotInfo> InnerGetSlotInfo(int slot, bool includeAdditionDetail, bool allCount);
};

}  // namespace RVShop
