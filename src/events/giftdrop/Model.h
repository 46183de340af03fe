#pragma once
#include "config/events/CarnivalConfigs.h"
#include "events/common/offers/Event.h"
#include "level/themes/figures/SantaClaus.h"
#include "meta/present/Rewards.h"
#include "save/records/StorageCarnivals.h"

struct HotelShopConfig;
namespace Tamberlo::ConfigHub::BundleChristmasCarnival {
struct Bundle;
}

namespace ChristmasCarnival {

namespace Config = Tamberlo::Config::ChristmasCarnival;
using Tamberlo::ConfigHub::BundleChristmasCarnival::Bundle;

// The gift-drop carnival. Santa crosses some levels and throws gifts; what the waiter has picked up is paid with the
// win. The stockings among them let a tree grow, and buy things in an exchange.
class Model : public Activity::Event<Model>, public SantaSender {
public:
    static constexpr const char* TypeName = "ChristmasCarnival.Model";
    static constexpr const char* AnalyticsName = "Christmas_2022";
    static constexpr auto NoticeGuide = HotelWorldGuideStepEnum::WorldGuide_ChristmasCarnival2022Notice,
                          MainGuide = HotelWorldGuideStepEnum::WorldGuide_ChristmasCarnival2022MainUI;
    enum BundleLimitType { None, PerDay, Once };

    // What the cheat panel forces.
    struct Overrides {
        bool Santa = false, BonusTime = false, Magnet = false;
        std::optional<float> QuickEnterTime;
    };

    int LevelId = 0;  // from the start of a level until it is left
    bool IsSantaActive = false;
    bool ShouldPopMainUI = false;  // the last level was won
    bool IsFirstOpen = false;
    Overrides Forced;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_XMAS_2022"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;  // sets up a new run when this is first true
    bool IsActivityInReward() override { return EventBase::IsActivityInReward() && GetConfig(); }
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }

    static Config::ChristmasCarnivalConfigManager& Tables();
    static Row<Config::Base> GetConfig();
    static int TokenId();  // the item of the first gift; 0 without any
    StorageActivityChristmasCarnival& GetData() const;

    bool AutoOpen();
    bool AutoOpenNotice() { return IsActivityActive() && !GetData().PoppedNotice; }
    void OpenNotice();
    static void OpenMainUI();
    static void PopMainUI();
    static void SendUIShowBI(const std::string& window);
    static void ReleaseRes();

    // --- Levels -----------------------------------------------------------------------------------------------------
    bool IsLevelMatch(int levelId) const;
    bool CanShowLevelStartTip() { return IsActivityActive() && IsLevelMatch(-1); }
    void OnLevelStart(int levelId);
    void OnLevelEnd(int levelId, bool won);
    void OnLevelQuit();
    void FlyPickedGifts();  // to the widget beside the result
    Vec2 GetSchedulePos();  // of that widget, or of the last one

    Row<LevelData> GetLevelDataByMapId(int mapId) const override;
    Row<GiftData> GetGiftDataById(int id) const override;
    List<int> GiftList() const override { return GetConfig() ? GetConfig()->GiftList : nullptr; }
    int TakeGiftThrowIndex() override;
    int GiftNumber() const override { return _giftNumber; }
    bool IsBonusTime() const override { return _isBonusTime; }
    bool IsHasMagnet() const override { return Forced.Magnet || GetData().HasMagnet; }

    // --- The tree ---------------------------------------------------------------------------------------------------
    int GetTreeLevel() const;
    void SetTreeLevel(int level);  // one that the table has
    static Row<Config::TreeLevel> GetTreeConfigByLevel(int level);
    Row<Config::TreeLevel> NextTreeLevel() const { return GetTreeConfigByLevel(GetTreeLevel() + 1); }
    bool IsTreeTopLevel() const { return GetTreeLevel() >= int(Tables().TreeLevelList.size()); }
    int GetLeftCountLevelUpTree() const;          // below 0: there is more than enough
    std::optional<Rewards::Items> UpgradeTree();  // answers what the new level has brought

    // --- The exchange. Its window counts how often an offer is taken ------------------------------------------------
    static Rows<Config::ExchangeData> GetExchangeDatas() { return Tables().ExchangeDataList; }
    bool CheckCanExchange() const;
    bool CheckCanExchangeByIndex(int index) const;
    std::optional<ItemData> TryToExchange(int index, int id);  // answers the goods
    bool TryToExchangeItems(const List<int>& itemsFrom, const List<int>& countsFrom, const List<int>& itemsTo,
                            const List<int>& countsTo, int id);

    // --- Bundles ----------------------------------------------------------------------------------------------------
    static Rows<Bundle> GetBundleList();  // of the player's group
    static Row<Bundle> GetBundle(int bundleId);
    static Row<Config::BundleConfig> GetActivityBundleCfg(int bundleId);
    static std::string GetBundlePrice(int bundleId);
    bool BundleCanBuy(int bundleId) const;
    int64_t GetBundleNextValidLeftTime(int bundleId) const;  // milliseconds
    void BuyBundle(int bundleId);                            // a free one is granted at once
    void OnPurchase(const HotelShopConfig& product);
    void UpdateBundleRedPoint();

    // --- The bubble at home -----------------------------------------------------------------------------------------
    bool CheckCanShowFlyBubble() { return CheckOtherCondition() && IsFlyBubbleShowCountDownFinish(); }
    Routine ShowFlyBubble();
    bool ShowAD();

private:
    void MeetGame() override;
    void ForgetRun() override;
    bool CanTakePaid() override { return IsActivityOpened(); }  // afterwards Santa comes no more
    void OnPaid(const Activity::NotedOrder& paid) override;
    void OnFrame() override;
    void OfferGuides();
    void OfferGuest();
    void SetUpRun();
    WidgetProgress TokensAroundLevel() const;

    bool ShouldShowSanta();
    bool DrawSanta();
    bool ShouldShowBonusTime();
    int DrawGiftNumber() const;

    void OnPurchaseFree();
    void GrantBundle(const Bundle& bundle, StorageActivityChristmasCarnival& record);

    bool CheckOtherCondition();
    bool IsFlyBubbleShowCountDownFinish() const;
    void OnAdvertEnd(bool watched, ItemData reward);

    bool _isBonusTime = false;
    int _giftNumber = 0;
    Rewards::Items _paidGifts;  // of the last level; one that is picked up after its end doesn't count
    Vec2 _schedulePos;
    float _untilRedPoint = 0;
    uint64_t _noBubbleUntil = 0;  // by the server's clock
};

StorageActivityChristmasCarnival& RecordOfRun(const std::string& storageKey);
Rewards::Items PickedGifts();  // of the level that runs, or has just ended

}  // namespace ChristmasCarnival
