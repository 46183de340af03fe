#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Object.h"
#include "events/common/frame/OwedRewards.h"
#include "events/passes/engine/PassTypes.h"
#include "save/records/StoragePasses.h"

class TemplatePtr;
struct BaseEvent;
struct HotelShopConfig;

namespace BattlePass {

// Levels, points, the two tracks of rewards and what is sold with them. An event keeps one for good and loads each run
// into it, so windows and late callbacks may hold a Ref. On the bus it is the first value of:
//   BattlePassOnExpChanged, ...BI     old level, old points, points added
//   BattlePassOnLevelChanged, ...BI   old level, new level, levels added
//   BattlePassOnClaimReward           RewardInfo
//   BattlePassOnStatusChanged, BattlePassOnSpecialOffer, BattlePassOnPurchaseSuccess
// Where it asks for `viewed`, true means: as the player has seen it last.
class BattlePassModel : public Object {
public:
    explicit BattlePassModel(Owner& owner) : _owner(owner) {}

    static const char* FaultOf(const BPConfigManager& config);  // why it can't run on these tables; null when it can
    void Load(const BPConfigManager& config, Shared<StorageBPHome> run);
    bool HasRaised(const BaseEvent& event) const;

    // --- Its event --------------------------------------------------------------------------------------------------
    Owner& Event() const { return _owner; }
    bool IsActivityOpened() const { return _owner.GetActivityInfo().opened; }
    bool IsActivityInReward() const { return _owner.GetActivityInfo().inReward; }
    bool IsActivityActive() const { return IsActivityOpened() || IsActivityInReward(); }
    int64_t GetActivityLeftTime() const { return _owner.GetActivityInfo().leftTime; }
    static int64_t GetServerTime();
    void Report(BpBIType action, const std::string& data1 = "", const std::string& data2 = "",
                const std::string& data3 = "") const;
    ItemChangeReason ReasonOf(BpBIType action) const;
    static void UpdateExtraEnergy(bool sendEvent);

    // --- Tables -----------------------------------------------------------------------------------------------------
    const BPBase& BpBase() const { return *_config.BPBaseList.front(); }
    const std::string& ResPath() const { return BpBase().ResPath; }
    const std::string& Atlas() const { return BpBase().Atlas; }
    int GetAdRewardPlaceId() const { return BpBase().ExtraRewardAD; }
    SpritePtr GetExpIcon() const;
    TemplatePtr GetExpFlyEffect() const;

    const Rows<BPRoute>& Routes() const { return _config.BPRouteList; }  // a route's id is its position
    Row<BPRoute> RouteChest() const { return _routeChest; }
    Row<BPRoute> GetConfigRoute(int id) const;
    Row<BPRoute> GetConfigLevel(int level) const;  // beyond the last level: that one
    RouteType GetRouteType(int id) const { return RouteType(GetConfigRoute(id)->Type); }
    int GetRouteIndex(const Row<BPRoute>& cfg, int defaultValue) const;
    Row<BPItemPreset> GetConfigItemPreset(int id) const;
    Row<BPChest> GetConfigChest(int id) const;

    // --- The golden pass --------------------------------------------------------------------------------------------
    BpStatus GetStatus(bool viewed = false) const;
    bool IsGolden() const { return GetStatus() == BpStatus::Golden; }
    void SetStatus(BpStatus status, bool dispatchEvent);
    bool StatusChanged() const { return GetStatus() != GetStatus(true); }
    void StatusViewed() { Data().StatusView = Data().Status; }

    // --- Levels and points ------------------------------------------------------------------------------------------
    int LevelMax() const { return int(_levels.size()) - 1; }
    bool IsLevelMax(int level) const { return level > LevelMax(); }
    int Exp() const { return Data().Exp; }
    int Chests() const { return Data().Chests; }
    int GetCurrentLevel(bool viewed = false) const { return viewed ? Data().LevelViewed : Data().Level; }
    Row<BPRoute> GetCurrentLevelConfig(bool viewed = false) const { return GetConfigLevel(GetCurrentLevel(viewed)); }
    int GetCurrentLevelIndex(bool viewed = false) const { return GetCurrentLevelConfig(viewed)->Level; }
    int GetCurrentRouteIndex(bool viewed = false) const { return GetRouteIndex(GetCurrentLevelConfig(viewed), 0); }
    bool IsLevelChanged() const { return GetCurrentLevel() != GetCurrentLevel(true); }
    void LevelViewed() { Data().LevelViewed = Data().Level; }

