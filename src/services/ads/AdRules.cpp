/*
 * Decides whether an advert may be shown, and keeps the counts and times on which that rests. Init
 * registers the checks and takes the rows of the player's group from the config. A question then
 * goes from a ShouldShow method through Passes to FindRefusal, which asks the checks of that kind
 * until one refuses. Showing an advert raises its count and stamps its time, and later checks read
 * both. Rewarded videos keep theirs in the hotel save, interstitials in Preferences. Whatever
 * reads or raises a count first lets TryToSetAdResetTime begin a new day, which zeroes the counts
 * and takes the rows anew.
 */
#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/core/StartStep.h"
#include "app/timers/KeyedActions.h"
#include "app/util/TimeUtils.h"
#include "bi.pb.h"
#include "engine/data/Preferences.h"
#include "net/BIManager.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/ads/AdsManager.h"

namespace Ad = Tamberlo::ConfigHub::Ad;
using Ferrunkit::DebugUtil;
using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Ferrunkit::Network::BI::BIManager;
using Ferrunkit::Utils::GetTimeStamp;
using Ferrunkit::Utils::TotalSeconds;
using Tivlet::AD_Type;

static const Registered<StartStep> NAMELESS{{AdLogicManager::TypeName, [] { AdLogicManager::Instance().Init(); }}};

// The enum's number is the key here and in the two Preferences keys below. Renumbering a placement
// would hand its stored counts and times to another.
static std::string SaveKey(eAdReward placement) { return std::to_string(int(placement)); }
static std::string CountKey(eAdInterstitial placement) { return Format("ad_Interstitial_pos_{0}", int(placement)); }
static std::string LastShowKey(eAdInterstitial placement) {
    return Format("ad_Interstitial_last_show_time_pos_{0}", int(placement));
}

bool AdLogicManager::Init() {
    // The flag goes up before the work is done, so a second call adds neither the checks nor the
    // listener again.
    if (std::exchange(isInit, true)) {
        DebugUtil::Log("AdLogicManager already initialed");
        return false;
    }
    RegisterChecks();
    InitAdReward();
    // The config may change while the game runs. Only the rows are then looked up again; the
    // checks can stay, for they look into the rows at each question.
    EventDispatcher::Instance().AddEventListener(EventEnum::OnConfigHubUpdated, {this, &AdLogicManager::InitAdReward});
    return true;
}

// --- The rules for the player's group -------------------------------------------------------------------------------

static int MappedGroup(int Ad::Mapping::* table) {
    // One lookup serves all three groups, as the caller passes the column to read. Only the first
    // mapping row counts, and with no row the group is 1.
    auto mappings = Ad::AdConfigManager::Instance().GetConfig<Ad::Mapping>();
    return mappings.empty() ? 1 : (*mappings[0]).*table;
}

int AdLogicManager::GetAdControlCurrentGroup() { return MappedGroup(&Ad::Mapping::AdControl); }
int AdLogicManager::GetAdRewardCurrentGroup() { return MappedGroup(&Ad::Mapping::AdReward); }
int AdLogicManager::GetAdInterstitialCurrentGroup() { return MappedGroup(&Ad::Mapping::AdInterstitial); }

template <class Placement>
static std::map<int, Row<Placement>> PlacementsOfGroup(int group, const char* kind) {
    std::map<int, Row<Placement>> rows;
    for (auto& row : Ad::AdConfigManager::Instance().GetConfig<Placement>()) {
        // The map holds one row for each PlaceId, so if a group lists a place twice the later row
        // wins.
        if (row->GroupId == group) rows[row->PlaceId] = row;
    }
    if (rows.empty())
        DebugUtil::LogWarning("ad{0}All || cfgAd{0} 数量错误，请检查 Ad{0} 配置表和 Mapping 配置表", kind);
    return rows;
}

