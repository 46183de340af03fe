/*
 * Gives one way to read and change anything the player owns, by its resource id. The currencies,
 * energy and wands are passed on to their models, the removal of ads is a flag in another part of
 * the save, and other ids are counted in BoostsData. The switches of GetRes, SetRes, AddRes and
 * CosumeRes belong together: a resource that gets a model of its own needs a look at all four.
 * Icons come from the item's config row, names and descriptions from the localized texts.
 */
#include "player/wallet/UserData.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/StringExtension.h"
#include "config/ContentCheck.h"
#include "engine/data/Format.h"
#include "player/HotelUtils.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "save/records/StorageMain.h"
#include "ui/texts/LocalizationManager.h"

namespace Gameplay {

static const Framework::Offered<UserData> NAMELESS;

// Adds a rule to the check of the configs: the price of a room item has to name one of the ids
// listed here.
static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    check.Exists("currency of the home", [](const std::string& id) {
        constexpr int payable[] = {UserData::Diamond, UserData::Coin, UserData::Star, UserData::MagicWand,
                                   UserData::ExhibitionDecoCoin};
        return std::ranges::count(payable, StringExtension::ToInt(id)) > 0;
    });
    check.In("configs/home/room_item").Lead("currency of the home", "v.Item_Price");
}};

// Resources that no model keeps are counted by themselves.
static int PlainCount(int resourceId) { return Save::Hotel().BoostsData.Get(std::to_string(resourceId)); }
static void SetPlainCount(int resourceId, int count) {
    Save::Hotel().BoostsData.Set(std::to_string(resourceId), count);
}

// That is kept by the root of an older game, which a save needn't have.
static bool AreAdsRemoved() {
    // Without that root, ads count as not removed, and RemoveAds below has nowhere to note it.
    auto* main = StorageManager::Instance().GetStorage<StorageMain>();
    return main && main->RemoveAd;
}

static void RemoveAds() {
    if (auto* main = StorageManager::Instance().GetStorage<StorageMain>()) main->RemoveAd = true;
}

int UserData::GetRes(int resourceId) {
    // What the answer counts depends on the id: seconds for endless energy, 0 or 1 for the removal
    // of ads, pieces for the rest.
    switch (resourceId) {
        case Diamond: return HotelDiamondModel::Instance().DiamondNumber();
        case Coin: return HotelCoinModel::Instance().CoinNumber();
        case Energy: return HotelEnergyModel::Instance().EnergyNumber();
        case Star: return StarModel::Instance().StarNumber();
        case MagicWand: return MagicWandModel::Instance().MagicWandNumber();
        case ChallengeCupCurrency:
        case ExhibitionDecoCoin: return HotelItemModel::Instance().ItemNumber(resourceId);
        // The model counts in milliseconds. Part of a second is dropped, so 1500 gives 1.
        case infinity_energy: return int(HotelEnergyModel::Instance().EnergyUnlimitedLeftTime() / 1000);
        case RemoveAd: return AreAdsRemoved();
        default: return PlainCount(resourceId);
    }
}

void UserData::SetRes(int resourceId, int count, const Reason& reason) {
    switch (resourceId) {
        case Diamond: HotelDiamondModel::Instance().SetDiamondNumber(count); break;
        case Coin: HotelCoinModel::Instance().SetCoin(count); break;
        case Energy: HotelEnergyModel::Instance().SetEnergy(count); break;
        case Star: StarModel::Instance().SetStarNumber(count); break;
        case MagicWand: MagicWandModel::Instance().SetMagicWandNumber(count); break;
        // Seconds become milliseconds, widened before the multiplication so that large counts
        // don't overflow.
        case infinity_energy: HotelEnergyModel::Instance().SetEnergyUnlimitedTime(int64_t(count) * 1000, reason); break;
        case RemoveAd: RemoveAds(); break;
        default: SetPlainCount(resourceId, count);
    }
}

