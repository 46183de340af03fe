#pragma once
#include "events/common/offers/Event.h"
#include "events/piggybank/PiggyBankConfigs.h"
#include "save/records/StorageGifts.h"

class PiggyBankMainUIController;
class PiggyBankWarningController;
struct PiggyOrder;

// Each level won drops diamonds into a piggy, which can be bought out once it holds enough. Then the next piggy of the
// player's chain comes; after the last the event is over for this player. An empty id is that of the current piggy.
class PiggyBankActivityModel : public Activity::Event<PiggyBankActivityModel> {
public:
    static constexpr const char* TypeName = "PiggyBankActivityModel";
    static constexpr const char* PiggyBankCheck = "PiggyBankCheck";
    using Config = Tamberlo::Config::PiggyBankActivityConfig;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_NEW_PIGGY_BANK"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;
    bool IsActivityInReward() override;  // while there is a piggy that can be bought
    std::string TimeLeftText() override { return GetPiggyBankLeftTimeString(); }

    // --- The chain --------------------------------------------------------------------------------------------------
    StorageActivityPiggyBank& GetStorageActivityData();
    std::string GetNowConfigId();
    int GetActivedPiggyId();  // -1: none
    Row<Config> GetConfig(const std::string& configId = "");
    bool CheckIfCanOpen(const std::string& configId);
    void SelectNextConfigId();
    void CheckActivityEndTimeOut();  // once it is no longer open, says goodbye and ends it for the player

    // --- A piggy ----------------------------------------------------------------------------------------------------
    StorageActivityPiggyBankOneData& GetOneData(const std::string& configId = "");  // its life begins when first asked
    int64_t GetOneDataEndTime(const std::string& configId = "");                    // ms that are left; may be below 0
    std::string GetPiggyBankLeftTimeString();
    int GetRewardDiamondNumber(const std::string& configId = "");  // 0 while it can't be bought
    bool GetIsFull();
    bool GetAutoOpenState() { return IsActivityOpened() && !IsAutoOpenWindow; }
    void Introduce();            // gives it its first diamonds, once
    void RefreshNowPiggyBank();  // a new life, when its time is up

    void OnLevelEnd(bool won);
    int AddRandomDiamondData();  // answers how many have gone in
    bool IsGainDue();
    void PopUI();                                   // shows what levels have brought
    int UnseenGain() const { return _unseenGain; }  // it holds them already

    // --- Buying -----------------------------------------------------------------------------------------------------
    std::string GetCurrentPrice(const std::string& configId = "");
    float GetCurrentPriceValue(const std::string& configId = "");
    std::string GetConfigIdByShopConfigId(int shopId);
    void Purchase(int shopId);
    void PopRewardUIWindow(const HotelShopConfig& product);  // it is paid

    bool Debug_IsActivityOpened() { return EventBase::IsActivityOpened(); }
    static void DEBUG_ClearStorageActivityData();

    void CloseWindows();
    Ref<PiggyBankMainUIController> InsWindowUi;
    Ref<PiggyBankWarningController> InsWarningUi;
    bool IsAutoOpenWindow = false;  // the main window has been seen

private:
    void MeetGame() override;
    bool HasPiggy();
    void ForceResetStorageActivityData();
    std::string ConfigIdAfter(const std::string& configId);  // "": none
    void Finish();
    int64_t EndOfNewLife(const Config& piggy) const;
    int Fill(int diamonds);
    std::optional<PiggyOrder> OrderFor(int shopId);
    int PurchasedSuccessfully(const HotelShopConfig& product, const PiggyOrder& order);
    void MoveOnFrom(const PiggyOrder& order);

    int _unseenGain = 0;
};
