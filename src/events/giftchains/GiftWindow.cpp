/*
 * Shows the packs of a chain as cards and plays what follows a grant. A tap goes through
 * OnCardClick to GiftEvent::Purchase; once the pack is granted, GiftEvent finds the window by Of
 * and calls PlayGainGift. Present then runs the card's shine, the chest and the opening of locks,
 * and may go on to the next free pack. _isPresenting and _nextBuyTime hold back taps that would
 * buy in the meantime.
 */
#include "events/giftchains/GiftWindow.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Routine.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/giftchains/GiftCard.h"
#include "events/giftchains/GiftEvent.h"
#include "ui/common/BlockInput.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIRoot.h"

namespace Activity {

// These paths have to agree with GiftChain::WindowPath, which is the Folder followed by /UIMain.
WINDOW_CLASS_AT(GiftWindow, "StageGift/UIMain")
WINDOW_CLASS_AT(GiftWindow, "EventCorsairGift/UIMain")
WINDOW_CLASS_AT(GiftWindow, "EventIndependenceDay/UIMain")

using FreePack = GiftChain::FreePack;

constexpr float FreePackWait = 1.5f;  // seconds before one is taken by itself

Ref<GiftWindow> GiftWindow::Of(const GiftChain& chain) {
    auto* window = dynamic_cast<GiftWindow*>(UIManager::Instance().GetOpenedWindowByPath(chain.WindowPath()).Get());
    // A window on its way out counts as none, so no presentation starts in it.
    return window && !window->IsClosing() ? window : nullptr;
}

GiftEvent& GiftWindow::Gifts() const { return static_cast<GiftEvent&>(Event()); }

void GiftWindow::Show(const Args&) {
    GetComponent<Animator>()->Play("rest");  // it may have been about to disappear
    Node& row = *FindObj("Root/GiftRoot");
    // Starting from the cards already there, a repeated Show adds just the missing ones: with 4
    // cards for 4 packs it adds none.
    for (size_t place = _cards.size(); place < Gifts().GetGifts().size(); ++place) {
        Node& card = FindObj("Root/Gift")->CopyTo(row);
        card.Name = Format("Gift{0}", place);
        card.SetActive(true);
        _cards.push_back(card.Add<GiftCard>(Gifts(), place));
        OnButton(Format("Root/GiftRoot/{0}", card.Name), {this, [this, place] { OnCardClick(place); }});
    }
    if (!Gifts().IsActivityOpened()) GetItem<Label>("Root/Desc")->SetText(Localized("UI_gift_chain_over"));
    ShowCards();
}

void GiftWindow::OnAppeared() {
    FreePack free = Gifts().Chain.Free;
    // A chain that takes its free pack at opening waits 0 seconds, one that takes it by itself
    // 1.5.
    if (free != FreePack::ByTap) StartRoutine(FreeBuy(free == FreePack::ByItself ? FreePackWait : 0));
}

void GiftWindow::OnClose() {
    // After a tap at 10.0 that buys, a guarded window ignores closing until 11.0.
    if (!Gifts().Chain.GuardsClose || Clock::Instance().Time() >= _nextBuyTime) EventWindow::OnClose();
}

void GiftWindow::Disappear(Action onDone) { GetComponent<Animator>()->Play("disappear", std::move(onDone)); }

void GiftWindow::ShowCards() {
    for (auto& card : _cards) card->Refresh();
}

void GiftWindow::OnCardClick(size_t place) {
    constexpr double pause = 1;  // seconds between two purchases
    GiftStatus status = Gifts().GetGiftStatus(place);
    if (status == GiftStatus::Received) return;
    if (status == GiftStatus::Locked) {
        // Going through all cards hides the other bubbles, so one hint shows at a time.
        for (size_t i = 0; i < _cards.size(); ++i) _cards[i]->SetHint(i == place);
    }
    double now = Clock::Instance().Time();
    if (status != GiftStatus::Unlocked || _isPresenting || now < _nextBuyTime) return;
    _nextBuyTime = now + pause;
    Gifts().Purchase(place);
}

// One at a time: of a second grant the player sees only that its card is done.
void GiftWindow::PlayGainGift(size_t place, Rewards::Items items) {
    if (!_isPresenting && place < _cards.size()) StartRoutine(Present(place, std::move(items)));
}

Routine GiftWindow::Present(size_t place, Rewards::Items items) {
    const GiftChain& chain = Gifts().Chain;
    ChestType chest = Gifts().GetGifts()[place].Chest;
    _isPresenting = true;
    Hold input = BlockInput();
    co_await (chain.UnlocksAfterChest ? _cards[place]->PlayGain() : PlayGainWithLocks(place));
    // Input comes back before the chest, as PlayReward may need the player's taps.
    input.Release();

    co_await RewardPlayerAssemble::PlayReward(items, chest);
    Gifts().OnChestClosed(place);
    co_await OpenLocks();
    ShowCards();
    // Must be cleared before FreeBuy: its purchase comes back through PlayGainGift, which drops
    // the presentation while this is set.
    _isPresenting = false;
    if (chain.Free == FreePack::ByItself) co_await FreeBuy(FreePackWait);
}

// Runs as a routine of its own, so the hold lasts 1.5 seconds while PlayGainWithLocks returns at
// once and the chest can start.
static Routine HoldInputForChest() {
    constexpr float seconds = 1.5f;
    Hold input = BlockInput();
    co_await Seconds(seconds);
}

// The card shines while the next lock opens; it ends when the chest is due, which then takes no tap for a moment.
Routine GiftWindow::PlayGainWithLocks(size_t place) {
    constexpr float secondsBefore = 0.2f, secondsToChest = 0.8f;
    // The chest is due after 0.2 + 0.8 = 1 second, whether or not the two routines started in
    // between have finished.
    co_await Seconds(secondsBefore);
    StartRoutine(_cards[place]->PlayGain());
    StartRoutine(OpenLocks());
    co_await Seconds(secondsToChest);
    StartRoutine(HoldInputForChest());
}

Routine GiftWindow::OpenLocks() {
    Hold input = BlockInput();
    // Locks open one after another; cards without an outdated lock return at once and cost no
    // time.
    for (auto card : _cards) co_await card->PlayUnlock();
}

Routine GiftWindow::FreeBuy(float wait) {
    std::optional<size_t> place = Gifts().EarnedFreePack();
    if (!place || !Gifts().IsActivityOpened()) co_return;
    Hold input = BlockInput();
    co_await Seconds(wait);
    // Purchase checks the status again, so a pack that was taken during the wait isn't granted
    // twice.
    Gifts().Purchase(*place);
}

}  // namespace Activity
