#pragma once
#include "config/Tables.h"
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

struct HotelShopConfig;

namespace Tamberlo::Config {

// A bank that fills with diamonds until it is bought.
struct PiggyBankActivityConfig {
    std::string Id;  // a number
    std::string Name;
    int UnlockLevel = 0;
    List<int> OpenType;
    List<int> OpenTypeParam;
    int RewardBegin = 0;  // diamonds that are in it at first,
    int RewardDown = 0;   // that it must hold to pay anything,
    int RewardUp = 0;     // and that it can hold
    int ShopItemId = 0;   // the product
    int InitialDiamond = 0;
    float Price = 0;  // while the store is silent
    std::string CurPrice;
    int LiveTime = 0;  // s
    bool IsTimeoutClear = false;
    List<int> RandomDropDiamond;  // at least, and below
    std::string BoxPriceDiscount;
    std::string IconPriceDiscount;
    std::string IconBox;
    std::string IconBoxFull;
    FIELDS(PiggyBankActivityConfig, Id, Name, UnlockLevel, OpenType, OpenTypeParam, RewardBegin, RewardDown, RewardUp,
           ShopItemId, InitialDiamond, Price, CurPrice, LiveTime, IsTimeoutClear, RandomDropDiamond, BoxPriceDiscount,
           IconPriceDiscount, IconBox, IconBoxFull)

    Row<HotelShopConfig> GetShopConfig() const;
};

// A link of a chain of banks.
struct PiggyListConfig {
    int Id = 0;
    int PiggyConfigId = 0;  // the bank
    int NextPiggyId = 0;    // the next link; the last one names none that is there
    std::string Desc1;
    FIELDS(PiggyListConfig, Id, PiggyConfigId, NextPiggyId, Desc1)
};

// Players by what they have paid. Each bound is a number as a text: dollars, or days since the last purchase.
struct UserGroupConfig {
    std::string AvgPaymentMax;
    std::string AvgPaymentMin;
    std::string Desc;
    int Id = 0;
    std::string LastPaymentTimeMax;
    std::string LastPaymentTimeMin;
    std::string PaymentAmountMax;
    std::string PaymentAmountMin;  // below 0: for all that fit nowhere else
    int PiggyListId = 0;           // the first link of their chain
    FIELDS(UserGroupConfig, AvgPaymentMax, AvgPaymentMin, Desc, Id, LastPaymentTimeMax, LastPaymentTimeMin,
           PaymentAmountMax, PaymentAmountMin, PiggyListId)

    // Each measure must lie above its least value, and not above its greatest.
    bool Fits(double totalCents, double elapsedMilliseconds, double averageCents) const;
    bool IsForOthers() const;
};

// The banks of the piggy-bank event. What the player has paid when they are first asked for decides on the chain for
// the whole event.
class PiggyBankActivityConfigManager : public Singleton<PiggyBankActivityConfigManager> {
public:
    void InitConfigs(std::string_view configJson);
    void ResetUserGroup() { _chain = nullptr; }  // the player's chain is worked out again

    Row<UserGroupConfig> GetUserGroupConfig();
    Row<PiggyListConfig> GetPiggyListConfig();
    Rows<PiggyBankActivityConfig> GetPiggyBankActivityConfigs();  // the player's, in order; all when there is no chain
    std::vector<std::string> GetPiggyBankActivityConfigIDs();     // sorted as texts
    const Rows<PiggyBankActivityConfig>& GetAllPiggyBankActivityConfigs() const { return _banks; }
    std::vector<std::string> PiggyBankIdList() const;             // of all, sorted as texts
    Row<PiggyBankActivityConfig> GetConfig(std::string id = "");  // "": the present one

    // Answered by the event.
    Hook<std::string()> StorageKey{[] { return ""; }};
    Hook<std::string()> GetNowConfigId{[] { return ""; }};

private:
    Rows<UserGroupConfig> _groups;
    Rows<PiggyListConfig> _links;
    Rows<PiggyBankActivityConfig> _banks, _chain;
};

}  // namespace Tamberlo::Config
