/*
 * Drives the two windows in which players look at, buy and claim paid cards. CardWindow does the
 * work for both from the card list given to its constructor: a card's Name picks its panel, the
 * panel's buttons call the card, and PaidCard answers what is owned or due. Opening fills in
 * amounts and prices once; after that Tick keeps the changing parts fresh. A purchase returns as
 * the card's event and a claim as a true result, and both then run FlyRewards. _isClosing decides
 * what happens when such a flight and a closing overlap.
 */
#include "services/store/cards/CardWindow.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "player/progress/HotelPlayerModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/cards/PrivilegeCardModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(UIMonthlyCard, UIMonthlyCard::Path)
WINDOW_CLASS_AT(UIPrivilegeCard, UIPrivilegeCard::Path)

static bool ShowsDescriptions() { return !PrivilegeCardModel::Instance().DebugToggle(); }

// --- Coming and going -----------------------------------------------------------------------------------------------

void CardWindow::OpenForPlayer() {
    // Permanent doesn't expire, so this only asks whether its purchase stamp is set, and the
    // answer doesn't depend on a synced clock.
    if (PaidCard::Permanent.IsActive()) {
        UIPrivilegeCard::Open();
    } else {
        UIMonthlyCard::Open();
    }
}

bool CardWindow::IsAnyOpen() {
    UIManager& windows = UIManager::Instance();
    return windows.IsWindowOpen(UIMonthlyCard::Path) || windows.IsWindowOpen(UIPrivilegeCard::Path);
}

void CardWindow::PrivateAwake() {
    BindClick("Root/CloseButton", {this, [this](Node&) { Close(); }}, nullptr, false);
    // The lambdas keep the card's pointer, not a copy. That holds because the cards are static
    // members of PaidCard and aren't owned by the window.
    for (const PaidCard* card : _cards) {
        std::string buttons = Format("Root/{0}/ButtonGroup/", card->Name);
        OnButton(buttons + "BuyButton", [card] { card->Purchase(); });
        OnButton(buttons + "GetButton", [this, card] { OnClickGet(*card); });
    }
}

void CardWindow::OnButton(const std::string& path, Action action) {
    // Takes a copy of the action, since the click comes after this call has returned. The sound
    // plays even when the action then finds nothing to do.
    auto click = [action](Node&) {
        PlayClickSound();
        action();
    };
    BindClick(path, {this, click}, nullptr, false);
}

void CardWindow::AddEventListener() {
    for (const PaidCard* card : _cards) {
        AddEvent(card->PurchaseEvent, {this, [this, card](const BaseEvent&) { OnPurchaseSuccess(*card); }});
    }
}

void CardWindow::OnOpenWindow(const Args&) {
    // Has to precede ShowAnim, which returns at once while the flag is up; Close would also ignore
    // its button.
    _isClosing = false;
    for (const PaidCard* card : _cards) FillPanel(*card);
    Refresh();
    ShowAnim();
    CommonUtils::TweenOpen(FindObj("Root"));
}

void CardWindow::ShowAnim() {
    // A flight that ends after Close would otherwise play "appear" over the closing animation and
    // drop the mask.
    if (_isClosing) return;
    EnableMask(false);
    GetComponent<Animator>()->Play("appear");
}

void CardWindow::HideAnim() {
    if (_isClosing) return;
    EnableMask(true);
    GetComponent<Animator>()->Play("disappear");
}

void CardWindow::Close() {
    // Sets the flag and reads its old value in one step, so a second click during the animation
    // neither repeats the sound nor asks for another close.
    if (std::exchange(_isClosing, true)) return;
    PlayCancelSound();
    EnableMask(true);
    // The window is closed from the animation's callback, so that it can still be seen
    // disappearing.
    GetComponent<Animator>()->Play("disappear", {this, [this] { CloseWindowWithinUIMgr(true); }});
}

std::vector<std::string> CardWindow::TaskCheckNameList() const { return {PrivilegeCardModel::TaskName}; }

// --- The panels -----------------------------------------------------------------------------------------------------

Node& CardWindow::PanelOf(const PaidCard& card) const { return *FindObj(Format("Root/{0}", card.Name)); }

// A kind that the card doesn't pay takes no room.
static void ShowAmount(Node& cell, const Rewards::Items& items, eBoosterType kind) {
    std::string amount = PrivilegeCardModel::GetItemString(items, kind);
    cell.Get<Label>("Count")->SetText(amount);
    cell.SetActive(!amount.empty());
}

// Called only on opening, for what comes from the tables and the store. Whatever can change while
// the window is open belongs in RefreshPanel.
void CardWindow::FillPanel(const PaidCard& card) {
    Node& panel = PanelOf(card);
    ShowAmount(*panel.Find("Diamond"), card.PurchaseReward(), eBoosterType::Diamond);
    ShowAmount(*panel.Find("ContentGroup/Boosts/ItemDiamond"), card.DailyReward(), eBoosterType::Diamond);
    ShowAmount(*panel.Find("ContentGroup/Boosts/ItemLife"), card.DailyReward(), eBoosterType::EnergyInfinite);
    panel.Get<Label>("ButtonGroup/BuyButton/Text")->SetText(card.GetPrice());
    HotelPlayerModel::Instance().SetNoAdActive(panel, "ButtonGroup/BuyButton/NoAdsIcon");
}

