#pragma once
#include <map>
#include <optional>

#include "app/core/Registered.h"
#include "config/core/GameTables.h"
#include "engine/core/Singleton.h"
#include "player/analytics/ItemChangeReason.h"
#include "services/store/payments/PaymentService.h"

// The one place where things are bought for money. An id is that of a row of the shop's table.
class StoreModel : public Singleton<StoreModel> {
public:
    // The table and the bus hold the numbers.
    enum class eProductType {
        None = 0,
        Diamond = 0,
        Gold = 1,
        Sale = 2,  // another product at a lower price
        Bundle = 3,
        StaterPack = 4,
        SpecialOffer = 5,
        PiggyBank = 6,
        BattlePassGoldenTicket = 8,
        Recall = 9,
        MonthlyCard = 10,
        LimitBundle = 12,
        Summer = 13,
        AutumnBp = 14,
        WinterBp = 15,
        ThanksGiving = 16,
        BPXmas2021 = 17,
        XmasCarnival = 18,
        BPValentine2022 = 19,
        WeeklyCard = 21,
        Growth = 23,
        BPMarch2022 = 24,
        BPEaster2022 = 25,
        UpgradeSpeedUp = 26,
        Easter2022 = 27,
        MagicGift = 28,
        BPMayParty2022 = 29,
        StageGift = 30,
        BPFarm2022 = 31,
        BPCamp2022 = 32,
        IndependenceDayGift = 33,
        BPForest2022 = 34,
        RvShop = 35,
        BPParis2022 = 36,
        CorsairGift = 37,
        BPCircus2022 = 38,
        BPHalloween2022 = 39,
        Halloween2022 = 40,
        BPAnimal2022 = 41,
        BPChristmas2022 = 42,
        BPFashionprom2023 = 43,
        FashionGift = 44,
        BPSuperBowl2023 = 45,
        BPSpringStage2023 = 46,
    };
    static constexpr int AnyProductType = -1;
    using Callback = Delegate<void(const HotelShopConfig&, const std::string& transactionId)>;

    // What a grant may tell analytics of its purchase.
    struct BIIAPExtra {
        std::string data1, data2, data3, productId, transactionId;
    };

    // How it ends is told on the bus: OnPurchaseOrReward (the type as an int, the id) and HOTEL_PURCHASE_SUCCESS (the
    // id), or OnPurchaseFailOrCancel. That may be much later, or in another run of the game.
    void Purchase(int purchaseId);
    void PurchaseOffer(int purchaseId);  // from a window of its own: without a network, a notice instead
    void OnPurchased(bool success, const std::string& productId, const StoreProduct* product,
                     PurchaseFailureReason failureReason);
    void GetIPAReward(const HotelShopConfig& cfg, const std::string& transID);  // it is paid
    void ForRewards(const HotelShopConfig& cfg, ItemChangeReason reason);       // by its ProductGrant
    void ListenForPurchases();  // for those of an earlier run: they are granted once the player is at home

    // Under a product type, or AnyProductType. One that is there already moves to the end.
    void AddOnGetIPARewardCallback(Callback callback, int productType);
    void AddOnIPARewardFailedCallback(Callback callback, int productType);
    void InvokeIPARewardCallback(bool success, int productType, const HotelShopConfig& shopConfig,
                                 const std::string& transactionID);

    static Row<HotelShopConfig> GetShopConfigById(int shopConfigId);
    static const std::string& GetProductId(const HotelShopConfig& shopConfig) { return shopConfig.Product_Id; }
    std::optional<StoreProduct> GetProductInfo(int shopItemId) const;
    std::string GetPriceString(int id) const;  // the store's; else the table's dollars; else "error:17"

    static bool CheckOnline();          // false: the player has been told that there is no network
    static bool CheckOnlineForOffer();  // the same, in the words of an offer
    void DEBUG_PrintIAP() const;

private:
    using Callbacks = std::map<int, std::vector<Callback>>;
    Callbacks _onGetIPAReward, _onIPARewardFailed;
};

// What a product of one type grants; a feature adds the rows of its own:
//   static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::Growth, &GrantFund}};
// It stores all at once, and expects neither its window nor its offer to be there any longer. One that can't grant
// throws: that is an error in the log, as is a type without a row, and the player is told to write to us.
struct ProductGrant {
    StoreModel::eProductType Type;
    void (*Grant)(const HotelShopConfig& product, ItemChangeReason reason);
};
