// What a pass sells: bundles, levels, and its special offers.
#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "events/common/offers/OnceADay.h"
#include "events/passes/engine/BattlePassModel.h"
#include "level/ClientMgr.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace BattlePass {

// Sells a pass's bundles and levels and runs its special offers, bundles that are put forward one
// at a time. A store product comes in through OnPurchase, is turned into a bundle id, and
// BuyBundle applies what the bundle holds, closes the offer it belonged to and looks for the next
// one. Offers are records in Data().SpecialOffers under their bundle's id; they stay there once
// ended, which keeps the trigger from choosing the same bundle again. No timer runs here: an offer
// goes out of date when SpecialOfferUpdateStatus is next called, as SpecialOfferGetActiveId does
// before it answers.
static constexpr int64_t SecondMs = 1000, NoEnd = -1;

// --- Bundles --------------------------------------------------------------------------------------------------------

Rows<BPBundle> BattlePassModel::GetBundles(BundleType type) const {
    // A bundle without tokens passes whatever the owner says; one with Token 5 is left out once
    // there is nothing left to buy for them.
    const bool wantsTokens = _owner.WantsTokens();
    return _config.BPBundleList.Where(
        [=](const BPBundle& bundle) { return BundleType(bundle.Type) == type && (bundle.Token < 1 || wantsTokens); });
}

Row<BPBundle> BattlePassModel::GetConfigBundle(int id) const { return _config.BPBundleList.First(&BPBundle::Id, id); }

// Returns "" when there is no price to show; of the three causes, only a product absent from the
// shop's table is logged.
std::string BattlePassModel::GetBundlePrice(int bundleId) const {
    auto sold = _owner.GetBundleInfo(bundleId, false);
    if (!sold || !GetConfigBundle(bundleId)) return "";
    if (StoreModel::GetShopConfigById(sold->ShopItemId)) return StoreModel::Instance().GetPriceString(sold->ShopItemId);
    DebugUtil::Log("商品配置错误 {0}", sold->ShopItemId);
    return "";
}

// Only starts the purchase. The contents are handed out by BuyBundle, which OnPurchase reaches
// with the shop's id.
void BattlePassModel::Purchase(int bundleId) {
    auto sold = _owner.GetBundleInfo(bundleId, false);
    if (IsActivityOpened() && sold && GetConfigBundle(bundleId)) StoreModel::Instance().PurchaseOffer(sold->ShopItemId);
}

// False means that the product is none of this pass's or that its bundle has no row. Whether the
// pass is still open isn't asked, so a purchase that completes late is granted too.
bool BattlePassModel::OnPurchase(const HotelShopConfig& product, ItemChangeReason reason) {
    auto sold = _owner.GetBundleInfo(product.Id, true);
    return sold && BuyBundle(sold->GroupId, reason);
}

// The order matters at the end: SpecialOfferTrigger does nothing without the golden pass or while
// an offer is active, so the status is set and the bought offer closed before it runs. Listeners
// hear of the purchase when everything is in place.
bool BattlePassModel::BuyBundle(int bundleId, ItemChangeReason reason) {
    Row<BPBundle> bundle = GetConfigBundle(bundleId);
    if (!bundle) return false;
    if (bundle->Golden) SetStatus(BpStatus::Golden, false);
    if (bundle->Level >= 1) AddLevel(bundle->Level, false);
    if (bundle->Token >= 1) AddToken(bundle->Token, reason);
    GrantItems(*bundle, reason);
    if (SpecialOfferGetActiveId() == bundleId) EndOffer(*SpecialOfferGet(bundleId), SpecialOfferStatus::Purchased);
    SpecialOfferTrigger();
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnPurchaseSuccess, this);
    Report(BpBIType::BuyBundle, std::to_string(bundleId), ZovuzAD::ItemChangeReasonName(reason));
    return true;
}

void BattlePassModel::GrantItems(const BPBundle& bundle, ItemChangeReason why) {
    constexpr float flightSeconds = 0.7f;
    ItemChangeReasonArgs reason = why;
    reason.Data1 = std::to_string(ClientMgr::Instance().CurLevelId());
    HotelItemModel::Instance().AddItems(bundle.Items, bundle.ItemsCount, reason);
    Rewards::Fly(Rewards::Of(bundle.Items, bundle.ItemsCount), {.Seconds = flightSeconds});
}