void CardWindow::RefreshPanel(const PaidCard& card) {
    Node& panel = PanelOf(card);
    panel.Find("ButtonGroup/BuyButton")->SetActive(!card.IsActive());
    // At most one of GetButton and DoneButton shows: the first needs a day since the last claim,
    // the second needs none. Before the clock is synced both are hidden.
    panel.Find("ButtonGroup/GetButton")->SetActive(card.CanGetDailyReward());
    panel.Find("ButtonGroup/DoneButton")->SetActive(card.GetDailyRewardDone());
    if (card.Expires) panel.Get<Label>("RemainingTime")->SetText(card.GetLeftTimeString());
    for (const char* part : {"RemainingTime", "ContentGroup/Title"}) panel.Find(part)->SetActive(ShowsDescriptions());
}

void CardWindow::Refresh() {
    // Every refresh restarts the wait, whoever asked for it. With frames of 0.1 seconds the sum
    // goes 0.1, 0.2, 0.3, so Tick refreshes on the third and drops the surplus.
    _sinceRefresh = 0;
    for (const PaidCard* card : _cards) RefreshPanel(*card);
}

void CardWindow::Tick(float seconds) {
    constexpr float interval = 0.25f;  // so that no second is skipped
    _sinceRefresh += seconds;
    // The call is virtual, so the free gift's countdown in UIMonthlyCard is redrawn at the same
    // pace.
    if (_sinceRefresh >= interval) Refresh();
}

// --- Rewards --------------------------------------------------------------------------------------------------------

void CardWindow::OnClickGet(const PaidCard& card) {
    // The reward is granted and saved before anything flies, so closing the window midway loses
    // nothing. DailyReward reads the table, not the save, and thus still has the items when this
    // claim was the last and ended the card.
    if (card.GetDailyReward()) StartRoutine(FlyRewards(PanelOf(card).Find("ContentGroup/Boosts"), card.DailyReward()));
}

void CardWindow::OnPurchaseSuccess(const PaidCard& card) {
    // PaidCard::Get has already paid when it sends the event; a window that isn't active merely
    // skips the show.
    if (IsActive()) StartRoutine(FlyRewards(PanelOf(card).Find("BundleImage"), card.PurchaseReward()));
}

// Both parameters are taken by value because a coroutine outlives the statement that starts it: a
// reference to the caller's temporary items would dangle.
Routine CardWindow::FlyRewards(Ref<Node> from, Rewards::Items items) {
    const RewardFlight flight{.From = from->Position().Flat()};
    HideAnim();
    Rewards::Fly(items, flight);
    // Done while the panels are away, so that they come back with their new buttons.
    Refresh();
    co_await Seconds(flight.Seconds);
    ShowAnim();
}

// --- The two windows ------------------------------------------------------------------------------------------------

Ref<UIMonthlyCard> UIMonthlyCard::Open() {
    return UIManager::Instance().OpenWindow<UIMonthlyCard>(Path, UIWindowType::PopupTip);
}

void UIMonthlyCard::PrivateAwake() {
    CardWindow::PrivateAwake();
    OnButton("Root/FreeGift/ButtonGroup/GetButton", {this, &UIMonthlyCard::OnClickGetFreeGift});
}

void UIMonthlyCard::AddEventListener() {
    CardWindow::AddEventListener();
    // Shows the cooldown as soon as the gift has arrived, without waiting for the next tick.
    AddEvent(EventEnum::HOTEL_GETSUCCESS_FREEGIFTCARD, {this, &UIMonthlyCard::Refresh});
}

void UIMonthlyCard::Refresh() {
    CardWindow::Refresh();
    const PrivilegeCardModel& model = PrivilegeCardModel::Instance();
    Node& buttons = *FindObj("Root/FreeGift/ButtonGroup");
    buttons.Get<Label>("CDButton/Text")->SetText(model.FreeGiftCardCdTime());
    buttons.Find("GetButton")->SetActive(model.FreeGiftCardCanGet());
    buttons.Find("CDButton")->SetActive(!model.FreeGiftCardCanGet());
}

void UIMonthlyCard::OnClickGetFreeGift() {
    PrivilegeCardModel& model = PrivilegeCardModel::Instance();
    // Asked again at the click, as the button may be up to a refresh interval out of date.
    if (model.FreeGiftCardCanGet()) model.GetFreeGiftCard(this);
}

Ref<UIPrivilegeCard> UIPrivilegeCard::Open() {
    return UIManager::Instance().OpenWindow<UIPrivilegeCard>(Path, UIWindowType::PopupTip);
}

// These parts exist only in the permanent card's panel, so the shared RefreshPanel can't switch
// them.
void UIPrivilegeCard::Refresh() {
    CardWindow::Refresh();
    Node& content = *FindObj("Root/Permanent/ContentGroup");
    for (const char* part : {"Boosts/ItemNoTime", "vfx_Background_002", "vfx_Background_003"}) {
        content.Find(part)->SetActive(ShowsDescriptions());
    }
}
