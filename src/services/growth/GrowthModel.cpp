/*
 * Runs a fund that pays rewards for levels passed, some rows free and some only for buyers, within
 * a limited time. Init takes the settings, and the state lives in one saved record that GetData
 * returns. CanShow decides whether the fund is offered, and GetStatus tells how a row stands, on
 * which Claim, AddStamp and SendReached rely. The time runs from StartCountdown on; OnFrame
 * notices its end and sends what is owed, unless the player has bought the fund.
 */
#include "services/growth/GrowthModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/RewardSendCenter.h"
#include "level/ClientMgr.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "meta/progress/OpenConditions.h"
#include "net/ServerSeconds.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"
#include "services/growth/UIOpenButtonController.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"

namespace Growth {

using Tamberlo::Config::Growth::GrowthConfigManager;

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
// Purchase only starts the buying; the store comes back through this grant to OnPurchase.
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::Growth,
     [](const HotelShopConfig&, ItemChangeReason) { Model::Instance().OnPurchase(); }}};

void Model::Init() {
    auto& tables = GrowthConfigManager::Instance();
    tables.InitConfig();
    // Only the first row counts. With an empty table the row stays null, and CanShow, OnFrame and
    // SecondsToEnd check for that.
    _config = tables.BaseList.empty() ? Row<Base>() : tables.BaseList.front();
}

StorageGrowthFound& Model::GetData() { return Save::Hotel().StorageGrowthFound; }
StorageMap& Model::GetHotelData() {
    HotelMapModel& hotels = HotelMapModel::Instance();
    return *hotels.GetStorageByMapID(HotelUtils::GetMapIdByLevelId(hotels.GetLatestLevelId()));
}
int Model::CurrentLevel() { return GetHotelData().LevelId; }
const Rows<Reward>& Model::GetRewardConfig() { return GrowthConfigManager::Instance().RewardList; }

// --- Its time -------------------------------------------------------------------------------------------------------

bool Model::CanShow() {
    if (!IsOffered) return false;
    StorageGrowthFound& record = GetData();
    // The level is noted once, at the first question, and 0 means not yet. With an OpenCondition
    // of 30, a player first seen at level 12 keeps passing the check below at level 50, while one
    // first seen at 40 never does.
    if (record.OpenLevel.Get() == 0) record.OpenLevel = CurrentLevel();
    if (!_config || IsGetAll()) return false;
    // A buyer keeps the fund after its time, until every row is claimed.
    if (IsBuy()) return true;
    return !IsOver() && record.OpenLevel.Get() <= _config->OpenCondition &&
           Activity::UtilsCustom::CheckOpenType(_config->OpenType, _config->OpenTypeParam);
}

bool Model::IsOver() const { return GetData().OpenTime.Get() != 0 && RemainTime() < 1; }

void Model::OnFrame() {
    if (!_config || !IsOffered || IsBuy()) return;
    StorageGrowthFound& record = GetData();
    const bool isOver = IsOver();
    // IsClosed is saved, so the rows are sent when the time runs out and not again on each frame
    // or after a restart.
    if (isOver && !record.IsClosed) SendReached();
    record.IsClosed = isOver;  // by a clock that was ahead, it opens again
}

// Free rows that were reached and not claimed come home in a chest.
void Model::SendReached() {
    auto owed = Shared<StorageRewardSendCenter>::New();
    for (const Row<Reward>& reward : GetRewardConfig()) {
        // OnFrame doesn't come here for buyers, so rows that need buying are cantGet and only free
        // ones pass.
        if (GetStatus(*reward, CurrentLevel()) != ItemStatus::canGet) continue;
        // Marked as claimed along with being packed, so that neither Claim nor a second closing
        // gives the row again.
        GetData().GiftGetMap.Set(reward->Id, true);
        owed->RewardIds.Add(reward->RewardItem);
        owed->RewardCounts.Add(reward->RewardItemCount);
    }
    if (owed->RewardIds.empty()) return;
    owed->EventType = owed->EventId = "Growth";
    owed->BiReason = ZovuzAD::ItemChangeReasonName(ItemChangeReason::Growth);
    owed->Content = "UI_growth_over";
    RewardSendCenter::Model::Instance().Resigter(Format("Growth{0}", CurrentLevel()), owed);
}

void Model::StartCountdown() {
    if (GetData().OpenTime.Get() == 0) GetData().OpenTime = uint64_t(ServerSeconds());
}

int64_t Model::SecondsToEnd() const {
    // The cast to a signed type lets the result go below 0: a start of 1000 with an AliveTime of
    // 600 gives -100 at 1700, which RemainTime turns into 0.
    return _config ? int64_t(GetData().OpenTime.Get()) + _config->AliveTime - ServerSeconds() : 0;
}

int64_t Model::RemainTime() const { return std::max<int64_t>(0, SecondsToEnd()); }

// --- Its rows -------------------------------------------------------------------------------------------------------

bool Model::CheckGet(int rewardId) const { return GetData().GiftGetMap.Get(rewardId, false); }

bool Model::IsGetAll() const {
    return std::ranges::all_of(GetRewardConfig(), [this](auto& row) { return CheckGet(row->Id); });
}

