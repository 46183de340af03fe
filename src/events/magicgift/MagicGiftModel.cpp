/*
 * Runs an offer whose contents improve as levels are won, from reading its tables to handing out
 * what was bought. Each win adds a point to the run's record in the save; the thresholds turn
 * points into a gift level, and the level picks the row of rewards. Purchase notes the order
 * before it calls the store, and OnPurchase later matches the product to that note, pays and
 * finishes the run. The window reads its progress from here and reports through Shown what the
 * player has seen.
 */
#include "events/magicgift/MagicGiftModel.h"

#include <algorithm>
#include <optional>

#include "app/core/DebugUtil.h"
#include "config/hub/OfferModules.h"
#include "events/magicgift/UIMain.h"
#include "level/LevelListener.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "save/Save.h"
#include "services/store/StoreModel.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"

namespace Activity::MagicGift {

static const LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{{.OnEnd = [](int, bool won) { Model::Instance().OnLevelEnd(won); }}};
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::MagicGift,
     [](const HotelShopConfig& product, ItemChangeReason) { Model::Instance().OnPurchase(product); }}};

static StorageMagicGift& RecordOf(const std::string& run) {
    // Asking for a run that has no record yet creates one.
    return *Save::Hotel().HotelActivityData.ActivityMagicGift.GetOrAdd(run);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "MagicGift",
                   .Template = "EventMagicGift_UIEntrance",
                   .Opens = &UIMain::Open,
                   .When = {this, &Model::IsActivityOpened}});
    Offer(Popup{.Task = TaskTriggerName, .Opens = &UIMain::Open, .When = {this, &Model::IsPopup}});
}

void Model::InitFromServerData(const Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
}

void Model::ReadTables(const std::string& configJson) {
    using namespace Tamberlo::ConfigHub;
    auto bundles = BundleMagicGift::BundleMagicGiftConfigManager::Instance().GetConfig<BundleMagicGift::Bundle>(
        CacheOperate::UseCache);
    Require(!bundles.empty(), "there is no bundle");
    auto& tables = Tamberlo::Config::MagicGift::MagicGiftConfigManager::Instance();
    tables.InitConfig(configJson);

    std::vector<int> thresholds;
    for (const auto& level : tables.BaseList) {
        // GetGiftLevel searches the thresholds by halving, so they must rise strictly. 0, 3, 7
        // passes and 0, 3, 3 fails; from the second on each must also be above 0, where level 1
        // starts.
        Require(thresholds.empty() || level->PassLevelCount > std::max(thresholds.back(), 0), "the levels don't rise");
        thresholds.push_back(level->PassLevelCount);
    }
    // GetMaxProgressByLevel steps back one level from the highest, so there must be at least two.
    Require(thresholds.size() >= 2, "the gift can't grow");
    auto rewards = tables.RewardsList.Where([&](auto& row) { return row.RewardGroupId == bundles[0]->RewardGroup; });
    // Rows are matched to levels by position, and GetRewards indexes them unchecked.
    Require(rewards.size() >= thresholds.size(), "a level has no reward");
    for (const auto& row : rewards) {
        Require(!row->ItemId.empty() && row->ItemCount.size() >= row->ItemId.size(), "a reward lacks items or counts");
    }
    // The members are set only after the last check, so thresholds, rewards and shop id come from
    // the same reading.
    _thresholds = std::move(thresholds);
    _rewards = std::move(rewards);
    _shopId = bundles[0]->ShopId;
}

StorageMagicGift& Model::Data() const { return RecordOf(StorageKey()); }

// More than a query: for a gift that is already bought it may also end a run in custom mode.
bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    if (!Data().IsFinished) return true;
    if (Mode() == ActivityMode::CustomMode && !ManualEnd()) SetManualEnd(true);  // paid before the run was known again
    return false;
}

// --- Progress -------------------------------------------------------------------------------------------------------

int Model::GetGiftLevel(int progress) const {
    // Counts the thresholds reached. With 0, 3, 7 a progress of 2 gives level 1, 3 gives 2 and 7
    // gives 3. The 1 is for a first threshold above 0 that isn't reached yet.
    return std::max(1, int(std::ranges::upper_bound(_thresholds, progress) - _thresholds.begin()));
}

// With thresholds 0, 3, 7 a progress of 5 is level 2, which starts at 3, so the bar shows 2.
int Model::GetProgressForShow(int progress) const { return progress - StartOf(GetGiftLevel(progress)); }
int Model::GetProgressByLevel(int level) const { return StartOf(IsMaxLevel(level) ? level : level + 1); }

