/*
 * Offers the player a chest for watching an advert, after a level and within a daily limit and a
 * cooldown. Leaving a level raises isEnterGame and asks whether a chest is due; if not, an
 * interstitial may come instead. Back at home, the task asks again and opens the window.
 * ReallyShowUIAdsGift then counts the offer, and OpenUIChest draws the item and counts the chest
 * opened. The bundle, limit and cooldown are those that GenerateAdsRewards last chose from these
 * counts, so it must run before they are read.
 */
#include "services/ads/chest/AdsGiftModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/levelend/ListGiftBagController.h"
#include "net/ServerSeconds.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/chest/UIAdsGift.h"
#include "services/plugins/ads/AdsManager.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskEntity.h"

using Ferrunkit::DebugUtil;
using Tamberlo::ConfigHub::AdBox::AdBoxConfigManager;

static StorageAdBox& ChestRecord() { return Save::Hotel().StorageAdsBox; }

// OccurTime is unsigned, so it is made signed before the subtraction. A record with 0 gives a very
// long time, and thus no cooldown.
static int64_t SecondsSinceOffer() { return ServerSeconds() - int64_t(ChestRecord().OccurTime); }

static bool OfferChestAtHome() {
    AdsGiftModel& model = AdsGiftModel::Instance();
    // OpenUIAdsGift stands last because it opens the window; the plain questions must have passed
    // before it.
    return ClientMgr::Instance().IsMapMain() && model.isEnterGame && model.OpenUIAdsGift();
}

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {AdsGiftModel::TaskTriggerName, &OfferChestAtHome, [] { AdsGiftModel::Instance().isEnterGame = false; }}};

// Who isn't offered a chest may see an advert on the way home.
static void OnLeft() {
    const ClientMgr& client = ClientMgr::Instance();
    // Asked before any return, since it also raises the flag that OfferChestAtHome needs, even
    // after a lost level.
    bool isOffered = AdsGiftModel::Instance().OnLevelQuit();
    if (isOffered || !client.LastLevelSuccess || !client.CanShowAd) return;
    AdLogicManager::Instance().TryShowInterstitial(eAdInterstitial::E_ReturnChooseScene);
}
static const Registered<LevelListener> NAMELESS{{.OnLeft = &OnLeft}};

// --- What it holds --------------------------------------------------------------------------------------------------

int AdsGiftModel::GetAdGiftCurrentGroup() {
    auto mappings = AdBoxConfigManager::Instance().GetConfig<Tamberlo::ConfigHub::AdBox::Mapping>();
    return mappings.empty() ? 1 : mappings[0]->AdBundle;
}

// Times holds the first and last turn, both included. With {1, 3}, turn 3 takes that row, while
// turn 4 falls back to the group's row without Times. The answer is null when neither exists.
static Row<AdsGiftModel::AdBundle> BundleFor(const Rows<AdsGiftModel::AdBundle>& bundles, int group, int turn) {
    auto own = bundles.First([=](auto& one) {
        return one.GroupId == group && one.Times.size() >= 2 && one.Times[0] <= turn && turn <= one.Times[1];
    });
    return own ? own : bundles.First([=](auto& one) { return one.GroupId == group && one.Times.empty(); });
}

Row<AdsGiftModel::AdBundle> AdsGiftModel::GenerateAdsRewards() {
    auto bundles = AdBoxConfigManager::Instance().GetConfig<AdBundle>();
    int group = GetAdGiftCurrentGroup();
    if (!bundles.First(&AdBundle::GroupId, group)) {
        DebugUtil::LogError("aDBundlesAll || aDBundles 数量错误，请检查 AdBunle 配置表和 Mapping 配置表");
    }
    // The contents follow the chests opened, the cooldown the chests offered. After 5 offers of
    // which 2 were opened, the bundle is that of turn 3 and the cooldown that of turn 6.
    _bundle = BundleFor(bundles, group, AddCapped(ChestRecord().TotalClickCount, 1));
    auto resting = BundleFor(bundles, group, AddCapped(ChestRecord().TotalCount, 1));
    // If either row is missing the limit is 0, and IsCanShowUIAdsGift then refuses each offer.
    _todayMaxCount = _bundle && resting ? _bundle->DailyMaxNum : 0;
    _coolDown = resting ? resting->CD : 0;
    return _bundle;
}

void AdsGiftModel::OpenUIChest(ChestType chest) {
    size_t drawn = _bundle ? size_t(HotelUtils::RandomOneIndexByWeight(_bundle->ItemsRate)) : 0;
    // The two lists may differ in length, so the index must fit both. A negative one would become
    // huge through the cast and be refused here too. Nothing is given or counted then.
    if (!_bundle || drawn >= _bundle->Items.size() || drawn >= _bundle->ItemsCount.size()) {
        return DebugUtil::LogError("策划配置表不对,请核对配置表");
    }
    int item = _bundle->Items[drawn], count = _bundle->ItemsCount[drawn];
    HotelItemModel::Instance().AddItem(item, count, ItemChangeReason::Adgift);
    StorageAdBox& record = ChestRecord();
    // This total moves the next call of GenerateAdsRewards on to the following turn.
    record.TotalClickCount = record.TotalClickCount + 1;
    record.TaodayClickCount = record.TaodayClickCount + 1;
    ListGiftBagController::Open({item}, {count}, chest);
}

