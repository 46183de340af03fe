/*
 * Compares the keys held with those needed and offers one of two buttons, over pictures chosen by
 * the map. Each button starts the same closing tween, whose end closes the window and runs
 * CloseAction. The close and unlock buttons also bring back the home interface that opening put
 * aside; the lock button doesn't.
 */
#include "meta/unlock/UnlockController.h"

#include "meta/home/UIMainGroupController.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UnlockController)

Ref<UnlockController> UnlockController::Open(const Args& args, Action onClosed) {
    auto window = UIManager::Instance().OpenWindow<UnlockController>(AssetPath, UIWindowType::PopupTip, args);
    // The action is set only after the window has opened, so code that runs during opening can't
    // count on it; if no window comes up, it is dropped.
    if (window) window->CloseAction = std::move(onClosed);
    return window;
}

// From the locked button it is up to the CloseAction where the player goes.
void UnlockController::PrivateAwake() {
    BindClick("Unlock/close", {this, &UnlockController::CloseAndShowHome});
    BindClick("Unlock/ButtonGroup/UnLockButton", {this, &UnlockController::CloseAndShowHome});
    BindClick("Unlock/ButtonGroup/LockButton", {this, &UnlockController::CloseButtonClick});
}

void UnlockController::OnOpenWindow(const Args& args) {
    constexpr const char* atlas = "UIRestaurantListAtlas";
    int held = args.Get<int>(0), needed = args.Get<int>(1), mapId = args.Get<int>(2);
    CommonUtils::TweenOpen(FindObj("Unlock"));
    // Exactly one button shows: 4 keys of 5 give the locked one, 5 of 5 the unlocking one.
    FindObj("Unlock/ButtonGroup/LockButton")->SetActive(held < needed);
    FindObj("Unlock/ButtonGroup/UnLockButton")->SetActive(held >= needed);
    GetItem<Label>("Unlock/Text/NumberText")->SetText(Localized("UI_progress", held, needed));
    UIUtils::SetAtlasImage(GetItem<Image>("Unlock/NewRestaurant"), atlas,
                           Format("ui_cooking_restaurant_unlock_bg_1_{0}", mapId));
    UIUtils::SetAtlasImage(GetItem<Image>("Unlock/NewRestaurant/Dishes"), atlas,
                           Format("ui_cooking_restaurant_unlock_dishes_1_{0}", mapId));
    UIMainGroupController::HideOtherUIForPopPanel(false);
}

void UnlockController::CloseButtonClick() {
    EnableMask(true);
    CommonUtils::TweenClose(FindObj("Unlock"), {this, &UnlockController::OnFaded}, true);
}

void UnlockController::CloseAndShowHome() {
    CloseButtonClick();
    UIMainGroupController::TryAnimShow(this);
}

void UnlockController::OnFaded() {
    CloseWindowWithinUIMgr(true);
    CloseAction();
}
