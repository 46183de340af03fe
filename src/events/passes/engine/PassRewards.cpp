// The two tracks of a pass: what their rewards are, and claiming them.
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "engine/core/Random.h"
#include "events/passes/engine/BattlePassModel.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"

namespace BattlePass {

// Tells what each route of a pass pays on its normal and golden track and whether that can be
// claimed, and books the claims. Claim checks the status, builds a RewardInfo, exchanges what the
// player already owns, adds the items and lets OnClaimed record it. Owes lists the same rewards
// without granting them; their Settle leads to OnClaimed as well. Levels are tracked by four
// stored dictionaries, by track and by advert, while the chests after the last level go by a
// counter. Opening a chest is random, so Owes keeps its results in _drawn.
static constexpr BpStatus Tracks[] = {BpStatus::Normal, BpStatus::Golden};

// An id below 0 is a chest, and its count how often that is opened.
static ItemData RewardOf(const BPRoute& route, BpStatus track) {
    if (track == BpStatus::Golden) return {route.ItemGolden, route.ItemCountGolden};
    return {route.ItemFree, route.ItemCountFree};
}

static BpItemType ItemTypeOf(int itemId) {
    // Comes first because a negative id names a chest and can't be looked up as an item.
    if (itemId < 0) return BpItemType::Chest;
    switch (HotelItemModel::GetItemTypeById(itemId)) {
        case eBoosterType::Fashion: return BpItemType::Fashion;
        case eBoosterType::Portrait: return BpItemType::Portrait;
        default: return BpItemType::Item;
    }
}

// --- How they stand -------------------------------------------------------------------------------------------------

StorageDictionary<int, int64_t>& BattlePassModel::Claims(BpStatus track, bool byAd) const {
    // Hands out the stored dictionary itself, so setting a key changes the save although the
    // method is const. Keys are route ids and values the time of the claim; for the status only
    // the key's presence counts.
    if (track == BpStatus::Golden) return byAd ? Data().ClaimedAdGolden : Data().ClaimedGolden;
    return byAd ? Data().ClaimedAdNormal : Data().ClaimedNormal;
}

// The route must exist. Chest and Head are answered first since they don't depend on claims: the
// chest route is open while the counter is above 0 and never becomes Claimed, and Head turns
// Claimed with the golden pass. The viewed flags affect only status and level; claims and chests
// are the current ones.
RouteStatus BattlePassModel::GetRouteStatus(int routeId, BpStatus track, bool viewedStatus, bool viewedLevel) const {
    Row<BPRoute> route = GetConfigRoute(routeId);
    bool isGolden = GetStatus(viewedStatus) == BpStatus::Golden;
    if (RouteType(route->Type) == RouteType::Chest) return Chests() > 0 ? RouteStatus::Available : RouteStatus::Unlock;
    if (RouteType(route->Type) == RouteType::Head) return isGolden ? RouteStatus::Claimed : RouteStatus::Available;

    if (Claims(track, false).Has(route->Id)) {
        // The advert's repeat opens only after the ordinary claim: Available, then AvailableAd,
        // then Claimed once the advert's dictionary has the route too.
        bool hasAdvert = track == BpStatus::Golden ? route->ItemGoldenAdReward : route->ItemFreeAdReward;
        return hasAdvert && !Claims(track, true).Has(route->Id) ? RouteStatus::AvailableAd : RouteStatus::Claimed;
    }
    if (track == BpStatus::Golden && !isGolden) return RouteStatus::Locked;
    return GetCurrentLevel(viewedLevel) >= route->Level ? RouteStatus::Available : RouteStatus::Unlock;
}

bool BattlePassModel::IsRouteCanRecieve(int routeId, BpStatus track, bool viewedStatus, bool viewedLevel) const {
    RouteStatus status = GetRouteStatus(routeId, track, viewedStatus, viewedLevel);
    return status == RouteStatus::Available || status == RouteStatus::AvailableAd;
}

// Waiting chests add 1 however many they are, since one claim opens them all. Repeats for an
// advert aren't counted, though IsRouteCanRecieve accepts them.
int BattlePassModel::CountAvailable() const {
    int count = Chests() > 0 ? 1 : 0;
    for (const Row<BPRoute>& route : _levels) {
        for (BpStatus track : Tracks) count += GetRouteStatus(route->Id, track) == RouteStatus::Available;
    }
    return count;
}

std::optional<RouteItemInfo> BattlePassModel::GetRouteItemInfo(int routeId, BpStatus track) const {
    if (GetRouteType(routeId) == RouteType::Head) return std::nullopt;
    auto [id, count] = RewardOf(*GetConfigRoute(routeId), track);
    // Chest ids are stored negated: -3 stands for the chest with id 3.
    SpritePtr sprite = id < 0 ? GiftBagOpenController::GetChestSprite(ChestType(GetConfigChest(-id)->ChestType))
                              : HotelItemModel::GetItemSprite(id, true);
    return RouteItemInfo{ItemTypeOf(id), sprite, id, count};
}

// --- Claims ---------------------------------------------------------------------------------------------------------

static void AddTo(RewardInfo& reward, int itemId, int count) {
    // Keeps the two lists parallel and each item in them once: adding 2 of an item that is there
    // with 3 makes it 5. For a new item, place is the old size, which is its index after the push.
    size_t place = size_t(std::ranges::find(reward.items, itemId) - reward.items.begin());
    if (place == reward.items.size()) {
        reward.items.push_back(itemId);
        reward.itemsCount.push_back(0);
    }
    reward.itemsCount[place] += count;
}

static void OpenChest(const BPChest& chest, RewardInfo& into) {
    auto take = [&](size_t index) { AddTo(into, chest.Item[index], chest.ItemCount[index]); };
    // Without a number of draws the chest gives each entry once, and the loop below doesn't run.
    // Otherwise entries are drawn by weight and put back, so one may come up several times.
    if (chest.ItemTime < 1) {
        for (size_t index = 0; index < chest.Item.size(); ++index) take(index);
    }
    for (int draw = 0; draw < chest.ItemTime; ++draw) take(size_t(Random::Instance().PlaceByWeight(chest.ItemWeight)));
}

// Chests are drawn anew at each call, so a caller must keep the result if what is shown and what
// is granted are to agree. Only Head gives nullopt.
std::optional<RewardInfo> BattlePassModel::GetRewardInfo(const Row<BPRoute>& cfg, BpStatus track, BpItemType itemType,
                                                         int chestsToCome) const {
    if (RouteType(cfg->Type) == RouteType::Head) return std::nullopt;
    RewardInfo reward{.cfg = cfg, .bpType = track, .itemType = itemType};
    auto [id, count] = RewardOf(*cfg, track);
    if (id >= 0) {
        AddTo(reward, id, count);
        return reward;
    }
    reward.chestCfg = GetConfigChest(-id);
    constexpr int64_t mostChests = 1000;  // whatever a damaged save says
    // For the chest route the counter replaces the table's count: 3 waiting and 2 to come open 5.
    // The sum is taken in 64 bits, so it can't overflow before the cap applies.
    if (RouteType(cfg->Type) == RouteType::Chest) count = int(std::min(int64_t(Chests()) + chestsToCome, mostChests));
    for (int opened = 0; opened < count; ++opened) OpenChest(*reward.chestCfg, reward);
    return reward;
}

// A prize that the player has from an earlier round becomes what it can be exchanged for.
static void ExchangeOwned(RewardInfo& reward) {
    auto gains = HotelItemModel::Instance().PreviewItemsWithExchangeable(reward.items, reward.itemsCount);
    reward.items.clear();
    reward.itemsCount.clear();
    // Goes through AddTo again because two prizes may be exchanged for the same item.
    for (auto [id, count] : gains) AddTo(reward, id, count);
}

ItemChangeReasonArgs BattlePassModel::ClaimReason(bool byAd) const {
    ActivityInfo event = _owner.GetActivityInfo();
    ItemChangeReasonArgs reason = ReasonOf(byAd ? BpBIType::ItemChangeBPAD : BpBIType::ItemChangeBP);
    reason.Data1 = event.activityType.empty() ? event.guid : event.activityType;
    reason.Data2 = std::to_string(GetCurrentLevel());
    return reason;
}

// Adds no items, only books the claim. The counter drops to 0 because the reward held all the
// waiting chests; the claim entry written for that route doesn't block later ones, as
// GetRouteStatus ignores it.
void BattlePassModel::OnClaimed(const RewardInfo& info, bool byAd) {
    Claims(info.bpType, byAd).Set(info.cfg->Id, GetServerTime());
    if (RouteType(info.cfg->Type) == RouteType::Chest) Data().Chests = 0;
    CommonEvent::DispatchEvent(EventEnum::BattlePassOnClaimReward, this, info);
}

void BattlePassModel::GetReward(const RewardInfo& info, bool byAd) {
    HotelItemModel::Instance().AddItems(info.items, info.itemsCount, ClaimReason(byAd), true, [] {});  // without events
    OnClaimed(info, byAd);
}

// A golden pass counts as a start even at level 0 without points.
bool BattlePassModel::HasBegun(int expToCome) const {
    return GetCurrentLevel() > 0 || Exp() > 0 || expToCome > 0 || IsGolden();
}

// Lists what would be unclaimed if expToCome more points were added.
std::vector<Activity::OwedReward> BattlePassModel::Owes(int expToCome) {
    std::vector<Activity::OwedReward> owed;
    const int level = LevelAfter(expToCome), chestsToCome = ChestsBetween(GetCurrentLevel(), level);
    auto add = [&](const std::string& id, const Row<BPRoute>& route, BpStatus track) {
        // The first call draws the reward and later ones find it under the same key, such as
        // "12.1" for the golden track of route 12, so asking again doesn't change a chest's
        // contents. The key for the final chests holds the level, so reaching a higher one draws
        // afresh.
        auto [drawn, isNew] = _drawn.try_emplace(id);
        if (isNew) drawn->second = *GetRewardInfo(route, track, ItemTypeOf(RewardOf(*route, track).Id), chestsToCome);
        const RewardInfo& info = drawn->second;
        owed.push_back({.Id = id,
                        .Items = Rewards::Of(info.items, info.itemsCount),
                        .Reason = ClaimReason(false),
                        .Chest = ChestType::Purple,
                        .Settle = {this, [this, info] { OnClaimed(info, false); }},
                        .IsDrawn = true});
    };
    for (const Row<BPRoute>& route : _levels) {
        for (BpStatus track : Tracks) {
            if (route->Level > level || Claims(track, false).Has(route->Id)) continue;
            if (track == BpStatus::Normal || IsGolden()) add(Format("{0}.{1}", route->Id, int(track)), route, track);
        }
    }
    // Those after the last level open together, and more may come.
    if (_routeChest && (Chests() > 0 || chestsToCome > 0))
        add(Format("chests{0}", level), _routeChest, BpStatus::Normal);
    return owed;
}

std::optional<RewardInfo> BattlePassModel::Claim(int routeId, BpStatus track, bool byAd) {
    // The status must match the way of claiming exactly, so an advert can't stand in for the first
    // claim, nor an ordinary claim be repeated.
    if (GetRouteStatus(routeId, track) != (byAd ? RouteStatus::AvailableAd : RouteStatus::Available)) {
        return std::nullopt;
    }
    Row<BPRoute> route = GetConfigRoute(routeId);
    auto reward = GetRewardInfo(route, track, ItemTypeOf(RewardOf(*route, track).Id));
    if (!reward) return std::nullopt;
    // Has to come before the items are added, while the wallet still shows what the player had.
    // The caller gets the exchanged list, the one that was granted.
    ExchangeOwned(*reward);
    GetReward(*reward, byAd);
    return reward;
}

// --- Where a guide points -------------------------------------------------------------------------------------------

static RoutePlace FirstOfKind(const std::vector<Row<BPRoute>>& levels, eBoosterType kind) {
    for (const Row<BPRoute>& route : levels) {
        for (BpStatus track : Tracks) {
            int itemId = RewardOf(*route, track).Id;
            // Within a level the normal track is looked at first; chests and empty places, with
            // ids of 0 or below, are skipped.
            if (itemId > 0 && HotelItemModel::GetItemTypeById(itemId) == kind) return {route->Id, track};
        }
    }
    // Nothing found gives the default place, Index 1 on the normal track, which can't be told from
    // a real find there.
    return {};
}

RoutePlace BattlePassModel::GuideGetRouteIndexItemFirst(eBoosterType kind) const { return FirstOfKind(_levels, kind); }

RoutePlace BattlePassModel::GuideGetRouteIndexItemLast(eBoosterType kind) const {
    // Searches a reversed copy, so the highest level wins, but its normal track still goes before
    // its golden one.
    return FirstOfKind(std::vector(_levels.rbegin(), _levels.rend()), kind);
}

}  // namespace BattlePass
