/*
 * Hands out what the event gives: tickets for a price, the rewards of passed nodes, the advert
 * boxes and the golden pass. Each claim is first checked against the phase or the saved record,
 * then noted there and granted. OwedAt is the one place that decides what a node still has to
 * give; GetReward uses it for a click, and Owes for the whole trail. Prices and advert boxes
 * depend on how many were taken before, which RowForTurn looks up.
 */
#include <algorithm>

#include "app/util/TimeUtils.h"
#include "config/hub/EventModules.h"
#include "engine/core/Random.h"
#include "events/common/frame/Utils.h"
#include "events/common/offers/SoldBundles.h"
#include "events/nodemap/Model.h"
#include "player/wallet/UserData.h"
#include "services/store/StoreModel.h"

namespace EventHalloween2022 {

using Activity::Utils::GetServerTime;

static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::Halloween2022,
     [](const HotelShopConfig& product, ItemChangeReason) { Model::Instance().OnPurchase(product); }}};

// The last of the rows that hold from some turn on.
template <class Record>
static Row<Record> RowForTurn(const Rows<Record>& rows, List<int> Record::* from, int turn) {
    // Rows must be sorted by their first turn, as the last match wins and not the highest. With
    // rows from 1, 3 and 6, turn 4 gives the row from 3; a turn before the first row gives null.
    // Each list needs an entry, which InitFromServerData requires.
    Row<Record> found;
    for (const Row<Record>& row : rows) {
        if (((*row).*from)[0] <= turn) found = row;
    }
    return found;
}

// --- Tickets that are bought ----------------------------------------------------------------------------------------

bool Model::CanBuyTicket() {
    if (!IsIn(Phase::Play)) return false;
    // A negative limit lets tickets be bought during the whole play phase. Otherwise they are on
    // sale near the end: a limit of 48 opens the sale when less than 48 hours are left.
    int64_t hours = _base->BuyTicketTimeLimit;
    return hours < 0 || GetActivityLeftTime() < hours * int64_t(Activity::Utils::Hour);
}

Row<Config::BuyTicket> Model::GetCurrentBuyTicketConfig() const {
    // Looks up the purchase to come: after two bought tickets, the price is that of turn 3.
    return RowForTurn(ConfigMgr().BuyTicketList, &Config::BuyTicket::BuyTime, GetData().BuyTicketTime + 1);
}

bool Model::BuyTicket(const ItemData& cost) {
    if (!IsIn(Phase::Play) || !Gameplay::UserData::CanAfford(cost)) return false;
    Gameplay::UserData::CosumeRes(cost, {ItemChangeReason::Hallowmas, "pay"});
    AddTicket(1, "pay");
    // Counted after the payment, so the next lookup of the price moves on by one turn.
    GetData().BuyTicketTime += 1;
    return true;
}

// --- Nodes ----------------------------------------------------------------------------------------------------------

ItemChangeReasonArgs Model::GetItemChangeReasonRewardBI(RewardBIType kind) const {
    if (kind == RewardBIType::Ads) return {ItemChangeReason::HallowmasReward, "ads", "EventHalloween2022"};
    // The node number here is the next one to play at the time of the claim, taken from Level.
    return {ItemChangeReason::HallowmasReward, kind == RewardBIType::Free ? "free" : "pay",
            std::to_string(GetData().Level + 1), std::to_string(_base->MapId)};
}

RewardCode Model::GetReward(const Config::Node& node, const OnGranted& onGranted) {
    StorageEventHalloween2022& record = GetData();
    if (record.Level < node.Index) return RewardCode::NotReach;

    Rewards::Items granted;
    // Both tracks are collected before onGranted is called, so the player sees one grant for one
    // click. Each reward is noted as claimed before it is granted, and is then no longer owed.
    for (const Activity::OwedReward& reward : OwedAt(node)) {
        reward.Settle();
        std::ranges::copy(Rewards::Grant(reward.Items, reward.Reason), std::back_inserter(granted));
    }
    // Nothing was left to give. With the pass, both rewards are gone; without it, the free one is
    // gone and the golden one waits for payment.
    if (granted.empty()) return record.Status > 0 ? RewardCode::Gained : RewardCode::NotPay;
    onGranted(granted);
    return RewardCode::Ok;
}