void AdLogicManager::InitAdReward() {
    // Without a base row the former AdBaseConfig stays, but both maps are replaced, even by empty
    // ones. A placement with no row is then refused: a video as having met its cap of 0, an
    // interstitial as locked.
    if (auto bases = Ad::AdConfigManager::Instance().GetConfig<Ad::AdBase>(); !bases.empty()) AdBaseConfig = *bases[0];
    AdRewardConfigs = PlacementsOfGroup<AdReward>(GetAdRewardCurrentGroup(), "Reward");
    AdInterstitialConfigs = PlacementsOfGroup<AdInterstitial>(GetAdInterstitialCurrentGroup(), "Interstitial");
    if (auto revive = GetRewardConfig(eAdReward::ReviveMoreChance)) {
        DebugUtil::Log("[ugad] init ad config, placeId:25, userGroup:{0}, limit:{1}", revive->GroupId,
                       revive->LimitPerDay);
    } else {
        DebugUtil::LogWarning("[ugad] init ad config, placeId:25 cannot be found");
    }
}

Row<Ad::AdReward> AdLogicManager::GetRewardConfig(eAdReward placement) const {
    auto row = AdRewardConfigs.find(int(placement));
    return row == AdRewardConfigs.end() ? nullptr : row->second;
}

Row<Ad::AdInterstitial> AdLogicManager::GetInterstitialConfig(eAdInterstitial placement) const {
    auto row = AdInterstitialConfigs.find(int(placement));
    return row == AdInterstitialConfigs.end() ? nullptr : row->second;
}

// -1 means that the player's group has no row for this placement.
int AdLogicManager::GetUserGroup(eAdReward placement) const {
    auto row = GetRewardConfig(placement);
    return row ? row->GroupId : -1;
}

int AdLogicManager::ReviveType() const {
    // The first control row of the player's group decides, and 0 is the answer when there is none.
    for (auto& control : Ad::AdConfigManager::Instance().GetConfig<Ad::AdControl>()) {
        if (control->GroupId == GetAdControlCurrentGroup()) return control->ReviveType;
    }
    return 0;
}

// A new day forgets how many there were, but not when the last one was.
void AdLogicManager::TryToSetAdResetTime() {
    StorageHotel& save = Save::Hotel();
    // AdResetTime is the second at which the running day ends. While it lies ahead, or is this
    // very second, nothing happens, so this is cheap enough to call before each use of a count.
    if (save.AdResetTime >= TotalSeconds()) return;
    save.AdResetTime = Ferrunkit::Utils::GetTomorrowTimestamp();
    for (auto [placement, count] : save.AdVideoWatchCount) save.AdVideoWatchCount.Set(placement, 0);
    save.AdSettingWatchCount = 0;
    // The interstitial counts lie in Preferences and not in the save, so they need a reset of
    // their own. The cooldown stamps of both kinds stay, so a cooldown begun before midnight runs
    // on after it.
    for (eAdInterstitial placement : AdPlacements::Interstitials) SetInterstitialCount(placement, 0);
    InitAdReward();
}

int64_t AdLogicManager::SecondsToNextDay() {
    // Beginning the new day first moves a past AdResetTime forward; without it the difference
    // could be negative.
    TryToSetAdResetTime();
    return Save::Hotel().AdResetTime - TotalSeconds();
}

// --- The checks -----------------------------------------------------------------------------------------------------

void AdLogicManager::RegisterChecks() {
    using enum AdRefusal;
    // FindRefusal knows placements by name, while the checks below want the enum. This wrapper
    // turns the name back into the enum, so RewardNamed must undo what AdPlacements::Name does in
    // ShouldShowRV.
    auto video = [this](AdRefusal reason, auto check) {
        RegisterFailDelegate(AD_Type::RewardVideo, reason,
                             [check](const std::string& name) { return check(AdPlacements::RewardNamed(name)); });
    };
    video(NewUserLevel, [this](auto) { return !IsRVUnlocked(); });
    video(OverDisplay, [this](auto placement) { return IsRewardedVideoMeetCap(placement); });
    video(SeparateCooldown, [this](auto placement) { return IsRewardedVideoInCD(placement); });
    video(NoFill, [](auto) { return !IsRewardVideoReady(); });

    auto interstitial = [this](AdRefusal reason, auto check) {
        RegisterFailDelegate(AD_Type::Interstitial, reason,
                             [check](const std::string& name) { return check(AdPlacements::InterstitialNamed(name)); });
    };
    // TakeSpecialOrder changes state when asked, unlike a plain question, which is why FindRefusal
    // treats this reason apart from the others.
    interstitial(SpecialOrder, [this](auto) { return TakeSpecialOrder(); });
    interstitial(NewUserLevel, [this](auto placement) { return !IsInterstitialUnlocked(placement); });
    interstitial(CommonCooldown, [this](auto placement) { return IsAdCommonCooldown(placement); });
    interstitial(SeparateCooldown, [this](auto placement) { return IsInterstitialInCD(placement); });
    interstitial(NoFill, [](auto) { return !IsInterstitialReady(); });
}