// The reason is built before the level is added, so Data1 holds the level the player bought from.
// The level depends on CostDiamond succeeding.
void BattlePassModel::BuyLevel() {
    if (!_owner.GetActivityInfo().canBuyLevel) return;
    ItemChangeReasonArgs reason = ReasonOf(BpBIType::ItemChangeLV);
    reason.Data1 = std::to_string(GetCurrentLevel());
    if (HotelDiamondModel::Instance().CostDiamond(GetBuyLevelPrice(), reason)) AddLevel(1, true);
}

// --- Special offers -------------------------------------------------------------------------------------------------

static bool IsOnSale(const StorageBattlePassSpecialOffer& offer) {
    // Goes by the stored status alone, not by the clock; SpecialOfferUpdateStatus has to run first
    // where time matters.
    return SpecialOfferStatus(offer.Status.Get()) == SpecialOfferStatus::Available;
}

static bool RefuseBundle(const BPBundle& bundle, const char* column) {
    DebugUtil::LogError("the bundle {0} of a pass isn't offered: its {1} doesn't fit", bundle.Id, column);
    return false;
}

// All conditions must hold, and a bundle without conditions passes. Types and parameters are
// paired by position, so a missing parameter refuses the bundle before the loop could read past
// the list's end.
bool BattlePassModel::SpecialOfferCheckCondition(const BPBundle& bundle) const {
    if (bundle.ConditionParam.size() < bundle.ConditionType.size()) return RefuseBundle(bundle, "ConditionParam");
    int tokenId = _owner.GetActivityInfo().tokenItemId;
    for (size_t i = 0; i < bundle.ConditionType.size(); ++i) {
        int param = bundle.ConditionParam[i];
        switch (SpecialOfferConditionType(bundle.ConditionType[i])) {
            case SpecialOfferConditionType::IsGolden:
                if (int(GetStatus()) != param) return false;
                break;
            case SpecialOfferConditionType::TokenLessThan:
                // The limit itself still passes: with a param of 10, a player with 10 tokens
                // qualifies and one with 11 doesn't. A pass without a token item skips the check.
                if (tokenId > 0 && HotelItemModel::Instance().ItemNumber(tokenId) > param) return false;
                break;
            default: return RefuseBundle(bundle, "ConditionType");
        }
    }
    return true;
}

// A known trigger with too few parameters falls through to the refusal at the end, as an unknown
// one does. Both ends of a level range count: 5 and 10 fit levels 5 to 10.
bool BattlePassModel::IsTriggered(const BPBundle& bundle) const {
    const List<int>& param = bundle.TriggerParam;
    auto trigger = SpecialOfferTriggerType(bundle.TriggerType);
    if (trigger == SpecialOfferTriggerType::LevelRange && param.size() >= 2) {
        return param[0] <= GetCurrentLevel() && GetCurrentLevel() <= param[1];
    }
    if (trigger == SpecialOfferTriggerType::LeftTime && !param.empty()) {
        // Whole seconds are compared, strictly: with a param of 3600, 3,600,500 ms left gives 3600
        // and doesn't trigger, while 3,599,999 ms gives 3599 and does.
        return GetActivityLeftTime() / SecondMs < param[0];
    }
    return RefuseBundle(bundle, "trigger");
}

void BattlePassModel::SpecialOfferTrigger() {
    if (!IsActivityOpened() || !IsGolden() || SpecialOfferActive()) return;
    for (const Row<BPBundle>& bundle : GetBundles(BundleType::SpecialOffer)) {
        // A record of any status rules the bundle out, so an expired or bought offer isn't
        // triggered again. Of the rest, the first in the table's order that fits wins.
        if (SpecialOfferGet(bundle->Id) || !SpecialOfferCheckCondition(*bundle)) continue;
        if (IsTriggered(*bundle)) return SpecialOfferCreate(*bundle);
    }
}

void BattlePassModel::SpecialOfferCreate(const BPBundle& bundle) {
    bool endsWithEvent = SpecialOfferTriggerType(bundle.TriggerType) == SpecialOfferTriggerType::LeftTime;
    int64_t lifetime = endsWithEvent ? GetActivityLeftTime() : bundle.Duration * SecondMs;
    auto offer = Shared<StorageBattlePassSpecialOffer>::New();
    offer->BundleId = bundle.Id;
    // A negative Duration means no end for either trigger. Otherwise a LeftTime offer lasts as
    // long as the pass, and another its own Duration: 3600 ends 3,600,000 ms from now. Status
    // isn't written here, so a new record must start at 0, which is Available.
    offer->TimeEnd = bundle.Duration < 0 ? NoEnd : GetServerTime() + lifetime;
    Data().SpecialOffers.Set(bundle.Id, offer);
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnSpecialOffer, this);
}