    int GetExpNeeded(int level) const;  // to leave it; at least 1
    float GetExpProgress(int level, int exp) const;
    std::string GetExpString(int level, int exp) const;
    void AddExp(int exp, bool effective, bool dispatchEvent);  // not effective: told on the bus, but not stored
    void AddLevel(int levels, bool dispatchEvent);

    // --- Rewards ----------------------------------------------------------------------------------------------------
    RouteStatus GetRouteStatus(int routeId, BpStatus track, bool viewedStatus = false, bool viewedLevel = false) const;
    bool IsRouteCanRecieve(int routeId, BpStatus track, bool viewedStatus = false, bool viewedLevel = false) const;
    int CountAvailable() const;  // rewards that wait for a tap, without those for an advert
    std::optional<RouteItemInfo> GetRouteItemInfo(int routeId, BpStatus track) const;  // none for the head

    // Draws and grants it, if it is Available (by advert: AvailableAd). The wallet's events are left to whoever shows
    // it.
    std::optional<RewardInfo> Claim(int routeId, BpStatus track, bool byAd = false);
    std::optional<RewardInfo> GetRewardInfo(const Row<BPRoute>& cfg, BpStatus track, BpItemType itemType,
                                            int chestsToCome = 0) const;
    void GetReward(const RewardInfo& info, bool byAd);  // whatever its status
    bool HasBegun(int expToCome) const;                 // there is a point, or the golden pass
    // What waits for a tap, and what will once these points have been added.
    std::vector<Activity::OwedReward> Owes(int expToCome);

    // Where a guide points: the first level when there is no such reward.
    RoutePlace GuideGetRouteIndexItemFirst(eBoosterType kind) const;
    RoutePlace GuideGetRouteIndexItemLast(eBoosterType kind) const;
    static RoutePlace GuideGetRouteIndexFirstCell() { return {}; }

    // --- What is sold -----------------------------------------------------------------------------------------------
    Rows<BPBundle> GetBundles(BundleType type) const;
    Row<BPBundle> GetConfigBundle(int id) const;
    std::string GetBundlePrice(int bundleId) const;
    void Purchase(int bundleId);
    bool OnPurchase(const HotelShopConfig& product, ItemChangeReason reason);  // false: it is none of this pass's
    bool BuyBundle(int bundleId, ItemChangeReason reason);                     // grants it
    void AddToken(int count, ItemChangeReason reason) { _owner.OnAddToken(count, reason); }
    int GetBuyLevelPrice() const { return BpBase().BuyLevelPrice; }
    void BuyLevel();

    // --- Special offers: for owners of the golden pass, one at a time, each once in a run ----------------------------
    static constexpr int NoOffer = -1;
    void SpecialOfferTrigger();
    void SpecialOfferCreate(const BPBundle& bundle);
    void SpecialOfferUpdateStatus();
    bool SpecialOfferCheckCondition(const BPBundle& bundle) const;
    int SpecialOfferGetActiveId();
    bool SpecialOfferActive() { return SpecialOfferGetActiveId() != NoOffer; }
    Shared<StorageBattlePassSpecialOffer> SpecialOfferGet(int bundleId) const;
    int64_t SpecialOfferLeftTime(int bundleId);  // milliseconds; -1 when it has no end
    std::string SpecialOfferLeftTimeString(int bundleId);
    bool CheckAutoPopSpecialOffer();  // there is one that hasn't shown itself today
    void AutoPopSpecialOffer();       // now it has

    // --- Cheats: "ok", or why not -----------------------------------------------------------------------------------
    std::string Debug_BuyBundle(const std::string& arg);
    std::string Debug_SetBundle(const std::string& arg);
    std::string Debug_AddExp(const std::string& arg);
    std::string Debug_AddLevel(const std::string& arg);

private:
    StorageBattlePass& Data() const { return _run->BattlePass; }
    StorageDictionary<int, int64_t>& Claims(BpStatus track, bool byAd) const;
    int ChestsBetween(int oldLevel, int newLevel) const;
    ItemChangeReasonArgs ClaimReason(bool byAd) const;
    void OnClaimed(const RewardInfo& info, bool byAd);
    int LevelAfter(int exp) const;
    void GrantItems(const BPBundle& bundle, ItemChangeReason reason);
    bool IsTriggered(const BPBundle& bundle) const;
    void EndOffer(StorageBattlePassSpecialOffer& offer, SpecialOfferStatus status);

    Owner& _owner;
    BPConfigManager _config;
    Shared<StorageBPHome> _run;
    std::vector<Row<BPRoute>> _levels;
    Row<BPRoute> _routeChest;
    std::map<std::string, RewardInfo> _drawn;  // what is owed, by its id: a chest is drawn once
};

}  // namespace BattlePass
