// What CommonUtils and UIInterface tell players of items: it takes the wallet to know.

#include "config/core/HotelConfigManager.h"
#include "engine/data/Format.h"
#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

using Gameplay::UserData;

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

void UIInterface::ShowLackResMsgBox(int resourceId, Action onClose, Action onPlay) {
    bool isShown = resourceId == UserData::Star || resourceId == UserData::Diamond;
    ShowMsgBoxWithTexture(
        {.title = Localized("UI_HOME_LACKCOINS_Title"),
         .content = Localized("UI_HOME_LACKCOINS_Content"),
         .txtOk = Localized("UI_HOME_LACKCOINS_BUTTON_StartColoring"),
         .onButtonOk = onPlay ? onPlay : onClose,
         .onButtonCancel = onClose,
         .atlasName = isShown ? "NormalAtlas" : "",
         .imgName = resourceId == UserData::Star ? "ui_home_icon_pinkstar" : "ui_home_icon_coingroup_2"});
}
