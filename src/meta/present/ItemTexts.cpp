// What CommonUtils tells players of items: it takes the wallet to know.

#include "config/core/HotelConfigManager.h"
#include "engine/data/Format.h"
#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"

std::string CommonUtils::GetItemText(int itemId, int count) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (item && item->Duration > 0) return GetInfinityEnergyNumText(count * item->Duration);
    bool isCap = HotelItemModel::GetItemTypeById(itemId) == eBoosterType::EnergyUpperLimit;
    return (isCap ? "+" : "x") + std::to_string(count);
}

void CommonUtils::SetRewardIconAndCount(Ref<Image> icon, Ref<Label> count, int itemId, int least, int most,
                                        const std::string& prefix, bool nativeSize) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (icon) {
        icon->SetSprite(item ? HotelItemModel::GetItemSprite(itemId) : nullptr);
        if (nativeSize) icon->SetNativeSize();
        icon->Host().SetLocalScale(1);
    }
    if (!count) return;
    bool isTime = item && HotelItemModel::Type2Booster(item->Type) == eBoosterType::EnergyInfinite;
    auto text = [&](int number) { return isTime ? GetInfinityEnergyNumText(number) : prefix + std::to_string(number); };
    count->SetText(least < most ? text(least) + "-" + text(most) : text(least));
    count->Host().SetActive(true);
}
