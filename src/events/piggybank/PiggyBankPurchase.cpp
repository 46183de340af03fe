/*
 * Sells a piggy and pays it out, even when the store answers after the run has ended. Purchase
 * saves a PiggyOrder under the product's id and then asks the store; the registered grant brings
 * the answer to PopRewardUIWindow, which takes the order back, adds the diamonds, moves the run on
 * and shows the result. An answer without a saved order gets one built from the present event; if
 * that fails too, the player sees a notice and no diamonds are added. Prices come from the store,
 * or from the table when it returns no product.
 */
#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "events/piggybank/PiggyBankActivityModel.h"
#include "events/piggybank/PiggyBankWindows.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/UserData.h"
#include "save/Save.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"

using Ferrunkit::DebugUtil;

// All it takes to pay a piggy out. It is kept from the start of a purchase, since the store may answer when the run is
// over, or in a later game that hasn't heard of the run yet.
struct PiggyOrder {
    std::string RunKey, ActivityId, ConfigId;
    std::string NextId;  // "": it is the last
    int RewardDown = 0, RewardUp = 0;

    void Keep(int shopId) const {
        // Take reads these by position, so both must change together. There is one order per
        // product: a new purchase writes over the one before.
        Json fields = Json::Array({RunKey, ActivityId, ConfigId, NextId, RewardDown, RewardUp});
        Preferences::Instance().SetText(KeyOf(shopId), fields.Write());
    }

    static std::optional<PiggyOrder> Take(int shopId) {
        if (!Preferences::Instance().Has(KeyOf(shopId))) return std::nullopt;
        const Json kept = Json::Parse(Preferences::Instance().GetText(KeyOf(shopId)));
        // Deleted as it is read, so an order is used once; a second answer for the product has to
        // go through OrderFor.
        Preferences::Instance().Delete(KeyOf(shopId));
        return PiggyOrder{kept[0].Text(), kept[1].Text(), kept[2].Text(), kept[3].Text(), kept[4].Int(), kept[5].Int()};
    }

    static std::string KeyOf(int shopId) { return "PIGGY_BANK_ORDER_" + std::to_string(shopId); }
    // Looks the run up by the order's key, not the present one, so a late answer reaches the run
    // it was bought in.
    auto Run() const { return Save::Hotel().HotelActivityData.ActivityPiggyBank.Get(RunKey); }
};

static void GrantPiggy(const HotelShopConfig& product, ItemChangeReason) {
    PiggyBankActivityModel::Instance().PopRewardUIWindow(product);
}

static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::PiggyBank, &GrantPiggy}};

static std::optional<StoreProduct> ProductOf(const PiggyBankActivityModel::Config& piggy) {
    auto product = StoreModel::Instance().GetProductInfo(piggy.ShopItemId);
    DebugUtil::Log("{0}", product ? "价格从平台获取" : "价格从配置表获取");
    return product;
}

std::string PiggyBankActivityModel::GetCurrentPrice(const std::string& configId) {
    const Config& piggy = *GetConfig(configId);
    auto product = ProductOf(piggy);
    return product ? product->LocalizedPriceString : piggy.CurPrice;
}

float PiggyBankActivityModel::GetCurrentPriceValue(const std::string& configId) {
    const Config& piggy = *GetConfig(configId);
    auto product = ProductOf(piggy);
    return product ? product->LocalizedPrice : piggy.Price;
}

std::string PiggyBankActivityModel::GetConfigIdByShopConfigId(int shopId) {
    auto& tables = Tamberlo::Config::PiggyBankActivityConfigManager::Instance();
    // Banks of the player's own chain go first, so they win over another bank with the same
    // product.
    for (const std::string& id : tables.GetPiggyBankActivityConfigIDs()) {
        if (GetConfig(id)->ShopItemId == shopId) return id;
    }
    auto other = tables.GetAllPiggyBankActivityConfigs().First(&Config::ShopItemId, shopId);
    return other ? other->Id : "";
}