void AdLogicManager::RegisterFailDelegate(AD_Type type, AdRefusal reason, FailDelegate check) {
    // Three kinds can't have checks and only get a warning. For the others, a second check for the
    // same kind and reason replaces the first.
    bool isChecked = type != AD_Type::Unknown && type != AD_Type::CrossPromotion && type != AD_Type::Count;
    if (!isChecked) return DebugUtil::LogWarning("还没支持这种类型");
    fails[type][reason] = std::move(check);
}

// Gives the reason of the first check that refuses, or nothing when the advert may be shown.
// Before Init every kind is refused, and afterwards a kind without registered checks passes.
std::optional<AdRefusal> AdLogicManager::FindRefusal(AD_Type type, const std::string& placement) {
    if (!isInit) return AdRefusal::ConfigDisable;  // the game still loads
    auto& checks = fails[type];
    bool specialOrderLeads = type == AD_Type::Interstitial;  // so that each attempt uses it up
    if (specialOrderLeads && checks[AdRefusal::SpecialOrder](placement)) return AdRefusal::SpecialOrder;
    for (auto& [reason, check] : checks) {
        // It was asked above already; asking twice in one attempt would take the order a second
        // time.
        if (specialOrderLeads && reason == AdRefusal::SpecialOrder) continue;
        if (check(placement)) return reason;
    }
    return std::nullopt;
}

// In ms. A button that asks again and again within this time is reported once.
static int ReportDelay(AD_Type type, AdRefusal reason) {
    using enum AdRefusal;
    bool isVideo = type == AD_Type::RewardVideo;
    switch (reason) {
        case NewUserLevel:
        case SeparateCooldown: return isVideo ? 5100 : 1000;
        case NoFill: return isVideo ? 5200 : 1000;
        case OverDisplay: return isVideo ? 5100 : 0;
        case Paid:
        case SpecialOrder: return isVideo ? 0 : 1000;
        default: return 0;
    }
}

static void ReportRefusal(AD_Type type, const std::string& placement, AdRefusal reason) {
    auto event = type == AD_Type::RewardVideo
                     ? BiEventCommon::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_SHOULD_NOT_DISPLAY
                     : BiEventCommon::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_SHOULD_NOT_DISPLAY;
    // The key is the placement alone, so refusals of one placement for different reasons share it.
    // The lambda copies the name, since it may run after the caller's string is gone.
    Ferrunkit::DelayActionManager::Instance().DebounceInMainThread(placement, ReportDelay(type, reason), [=] {
        BIManager::Instance().SendCommonMonetizationAdEvent(event, placement, BIManager::AdFailure(reason));
    });
}

static const char* RefusalText(AD_Type type) {
    switch (type) {
        case AD_Type::RewardVideo: return "不能曝光激励视频{0}广告位，原因是：{1}";
        case AD_Type::Interstitial: return "不能曝光插屏{0}广告位，原因是：{1}";
        case AD_Type::Banner: return "不能曝banner{0}广告位，原因是：{1}";
        case AD_Type::Mrec: return "不能曝Mrec{0}广告位，原因是：{1}";
        default: return "不能曝OfferWall{0}广告位，原因是：{1}";
    }
}

