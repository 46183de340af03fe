#include "events/passes/home/UIWatchAd.h"

#include "app/util/TimeUtils.h"
#include "engine/ui/Graphic.h"
#include "events/passes/home/HomePass.h"
#include "meta/present/tips/TipBox.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

constexpr const char *WatchButton = "Root/ButtonGroup/WatchButton", *LateButton = "Root/ButtonGroup/LateButton";

void UIWatchAd::Open(HomePass& pass) {
    std::string path = pass.Descriptor.Path("UIWatchAd");
    if (!UIManager::Instance().IsWindowOpen(path)) pass.Open<UIWatchAd>(path);
}

TokenAdverts& UIWatchAd::Adverts() const { return static_cast<HomePass&>(Event()).Adverts; }

void UIWatchAd::Bind() {
    OnButton(WatchButton, [this] { Adverts().WatchCoinAD(); });
    OnButton(LateButton, [this] { ShowTip("UI_refreshTomorrow"); });
}

void UIWatchAd::Show(const Args&) {
    TokenAdverts& adverts = Adverts();
    AddEvent(adverts.EventName(TokenAdverts::Success), [this](const BaseEvent&) { OnClose(); });
    AddEvent(adverts.EventName(TokenAdverts::Failure), [this](const BaseEvent&) { ShowTip("UI_pleaseWait"); });
    _secondsToNextDay = 0;
    Tick(0);
}

// When it opens, and when another day brings new ones.
void UIWatchAd::UpdateData() {
    TokenAdverts& adverts = Adverts();
    adverts.ResetAd();
    FindObj(WatchButton)->SetActive(adverts.LeftWatchADCount() > 0);
    FindObj(LateButton)->SetActive(adverts.LeftWatchADCount() < 1);
    FindObj(WatchButton)
        ->Get<Label>("Count")
        ->SetText(Format("{0} / {1}", adverts.WatchADCount(), adverts.MaxWatchCount()));
    GetItem<Label>("Root/MiddleGroup/Icon/Number")->SetText(Format("x{0}", adverts.AwardCoinCount()));
}

void UIWatchAd::Tick(float) {
    const int64_t left = Adverts().SecondsToNextDay();
    if (left > std::exchange(_secondsToNextDay, left)) UpdateData();
    FindObj(LateButton)->Get<Label>("Count")->SetText(Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", left));
}

void UIWatchAd::ShowTip(const char* text) { TipBoxController::ShowTip(Localized(text), FindObj(WatchButton)); }

}  // namespace Passes