std::optional<PiggyOrder> PiggyBankActivityModel::OrderFor(int shopId) {
    std::string id = Entity() ? GetConfigIdByShopConfigId(shopId) : "";
    if (id.empty()) return std::nullopt;
    const Config& piggy = *GetConfig(id);
    return PiggyOrder{StorageKey(), ActivityId(), id, ConfigIdAfter(id), piggy.RewardDown, piggy.RewardUp};
}

void PiggyBankActivityModel::Purchase(int shopId) {
    // With no order to keep, the store is asked all the same.
    if (auto order = OrderFor(shopId)) order->Keep(shopId);
    StoreModel::Instance().PurchaseOffer(shopId);
}

void PiggyBankActivityModel::PopRewardUIWindow(const HotelShopConfig& product) {
    ZovuzAD::SendGameEvent("GAME_EVENT_PIGGY_BANK_SUCCESS", std::to_string(product.Id));
    auto order = PiggyOrder::Take(product.Id);
    if (!order) order = OrderFor(product.Id);
    DebugUtil::Log("PiggyBankActivityModel:PopRewardUIWindow: configId {0}", order ? order->ConfigId : "");
    if (!order) {
        for (int line : {1, 2}) {
            DebugUtil::LogError("PiggyBankActivityModel:PopRewardUIWindow: configId ERROR {0}/2: shopConfig.Id {1}",
                                line, product.Id);
        }
        return CommonUtils::OpenCommonConfirmWindow({.DescString = "&key.UI_notice_order_resend_contactus"});
    }
    // Read before MoveOnFrom and CloseWindows can change what it depends on. The diamonds are paid
    // either way; missing files only replace the reward window with an announcement.
    bool lacksFiles = Entity() && !IsActivityResAllDownloaded();
    int diamonds = PurchasedSuccessfully(product, *order);
    MoveOnFrom(*order);
    CloseWindows();
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PIGGYBANK_ADD);
    if (lacksFiles) {
        DebugUtil::LogWarning("PiggyBankActivityModel:PopRewardUIWindow: IsActivityResourcesDownloaded ERROR: {0}",
                              ActivityId());
        return Rewards::Announce(Gameplay::UserData::Diamond);
    }
    PiggyBankRewardController::Open(diamonds);
}

// One that has been emptied while the store was asked pays as if it were full.
int PiggyBankActivityModel::PurchasedSuccessfully(const HotelShopConfig& product, const PiggyOrder& order) {
    DebugUtil::Log("PiggyBankActivityModel:PurchasedSuccessfully: shopConfig.Id{0} configId{1}", product.Id,
                   order.ConfigId);
    auto run = order.Run();
    int held =
        run && run->AllPiggyBankData.Has(order.ConfigId) ? int(run->AllPiggyBankData[order.ConfigId]->DiamondData) : 0;
    // With a RewardDown of 100 and a RewardUp of 200, 150 held pay 150, while 40 held, or a run
    // that is gone, pay 200.
    int diamonds = held >= order.RewardDown ? held : order.RewardUp;
    HotelDiamondModel::Instance().AddDiamond(
        diamonds, {ItemChangeReason::Iap, product.Product_Id, order.ConfigId, order.ActivityId}, false);
    return diamonds;
}

void PiggyBankActivityModel::MoveOnFrom(const PiggyOrder& order) {
    auto run = order.Run();
    // A run that already stands at another bank is left alone, so a repeated answer skips none: an
    // order for "1" with next "2" moves the run to "2", and the same order again does nothing.
    if (!run || run->NowDataId != order.ConfigId) return;
    // The present run moves on through the model; another one is changed directly in its save,
    // using the order's own NextId.
    if (order.RunKey == StorageKey()) return SelectNextConfigId();
    if (order.NextId.empty()) {
        run->IsFinishAll = true;
    } else {
        run->NowDataId = order.NextId;
    }
}