void BattlePassModel::EndOffer(StorageBattlePassSpecialOffer& offer, SpecialOfferStatus status) {
    offer.Status = int(status);
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnSpecialOffer, this);
}

// Ends offers that are still Available and leaves bought ones as they are. An offer without an end
// (TimeEnd -1) can't run out, but it does end with the pass, or when it sells tokens that are no
// longer wanted.
void BattlePassModel::SpecialOfferUpdateStatus() {
    for (auto [id, offer] : Data().SpecialOffers) {
        if (!IsOnSale(*offer)) continue;
        bool hasRunOut = offer->TimeEnd > 0 && GetServerTime() >= offer->TimeEnd;
        Row<BPBundle> bundle = GetConfigBundle(id);
        bool isInVain = bundle && bundle->Token > 0 && !_owner.WantsTokens();
        if (hasRunOut || isInVain || !IsActivityOpened()) EndOffer(*offer, SpecialOfferStatus::OutOfDate);
    }
}

int BattlePassModel::SpecialOfferGetActiveId() {
    SpecialOfferUpdateStatus();
    for (auto [id, offer] : Data().SpecialOffers) {
        if (IsOnSale(*offer)) return id;
    }
    return NoOffer;
}

Shared<StorageBattlePassSpecialOffer> BattlePassModel::SpecialOfferGet(int bundleId) const {
    return Data().SpecialOffers.Get(bundleId);
}

int64_t BattlePassModel::SpecialOfferLeftTime(int bundleId) {
    auto offer = SpecialOfferGet(bundleId);
    if (!offer) return 0;
    if (offer->TimeEnd < 0) return NoEnd;
    int64_t left = offer->TimeEnd - GetServerTime();
    // Asking for the time is enough to close an offer that has run out, and so to tell the bus.
    if (left < 1) SpecialOfferUpdateStatus();
    return std::max<int64_t>(left, 0);
}

std::string BattlePassModel::SpecialOfferLeftTimeString(int bundleId) {
    int64_t left = SpecialOfferLeftTime(bundleId);
    return left == 0 ? Localized("UI_event_valentine_end") : CommonUtils::FormatLongToTimeStr(left);
}

// Only asks; AutoPopSpecialOffer marks the day as used. The time is kept in the offer's own
// record, so the next offer isn't held back by the last one's.
bool BattlePassModel::CheckAutoPopSpecialOffer() {
    auto offer = SpecialOfferGet(SpecialOfferGetActiveId());
    return offer && Activity::OnceADay(offer->LastAutoOpenTime).IsDue();
}

void BattlePassModel::AutoPopSpecialOffer() {
    if (auto offer = SpecialOfferGet(SpecialOfferGetActiveId())) Activity::OnceADay(offer->LastAutoOpenTime).Take();
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::string BattlePassModel::Debug_BuyBundle(const std::string& arg) {
    auto id = ToNumber<int>(arg);
    if (!id) return "bad arg";
    return BuyBundle(*id, ItemChangeReason::Debug) ? "ok" : "error";
}

std::string BattlePassModel::Debug_SetBundle(const std::string& arg) {
    auto id = ToNumber<int>(arg);
    if (!id) return "bad arg:" + arg;
    if (!IsActivityOpened()) return "activity not active";
    if (!IsGolden()) return "not golden status";
    // Triggers, conditions and earlier records are passed over, but GetBundles still hides token
    // bundles that aren't wanted, which then end as "error arg".
    Row<BPBundle> bundle = GetBundles(BundleType::SpecialOffer).First(&BPBundle::Id, *id);
    if (!bundle) return "error arg:" + arg;
    for (auto [other, offer] : Data().SpecialOffers) {
        // Written directly instead of through EndOffer, so that the bus hears once, from
        // SpecialOfferCreate, when the new offer is the only one on sale.
        if (IsOnSale(*offer)) offer->Status = int(SpecialOfferStatus::Purchased);
    }
    SpecialOfferCreate(*bundle);
    return "ok";
}

}  // namespace BattlePass
