/*
 * Implements the rules of the three paid cards once, over constants that say which table columns,
 * save stamps and event each card uses. Purchase only asks the store; when the payment is through,
 * the registered ProductGrant leads to Get, which pays the first reward, starts the days and sends
 * the event. From then on GetDailyReward pays once a day and moves RewardTime. All state lies in
 * two saved stamps per card, where a BuyTime of 0 means not owned. Claims go by the synced server
 * time and wait until there is one.
 */
#include "services/store/cards/PaidCard.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "services/store/StoreModel.h"
#include "services/store/cards/PrivilegeCardModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using CardRecord = StorageEventPrivilegeCard;

// The members that point to members let the same methods read a different column or stamp for each
// card.
const PaidCard PaidCard::Monthly{.Name = "Monthly",
                                 .ConfigIndex = 0,
                                 .Expires = true,
                                 .AtPurchase = {&Base::ItemIdMonthly, &Base::ItemCountMonthly},
                                 .EachDay = {&Base::ItemIdDailyMonthly, &Base::ItemCountDailyMonthly},
                                 .ShopIdColumn = &Bundle::ShopIdMonthly,
                                 .BuyTime = &CardRecord::MonthlyCardBuyTime,
                                 .RewardTime = &CardRecord::MonthlyCardRewardTime,
                                 .DailyReason = ItemChangeReason::MonthlyCardReward,
                                 .PurchaseEvent = EventEnum::HOTEL_PurchaseSuccess_MonthlyCard};

// Uses the monthly columns too, but of row 1 instead of row 0; its duration comes from that row as
// well.
const PaidCard PaidCard::Weekly{.Name = "Weekly",
                                .ConfigIndex = 1,
                                .Expires = true,
                                .AtPurchase = {&Base::ItemIdMonthly, &Base::ItemCountMonthly},
                                .EachDay = {&Base::ItemIdDailyMonthly, &Base::ItemCountDailyMonthly},
                                .ShopIdColumn = &Bundle::ShopIdWeekly,
                                .BuyTime = &CardRecord::WeeklyCardBuyTime,
                                .RewardTime = &CardRecord::WeeklyCardRewardTime,
                                .DailyReason = ItemChangeReason::WeeklyCardReward,
                                .PurchaseEvent = EventEnum::HOTEL_PurchaseSuccess_WeeklyCard};

// Shares row 0 with Monthly and differs by its columns. As it doesn't expire, DaysLeftAt is 0 for
// it even when it is owned, so ask IsActive instead.
const PaidCard PaidCard::Permanent{.Name = "Permanent",
                                   .ConfigIndex = 0,
                                   .Expires = false,
                                   .AtPurchase = {&Base::ItemIdPermanent, &Base::ItemCountPermanent},
                                   .EachDay = {&Base::ItemIdDailyPermanent, &Base::ItemCountDailyPermanent},
                                   .ShopIdColumn = &Bundle::ShopIdPermanent,
                                   .BuyTime = &CardRecord::PermanentCardBuyTime,
                                   .RewardTime = &CardRecord::PermanentCardRewardTime,
                                   .DailyReason = ItemChangeReason::PermanentCardReward,
                                   .PurchaseEvent = EventEnum::HOTEL_PurchaseSuccess_PermanentCard};

// The permanent card has no type of product of its own: it is sold as a monthly one, under another id.
static void GrantMonthlyOrPermanent(const HotelShopConfig& product, ItemChangeReason reason) {
    // Any id other than the permanent one counts as monthly, so the two ids in a bundle must
    // differ.
    const PaidCard& card = product.Id == PaidCard::Permanent.ShopId() ? PaidCard::Permanent : PaidCard::Monthly;
    card.Get(reason);
}

static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::MonthlyCard, &GrantMonthlyOrPermanent}};
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::WeeklyCard,
     [](const HotelShopConfig&, ItemChangeReason reason) { PaidCard::Weekly.Get(reason); }}};

// Returns a reference into the save: assigning to the result changes the stored stamp.
static Saved<uint64_t>& Stored(PaidCard::Stamp stamp) { return PrivilegeCardModel::GetData().*stamp; }
static uint64_t SyncedNow() { return PrivilegeCardModel::Instance().GetLastSyncServerTime(); }
static int DayOf(uint64_t time) { return Ferrunkit::Utils::GetDayBySeconds(int64_t(time / 1000)); }
// Counts calendar days, not spans of 24 hours: from 23:59 to 00:01 is already 1. A stamp of 0 lies
// decades back, which makes a card that has never paid claimable on the day it is bought.
static int DaysSince(PaidCard::Stamp stamp, uint64_t now) { return DayOf(now) - DayOf(Stored(stamp)); }

// --- How long it lasts ----------------------------------------------------------------------------------------------

int PaidCard::Duration() const {
    auto row = PrivilegeCardModel::GetConfigBase(ConfigIndex);
    // Without a row the duration is 0, so a card that expires never counts as active.
    return row ? row->MonthlyCardDuration : 0;
}

int PaidCard::DaysLeftAt(uint64_t now) const {
    // A clock that isn't synced gives 0, which is before any purchase, and so ends here too. With
    // a duration of 7 and a purchase on day 100, day 100 has 7 left, day 106 has 1 and day 107 has
    // 0.
    if (!Expires || Stored(BuyTime) == 0 || now < Stored(BuyTime)) return 0;
    return std::max(Duration() - DaysSince(BuyTime, now), 0);
}

