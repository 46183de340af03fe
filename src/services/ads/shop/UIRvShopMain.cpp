/*
 * Runs the shop window: it builds the five slots, shows the pass and the time left, and leads each
 * claim from payment to its animation. GainSlotReward is the one way in for a claim; it pays
 * through RvShopModel before anything is shown, so a reward doesn't depend on the window. Rewards
 * paid while the window is open gather in _unshown and are announced on closing. The running
 * animation is kept in _claim, which the slots ask before they accept a tap.
 */
#include "services/ads/shop/UIRvShopMain.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/present/Rewards.h"
#include "player/flights/CurrencyUtils.h"
#include "save/Save.h"
#include "services/ads/shop/BiUtils.h"
#include "services/ads/shop/RvShopSlotUiItem.h"
#include "services/store/StoreModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace RVShop {

WINDOW_CLASS_AT(UIRvShopMain, UIRvShopMain::Path)

Ref<UIRvShopMain> UIRvShopMain::Instance() { return UIManager::Instance().GetOpenedWindowByPath<UIRvShopMain>(Path); }

// The slots are made in PrivateAwake, so this must not be called before it.
Ref<Node> UIRvShopMain::FirstGainButton() const { return _slots.front()->GainButtonTransform(); }

void UIRvShopMain::PrivateAwake() {
    OnClick("Root/Privilege/BuyButton", {this, &UIRvShopMain::BuyVip});
    OnClick("Root/TopGroup/CloseButton", {this, &UIRvShopMain::OnClickClose});
    OnClick("Root", {this, &UIRvShopMain::HideAllTips});
    for (int slot = 1; slot <= RvShopModel::SlotCount; ++slot) {
        // Slot numbers start at 1 but the small nodes at 0: slot 1 is FirstIItem, slot 2 is
        // RVItem0 and slot 5 is RVItem3.
        std::string name = slot == 1 ? "FirstIItem" : Format("RVItem{0}", slot - 2);
        _slots.push_back(FindObj("Root/RVstroe/" + name)->Add<RvShopSlotUiItem>(*this, slot));
    }
    AddEvent(EventEnum::OnPurchaseOrReward, {this, &UIRvShopMain::OnPurchased});
}

void UIRvShopMain::OnOpenWindow(const Args&) {
    BiUtils::SendMainWindowOpen();
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::None, .Owner = this});  // it has counters of its own
    Appear();
    RefreshUI();
    HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::WorldGuide_RvShop_2, 0);
    StartCountdown();
    RvShopModel::Storage().RedPointState = false;
}

void UIRvShopMain::OnCloseWindow(bool) {
    constexpr float countSeconds = 0.1f;
    // Matches the Push in OnOpenWindow by its owner; without it that entry would outlast the
    // window.
    CurrencyUtils::TakeBack(this);
    if (auto bar = CurrencyUtils::InsUi()) {
        bar->UpdateText(TopCurrencyType::Coin | TopCurrencyType::Diamond, countSeconds);
    }
    // The exchange leaves the list empty, so a later close can't announce the same items again.
    for (ItemData item : std::exchange(_unshown, {})) Rewards::Announce(item.Id);
    RvShopModel::RefreshRedPoint();
}

void UIRvShopMain::OnClickClose() {
    PlayClickSound();
    HideAllTips();
    Dismiss();
}

void UIRvShopMain::HideAllTips() {
    for (auto& slot : _slots) slot->HideTips();
}

void UIRvShopMain::RefreshUI() {
    for (auto& slot : _slots) slot->RefreshContent();

    bool hasPass = RvShopModel::VipFlag();
    auto core = RvShopModel::Core();
    // With the pass these are the days it has left, without it the days that a purchase would
    // bring.
    int days = hasPass ? int(RvShopModel::Storage().VipRemainderDays) : core.VipAliveDayCount;
    GetItem<Label>("Root/Privilege/Day")->SetText(Localized("UI_RV_Shop_VIP_days", days));
    FindObj("Root/Privilege/BoughtButton")->SetActive(hasPass);
    PassButton()->SetActive(!hasPass);
    PassButton()->Get<Label>("Text")->SetText(StoreModel::Instance().GetPriceString(core.VIPShopId));
}

// It never reads 0: its last second lasts for two, and by then the day has changed.
void UIRvShopMain::StartCountdown() {
    constexpr int64_t second = 1000;
    // The source below adds one second and the text takes it off again. With 5 seconds to go it
    // starts at 6000 and reads 5; at 2000 and at 1000 it reads 1.
    auto text = [=](int64_t left) {
        return CommonUtils::FormatLongToTimeStr(std::max(left - second, int64_t{second}));
    };
    Countdown::Start(*GetItem<Label>("Root/TimerGroup/TimerText"),
                     [] { return (RvShopModel::SecondsToRefresh() + 1) * second; },
                     {.Text = text, .OnEnd = {this, &UIRvShopMain::OnNewDay}});
}

void UIRvShopMain::OnNewDay() {
    // The model has to change the day first, or the slots would be drawn with yesterday's counts.
    RvShopModel::TryRefresh();
    RefreshUI();
}

// --- Claims and the pass --------------------------------------------------------------------------------------------

void UIRvShopMain::GainSlotReward(int slotId) {
    // From here on the claim is paid. It is none when the slot has nothing left, and then nothing
    // is shown either.
    auto claim = RvShopModel::GainRvShopReward(slotId);
    if (!claim) return;
    Ref<UIRvShopMain> window = Instance();
    for (ItemData item : claim->AllRewards()) {
        if (window) {
            window->_unshown.push_back(item);
        } else {
            Rewards::Announce(item.Id);
        }
    }
    // The old handle is passed on before _claim is overwritten, so the new routine can wait for
    // the one before it. This matters when a video's answer comes while another claim still plays.
    if (window) window->_claim = window->StartRoutine(window->PlayClaim(slotId, *claim, window->_claim));
}

// The claim is taken by value because the routine goes on after GainSlotReward has returned and
// its own copy is gone.
Routine UIRvShopMain::PlayClaim(int slotId, RvSlotInfo claim, RoutineHandle earlier) {
    HideAllTips();
    while (earlier.Running()) co_await NextFrame();
    // Slots count from 1, the list from 0.
    co_await _slots[size_t(slotId - 1)]->PlayGainReward(claim);
}

void UIRvShopMain::BuyVip() {
    PlayClickSound();
    HideAllTips();
    RvShopModel::BuyVip();
}

void UIRvShopMain::OnPurchased(const BaseEvent& event) {
    // Other products raise this event too; only the pass changes what the window shows.
    if (event.Get<int>(1) == RvShopModel::Core().VIPShopId) RefreshUI();
}

}  // namespace RVShop
