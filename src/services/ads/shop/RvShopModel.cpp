/*
 * Runs a daily shop whose slots pay out for watched videos or, with the pass, all at once. A check
 * on the home screen launches the shop when it is unlocked, then refreshes it on a new day and
 * sets its red point. The state is kept in the save: claims of the day are cleared by each
 * refresh, while a running tally per slot lives on and decides which band of random extras a claim
 * draws from. Days are counted on the server's time, and the pass loses days as part of the same
 * refresh.
 */
#include "services/ads/shop/RvShopModel.h"

#include <algorithm>

#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "engine/core/Random.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/present/Rewards.h"
#include "net/APIManager.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "services/ads/shop/BiUtils.h"
#include "services/ads/shop/UIRvShopMain.h"
#include "services/store/StoreModel.h"
#include "ui/cheats/Cheat.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

namespace RVShop {

namespace Tables = Tamberlo::ConfigHub::RvShop;
using Ferrunkit::Utils::GetDayBySeconds;

static constexpr int64_t SecondsPerDay = 86'400;

static const Registered<StartStep> NAMELESS{{RvShopModel::TypeName, [] { RvShopModel::Instance().Init(); }}};
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::RvShop,
     [](const HotelShopConfig& product, ItemChangeReason) { RvShopModel::OnPurchase(product); }}};

template <class T>
static Rows<T> Table() {
    return Tables::RvShopConfigManager::Instance().GetConfig<T>();
}

std::vector<ItemData> RvSlotInfo::AllRewards() const {
    std::vector<ItemData> all = AdditionRewardItems;
    // The main reward goes first, and an id of 0 means that there is none.
    if (MainReward.Id != 0) all.insert(all.begin(), MainReward);
    return all;
}

StorageRVShop& RvShopModel::Storage() { return Save::Hotel().RvShop; }
RVShopState RvShopModel::State() { return RVShopState(int(Storage().State)); }
bool RvShopModel::VipFlag() { return Storage().VipFlag; }

Tables::Core RvShopModel::Core() {
    auto rows = Table<Tables::Core>();
    // An empty table gives a default row, so callers can read its fields without a check.
    return rows.empty() ? Tables::Core() : *rows.front();
}

int64_t RvShopModel::ServerTimeSec() {
    return int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime() / 1000);
}

// --- Opening, and each new day --------------------------------------------------------------------------------------

void RvShopModel::Init() { TaskSystem::Model::Instance().RegiterTaskNode(*this); }

std::vector<TaskSystem::TaskEntity> RvShopModel::FillTasks() {
    return {{"CheckRefreshRVShop", {this, &RvShopModel::CheckAtHome}}};
}

bool RvShopModel::CheckAtHome() {
    // A shop launched here goes on to its first refresh in the same pass, and the red point is
    // worked out last because the refresh may light it.
    if (LaunchesAtHome && TryLaunch()) {
        if (auto home = UIMainGroupController::Instance()) home->UpdateButtons();
    }
    if (IsLaunched()) {
        TryRefresh();
        RefreshRedPoint();
    }
    return true;
}

bool RvShopModel::TryLaunch() {
    // Only a shop that was never launched can be, so a later state isn't overwritten.
    if (State() != RVShopState::StateNotLaunched) return false;
    if (!ControlCenterModel::IsUnlock(eMainControl::RvShop) || !CheckUserGroupUnlockDefine()) return false;
    Storage().State = int(RVShopState::StateLaunched);
    return true;
}

bool RvShopModel::CheckUserGroupUnlockDefine() {
    auto mappings = Table<Tables::Mapping>();
    return !mappings.empty() && mappings.front()->UnlockModule == 1;
}

int RvShopModel::GetRvShopCurrentMappingId(int defaultGroup) {
    auto mappings = Table<Tables::Mapping>();
    return mappings.empty() ? defaultGroup : mappings.front()->MappingId;
}

static int DayOfLastRefresh() { return GetDayBySeconds(int64_t(RvShopModel::Storage().LastRefreshTime)); }

// Counts to the end of the day of the last refresh. If that was day 100, the end is 101 * 86,400 =
// 8,726,400, and at 8,722,800 there are 3,600 s left. The result is zero or less once a refresh is
// due.
int64_t RvShopModel::SecondsToRefresh() { return (DayOfLastRefresh() + 1) * SecondsPerDay - ServerTimeSec(); }

