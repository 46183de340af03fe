/*
 * Shows the event's bundle with its items and price, and sells it. A tap on buy goes to
 * RecallModel, and when the purchase event comes back, the window fades out while the rewards fly,
 * then returns or closes depending on whether another may be bought. The items shown on opening
 * are kept, as the flights use them again.
 */
#include "events/recall/UIRecallBundle.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/common/offers/SoldBundles.h"
#include "events/recall/RecallModel.h"
#include "events/recall/RecallViews.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

void UIRecallBundle::Open() { UIManager::Instance().OpenWindow<UIRecallBundle>(Path, UIWindowType::PopupTip); }

void UIRecallBundle::PrivateAwake() {
    OnClick("Root/CloseButton", {this, &UIRecallBundle::OnClose});
    OnClick("Root/Button", {this, &UIRecallBundle::OnBuy});
    AddEvent(EventEnum::HOTEL_PurchaseSuccess_Recall, {this, &UIRecallBundle::OnPurchased});
    RecallViews::KeepTimeLeft(*GetItem<Label>("Root/Timer/TimerText"));
    HotelFashionModel::Instance().CreateCurCharacter(EmployeeType::WAITER, FindObj("Root/Waiter"), "idle");
}

void UIRecallBundle::OnOpenWindow(const Args&) {
    if (Row<RecallModel::Bundle> bundle = RecallModel::Instance().GetBundleConfig()) {
        _items = Rewards::Of(bundle->ItemId, bundle->ItemCount);
        GetItem<Label>("Root/Button/Text")->SetText(Activity::SoldBundles::Price(bundle->ShopItemId));
    }
    Rewards::Show(*FindObj("Root/Items"), _items);
    Appear();
}

void UIRecallBundle::OnBuy() {
    PlayClickSound();
    // The event may have ended, or the last purchase been made, while the window stood open; it
    // then closes.
    if (!RecallModel::Instance().BundleCanBuy()) return Dismiss();
    RecallModel::Instance().Purchase();
}

void UIRecallBundle::OnClose() {
    PlayCancelSound();
    Dismiss();
}

// It makes way for the flights, and comes back if there is another to buy.
Routine UIRecallBundle::HandOver() {
    constexpr float fadeSeconds = 0.2f;
    EnableMask(true);
    RecallViews::FlyItems(*FindObj("Root/Items"), _items);
    Host().GetOrAdd<CanvasGroup>();  // stays, and keeps it out of sight
    CommonUtils::TweenAlpha(Host(), 0, fadeSeconds);
    co_await Seconds(RewardFlight().Seconds);
    // OnPurchase has counted the sale before its event starts this routine, so the answer already
    // includes it.
    if (!RecallModel::Instance().BundleCanBuy()) co_return DismissNow();
    CommonUtils::TweenAlpha(Host(), 1, fadeSeconds);
    EnableMask(false);
}