Model::ItemStatus Model::GetStatus(const Reward& reward, int checkLevel) const {
    // The level itself has to be passed: a row for level 10 is locked at 10 and opens at 11. This
    // comes before the check for claimed rows.
    if (reward.LevelID >= checkLevel) return ItemStatus::locked;
    if (CheckGet(reward.Id)) return ItemStatus::got;
    return OpenType(reward.OpenType) == OpenType::NeedBuy && !IsBuy() ? ItemStatus::cantGet : ItemStatus::canGet;
}

int Model::FindLevelIndex(int level) const {
    const Rows<Reward>& rows = GetRewardConfig();
    // Finds the last row at or below the level, which needs rows in rising order. With rows for 5,
    // 10 and 20, level 12 gives index 1, level 25 gives 2 and level 3 gives -1.
    return int(std::ranges::find_if(rows, [=](auto& row) { return row->LevelID > level; }) - rows.begin()) - 1;
}

bool Model::Claim(const Reward& reward) {
    // Checked anew at the moment of claiming, so a second tap on the same row grants nothing.
    if (GetStatus(reward, CurrentLevel()) != ItemStatus::canGet) return false;
    Rewards::Grant({{reward.RewardItem, reward.RewardItemCount}}, ItemChangeReason::Growth);
    GetData().GiftGetMap.Set(reward.Id, true);
    ZovuzAD::SendGameEvent("GAME_EVENT_GROWTH_CLAIM_REWARD", std::to_string(reward.Id));
    return true;
}

void Model::AddStamp(int levelId, std::vector<UIChestItemDetail>& chest) {
    Row<Reward> reward = GetRewardConfig().First(&Reward::LevelID, levelId);
    if (!CanShow() || !reward) return;
    // Judged by the current level, not by levelId, so the row shows as locked unless the player is
    // already past it. Nothing is marked as claimed here.
    int status = int(GetStatus(*reward, CurrentLevel()));
    auto same = std::ranges::find_if(chest, [&](const UIChestItemDetail& shown) {
        return shown.Type == UIChestItemType::Growth && shown.ItemId == reward->RewardItem && shown.Status == status;
    });
    // The same item in the same state is added up: 50 in the chest and 30 from the row show as one
    // entry of 80.
    if (same == chest.end()) {
        chest.push_back({reward->RewardItem, reward->RewardItemCount, UIChestItemType::Growth, status});
    } else {
        same->ItemCount += reward->RewardItemCount;
    }
    ZovuzAD::SendGameEvent("GAME_EVENT_GROWTH_UNLOCK_REWARD", std::to_string(reward->Id));
}

// --- Buying it ------------------------------------------------------------------------------------------------------

bool Model::IsBuy() const { return GetData().IsBuy; }

std::string Model::GetPrice() const {
    int product = _config ? _config->ShopID : 0;
    std::string price = CommonUtils::GetLocalizedPriceString(product);
    if (price.empty()) Ferrunkit::DebugUtil::LogError("商品配置错误 {0}", product);
    return price;
}

void Model::Purchase() {
    if (CanShow() && !IsBuy()) StoreModel::Instance().PurchaseOffer(_config->ShopID);
}

void Model::OnPurchase() {
    GetData().BuyTime = uint64_t(CommonUtils::GetLastSyncServerTime());
    // Set before the event and the refresh, so that whoever reacts to them already sees a buyer.
    GetData().IsBuy = true;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PurchaseSuccess_Growth);
    UIOpenButtonController::Refresh();
    RedCheck();
}

// --- Pointing at it -------------------------------------------------------------------------------------------------

int Model::GetRewardLevel() const {
    // Goes by the level last fought and includes it, whereas GetStatus wants the current level to
    // be beyond the row's.
    int index = FindLevelIndex(ClientMgr::Instance().LastFightLevelId());
    return index < 0 ? 0 : GetRewardConfig()[index]->LevelID;
}

bool Model::NeedShowRedPoint() const {
    int reached = GetRewardLevel();
    auto isWaiting = [&](const Row<Reward>& row) { return row->LevelID <= reached && !CheckGet(row->Id); };
    // Rows that need buying count as waiting too, even for a player who hasn't bought. While the
    // reached level equals _redPointLevel the point stays off.
    return reached != _redPointLevel && std::ranges::any_of(GetRewardConfig(), isWaiting);
}

void Model::RedCheck() const {
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_Growth, NeedShowRedPoint());
}

bool Model::HadGetFirstLevelReward() const {
    if (GetRewardConfig().empty()) return false;
    int level = GetRewardConfig().front()->LevelID;
    // Each map keeps its own list of opened chests, so all of them are searched for the level of
    // the first row.
    for (const auto& map : Save::Hotel().Maps) {
        if (map->LevelRewardsGot.Contains(level)) return true;
    }
    return false;
}

bool Model::CheckGuide() {
    constexpr auto step = HotelWorldGuideStepEnum::WorldGuide_Growth_Enter;
    auto& guides = HotelWorldGuideManager::Instance();
    // The guide points at the button, so without one it can't start. As this runs as a task's
    // condition, a false here leaves the guide for a later try.
    if (!UIOpenButtonController::Get() || !guides.CanDoGuide(step, 0)) return false;
    if (!HadGetFirstLevelReward()) return false;
    guides.CheckGuide(step, 0);
    RedCheck();
    return true;
}

}  // namespace Growth
