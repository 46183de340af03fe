/*
 * Draws the cells of the custom guest window and handles their taps. Refresh gives a cell its
 * guest and calls the Redraw of its kind; a tap is reported and then passed to the window as the
 * selection. A cell on offer also decides how its guest can be had, through a running event or for
 * a price, and looks again about once a second.
 */
#include "meta/customguests/GuestCells.h"

#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Graphic.h"
#include "meta/customguests/UIMain.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/texts/LocalizationManager.h"

namespace Module::CustomGuest {

void GuestCell::InitWindow(UIMain& window) {
    _window = window;
    window.BindClick(Host(), {this, [this](Node&) { OnTap(); }});
}

// An empty row hides the cell and skips Redraw, which is why Redraw can use the guest without a
// check.
void GuestCell::Refresh(Row<GuestCfg> guest) {
    _guest = std::move(guest);
    Host().SetActive(bool(_guest));
    if (_guest) Redraw();
}

void GuestCell::OnSelect(int guestId) { Host().Find("Frame")->SetActive(_guest && _guest->Id == guestId); }

// --- On offer -------------------------------------------------------------------------------------------------------

void UIVerticalDrawingCell::InitWindow(UIMain& window) {
    // The base stores the window and binds the tap on the whole card; the two buttons come on top
    // of that.
    GuestCell::InitWindow(window);
    window.BindClick(Host().Find("ItemBtn"), {this, [this](Node&) { Buy(); }});
    window.BindClick(Host().Find("GetBtn"), {this, [this](Node&) { GoToEvent(); }});
}

void UIVerticalDrawingCell::Redraw() {
    Node& card = Host();
    card.Get<Label>("Name")->SetText(Model::NameOf(*_guest));
    card.Get<Image>("Person")->SetSprite(Model::PortraitOf(*_guest));
    card.Find("Person/Icon")->SetActive(_guest->PortraitForPlayer);
    card.Get<Image>("Person/Icon")->SetSprite(HotelUtils::GetCommonSprite(_guest->HeadIcon));
    card.Find("Person/New")->SetActive(Model::CheckNewGuest(_guest->Id));
    ShowWayToGet();
}

bool UIVerticalDrawingCell::IsEventGuest() const { return LowerCase(_guest->PriorityObtainFlag) == "event"; }

// Null unless the guest is marked for an event and that event is found and active with its files.
// The offer and the button both rely on this one answer.
const EventPutInGuest* UIVerticalDrawingCell::RunningEvent() const {
    if (!IsEventGuest()) return nullptr;
    const EventPutInGuest* event = Model::Instance().GetEventFromPutInGuest(_guest->PriorityObtainParameter);
    return event && event->GetEventActiveWithRes() ? event : nullptr;
}

void UIVerticalDrawingCell::ShowWayToGet() {
    Node& card = Host();
    const EventPutInGuest* event = RunningEvent();
    card.Find("TimerGroup/DescriptionBG")->SetActive(IsEventGuest());
    for (const char* path : {"TimerGroup/TimerIcon", "TimerGroup/TimerText", "GetBtn"})
        card.Find(path)->SetActive(event);
    if (event) card.Get<Label>("TimerGroup/TimerText")->SetText(event->GetActivityLeftTimeString());

    // A running event takes precedence over the price. Once it is over, a guest with a price item
    // goes on sale, and one without shows neither button.
    bool isForSale = !event && _guest->PriceItemID > 0;
    card.Find("ItemBtn")->SetActive(isForSale);
    if (!isForSale) return;
    bool canPay = HotelItemModel::Instance().AffordItem(_guest->PriceItemID, _guest->PriceCount);
    card.Get<Image>("ItemBtn/Group/Image")->SetSprite(HotelItemModel::GetItemSprite(_guest->PriceItemID));
    Label& price = *card.Get<Label>("ItemBtn/Group/Text");
    price.SetText(std::to_string(_guest->PriceCount));
    // The default colour is set again each time, or a price once drawn red would stay so after the
    // player has earned enough.
    price.SetColor(canPay ? Color() : Color::Hex(0xff9d86));
}

// An event may end while the card is seen.
void UIVerticalDrawingCell::OnFrame() {
    _updateInterval -= Clock::Instance().Delta();
    // Without a guest the timer isn't wound up again, so a cell that gets one after a while is
    // checked on its next frame.
    if (_updateInterval > 0 || !_guest) return;
    _updateInterval = 1;
    ShowWayToGet();
}

void UIVerticalDrawingCell::OnTap() {
    // The flag is cleared before Redraw, which reads it to show or hide the New sign.
    Model::ClearGuestNewFlag(_guest->Id);
    Redraw();
    BiUtils::SendMainUIClick(TabClass::VerticalDrawingTab, _guest->Id);
    _window->Select(_guest);
}

void UIVerticalDrawingCell::Buy() {
    if (Model::CheckOwnGuest(_guest->Id)) return;  // a second tap within the frame
    // An empty result means that nothing was bought, and the tip appears at the price; otherwise
    // the amount paid goes to the window with the button's position.
    if (auto paid = Model::PurchaseGuest(_guest->Id)) {
        return _window->OnBuyGuestSuccess(_guest->Id, *paid, Host().Find("ItemBtn")->Position());
    }
    TipBoxController::ShowTip(Localized("UI_desc_guest_8"), Host().Find("ItemBtn/Group/Image"), 50, 0);
}

void UIVerticalDrawingCell::GoToEvent() {
    const EventPutInGuest* event = RunningEvent();
    // The button may outlast the event by up to a second, until the next check hides it.
    if (!event) return;
    // The action is copied out first, because closing the window may take this cell with it; after
    // that only the copy is used.
    Action open = event->OpenEventMainUI;
    _window->CloseWindowWithinUIMgr(true);
    open();
}

// --- The player's own -----------------------------------------------------------------------------------------------

void UIOwnGuestIconCell::Redraw() {
    Host().Get<Image>("Icon")->SetSprite(HotelUtils::GetCommonSprite(_guest->HeadIcon));
    // Marks the guest that is in use, as the save stands at the time of drawing.
    Host().Find("ShowState")->SetActive(Model::CheckEquipGuest(_guest->Id));
}

void UIOwnGuestIconCell::OnTap() {
    BiUtils::SendMainUIClick(TabClass::PwnIconTab, _guest->Id);
    _window->Select(_guest);
}

}  // namespace Module::CustomGuest