// With 0, 3, 7 level 1 is 3 points long and level 2 is 4. The highest has no next level and
// repeats the length before it, 7 - 3 = 4, so the result isn't 0 when the bar divides by it.
int Model::GetMaxProgressByLevel(int level) const {
    return GetProgressByLevel(level) - StartOf(IsMaxLevel(level) ? level - 1 : level);
}

bool Model::AddProgress() {
    // Points stop at the last threshold: with 0, 3, 7 the seventh win is the last that counts.
    if (!IsActivityOpened() || GameProgress() >= _thresholds.back()) return false;
    Data().Progress = GameProgress() + 1;
    Ferrunkit::DebugUtil::Log("Magic gift current progress:{0}", GameProgress());
    return true;
}

void Model::OnLevelEnd(bool isWon) {
    if (isWon && AddProgress()) Report(OpsAction::Progress, {std::to_string(GameProgress())});
}

// Overwrites the progress last viewed, so whoever animates from the old value must read it first.
void Model::Shown() {
    Data().IsShown = true;
    Data().ProgressViewed = std::min(GameProgress(), _thresholds.back());
}

bool Model::IsPopup() {
    // Pops up if it was never shown or has climbed a level since: from 2 to 3 with a threshold at
    // 3, but not from 3 to 5 below the next one.
    return IsActivityOpenedWithRes() && (!Data().IsShown || GetGiftLevel(ProgressViewed()) < GiftLevel());
}

// --- Buying ---------------------------------------------------------------------------------------------------------

// The gift as it is now. Its mark is the look of its chest.
NotedOrder Model::OrderOfNow() const {
    const RewardRow& row = GetRewards(GameProgress());
    return {StorageKey(), row.ChestLook, Rewards::Of(row.ItemId, row.ItemCount)};
}

std::string Model::PriceString() const { return CommonUtils::GetLocalizedPriceString(_shopId); }

void Model::Purchase() {
    if (!IsActivityOpened()) return;
    // Noted before the store is called, so that a purchase reported after the run has ended still
    // finds its run and its items.
    OrderOfNow().Keep(_shopId);
    StoreModel::Instance().PurchaseOffer(_shopId);
}

void Model::OnPurchase(const HotelShopConfig& product) {
    std::optional<NotedOrder> order = NotedOrder::Take(product.Id);
    // Without a note the purchase is taken to be for the current run, if there is one with
    // rewards. A note from another run is paid as it was written.
    bool isOfThisRun = Entity() && !_rewards.empty() && (!order || order->Run == StorageKey());
    if (isOfThisRun) order = OrderOfNow();  // it may have grown meanwhile
    if (!order) throw std::runtime_error("no magic gift is known");

    StorageMagicGift& record = RecordOf(order->Run);
    // Marked before the reward and the event go out, so anything they set off finds the gift
    // already bought.
    record.IsFinished = true;
    // The mark counts from 1 and the chests from 0: 1 gives the first chest, 0 is held at it too,
    // and too high a mark ends at Purple.
    const auto chest = ChestType(std::clamp(order->Mark - 1, 0, int(ChestType::Purple)));
    Rewards::GrantInChest(order->Items, ItemChangeReason::Iap, chest);
    Report(OpsAction::Purchase, {std::to_string(product.Id), std::to_string(record.Progress)});
    // A late purchase from an earlier run must not end the current one.
    if (!isOfThisRun) return;
    SetManualEnd(true);
    CommonEvent::DispatchEvent(EventEnum::MagicGiftPurchaseSuccess, Ref<Model>(this));
    RefreshEntrances();
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

void Model::ClearData() {
    // Asks the base class, because this class's own check is false once the gift is bought, and a
    // bought gift must be resettable too.
    if (EventBase::IsActivityOpened()) Data().Clear();
}

static void ResetGift(const CheatInput&) {
    Model::Instance().ClearData();
    UIMain::Close();
    Model::Instance().RefreshEntrances();
}

static void GrowGift(const CheatInput&) {
    Model::Instance().AddProgress();
    UIMain::Close();
}

static std::vector<DebugCfg> GetDebugCfg() {
    return {{"重置", "Reset", &ResetGift, CheatPanel::Closes}, {"增加进度", "Add a point", &GrowGift}};
}

static const Registered<CheatTab> NAMELESS{{31, "魔法礼包", "Magic gift", &GetDebugCfg}};

}  // namespace Activity::MagicGift