bool PaidCard::IsActive() const { return Expires ? DaysLeftAt(SyncedNow()) > 0 : Stored(BuyTime) != 0; }

int PaidCard::GetLeftTime() const {
    uint64_t now = PrivilegeCardModel::Instance().GetServerTime();
    int left = DaysLeftAt(now);
    // For display only, hence GetServerTime and not the synced time. A clock behind the last claim
    // isn't believed, and the full duration is shown.
    return left > 0 && now >= Stored(RewardTime) ? left : Duration();
}

std::string PaidCard::GetLeftTimeString() const {
    int days = GetLeftTime();
    return days == 1 ? Localized("UI_monthly_card_last_day") : Localized("UI_monthly_card_month_duration", days);
}

// --- What it pays ---------------------------------------------------------------------------------------------------

Rewards::Items PaidCard::ItemsOf(Columns columns) const {
    auto row = PrivilegeCardModel::GetConfigBase(ConfigIndex);
    return row ? Rewards::Of((*row).*columns.Ids, (*row).*columns.Counts) : Rewards::Items();
}

bool PaidCard::CanGetDailyReward() const {
    // The row is checked for the permanent card's sake: it can be active without one, and would
    // then pay an empty reward and use up the day.
    if (!IsActive() || !PrivilegeCardModel::GetConfigBase(ConfigIndex)) return false;
    return SyncedNow() != 0 && DaysSince(RewardTime, SyncedNow()) > 0;
}

bool PaidCard::GetDailyRewardDone() const {
    // Without the check for 0, an owned permanent card would look done before the first sync, as
    // the day difference would be zero or less.
    return IsActive() && SyncedNow() != 0 && DaysSince(RewardTime, SyncedNow()) <= 0;
}

bool PaidCard::GetDailyReward() const {
    if (!CanGetDailyReward()) return false;
    PrivilegeCardModel::GetItems(DailyReward(), DailyReason);
    Stored(RewardTime) = SyncedNow();
    // The last day's claim clears both stamps, so the card can be bought again at once and not
    // only after midnight. With a duration of 7 bought on day 100, that is day 106: 6 >= 7 - 1. As
    // RewardTime is 0 too, a new card can pay on that same day.
    if (Expires && DaysSince(BuyTime, SyncedNow()) >= Duration() - 1) {
        Stored(BuyTime) = 0;
        Stored(RewardTime) = 0;
    }
    PrivilegeCardModel::Instance().RedCheck();
    return true;
}

// Today is among the days even if it was claimed, because RewardTime stays and the new card then
// can't pay today. Say both last 30 days and the second payment comes on the first day, after the
// claim: 1 claimed, 30 paid here and 29 still to come make 60.
void PaidCard::PayOutDays(int days) const {
    Rewards::Items items = DailyReward();
    for (ItemData& item : items) item.Count *= days;
    Rewards::Grant(items, DailyReason);
    for (const ItemData& item : items) Rewards::Announce(item.Id);
}

// --- Buying ---------------------------------------------------------------------------------------------------------

int PaidCard::ShopId() const {
    auto bundle = PrivilegeCardModel::GetConfigUserGroup();
    return bundle ? (*bundle).*ShopIdColumn : 0;
}

bool PaidCard::HasShopRow() const {
    if (StoreModel::GetShopConfigById(ShopId())) return true;
    Ferrunkit::DebugUtil::LogError("商品配置错误 {0}", ShopId());
    return false;
}

std::string PaidCard::GetPrice() const { return HasShopRow() ? StoreModel::Instance().GetPriceString(ShopId()) : ""; }

void PaidCard::Purchase() const {
    // Until the clock is synced, a running card that expires looks inactive, so its purchase is
    // held back lest it be bought twice. The permanent card can tell without a clock.
    if (IsActive() || (Expires && SyncedNow() == 0) || !PrivilegeCardModel::GetConfigBase(ConfigIndex)) return;
    if (int id = ShopId()) StoreModel::Instance().PurchaseOffer(id);
}

void PaidCard::Get(ItemChangeReason reason) const {
    PrivilegeCardModel& model = PrivilegeCardModel::Instance();
    auto row = PrivilegeCardModel::GetConfigBase(ConfigIndex);
    // Thrown before anything is granted or stamped, so a failed grant leaves the save as it was.
    if (!row) throw std::runtime_error(Format("the card {0} has no row", Name));
    PrivilegeCardModel::GetItems(PurchaseReward(), reason);
    // A payment can arrive before the first sync. It must still be stamped, since a BuyTime of 0
    // would leave the card unowned.
    uint64_t now = SyncedNow() != 0 ? SyncedNow() : model.GetServerTime();
    // When the store is slow to answer, a card can be paid twice. The save holds one: the earlier brings its rest now.
    if (int days = DaysLeftAt(now)) PayOutDays(days);
    // Only after DaysLeftAt has read the old stamp, or the rest of the earlier card would be
    // counted from now; and before the event, whose listeners refresh their panels from this
    // stamp.
    Stored(BuyTime) = now;
    CommonEvent::DispatchEvent(PurchaseEvent, row);
    model.RedCheck();
}