bool AdLogicManager::Passes(AD_Type type, const std::string& placement, bool withAnalytics) {
    std::optional<AdRefusal> reason = FindRefusal(type, placement);
    // Only the log is silenced for a polled video. The answer is the same, and with analytics on
    // the refusal is both logged and reported.
    bool isPolled = type == AD_Type::RewardVideo && !withAnalytics;  // a button asks several times a second
    if (reason && !isPolled) {
        DebugUtil::Log(RefusalText(type), placement,
                       BiEventCommon::CommonMonetizationAdEventFailedReason_Name(BIManager::AdFailure(*reason)));
    }
    if (reason && withAnalytics) ReportRefusal(type, placement, *reason);
    return !reason;
}

bool AdLogicManager::ShouldShowRV(eAdReward placement, bool withAnalytics) {
    return Passes(AD_Type::RewardVideo, AdPlacements::Name(placement), withAnalytics);
}

bool AdLogicManager::ShouldShowInterstitial(eAdInterstitial placement, bool withAnalytics) {
    return Passes(AD_Type::Interstitial, AdPlacements::Name(placement), withAnalytics);
}

bool AdLogicManager::ShouldShowBanner(const std::string& placement) {
    return Passes(AD_Type::Banner, placement, false);
}
bool AdLogicManager::ShouldShowMrec(const std::string& placement) { return Passes(AD_Type::Mrec, placement, false); }
bool AdLogicManager::ShouldShowOfferWall(const std::string& placement) {
    return Passes(AD_Type::OfferWall, placement, false);
}

// --- Rewarded videos ------------------------------------------------------------------------------------------------

bool AdLogicManager::IsRVUnlocked() const { return HotelUtils::IsArrivedLevel(AdBaseConfig.AdRewardLevel); }
bool AdLogicManager::IsRewardVideoReady() { return Tivlet::AdsManager::Instance().IsRewardReady(); }

int AdLogicManager::GetRewardedVideoWatchCount(eAdReward placement) {
    TryToSetAdResetTime();
    return Save::Hotel().AdVideoWatchCount.Get(SaveKey(placement));
}

// Linked placements share the highest limit among them. With a limit of 3 here and a linked row of
// 5, the cap is 5. A linked placement without a row is passed over, but without a row of its own
// the cap is 0.
int AdLogicManager::GetRewardedVideoWatchCap(eAdReward placement) const {
    auto row = GetRewardConfig(placement);
    if (!row) return 0;
    int cap = row->LimitPerDay;
    for (int linked : row->LimitPerDayCoEffect) {
        if (auto other = GetRewardConfig(eAdReward(linked))) cap = std::max(cap, other->LimitPerDay);
    }
    return cap;
}

bool AdLogicManager::IsRewardedVideoMeetCap(eAdReward placement) {
    // The count must be read before the cap, because reading it may begin a new day and replace
    // the rows from which the cap comes.
    int count = GetRewardedVideoWatchCount(placement), cap = GetRewardedVideoWatchCap(placement);
    // A negative cap means no limit. A cap of 0 is met at once, as 0 >= 0, which also shuts out a
    // placement that has no row.
    bool isMet = cap >= 0 && count >= cap;
    if (placement == eAdReward::ReviveMoreChance) {
        DebugUtil::Log("[ugad]次数检查：用户分层={0}，广告位={1}，可看次数={2},已看次数={3},是否已达次数上限={4}",
                       GetAdRewardCurrentGroup(), int(placement), cap, count, isMet);
    }
    return isMet;
}

int64_t AdLogicManager::GetRewardedVideoCDinSeconds(eAdReward placement) const {
    auto row = GetRewardConfig(placement);
    return row ? row->ShowInterval : 0;
}