// --- When it comes --------------------------------------------------------------------------------------------------

bool AdsGiftModel::OnLevelQuit() {
    // Raised whether or not a chest is due now, as the task at home asks anew.
    isEnterGame = true;
    return IsCanShowUIAdsGift();
}

bool AdsGiftModel::IsCanShowUIAdsGift() {
    using Ferrunkit::Utils::GetDayBySeconds;
    StorageAdBox& record = ChestRecord();
    // Comes before the limit is tested, or yesterday's offers would count against today. OccurTime
    // itself isn't moved here; only a new offer does that.
    if (GetDayBySeconds(int64_t(record.OccurTime)) < GetDayBySeconds(ServerSeconds())) {
        record.TodayCount = 0;
        record.TaodayClickCount = 0;
    }
    GenerateAdsRewards();
    if (record.TodayCount >= _todayMaxCount) return false;
    if (SecondsSinceOffer() < _coolDown) {
        DebugUtil::Log("冷却中,剩余:{0}", SecondsSinceOffer());
        return false;
    }
    if (!HotelUtils::IsArrivedLevel(HotelConfigManager::Instance().HotelGlobalConfig->AdGiftUnlockLevel)) {
        DebugUtil::Log("未达到解锁关卡");
        return false;
    }
    return true;
}

bool AdsGiftModel::OpenUIAdsGift() {
    // The state may have changed since the level was left, so everything is asked again, and a
    // video must be ready to play.
    if (!Tivlet::AdsManager::Instance().IsRewardReady() || !IsCanShowUIAdsGift()) return false;
    UIAdsGift::Open();
    return true;
}

// Opening the window counts nothing by itself. The offer uses up one of today's and starts its
// cooldown only here.
void AdsGiftModel::ReallyShowUIAdsGift() {
    StorageAdBox& record = ChestRecord();
    record.TodayCount = record.TodayCount + 1;
    record.TotalCount = record.TotalCount + 1;
    record.OccurTime = uint64_t(ServerSeconds());
}

void AdsGiftModel::Report(const char* event) { ZovuzAD::SendGameEvent(event, "AdsGift"); }

// --- For developers -------------------------------------------------------------------------------------------------

static void TellOfChest(const std::string& text) {
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = text, .OKButtonText = "Sure", .HasCancelButton = true, .CancelButtonText = "No Thanks"});
}

void AdsGiftModel::DebugShow() {
    // No limit or cooldown is asked, but the bundle must still be chosen, for OpenUIChest gives
    // nothing without one.
    GenerateAdsRewards();
    UIAdsGift::Open();
}

void AdsGiftModel::ClearTodayCount() { ChestRecord().Clear(); }
// Puts the last offer on a day long past: the next check zeroes today's counts and finds the
// cooldown over, while the totals stay.
void AdsGiftModel::DebugClearTodayCount() { ChestRecord().OccurTime = 0; }

void AdsGiftModel::ClearTodayCD() {
    // Ends cooldowns of up to 2,000 seconds. One of 3,600 would still have 1,600 left.
    constexpr int longAgo = 2000;
    ChestRecord().OccurTime = uint64_t(ServerSeconds() - longAgo);
}

void AdsGiftModel::DebugShowCD() {
    GenerateAdsRewards();
    // With a cooldown of 600 and an offer 450 seconds ago, 150 are left. Once it is over, the
    // negative rest is shown as 0.
    TellOfChest(Format("剩余CD:{0}s", std::max<int64_t>(_coolDown - SecondsSinceOffer(), 0)));
}

void AdsGiftModel::DebugShowLeftCount() {
    GenerateAdsRewards();
    DebugUtil::Log("总次数:{0}", int(ChestRecord().TotalCount));
    TellOfChest(Format("剩余次数:{0}次", std::max(_todayMaxCount - ChestRecord().TodayCount, 0)));
}

void AdsGiftModel::DebugTodayMax() {
    GenerateAdsRewards();
    TellOfChest(Format("今日展示最大次数:{0}次", _todayMaxCount));
}

static std::vector<DebugCfg> GetAdGitsCfgs() {
    using Model = AdsGiftModel;
    return {
        {"广告宝箱", "Offer a chest", [](auto&) { Model::Instance().DebugShow(); }, CheatPanel::Closes},
        {"清除广告宝箱存档", "Forget all chests", [](auto&) { Model::ClearTodayCount(); }},
        {"清除广告宝箱CD", "Last offer 2,000 seconds ago", [](auto&) { Model::ClearTodayCD(); }},
        {"查看广告宝箱CD", "Cooldown left", [](auto&) { Model::Instance().DebugShowCD(); }},
        {"查看广告宝箱剩余次数", "Offers left today", [](auto&) { Model::Instance().DebugShowLeftCount(); }},
        {"下一天刷新宝箱次数", "As on the next day", [](auto&) { Model::DebugClearTodayCount(); }},
        {"今日最大展示次数", "Most offers today", [](auto&) { Model::Instance().DebugTodayMax(); }},
    };
}

static const Registered<CheatTab> NAMELESS{{61, "广告宝箱", "Advert chest", &GetAdGitsCfgs}};
