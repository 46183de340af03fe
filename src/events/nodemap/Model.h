#pragma once
#include "config/events/TrackConfigs.h"
#include "events/common/offers/Event.h"
#include "guide/world/GuideSteps.h"
#include "meta/present/Rewards.h"
#include "save/records/StorageThemedEvents.h"

struct HotelShopConfig;

namespace EventHalloween2022 {

namespace Config = Tamberlo::Config::EventHalloween2022;

enum class RewardCode { Ok, UnknownError, Gained, NotReach, NotPay, InCd };

// The pumpkin trail: wins on the main map bring tickets, a ticket starts a level of the event's own hotel, and each
// level won there passes a node with a free reward and a golden one.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "EventHalloween2022.Model";
    static constexpr GuideId Guide1 = GuideId::WorldGuide_EventHalloween2022_1,
                             Guide2 = GuideId::WorldGuide_EventHalloween2022_2,
                             Guide3 = GuideId::WorldGuide_EventHalloween2022_3,
                             Guide4 = GuideId::WorldGuide_EventHalloween2022_4,
                             Guide5 = GuideId::WorldGuide_EventHalloween2022_5;
    using OnGranted = Delegate<void(const Rewards::Items&)>;  // they are in the wallet, and yet to be shown

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_HALLOWEEN2022"; }
    void InitFromServerData(const Activity::Record& record) override;
    DownloadUtils::FileList GetOtherResFiles() override;

    static Config::EventHalloween2022ConfigManager& ConfigMgr();
    const Config::Base& ConfigBase() const { return *_base; }  // once a run has been taken
    StorageEventHalloween2022& GetData() const { return RecordOfRun(StorageKey()); }
    bool HasData() const;

    // --- Tickets ----------------------------------------------------------------------------------------------------
    void AddTicket(int count, const std::string& reason);
    void AddTicketProgress(int progress, const std::string& reason);
    bool ResEnoughToJoinLevel() const { return GetData().TicketCount > 0; }
    bool CanBuyTicket();
    Row<Config::BuyTicket> GetCurrentBuyTicketConfig() const;
    bool BuyTicket(const ItemData& cost);

    // --- Levels -----------------------------------------------------------------------------------------------------
    bool IsActivityLevel(int levelId) const;
    void AddLevel(int count) { GetData().Level += count; }
    int GetNextLevelId() const;  // 0 after the last
    bool HasPassedAllLevel() const;
    bool NeedWarning();
    bool NeedSchedule(int levelId);
    void OnLevelEnd(int levelId, bool won);
    void RewindHotel(int levelId) const;  // it is the next one there, whatever has been played

    // --- Its scene --------------------------------------------------------------------------------------------------
    static bool IsInScene();
    void Enter();
    static void Quit(bool useLastRoom);
    void EnterHotel();
    bool TryEnterLevel(bool showOtherUi);
    bool TryEnterLevelAgain();

    // --- Rewards and the golden pass --------------------------------------------------------------------------------
    RewardCode GetReward(const Config::Node& node, const OnGranted& onGranted = nullptr);
    std::vector<Activity::OwedReward> Owes() override;  // by node
    RewardCode GetAdReward(const OnGranted& onGranted = nullptr);
    void RefreshAdStatus();
    int AdBoxesLeft();
    int GetStatus(bool viewed) const { return viewed ? GetData().StatusViewed : GetData().Status; }
    int GetBundleShopId() const;
    std::string GetBundlePrice() const;
    void Purchase();
    void OnPurchase(const HotelShopConfig& product);

    // --- What comes by itself ---------------------------------------------------------------------------------------
    bool CheckAutoPopEveryDay();
    bool CheckAutoPopPassLevel();
    void TryAutoPopPurchase();
    void Check();  // as a link of WorldCheckModel's chain
    Routine DoGuide(GuideId guide, Action readyAction = nullptr);

    void SendGameEvent(const char* name) const;

private:
    enum class RewardBIType { Free, Pay, Ads };

    static StorageEventHalloween2022& RecordOfRun(const std::string& storageKey);
    void MeetGame() override;
    bool CanTakePaid() override { return EventBase::CanTakePaid() && GetStatus(false) == 0; }
    void OnPaid(const Activity::NotedOrder& paid) override;
    void OfferEntrance();
    void OfferWidget();
    void OfferGuides();
    void OfferGuest();
    void OnLevelStart(const BaseEvent& event);
    bool CountsLevels();
    bool IsTipDue() { return CheckAutoPopEveryDay() || CheckAutoPopPassLevel(); }
    void PopTip();
    std::vector<Activity::OwedReward> OwedAt(const Config::Node& node);
    ItemChangeReasonArgs GetItemChangeReasonRewardBI(RewardBIType kind) const;

    Row<Config::Base> _base;
    int _todayFinishLevelCount = 0;  // wins on the main map since the game was started
    bool _hasShownEntrance = false;
    bool _widgetEarnsTicket = false;  // the bar that it shows is about to be full
};

}  // namespace EventHalloween2022