void UserData::AddRes(int resourceId, int count, const Reason& reason, bool disEvent) {
    switch (resourceId) {
        case Diamond: HotelDiamondModel::Instance().AddDiamond(count, reason, disEvent); break;
        case Coin: HotelCoinModel::Instance().AddCoin(count, reason, disEvent); break;
        case Energy: HotelEnergyModel::Instance().AddEnergy(count, reason); break;
        case Star: StarModel::Instance().AddStar(count, reason, disEvent); break;
        case MagicWand: MagicWandModel::Instance().AddMagicWand(count, reason, disEvent); break;
        case infinity_energy: break;
        case RemoveAd: RemoveAds(); break;
        // A plain count stops at INT_MAX instead of wrapping round to a negative number.
        default: SetPlainCount(resourceId, AddCapped(PlainCount(resourceId), count));
    }
}

void UserData::CosumeRes(int resourceId, int count, const Reason& reason, bool disEvent) {
    switch (resourceId) {
        case Diamond: HotelDiamondModel::Instance().CostDiamond(count, reason, disEvent); break;
        case Coin: HotelCoinModel::Instance().CostCoin(count, reason); break;
        case Energy: HotelEnergyModel::Instance().CostEnergy(count, reason); break;
        case Star: StarModel::Instance().CostStar(count, reason); break;
        case MagicWand: MagicWandModel::Instance().CostMagicWand(count, reason); break;
        case ChallengeCupCurrency:
        case ExhibitionDecoCoin: HotelItemModel::Instance().CostItem(resourceId, count, reason); break;
        case infinity_energy: break;
        case RemoveAd: RemoveAds(); break;
        default:
            // A cost that isn't covered leaves the count as it is and says nothing: 5 less 8 stays
            // 5. Asking for a count above 0 keeps a negative cost from adding to the balance.
            if (count > 0 && PlainCount(resourceId) >= count) SetPlainCount(resourceId, PlainCount(resourceId) - count);
    }
}

void UserData::AddRes(const std::vector<ItemData>& gains, const Reason& reason) {
    for (const ItemData& gain : gains) AddRes(gain, reason);
}

void UserData::CosumeRes(const std::vector<ItemData>& costs, const Reason& reason) {
    // Costs are taken one after the other, with no way back if a later one isn't covered. Ask
    // CanAfford for the list first.
    for (const ItemData& cost : costs) CosumeRes(cost, reason);
}

bool UserData::CanAfford(const std::vector<ItemData>& costs) {
    // An empty list can be afforded.
    return std::ranges::all_of(costs, [](const ItemData& cost) { return CanAfford(cost); });
}

SpritePtr UserData::GetResourceIcon(int resourceId, ResourceSubType subType) {
    auto item = HotelItemModel::GetItemConfigByID(resourceId);
    // Resources without a row in the table of items have no icon, so callers must be ready for
    // null.
    if (!item) return nullptr;
    // Big has no test of its own; it gets the last choice, the full image.
    const auto& name = subType == ResourceSubType::Small      ? item->ImageSmall
                       : subType == ResourceSubType::FlyImage ? item->FlyImage
                                                              : item->Image;
    SpritePtr icon = HotelUtils::GetCommonSprite(name);
    if (!icon) Ferrunkit::DebugUtil::Log("ResourceId:{0}", resourceId);
    return icon;
}

SpritePtr UserData::GetPriceIcon(int resourceId) {
    // The picture of coins changes with the world, so it can't come from the row of the coin item.
    return resourceId == Coin ? HotelUtils::GetCurCoinSprite() : GetResourceIcon(resourceId);
}

// The key is built from the id: 151 looks up "UI_boost_name_151", so a new resource needs texts
// under its number.
std::string UserData::GetResourceName(int resourceId) { return Localized(Format("UI_boost_name_{0}", resourceId)); }
std::string UserData::GetResourceDesc(int resourceId) { return Localized(Format("UI_boost_desc_{0}", resourceId)); }

std::string UserData::ParseRewardNumText(int resourceId, int count) {
    constexpr int minute = 60, hour = 3600;
    if (resourceId != infinity_energy && resourceId != vkinfinity_energy) return std::to_string(count);
    // Only full hours are written in hours: 7200 is "2h" but 5400 is "90m". Below, seconds that
    // don't fill a minute are dropped, so 90 becomes "1m".
    if (count % hour == 0) return std::to_string(count / hour) + Localized("UI_common_time_h");
    return std::to_string(count / minute) + Localized("UI_common_time_m");
}

}  // namespace Gameplay