// In seconds, with no row or an interval of 0 meaning no cooldown. With an interval of 300 and a
// video at 1,000, it still rests at 1,200, since 200 < 300, and is free again at 1,300.
bool AdLogicManager::IsRewardedVideoInCD(eAdReward placement) const {
    int64_t cooldown = GetRewardedVideoCDinSeconds(placement);
    int64_t watched = Save::Hotel().AdVideoWatchTime.Get(SaveKey(placement));
    bool isResting = cooldown > 0 && TotalSeconds() - watched < cooldown;
    if (placement == eAdReward::Revive || placement == eAdReward::ReviveMoreChance) {
        DebugUtil::Log("[ugad]CD检查：用户分层={0}，广告位={1}，上次观看时间点={2},CD秒数={3},是否还在CD中={4}",
                       GetAdRewardCurrentGroup(), int(placement), watched, cooldown, isResting);
    }
    return isResting;
}

void AdLogicManager::RecordRewardedVideoCD(eAdReward placement) {
    Save::Hotel().AdVideoWatchTime.Set(SaveKey(placement), TotalSeconds());
}

void AdLogicManager::ResetRewardedVideoCD(eAdReward placement) {
    auto& times = Save::Hotel().AdVideoWatchTime;
    // A time of 0 lies so far back that the cooldown is over. A placement that has no time yet
    // isn't given an entry.
    if (times.Has(SaveKey(placement))) times.Set(SaveKey(placement), 0);
}

// TryShowRewardedVideo calls this as soon as it has asked for the video, so one that the player
// breaks off counts too.
void AdLogicManager::AddRewardedVideoWatchCount(eAdReward placement) {
    // The new day must begin before the count is raised, or the reset would wipe out this video as
    // well.
    TryToSetAdResetTime();
    CommonEvent::DispatchEvent(EventEnum::WatchRewardVideo);
    auto count = [&counts = Save::Hotel().AdVideoWatchCount](eAdReward at) {
        counts.Set(SaveKey(at), counts.Get(SaveKey(at)) + 1);
    };
    count(placement);
    RecordRewardedVideoCD(placement);
    if (auto row = GetRewardConfig(placement)) {
        // Linked placements have their counts raised too, but not their cooldowns: only the
        // placement that was used starts to rest.
        for (int linked : row->LimitPerDayCoEffect) count(eAdReward(linked));
    }
}

// --- Interstitials --------------------------------------------------------------------------------------------------

bool AdLogicManager::IsInterstitialUnlocked(eAdInterstitial placement) const {
    auto row = GetInterstitialConfig(placement);
    return row && HotelUtils::IsArrivedLevel(row->UnlockLevel);
}

bool AdLogicManager::IsInterstitialReady() { return Tivlet::AdsManager::Instance().IsInterstitialReady(); }

int AdLogicManager::GetInterstitialWatchCount(eAdInterstitial placement) {
    TryToSetAdResetTime();
    return Preferences::Instance().GetInt(CountKey(placement));
}

void AdLogicManager::SetInterstitialCount(eAdInterstitial placement, int count) {
    Preferences::Instance().SetInt(CountKey(placement), count);
}

// True means that no more may be shown today, and also that the answer can't be known, before Init
// or without a row. This limit isn't among the registered checks, so ShouldShowInterstitial alone
// doesn't respect it.
bool AdLogicManager::IsInterstitialTimesNotEnough(eAdInterstitial placement) {
    if (!isInit) return true;
    int count = GetInterstitialWatchCount(placement);
    auto row = GetInterstitialConfig(placement);
    if (row) DebugUtil::Log("插屏广告次数：{0}/{1}", count, row->LimitPerDay);
    return !row || count >= row->LimitPerDay;
}

int64_t AdLogicManager::InterstitialWait(eAdInterstitial placement) const {
    constexpr int64_t INTERSTITIAL_GLOBAL_CD = 360'000;
    auto row = GetInterstitialConfig(placement);
    // ShowInterval is in seconds and the clock here in ms, hence the factor, whose LL keeps the
    // product from overflowing an int. Without a row the wait is 360 seconds.
    int64_t cooldown = row ? row->ShowInterval * 1000LL : INTERSTITIAL_GLOBAL_CD;
    // The time is kept as text. A placement never shown reads as 0, which leaves no wait.
    int64_t lastShow = std::atoll(Preferences::Instance().GetText(LastShowKey(placement), "0").c_str());
    // With an interval of 120 seconds, a last show at 1,000,000 and now at 1,070,000, the sum is
    // 1,120,000 and 50,000 ms are left. Once the time is past, the difference is negative and
    // becomes 0.
    int64_t now = GetTimeStamp(), wait = std::max<int64_t>(0, lastShow + cooldown - now);
    DebugUtil::Log("插屏广告在CD中?->{0} - {1} = {2}, cd = {3}, isInCD = {4}", now, lastShow, now - lastShow, cooldown,
                   wait > 0);
    if (wait > 0) DebugUtil::Log("插屏广告在CD中");
    return wait;
}

