/*
 * Shows one outfit with its offer and runs the given callback when either buy button is tapped.
 * Open creates the window and hands over to ShowUI, which fills it before letting it appear.
 * Closing drops the window without calling back.
 */
#include "meta/fashion/HotelFashionConfirmController.h"

#include "engine/ui/Graphic.h"
#include "meta/fashion/OutfitSale.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(HotelFashionConfirmController)

Ref<HotelFashionConfirmController> HotelFashionConfirmController::Open(int fashionId, Action onBuy) {
    auto window = UIManager::Instance().OpenWindow<HotelFashionConfirmController>(
        "TarvikUI/Fashion/HotelFashionConfirm", UIWindowType::PopupTip);
    // Open may return nothing, in which case onBuy isn't called.
    if (window) window->ShowUI(fashionId, std::move(onBuy));
    return window;
}

void HotelFashionConfirmController::PrivateAwake() {
    OnClick("Root/BGGroup/CloseButton", {this, &HotelFashionConfirmController::OnClickClose});
    OnClick("Root/Content/BtBuyPrice", {this, &HotelFashionConfirmController::OnClickBuy});
    OnClick("Root/Content/BtBuyDiscount", {this, &HotelFashionConfirmController::OnClickBuy});
}

void HotelFashionConfirmController::ShowUI(int fashionId, Action onBuy) {
    auto outfit = HotelFashionModel::Instance().GetConfig(fashionId);
    // An unknown id closes the window before anything is stored, filled or reported.
    if (!outfit) return DismissNow();
    _buyCallBack = std::move(onBuy);
    SetTerm(*GetItem<Label>("Root/Title"), outfit->Name);
    GetItem<Image>("Root/Content/Icon")->SetSprite(HotelUtils::GetCommonSprite(outfit->Icon + "_have"));
    OutfitSale::ShowOffer(*FindObj("Root/Content"), *outfit, true);
    ZovuzAD::SendGameEvent("GAME_EVENT_POP_SHOW", "FASHION", std::to_string(fashionId));
    // Comes last, so the window appears with its title, picture and offer in place.
    Appear();
}

void HotelFashionConfirmController::OnClickBuy() {
    PlayClickSound();
    // The callback is taken out before the window is dismissed and runs after it, so whatever it
    // opens doesn't meet this window still up.
    Action buy = std::exchange(_buyCallBack, nullptr);
    DismissNow();
    buy();
}

void HotelFashionConfirmController::OnClickClose() {
    PlayCancelSound();
    Dismiss();
}
