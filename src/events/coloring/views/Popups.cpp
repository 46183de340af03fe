#include "events/coloring/views/Popups.h"

#include "app/util/TimeUtils.h"
#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/coloring/PigmentAds.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "meta/present/tips/TipBox.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizationManager.h"

namespace EventColor {

WINDOW_CLASS_AT(UINotice, UINotice::Path)
WINDOW_CLASS_AT(UIDownload, UIDownload::Path)
WINDOW_CLASS_AT(UIWatchAd, UIWatchAd::Path)

// --- The notice -----------------------------------------------------------------------------------------------------

UINotice::UINotice() : EventWindow(Model::Instance()) {}

void UINotice::Open() { Model::Instance().Open<UINotice>(Path); }
void UINotice::Bind() { OnButton("Root/ConfirmButton", {this, &UINotice::OnClickOk}); }

void UINotice::Show(const Args&) {
    if (!Model::Instance().HasUseForPigment()) GetItem<Label>("Root/Desc")->SetText(Localized("UI_color_notice_done"));
}

void UINotice::OnClickOk() {
    if (!Event().IsActivityResAllDownloaded()) {
        DismissNow();
        return UIDownload::Open();
    }
    auto enter = [this] {
        DismissNow();
        UIMainSelectLevel::Open();
    };
    EnableMask(true);
    Studio::BehindCover({this, enter});
}

// --- Missing pictures -----------------------------------------------------------------------------------------------

UIDownload::UIDownload() : EventWindow(Model::Instance()) {}

void UIDownload::Open(Action closeCall, Delegate<void(bool)> finishCall) {
    Model::Instance().Open<UIDownload>(Path, UIWindowType::PopupTip, closeCall, finishCall);
}

void UIDownload::Bind() { OnButton("Root/Button", {this, &UIDownload::OnClickDownload}); }

void UIDownload::Show(const Args& args) {
    _closeCall = args.Get<Action>(1);
    _finishCall = args.Get<Delegate<void(bool)>>(2);
    Model::Instance().OnProgress = {this, &UIDownload::OnDownload};
    Model::Instance().OnDownFinish = {this, &UIDownload::OnDownloadFinish};
}

void UIDownload::OnClose() {
    PlayCancelSound();
    Dismiss(_closeCall);
}

void UIDownload::OnCloseWindow(bool) {
    Model::Instance().OnProgress = nullptr;
    Model::Instance().OnDownFinish = nullptr;
}

void UIDownload::Say(const char* text) { GetItem<Label>("Root/Desc")->SetText(Localized(text)); }

void UIDownload::OnClickDownload() {
    Model& model = Model::Instance();
    FindObj("Root/Button")->SetActive(false);
    if (!model.IsActivityResAllDownloaded()) return model.StartDownColorRes(model.CurrentGroupId);
    OnDownload(1);
    OnDownloadFinish(true);
}

void UIDownload::OnDownload(float rate) {
    GetItem<Slider>("Root/Progress")->SetValue(rate);
    GetItem<Label>("Root/Progress/Text")->SetText(Format("{0:0.00}%", rate * 100));
    if (rate < 1) Say("UI_common_downloading");
}

void UIDownload::OnDownloadFinish(bool haveCome) {
    if (IsClosing()) return;
    Delegate<void(bool)> finishCall = _finishCall;
    Say(haveCome ? "UI_map_finished" : "UI_notice_connect_error");
    if (haveCome) DismissNow();
    finishCall(haveCome);
}

// --- More pigment ---------------------------------------------------------------------------------------------------

constexpr const char *WatchButton = "Root/BottomGroup/WatchButton", *LateButton = "Root/BottomGroup/LateButton";

UIWatchAd::UIWatchAd() : EventWindow(Model::Instance()) {}

void UIWatchAd::Open() { Model::Instance().Open<UIWatchAd>(Path); }

void UIWatchAd::Bind() {
    OnButton(WatchButton, {this, &UIWatchAd::Watch});
    OnButton(LateButton,
             [this] { Tell(PigmentAds::ForPigment.Left() > 0 ? "&key.UI_pleaseWait" : "&key.UI_refreshTomorrow"); });
    OnButton("Root/BottomGroup/btnBuyDiamond", {this, &UIWatchAd::Buy});
    AddEvent(EventEnum::EventColorWatchAdSuccess, {this, &UIWatchAd::OnWatched});
    AddEvent(EventEnum::EventColorWatchAdFailed, {this, [this](const BaseEvent&) { Tell("&key.UI_pleaseWait"); }});
}

void UIWatchAd::Show(const Args&) {
    const Base& base = *Model::ConfigBase();
    Model::Instance().IsCanTouchColor = false;
    PigmentAds::ResetAd();
    GetItem<Image>("Root/Stage/Emblem")->SetSprite(Model::PigmentSprite());
    GetItem<Label>("Root/CountText")->SetText(Format("x{0}", base.AdAwardCount));
    GetItem<Label>("Root/BottomGroup/btnBuyDiamond/Text")->SetText(std::to_string(base.CurrencyDiamondRate));
    if (!Event().IsActivityOpened()) GetItem<Label>("Root/Desc")->SetText(Localized("UI_color_more_paint_late"));
    ShowOwned();
    ShowVideo();
}

void UIWatchAd::OnCloseWindow(bool) {
    if (UIMainGaming::Get()) Model::Instance().IsCanTouchColor = true;
}

void UIWatchAd::ShowOwned() {
    GetItem<Label>("Root/Owned/Count")->SetText(std::to_string(Model::Instance().Pigment()));
}

// While there is none, a button in its place counts down to the next one.
void UIWatchAd::ShowVideo() {
    const AdOffer& video = PigmentAds::ForPigment;
    int64_t wait = video.SecondsToWait();
    bool isOffered = video.Left() > 0 && wait < 1;
    FindObj(WatchButton)->SetActive(isOffered);
    FindObj(LateButton)->SetActive(!isOffered);
    FindObj(WatchButton)->Get<Label>("Count")->SetText(Format("{0} / {1}", video.Watched(), video.Cap()));
    FindObj(LateButton)->Get<Label>("Count")->SetText(Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", wait));
}

void UIWatchAd::Watch() {
    if (!PigmentAds::WatchCoinAD()) Tell("&key.UI_pleaseWait");
}

void UIWatchAd::OnWatched() {
    ShowOwned();
    OnClose();
}

void UIWatchAd::Tell(const char* text) { TipBoxController::ShowTip(Localized(text), FindObj(WatchButton)); }

void UIWatchAd::Buy() {
    const Base& base = *Model::ConfigBase();
    if (!HotelDiamondModel::Instance().CostDiamond(base.CurrencyDiamondRate, ItemChangeReason::ColorExchangeDiamond)) {
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "EventColor");
        return Store::UIStore::Open(false);
    }
    Model::Instance().AddPigment(base.AdAwardCount, BIType::ItemChangeExchangeDiamond);
    ShowOwned();
    CommonEvent::DispatchEvent(EventEnum::EventColorFlyCoin);
}

}  // namespace EventColor
