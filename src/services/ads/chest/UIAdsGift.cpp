/*
 * Puts the chest offer on screen and hands a watched video over to AdsGiftModel, which opens the
 * chest. _view holds the question being asked, and so decides whether a close asks again or
 * leaves, and which analytics event a tap sends. The look is drawn in Open and read back from the
 * window's name when the chest is chosen.
 */
#include "services/ads/chest/UIAdsGift.h"

#include "engine/core/Random.h"
#include "meta/present/GiftBagOpenController.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/chest/AdsGiftModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(UIAdsGift, UINameConst::AdGiftUI)
WINDOW_CLASS_AT(UIAdsGift, UINameConst::AdGiftUINew)

Ref<UIAdsGift> UIAdsGift::Open() {
    // A draw of 0.7 opens AdGiftUINew, one of exactly 0.5 AdGiftUI. Both names are registered for
    // this class, so only the name tells the looks apart later.
    const char* path = Random::Instance().Unit() > 0.5f ? UINameConst::AdGiftUINew : UINameConst::AdGiftUI;
    return UIManager::Instance().OpenWindow<UIAdsGift>(path, UIWindowType::PopupTip);
}

bool UIAdsGift::IsUseNewUI() const { return WindowName == UINameConst::AdGiftUINew; }
std::vector<std::string> UIAdsGift::TaskCheckNameList() const { return {AdsGiftModel::TaskTriggerName}; }

void UIAdsGift::PrivateAwake() {
    _root = FindObj("Root");
    _watchButton = OnClick("Root/Button", {this, &UIAdsGift::OnWatch});
    OnClick("Root/BGGroup/CloseButton", {this, &UIAdsGift::OnClose});
}

void UIAdsGift::OnOpenWindow(const Args&) {
    AdsGiftModel::Instance().ReallyShowUIAdsGift();
    AdsGiftModel::SendShowMsg();
    InitViewStatus(View::Offer);
    Appear();
}

void UIAdsGift::InitViewStatus(View view) {
    _view = view;
    FindObj("Root/BGImage")->SetActive(view == View::Offer);
    FindObj("Root/BGImageSecend")->SetActive(view == View::Confirmation);
    if (view == View::Confirmation) SetTerm(*GetItem<Label>("Root/IntroduceText"), "UI_AD_gift_giveUp_desc");
}

void UIAdsGift::OnWatch() {
    constexpr float hiddenSeconds = 1;
    if (_view == View::Offer) {
        AdsGiftModel::SendWatchRV();
    } else {
        AdsGiftModel::SendCloseWatchRV();
    }
    PlayClickSound();
    _watchButton->SetActive(false);
    // The timer of an earlier tap goes first, or it could bring the button back before this tap's
    // second is over.
    _buttonReturn.Kill();
    _buttonReturn = Tween::Call(hiddenSeconds, {this, [this] { _watchButton->SetActive(true); }});

    // The chest is the player's even if this window has gone by then.
    ChestType chest = IsUseNewUI() ? ChestType::Purple : ChestType::Blue;
    auto answer = [window = Ref<UIAdsGift>(this), chest](bool watched, const std::string&) {
        if (window) window->Dismiss();
        if (watched) AdsGiftModel::Instance().OpenUIChest(chest);
    };
    AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::LevelAdPack, answer);
}

void UIAdsGift::OnClose() {
    PlayCancelSound();
    // _view changes before the tween ends, so a second tap on close during it already counts as
    // giving up, and a tap on watch as one from the confirmation.
    if (std::exchange(_view, View::Confirmation) == View::Offer) {
        CommonUtils::TweenClose(_root, {this, &UIAdsGift::AskOnceMore});
        return;
    }
    AdsGiftModel::SendCloseQuit();
    DismissNow();
}

void UIAdsGift::AskOnceMore() {
    // The answer to a video can dismiss the window while the tween runs, and it must not be
    // brought back then.
    if (IsClosing()) return;
    InitViewStatus(View::Confirmation);
    CommonUtils::TweenOpen(_root);
    AdsGiftModel::SendCloseShow();
}