void RvShopModel::TryRefresh() {
    int64_t now = ServerTimeSec();
    int daysGone = GetDayBySeconds(now) - DayOfLastRefresh();
    if (!IsLaunched() || daysGone == 0) return;

    StorageRVShop& shop = Storage();
    // The mapping is stored at the refresh, so the set of slots stays the same for the whole day
    // even if the config's mapping changes.
    shop.CurUserGroupMappingId = GetRvShopCurrentMappingId();
    if (shop.VipFlag) {
        // A pass with 7 days left, after 3 days away, has 4. A clock that went back gives a
        // negative difference, and that costs one day rather than adding some.
        shop.VipRemainderDays = shop.VipRemainderDays - std::max(daysGone, 1);
        shop.VipFlag = shop.VipRemainderDays > 0;
    }
    // Only the day's claims go; SlotTallyMap is kept, so the bands of extras go on from where they
    // were.
    shop.SlotState.Clear();
    shop.LastRefreshTime = uint64_t(now);
    shop.RedPointState = true;
}

void RvShopModel::RefreshRedPoint() {
    // The stored flag alone can light the point; with the pass, a slot that is still open lights
    // it too.
    bool isLit = Storage().RedPointState;
    for (int slot = 1; VipFlag() && slot <= SlotCount; ++slot) {
        if (auto info = GetSlotInfo(slot)) isLit |= info->IsOpen();
    }
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_RvShop, isLit);
}

void RvShopModel::TryOpenView() {
    if (IsLaunched()) UIManager::Instance().OpenWindow(UIRvShopMain::Path, UIWindowType::Normal);
}

// --- Slots ----------------------------------------------------------------------------------------------------------

static Row<Tables::ShopSlot> FindSlot(int slot) {
    constexpr int fallbackSet = 600;
    auto rows = Table<Tables::ShopSlot>();
    // The stored set is tried first and the fallback second, slot by slot, so a set may leave out
    // slots that the fallback has.
    for (int set : {int(RvShopModel::Storage().CurUserGroupMappingId), fallbackSet}) {
        if (auto row = rows.First([=](auto& one) { return one.MappingId == set && one.Slot == slot; })) return row;
    }
    return nullptr;
}

// With allCount the main reward covers all claims left today: 10 a claim, 5 claims and 2 already
// got make 30. Without it, one claim is counted. An unknown slot gives an empty result.
std::optional<RvSlotInfo> RvShopModel::InnerGetSlotInfo(int slot, bool includeAdditionDetail, bool allCount) {
    auto row = FindSlot(slot);
    if (!row) return {};
    int got = Storage().SlotState.Get(slot), tally = Storage().SlotTallyMap.Get(slot);
    RvSlotInfo info{.MainReward = {row->RewardId, row->RewardCount * (allCount ? row->MaxGotCount - got : 1)},
                    .HasAdditionReward = row->RandomRewardCfgId != 0,
                    .GotCount = got,
                    .MaxGotCount = row->MaxGotCount,
                    .IncludeAllAvailableReward = allCount};
    // The pass draws for all claims of the day, also for those that videos have made.
    int draws = allCount ? row->MaxGotCount : 1;
    // Claims are numbered from the tally on. With a tally of 7 and 5 claims a day, the pass draws
    // for claims 8 to 12 and a single video for claim 8 alone.
    if (includeAdditionDetail) info.AdditionRewardItems = GetAdditionReward(*row, tally + 1, tally + draws);
    return info;
}

static bool Covers(const Tables::RandomReward& band, int claim) {
    // Both ends belong to the band, and a range with fewer than two entries covers nothing.
    return band.GotCountRange.size() >= 2 && band.GotCountRange[0] <= claim && claim <= band.GotCountRange[1];
}

// Draws one extra for each claim number, from the first band that covers it; a claim outside the
// bands gets none. The draw is random on each call, so asking twice can give different extras.
std::vector<ItemData> RvShopModel::GetAdditionReward(const ShopSlot& slot, int firstClaim, int lastClaim) {
    if (slot.RandomRewardCfgId == 0) return {};
    auto bands =
        Table<Tables::RandomReward>().Where([&](auto& one) { return one.RandomRewardCfgId == slot.RandomRewardCfgId; });
    std::vector<ItemData> extras;
    for (int claim = firstClaim; claim <= lastClaim; ++claim) {
        auto band = bands.First([=](auto& one) { return Covers(one, claim); });
        if (!band) continue;
        Rewards::Items candidates = Rewards::Of(band->RewardIds, band->RewardCounts);
        int drawn = Random::Instance().PlaceByWeight(band->Weight);
        // An index past the end, as when there are more weights than rewards, falls back to the
        // last candidate.
        if (!candidates.empty()) extras.push_back(candidates[std::min(size_t(drawn), candidates.size() - 1)]);
    }
    return extras;
}