void AdLogicManager::AddInterstitialWatchCount(eAdInterstitial placement) {
    CommonEvent::DispatchEvent(EventEnum::WatchIntervalAd);
    // The count is read through the getter, which may begin a new day first; the first advert of a
    // day is thus stored as 1.
    SetInterstitialCount(placement, GetInterstitialWatchCount(placement) + 1);
    DebugUtil::Log("插屏广告次数：{0}", GetInterstitialWatchCount(placement));
    Preferences::Instance().SetText(LastShowKey(placement), std::to_string(GetTimeStamp()));
}

void AdLogicManager::RecordBackgroundTime() { backgroundStartTime = GetTimeStamp(); }

bool AdLogicManager::IsAdCommonCooldown(eAdInterstitial placement) const {
    constexpr int64_t Grace = 30'000;  // ms
    // Holds only for the advert on return to the game. Someone who was away for 12 seconds sees
    // none, since 12,000 < 30,000, and other placements are never held back by it.
    return placement == eAdInterstitial::E_Background && GetTimeStamp() - backgroundStartTime < Grace;
}

// --- For developers -------------------------------------------------------------------------------------------------

constexpr eAdInterstitial InterstitialsInUse[] = {eAdInterstitial::E_Background, eAdInterstitial::E_ReturnChooseScene};

// Both values must go: the count frees the daily limit, and a last show of 0 ends the cooldown.
void AdLogicManager::ForgetInterstitial(eAdInterstitial placement) {
    SetInterstitialCount(placement, 0);
    Preferences::Instance().SetText(LastShowKey(placement), "0");
}

void AdLogicManager::ResetAdCD() { std::ranges::for_each(AdPlacements::Interstitials, &ForgetInterstitial); }
void AdLogicManager::DEBUG_Reset_Interstitial() { std::ranges::for_each(InterstitialsInUse, &ForgetInterstitial); }

std::string AdLogicManager::DEBUG_Get_InterstitialInfo() {
    std::string text = "\n";
    for (eAdInterstitial placement : InterstitialsInUse) {
        auto row = GetInterstitialConfig(placement);
        if (!row) continue;
        // Whole seconds, rounded down: a wait of 1,999 ms reads as 1, and anything under a second
        // as 0.
        text += Format("{0}:cd:{1},times:{2}/{3}\n", int(placement), InterstitialWait(placement) / 1000,
                       GetInterstitialWatchCount(placement), row->LimitPerDay);
    }
    return text;
}

// After the group come the count and the limit, as in 2/5.
constexpr const char* PlacementLine = "{0}: groupId = {1},  {2}/{3} \n";

// Both walk a copy: a count may begin a new day, which takes the rows anew.
std::string AdLogicManager::Debug_GetAdRewards() {
    std::string text;
    for (auto& [number, row] : std::map(AdRewardConfigs)) {
        text += Format(PlacementLine, number, row->GroupId, GetRewardedVideoWatchCount(eAdReward(number)),
                       GetRewardedVideoWatchCap(eAdReward(number)));
    }
    return text;
}

std::string AdLogicManager::Debug_GetInterstitial() {
    std::string text;
    for (auto& [number, row] : std::map(AdInterstitialConfigs)) {
        text += Format(PlacementLine, number, row->GroupId, GetInterstitialWatchCount(eAdInterstitial(number)),
                       row->LimitPerDay);
    }
    return text;
}
