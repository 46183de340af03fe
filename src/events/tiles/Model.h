#pragma once
#include "config/events/CountConfigs.h"
#include "config/hub/StoreModules.h"
#include "events/common/offers/Event.h"
#include "player/analytics/ItemChangeReason.h"
#include "save/records/StorageStreaks.h"

struct HotelShopConfig;

namespace Thanksgiving {

// A board of covered tiles. Orders, videos and bundles bring tokens, and tokens uncover tiles: whichever the player
// picks, the rewards come in the order of the table. Each player has some hours of their own, from when they meet it.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "Thanksgiving.Model";
    static constexpr int CELL_COUNT = 20;
    static constexpr auto Guide1 = HotelWorldGuideStepEnum::WorldGuide_Thanksgiving1;  // the rewards, and the shuffle
    static constexpr auto Guide2 = HotelWorldGuideStepEnum::WorldGuide_Thanksgiving2;  // where tokens come from
    using Base = Tamberlo::Config::Thanksgiving::Base;
    using Reward = Tamberlo::Config::Thanksgiving::Reward;
    using Bundle = Tamberlo::ConfigHub::BundleThanksGiving::Bundle;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_THANKSGIVING"; }
    void InitFromServerData(const Activity::Record& record) override;
    Row<Base> GetConfig() const { return _config; }
    StorageActivityThanksgiving& GetData() const;

    // --- The player's own hours -------------------------------------------------------------------------------------
    bool IsActivityOpened() override;  // they begin when this is first true
    bool IsActivityInReward() override;
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }
    int64_t GetActivityLeftTimeReal() const;  // milliseconds; below 0 afterwards
    std::string GetActivityLeftTimeStringReal();
    std::string TimeLeftText() override;
    bool IsFirstOpen = false;  // from the question that begins them until the next one

    // --- Tokens -----------------------------------------------------------------------------------------------------
    int TokensCount() const;
    int TokenByLevel() const;
    SpritePtr TokenSprite() const;
    bool TokenEnough(int token) { return IsActivityActive() && TokensCount() >= token; }
    bool IsTokenLevelReachMax() const { return TokenByLevel() >= _config->MaxTokenFromLevel; }
    bool WantsTokens() const { return bool(GetItemByOrder(GetData().LastUnlockedOrder + 1)); }  // a tile is covered
    bool CanShowLevelStartTip();
    void TokenAdd(int token, ItemChangeReasonArgs args);
    void TokenCost(int token, ItemChangeReasonArgs args);

    // --- Tiles, counted from 0 --------------------------------------------------------------------------------------
    bool TileIsUnlock(int index) const;
    Row<Reward> GetItemByOrder(int order) const { return _rewards.First(&Reward::Order, order); }
    Row<Reward> GetItemByShowOrder(int showOrder) const { return _rewards.First(&Reward::ShowOrder, showOrder); }
    Row<Reward> GetItemOnTile(int index) const;  // none while it is covered
    Row<Reward> RewardUnlock(int index);         // takes the tokens and grants quietly; none when that can't be

    // --- Videos: each day allows some more, and those not watched are kept ------------------------------------------
    bool HasAdvertsLeft() const;
    bool CanWatchAdvert();
    int SecondsUntilMoreAdverts() const;
    bool WatchAdvert(Delegate<void(bool isPaid)> onEnd);  // false when none has begun

    // --- Bundles, which the shop sells ------------------------------------------------------------------------------
    Rows<Bundle> GetBundleStore();
    int BundleBuyCount() const;  // that are left
    bool BundleCanBuy() const { return BundleBuyCount() > 0 && WantsTokens(); }
    void OnPurchase(const HotelShopConfig& shopConfig, ItemChangeReason reason);

    std::string Debug_AllClear();
    std::string Debug_AddToken(int tokenCount);
    std::string Debug_SetToNextDay();
    static std::string Debug_SetTokenLevelRate(int tokenRate);

private:
    void MeetGame() override;
    void ForgetRun() override { _tokenByLevelWhenLevelStart = 0; }
    void OfferInLevels();
    void OfferGuides();
    void OfferBundles();
    void ReadTables(const std::string& configJson);

    void OnLevelStart();
    int TokenOrdersOf(int levelId);
    void PayOrders(int count);
    bool HasWidget(const LevelVisit& visit) const;
    WidgetProgress WidgetShows() const;
    int CountFromLevel(int token);
    int64_t SinceOpenTime() const;
    void PayAdvert();
    void OnPaid(const Activity::NotedOrder& paid) override;

    Row<Base> _config;
    Rows<Reward> _rewards;
    Rows<Bundle> _bundles;
    int _tokenByLevelWhenLevelStart = 0;
};

}  // namespace Thanksgiving