std::vector<Activity::OwedReward> Model::OwedAt(const Config::Node& node) {
    StorageEventHalloween2022& record = GetData();
    std::vector<Activity::OwedReward> owed;
    auto add = [&](auto& claims, const char* track, ItemData item, RewardBIType kind) {
        if (claims.Has(node.Id)) return;
        // Settle keeps a reference into the saved record, so a list of owed rewards must not
        // outlive that record. The id is copied, since the node may be gone by then.
        owed.push_back({.Id = track + std::to_string(node.Id),
                        .Items = {item},
                        .Reason = GetItemChangeReasonRewardBI(kind),
                        .Settle = [&claims, id = node.Id] { claims.Set(id, int64_t(GetServerTime())); }});
    };
    if (record.Level < node.Index) return owed;
    add(record.ClaimedNormal, "free", {node.ItemFree, node.ItemCountFree}, RewardBIType::Free);
    // The golden reward is owed only with the pass, and then for nodes passed before the purchase
    // as well.
    if (record.Status > 0) {
        add(record.ClaimedGolden, "golden", {node.ItemGolden, node.ItemCountGolden}, RewardBIType::Pay);
    }
    return owed;
}

std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    // A run the player has no record of owes nothing, and asking must not go on to read one.
    if (!HasData()) return owed;
    for (const Row<Config::Node>& node : ConfigMgr().NodeList)
        std::ranges::move(OwedAt(*node), std::back_inserter(owed));
    return owed;
}

// --- Advert boxes ---------------------------------------------------------------------------------------------------

void Model::RefreshAdStatus() {
    using Activity::Utils::GetDayByMillisecond;
    auto& claims = GetData().AdStatus;
    // Goes backwards, since removing an entry moves up those behind it. Claims are dropped when
    // the day number changes and not after 24 hours, so a box opened late in a day is free again
    // soon after.
    for (size_t i = claims.size(); i-- > 0;) {
        if (GetDayByMillisecond(claims[i]) != GetDayByMillisecond(GetServerTime())) claims.RemoveAt(i);
    }
}

int Model::AdBoxesLeft() {
    RefreshAdStatus();
    return _base->MaxAdBoxCount - int(GetData().AdStatus.size());
}

static Rewards::Items FillBox(const Config::AdReward& box) {
    // With an ItemTime of 0 the box gives its whole list; otherwise it makes that many draws by
    // weight, and the same place can come up again.
    if (box.ItemTime == 0) return Rewards::Of(box.Item, box.ItemCount);
    Rewards::Items items;
    for (int draw = 0; draw < box.ItemTime; ++draw) {
        int drawn = Random::Instance().PlaceByWeight(box.ItemWeight);
        auto same = std::ranges::find(items, box.Item[drawn], &ItemData::Id);
        // Starts at 0 so that the line below serves new and known items alike: an item with a
        // count of 2 that is drawn twice ends as one entry of 4.
        if (same == items.end()) same = items.insert(same, {box.Item[drawn], 0});
        same->Count += box.ItemCount[drawn];
    }
    return items;
}

RewardCode Model::GetAdReward(const OnGranted& onGranted) {
    if (AdBoxesLeft() <= 0) return RewardCode::InCd;
    StorageEventHalloween2022& record = GetData();
    // Raised before the lookup, so the first box is turn 1. This count is not trimmed by day as
    // AdStatus is, so later days go on to later rows.
    record.RewardedAds += 1;
    auto box = RowForTurn(ConfigMgr().AdRewardList, &Config::AdReward::RewardTime, record.RewardedAds);
    if (!box) return RewardCode::UnknownError;

    Rewards::Items items = FillBox(*box);
    Rewards::Grant(items, GetItemChangeReasonRewardBI(RewardBIType::Ads));
    record.AdStatus.Add(int64_t(GetServerTime()));
    onGranted(items);
    return RewardCode::Ok;
}

// --- The golden pass ------------------------------------------------------------------------------------------------

int Model::GetBundleShopId() const {
    using namespace Tamberlo::ConfigHub::BundleHalloween2022;
    auto bundles = Activity::SoldBundles::Offered<Bundle>(BundleHalloween2022ConfigManager::Instance());
    Row<Bundle> bundle = _base ? bundles.First(&Bundle::GroupId, _base->PurchaseBundleId) : nullptr;
    // 0 stands for no offer, either because the run has no base yet or because no offered bundle
    // has its group.
    return bundle ? bundle->ShopItemId : 0;
}

std::string Model::GetBundlePrice() const { return Activity::SoldBundles::Price(GetBundleShopId()); }

void Model::Purchase() {
    if (GetStatus(false) == 0) StoreModel::Instance().PurchaseOffer(GetBundleShopId());
}

void Model::OnPurchase(const HotelShopConfig& product) {
    PayToRun({});
    Report(OpsAction::Purchase, {std::to_string(product.Id)});
}

void Model::OnPaid(const Activity::NotedOrder&) {
    // Written before the event goes out, so that listeners already read the new status. From here
    // on OwedAt includes the golden rewards.
    GetData().Status = 1;
    CommonEvent::DispatchEvent(EventEnum::OnEventPurchased, Ref<Model>(this));
}

}  // namespace EventHalloween2022
