#pragma once
#include <cstdint>
#include <string>

#include "config/hub/StoreModules.h"
#include "meta/present/Rewards.h"
#include "save/records/StorageShop.h"

// A card that is bought for money: it pays once at the purchase, and then once a calendar day (UTC) for as long as it
// lasts. Days without a claim are lost. The three cards differ only in these members.
struct PaidCard {
    using Base = Tamberlo::ConfigHub::PrivilegeCard::PrivilegeCardBase;
    using Bundle = Tamberlo::ConfigHub::PrivilegeCard::PrivilegeCardBundle;
    using Stamp = Saved<uint64_t> StorageEventPrivilegeCard::*;
    struct Columns {
        List<int> Base::*Ids, Base::*Counts;
    };
    static const PaidCard Monthly, Weekly, Permanent;

    const char* Name;  // of its panel in a window
    int ConfigIndex;
    bool Expires;
    Columns AtPurchase, EachDay;
    int Bundle::* ShopIdColumn;
    Stamp BuyTime, RewardTime;
    ItemChangeReason DailyReason;
    const char* PurchaseEvent;  // carries the card's row

    bool IsActive() const;
    int GetLeftTime() const;  // days, today among them; of a card that doesn't run, all that it would
    std::string GetLeftTimeString() const;

    Rewards::Items PurchaseReward() const { return ItemsOf(AtPurchase); }
    Rewards::Items DailyReward() const { return ItemsOf(EachDay); }
    bool CanGetDailyReward() const;
    bool GetDailyRewardDone() const;
    bool GetDailyReward() const;  // false when there is none to get; the last one ends the card

    int ShopId() const;  // 0: it isn't sold
    std::string GetPrice() const;
    void Purchase() const;
    void Get(ItemChangeReason reason) const;  // its days begin; throws when it has no row

private:
    Rewards::Items ItemsOf(Columns columns) const;
    int Duration() const;
    int DaysLeftAt(uint64_t now) const;  // today among them; 0 when it doesn't run, or has no end
    void PayOutDays(int days) const;
    bool HasShopRow() const;
};
