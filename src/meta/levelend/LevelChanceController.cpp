/*
 * Offers to go on with a level that is about to be lost, for diamonds or, in one window, also for
 * a video. OfferToGoOn picks the window and passes it the LevelChanceType, from which the shown
 * offer, the advert placement and the help itself follow. TakeChance and OnVideoEnded hand the
 * chance to HotelLevelCollection, while GiveUpChance ends in LoseLevel, perhaps after a warning.
 * The video window builds on the diamond window's setup and adds its own button, lock and reports.
 */
#include "meta/levelend/LevelChanceController.h"

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelui/GoalRows.h"
#include "meta/levelui/LossWarning.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/Currencies.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/VideoReport.h"
#include "services/store/window/UIStore.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

static constexpr int ChancesBeforeShoes = 2;  // those bought after them bring a booster too

// The last price holds for all further ones.
static int NextChancePrice() {
    auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
    // An empty list has to leave here, since size() - 1 would wrap around below.
    if (!map || map->LevelChanceCost.empty()) return 0;
    size_t bought = size_t(HotelLevelCollection::Instance().BuyReviveCnt);
    // With prices 10, 20 and 30, the first chance costs 10 and the third 30; after five purchases
    // the index is held at 2, so it is still 30.
    return map->LevelChanceCost[std::min(bought, map->LevelChanceCost.size() - 1)];
}

static const Registered<LevelChanceOffer> NAMELESS{{&LevelChanceController::OfferToGoOn}};

void LevelChanceController::OfferToGoOn() {
    constexpr int forAnAdvert = 1;
    const HotelLevelCollection& level = HotelLevelCollection::Instance();
    // A level that ended without a recorded reason ran out of guests; any reason counts as a
    // skipped order.
    auto kind = level.FaildReason.empty() ? LevelChanceType::GuestOver : LevelChanceType::OrderSkipped;
    auto& adverts = AdLogicManager::Instance();
    eAdReward placement = HotelUtils::GetReviveAdType(kind);
    bool isMain = ClientMgr::Instance().IsMapMain(), isUnlocked = ControlCenterModel::IsUnlock(eMainControl::ReviveAd),
         hasVideo = adverts.ShouldShowRV(placement, false);
    DebugUtil::Log(
        "[ugad]UI检查：用户分层={0}，广告位={1}，ReviveType={2},WatchAdReviveCount={3},isReviveAdUnlock={4},"
        "isShouldShowRV={5},isMapMain={6}",
        AdLogicManager::GetAdControlCurrentGroup(), int(placement), adverts.ReviveType(), level.WatchAdReviveCount,
        isUnlocked, hasVideo, isMain);
    // The video window needs all of these at once: the main map, an advert at hand, the feature
    // unlocked, no video chance used in this level and the fitting advert group. If one fails, the
    // plain diamond window opens.
    if (isMain && hasVideo && isUnlocked && level.WatchAdReviveCount == 0 && adverts.ReviveType() == forAnAdvert) {
        LevelChanceVideoController::Open(UIWindowType::Fixed, {kind});
    } else {
        Open(UIWindowType::Fixed, {kind});
    }
}

// --- For diamonds ---------------------------------------------------------------------------------------------------

Ref<LevelChanceController> LevelChanceController::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<LevelChanceController>(UINameConst::LevelChanceUI, type, args);
}

Ref<LevelChanceController> LevelChanceController::Get() {
    return HotelMapUtils::GetThemeWindow<LevelChanceController>(UINameConst::LevelChanceUI);
}

void LevelChanceController::PrivateAwake() {
    OnClick("Root/ConfirmButton", {this, &LevelChanceController::TakeChance});
    OnClick("Root/BGGroup/CloseButton", {this, &LevelChanceController::GiveUpChance});
}

void LevelChanceController::OnOpenWindow(const Args& args) {
    Ferrunkit::DebugUtil::Log("打开关卡续命界面！");
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_FALIL_LEVEL");
    // Without a type there is nothing to offer, so the level takes the same way as after a refusal
    // instead of staying undecided.
    if (args.Empty()) return GiveUpChance();

    CurrentChanceType = args.Get<LevelChanceType>(0);
    // BuyReviveCnt does not include the chance offered now: at 0 and 1 the booster stays hidden,
    // and from 2 on, the third purchase, it is shown.
    bool bringsShoes = HotelLevelCollection::Instance().BuyReviveCnt >= ChancesBeforeShoes;
    ShowOffer("Root")->Find("Speed")->SetActive(bringsShoes);
    // Kept for TakeChance, so that the player pays the price that was on display.
    _cost = NextChancePrice();
    ZovuzAD::SendGameEvent("GAME_EVENT_FAIL_BUNDLE_REVIVE");
    GetItem<Label>("Root/Tag/Count")->SetText(std::to_string(_cost));
    GoalRows(FindObj("Root/ObjectivesGroup/Objectives")).ShowOutcome();
    ApplyTheme();
    Appear();
}

void LevelChanceController::OnCloseWindow(bool) { Ferrunkit::DebugUtil::Log("关闭关卡续命界面！"); }

