/*
 * The dialogs around the trail: the invitation shown at home, the notice and the ticket offer for
 * a player who has no ticket, and the offer of the golden pass. They keep little state and leave
 * the rules to Model. Refusing the ticket offer leads on to the notice, and the notice leads home;
 * a ticket that is bought flies to UIMain, which then tries to open the level.
 */
#include "events/nodemap/Popups.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "events/common/views/CommonWindows.h"
#include "events/nodemap/UIMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/WorldCheckModel.h"
#include "meta/home/GameStaticMemberManager.h"
#include "player/wallet/UserData.h"
#include "services/store/window/UIStore.h"

namespace EventHalloween2022 {

// --- The invitation -------------------------------------------------------------------------------------------------

void UIEnterTip::Open() {
    Model::Instance().SendGameEvent("GAME_EVENT_ACTIVITY_POP_SHOW");
    Model::Instance().Open<UIEnterTip>(Path);
}

void UIEnterTip::Bind() { OnButton("Root/StartButton", {this, &UIEnterTip::OnClickOk}); }

// Only a refusal resumes the chain of checks at home. Accepting doesn't, since Enter leaves home
// for the event's scene.
void UIEnterTip::OnClose() {
    PlayCancelSound();
    Dismiss([] { WorldCheckModel::Instance().ContinueCheck(); });
}

void UIEnterTip::OnClickOk() {
    DismissNow();
    Model::Instance().SendGameEvent("GAME_EVENT_ACTIVITY_POP_CLICK");
    Model::Instance().Enter();
}

// --- Without a ticket -----------------------------------------------------------------------------------------------

void UINotice::Open() {
    Activity::NoticeWindow::Open(Model::Instance(), "EventHalloween2022/UINotice", [] {
        // The flag has to be up before Quit starts the change of scene.
        GameStaticMemberManager::Instance().IsRetryUINow = true;  // home opens the window before its level
        Model::Quit(false);
    });
}

void UIBuyTicket::Open() { Model::Instance().Open<UIBuyTicket>(Path); }

void UIBuyTicket::Bind() { OnButton("Root/ButtonGroup/YesButton", {this, &UIBuyTicket::OnClickOk}); }

void UIBuyTicket::Show(const Args&) {
    // Kept until the click, so that the player is charged the row that was shown and not whichever
    // is current by then.
    _price = Model::Instance().GetCurrentBuyTicketConfig();
    Node& button = *FindObj("Root/ButtonGroup/YesButton");
    button.Find("Image")->SetActive(bool(_price));
    if (!_price) return;
    button.Get<Image>("Image")->SetSprite(Gameplay::UserData::GetResourceIcon(_price->Item));
    button.Get<Label>("Text")->SetText(std::to_string(_price->ItemCount));
}

void UIBuyTicket::OnClose() {
    PlayCancelSound();
    Dismiss([] {
        if (Model::Instance().IsActivityOpened()) UINotice::Open();
    });
}

void UIBuyTicket::OnClickOk() {
    // Without a price the button merely closes the window.
    if (!_price) return Dismiss();
    ItemData cost{_price->Item, _price->ItemCount};
    // The window stays open behind the store, and also when BuyTicket refuses, so the player can
    // try again.
    if (!Gameplay::UserData::CanAfford(cost)) return Store::UIStore::Open(false);
    if (!Model::Instance().BuyTicket(cost)) return;
    // The flight starts where the picture stands, so its position is read before the window goes.
    Image& ticket = *GetItem<Image>("Root/Life/Image");
    if (auto trail = UIMain::Get()) trail->ReceiveTicket(ticket.Picture(), ticket.Host().Position().Flat());
    DismissNow();
}

// --- The golden pass ------------------------------------------------------------------------------------------------

static std::string PathOfPurchase() { return Model::Instance().ConfigBase().ResPath + "UIPurchase"; }

// The path is built from the run's ResPath, so a run must have been taken before Open or Get is
// called.
void UIPurchase::Open() { Model::Instance().Open<UIPurchase>(PathOfPurchase()); }

Ref<UIPurchase> UIPurchase::Get() { return UIManager::Instance().GetUIWindow<UIPurchase>(PathOfPurchase()); }

void UIPurchase::Bind() {
    OnButton("Root/ContentGroup/Button", [] { Model::Instance().Purchase(); });
    auto driver = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("Character/Man9");
    if (driver) driver->MakeIn(*FindObj("Root/Person"));
}

void UIPurchase::AddEventListener() { AddEvent(EventEnum::OnEventPurchased, {this, &UIPurchase::OnPurchaseSuccess}); }

void UIPurchase::Show(const Args&) {
    GetButtonTrans()->Get<Label>("Text")->SetText(Model::Instance().GetBundlePrice());
}

void UIPurchase::OnAppeared() {
    // Guide5 continues Guide4, which the trail plays once a level has been won.
    if (HotelWorldGuideManager::Instance().IsFinished(Model::Guide4)) {
        StartRoutine(Model::Instance().DoGuide(Model::Guide5));
    }
}

void UIPurchase::OnPurchaseSuccess(const BaseEvent& event) {
    // The window closes only if the event carries this Model as its first argument.
    if (event.Get<Ref<Model>>(0)) Dismiss();
}

}  // namespace EventHalloween2022
