#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <optional>

#include "app/core/Registered.h"
#include "config/ContentCheck.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "config/hub/OfferModules.h"
#include "config/hub/StoreModules.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Format.h"

namespace Tamberlo::ConfigHub {

// Whether what is sold with a discount gives as much more as it says than diamonds for the same money. All that can be
// had for diamonds counts as their number; a bundle with anything else in it, such as tokens of an event, passes.

static double DiamondsFor(int itemId) {
    auto& game = HotelConfigManager::Instance();
    if (itemId == ItemId::Diamond) return 1;
    if (itemId == ItemId::HighestWorldCoin) return 1.0 / WorldConfigModel::GetConfigWorld(1)->CurrencyRatio;
    if (itemId == ItemId::EndlessEnergy) return game.HotelGlobalConfig->EnergyGemPrice;
    auto item = game.GetData_ItemsConfig(itemId);
    return item ? double(item->CostDiamond) / std::max(item->PurchaseCount, 1) : 0;
}

static std::optional<double> WorthOf(const List<int>& items, const List<int>& counts) {
    double worth = 0;
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) {
        double each = DiamondsFor(items[i]);
        if (each <= 0) return std::nullopt;
        worth += each * counts[i];
    }
    return worth;
}

// At the rate of the largest pack that costs no more.
static double DiamondsForMoney(float price) {
    double rate = 0;
    for (auto& pack : BundleStore::BundleStoreConfigManager::Instance().GetConfig<BundleStore::Bundle>()) {
        auto product = HotelConfigManager::Instance().GetShopConfig(pack->IapId);
        if (pack->Items.size() != 1 || pack->Items[0] != ItemId::Diamond || !product || product->Price > price)
            continue;
        rate = std::max(rate, double(pack->ItemsCount[0]) / product->Price);
    }
    return rate * price;
}

static void Expect(ContentCheck& check, const ConfigManagerBase& module, int id, int productId, const List<int>& items,
                   const List<int>& counts, int percent) {
    auto product = HotelConfigManager::Instance().GetShopConfig(productId);
    auto worth = WorthOf(items, counts);
    if (!product || !worth || percent == 0) return;
    int saved = int(std::lround(100 - 100 * DiamondsForMoney(product->Price) / *worth));
    if (saved >= percent) return;
    check.Say(module.Path, Format("row {0} saves {1} %, not {2} %", id, saved, percent));
}

template <class Module, class Bundle>
static void CheckBundles(ContentCheck& check) {
    auto& module = Module::Instance();
    module.InitConfig();
    for (auto& row : module.template GetConfig<Bundle>()) {
        Expect(check, module, row->Id, row->IapId, row->Items, row->ItemsCount, row->Discount);
    }
}

static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    CheckBundles<BundleStore::BundleStoreConfigManager, BundleStore::Bundle>(check);
    CheckBundles<BundleThanksGiving::BundleThanksGivingConfigManager, BundleThanksGiving::Bundle>(check);
    CheckBundles<BundleChristmasCarnival::BundleChristmasCarnivalConfigManager, BundleChristmasCarnival::Bundle>(check);

    auto& offers = SpecialOffer::SpecialOfferConfigManager::Instance();
    offers.InitConfig();
    for (auto& row : offers.GetConfig<SpecialOffer::Bundle>()) {
        int percent = std::abs(std::atoi(row->Discount.c_str()));
        Expect(check, offers, row->Id, row->ShopItemId, row->RewardItemList, row->RewardItemCountList, percent);
    }
    auto& gifts = StageGift::StageGiftConfigManager::Instance();
    gifts.InitConfig();
    for (auto& control : gifts.GetConfig<StageGift::Control>()) {
        auto row = gifts.GetConfig<StageGift::Reward>().First(&StageGift::Reward::Id, control->Id);
        if (!row) continue;
        Expect(check, gifts, row->Id, control->ShopItemId, row->Items, row->ItemsCount,
               std::atoi(row->Discount.c_str()));
    }
}};

}  // namespace Tamberlo::ConfigHub