Ref<Node> LevelChanceController::ShowOffer(std::string_view group) {
    auto moreGuests = FindObj(group)->Find("Chance1"), forgiven = FindObj(group)->Find("Chance2");
    moreGuests->SetActive(CurrentChanceType == LevelChanceType::GuestOver);
    // The second node is the opposite of the first, so one of the two is shown whatever the type.
    forgiven->SetActive(!moreGuests->IsOn());
    return moreGuests->IsOn() ? moreGuests : forgiven;
}

void LevelChanceController::TakeChance() {
    if (IsClosing()) return;
    PlayClickSound();
    auto& diamonds = HotelDiamondModel::Instance();
    if (diamonds.DiamondNumber() < _cost) {
        ZovuzAD::SendGameEvent("GAME_EVENT_FAIL_BUNDLE_PURCHASE_FAIL", "no_diamond");
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "level");
        // The offer is not dismissed here, so the player can come back from the store and try
        // again.
        return Store::UIStore::Open(true);
    }
    bool isGuestOver = CurrentChanceType == LevelChanceType::GuestOver;
    ZovuzAD::SendGameEvent("GAME_EVENT_FAIL_BUNDLE_PURCHASE_SUCCESS", isGuestOver ? "GuestOver" : "OrderSkipped");
    // Paid before the chance is taken, and reached just once per offer, as the IsClosing check
    // stops further clicks after Dismiss.
    diamonds.CostDiamond(_cost, {ItemChangeReason::Respawn, std::to_string(ClientMgr::Instance().CurLevelId())});
    Dismiss();
    HotelLevelCollection::Instance().TakeChance(CurrentChanceType);
}

void LevelChanceController::GiveUpChance() {
    if (IsClosing()) return;
    PlayCancelSound();
    // If a warning applies, this window makes room for it at once, and the warning gets both
    // continuations: losing the level or opening the offer again. Otherwise the level is lost by
    // way of Dismiss.
    if (auto* warning = LossWarning::First(&LossWarning::OnDecline)) {
        DismissNow();
        return warning->Open(&LoseLevel, &HotelUtils::OpenLevelChanceUI);
    }
    Dismiss(&LoseLevel);
}

void LevelChanceController::LoseLevel() { HotelLevelCollection::Instance().GiveUp(); }

// --- For a video ----------------------------------------------------------------------------------------------------

static const char* PlacementName(LevelChanceType type) {
    return HotelUtils::GetReviveAdType(type) == eAdReward::Revive ? "Revive" : "ReviveMoreChance";
}

Ref<LevelChanceVideoController> LevelChanceVideoController::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<LevelChanceVideoController>(UINameConst::LevelChanceVideoUI, type, args);
}

Ref<LevelChanceVideoController> LevelChanceVideoController::Get() {
    return HotelMapUtils::GetThemeWindow<LevelChanceVideoController>(UINameConst::LevelChanceVideoUI);
}

void LevelChanceVideoController::PrivateAwake() {
    // Binds the diamond and close buttons, which this window has as well.
    LevelChanceController::PrivateAwake();
    OnClick("Root/VideoButton", {this, &LevelChanceVideoController::WatchAdTakeChance});
}

void LevelChanceVideoController::OnOpenWindow(const Args& args) {
    LevelChanceController::OnOpenWindow(args);
    // The base has already given up if no argument came; there is then no type to show or report.
    if (IsClosing()) return;
    // The base has shown the diamond offer under Root; this shows the matching one for the video,
    // by the type that the base has just stored.
    ShowOffer("Root/VideoChance");
    VideoReport::Offered(PlacementName(CurrentChanceType));
}

void LevelChanceVideoController::WatchAdTakeChance() {
    if (IsClosing() || _awaitsVideo) return;
    PlayClickSound();
    auto& adverts = AdLogicManager::Instance();
    eAdReward placement = HotelUtils::GetReviveAdType(CurrentChanceType);
    // Checked again at the click, as the window may still be open after the level's one video
    // chance has been used.
    if (HotelLevelCollection::Instance().WatchAdReviveCount > 0) {
        return CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_level_video_chance_level_out")});
    }
    if (!adverts.ShouldShowRV(placement, true)) {
        return CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_adstask_desc_02")});
    }
    // Set before the call, so that an answer which comes during it can clear the flag for good.
    _awaitsVideo = true;
    if (!adverts.TryShowRewardedVideo(placement, {this, &LevelChanceVideoController::OnVideoEnded}))
        _awaitsVideo = false;
}

void LevelChanceVideoController::OnVideoEnded(bool watched, const std::string&) {
    _awaitsVideo = false;
    // A player who left the offer while the video ran gets no chance any more, since the level may
    // already be given up.
    if (!watched || IsClosing()) return;
    VideoReport::Watched(PlacementName(CurrentChanceType));
    auto& level = HotelLevelCollection::Instance();
    level.TakeWeakenChance(CurrentChanceType);
    // Counting it closes the way to a further video in this level, both in OfferToGoOn and in
    // WatchAdTakeChance.
    ++level.WatchAdReviveCount;
    DismissNow();
}