// Grants the slot's reward and answers exactly what was granted. Callers should show this result,
// since asking for the slot again would draw new extras. A missing or closed slot grants nothing
// and changes nothing.
std::optional<RvSlotInfo> RvShopModel::GainRvShopReward(int slot) {
    auto info = InnerGetSlotInfo(slot, true, VipFlag());
    if (!info || !info->IsOpen()) return {};
    Rewards::Grant(info->AllRewards(), BiUtils::GetItemChangeReason(slot));

    StorageRVShop& shop = Storage();
    // The pass uses up the whole day's claims in one go, while a video uses one.
    int got = VipFlag() ? info->MaxGotCount : info->GotCount + 1, draws = VipFlag() ? info->MaxGotCount : 1;
    shop.SlotState.Set(slot, got);
    // A slot with no tally starts from today's count: with 2 claims already got, a video stores 3,
    // not 1. After that, the tally grows by the number of draws.
    shop.SlotTallyMap.Set(slot, shop.SlotTallyMap.Has(slot) ? shop.SlotTallyMap[slot] + draws : got);
    return info;
}

// --- The pass -------------------------------------------------------------------------------------------------------

void RvShopModel::BuyVip() {
    // A running pass can't be bought again, as OnPurchase sets the days rather than adding to
    // them.
    if (!VipFlag()) StoreModel::Instance().Purchase(Core().VIPShopId);
}

void RvShopModel::OnPurchase(const HotelShopConfig& product) {
    // Called for each product of the shop's type, so anything but the pass is passed over.
    if (product.Id != Core().VIPShopId) return;
    TryRefresh();  // else days that were over before it was paid would be taken off it
    Storage().VipFlag = true;
    Storage().VipRemainderDays = Core().VipAliveDayCount;
}

// --- For developers -------------------------------------------------------------------------------------------------

static void ResetShop(const CheatInput&) {
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_RvShop_1);
    HotelWorldGuideManager::Instance().ClearStep(HotelWorldGuideStepEnum::WorldGuide_RvShop_2);
    // Clears the whole record, with the pass and the tallies, and not just the day's claims.
    RvShopModel::Storage().Clear();
}

static void TogglePass(const CheatInput&) {
    constexpr int days = 7;
    RvShopModel::Storage().VipFlag = !RvShopModel::VipFlag();
    RvShopModel::Storage().VipRemainderDays = days;
}

static void BeginNextDay(const CheatInput&) {
    StorageRVShop& shop = RvShopModel::Storage();
    // Moves the last refresh back a day, so that the normal refresh sees a new one and takes a day
    // off the pass as well. The floor of 0 keeps the unsigned time from wrapping round.
    shop.LastRefreshTime = uint64_t(std::max<int64_t>(int64_t(shop.LastRefreshTime) - SecondsPerDay, 0));
    RvShopModel::TryRefresh();
}

static void TellOfShop(const CheatInput&) {
    constexpr const char* states[] = {"StateNotLaunched", "StateLaunched", "StateDismissed"};
    const StorageRVShop& shop = RvShopModel::Storage();
    std::string text = Format("status:{0}\nMappingId(Storage) : {1} \nMappingId(Cur) : {2} \n",
                              states[std::clamp(int(shop.State), 0, 2)], int(shop.CurUserGroupMappingId),
                              RvShopModel::GetRvShopCurrentMappingId());
    for (auto [slot, tally] : shop.SlotTallyMap) text += Format("Slot Tally: {0} ---> {1} \n", slot, tally);
    CheatReport(text, NarrowReport);
}

static std::vector<DebugCfg> GetDebugCfg() {
    using enum CheatPanel;
    return {
        {"Reset the shop", "", &ResetShop, Closes},
        {"Toggle the pass", "", &TogglePass, Closes},
        {"Reset claim counts", "", [](auto&) { RvShopModel::Storage().SlotState.Clear(); }, Closes},
        {"Next day", "", &BeginNextDay, Closes},
        {"Shop info", "", &TellOfShop, Closes},
    };
}

static const Registered<CheatTab> NAMELESS{{62, "RvShop", "Advert shop", &GetDebugCfg}};

}  // namespace RVShop
