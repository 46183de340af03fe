/*
 * Shows one outfit and turns clicks into requests to the wardrobe, the store or the confirm
 * window. State flows one way: a click changes the model, and the card redraws when a Gain, TakeOn
 * or Lapse event arrives, while the remaining time is written on each frame. Init must supply the
 * outfit before any of this runs, because drawing and clicks read _cfg. A purchase that the player
 * can't afford is remembered in _buysAfterShop and taken up again when the store closes.
 */
#include "meta/fashion/HotelFashionItem.h"

#include "app/buses/GameEventDispatcher.h"
#include "meta/fashion/HotelFashionConfirmController.h"
#include "meta/fashion/OutfitSale.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "services/store/window/UIStore.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

static const char* const s_hintBox = "TarvikUI/Fashion/HotelFashionTipBox";
WINDOW_CLASS_AT(TipBoxController, s_hintBox)

static constexpr const char* s_stateEvents[] = {FashionEventConst::Gain, FashionEventConst::TakeOn,
                                                FashionEventConst::Lapse};

void HotelFashionItem::Init(Row<FashionConfig> outfit) {
    _cfg = std::move(outfit);
    _root = Host().Find("Root");
    _timeBadge = _root->Find("TimeBG");
    _timeLeft = _root->Get<Label>("TimeBG/TimeLeft");
    _trialTimeLeft = _root->Get<Label>("BtTrialOff/Time");
    // Drawing comes last, as it needs the config and all the nodes found above.
    UpdateState();
}

void HotelFashionItem::OnCreate() {
    using Item = HotelFashionItem;
    // Looked up here again because _root isn't set before Init.
    Node& card = *Host().Find("Root");
    card.Get<Button>()->Clicked.Add({this, &Item::OnClickBG});
    card.Get<Button>("BtTakeOn")->Clicked.Add({this, &Item::OnClickTakeOn});
    card.Get<Button>("BtTakeOff")->Clicked.Add({this, &Item::OnClickTakeOff});
    CommonUtils::AddClickListener(card.Get<Button>("BtBuy"), {this, &Item::OnClickBuy});
    CommonUtils::AddClickListener(card.Get<Button>("BtBuyPrice"), {this, &Item::OnClickBuyPrice});
    // Both price buttons share a handler, since the discount is worked out from the config and not
    // from the button.
    CommonUtils::AddClickListener(card.Get<Button>("BtBuyDiscount"), {this, &Item::OnClickBuyPrice});
    CommonUtils::AddClickListener(card.Get<Button>("BtTrial"), {this, &Item::OnClickTrial});
    CommonUtils::AddClickListener(card.Get<Button>("BtTrialOff"), {this, &Item::OnClickTrialOff});

    // The card redraws whichever outfit an event is about: putting on another one must clear the
    // selection here.
    for (const char* name : s_stateEvents)
        GameEventDispatcher::Instance().AddListener(name, {this, &Item::UpdateState});
    // The closing of the store reaches all cards; _buysAfterShop tells which of them was waiting
    // for it.
    EventDispatcher::Instance().AddEventListener(EventEnum::OnUIStoreWindowClose, {this, &Item::OnUIStoreWindowClose});
}

// --- What it shows --------------------------------------------------------------------------------------------------

void HotelFashionItem::UpdateState() {
    auto& wardrobe = HotelFashionModel::Instance();
    int id = _cfg->Id;
    bool isOwned = wardrobe.IsOwned(id), isWorn = wardrobe.IsOn(id);
    bool canTry = wardrobe.CanTry(id), isTrying = wardrobe.IsTrying(id);
    bool isInEvent = HotelFashionModel::IsOriginAvailable(HotelFashionModel::FashionOrigin(_cfg->Origin));
    // While a trial is on offer, the ways to get the outfit stay hidden.
    bool isToBeHad = !canTry && !isOwned;
    // An outfit that is owned and worn, with no trial running, shows Select and BtTakeOff. During
    // a trial BtTrialOff replaces both wearing buttons. BtBuy is for outfits without a price,
    // which are had from a running event; those with a price are left to ShowOffer below.
    const std::pair<const char*, bool> parts[] = {
        {"Select", isWorn},
        {"Expire", !isOwned && !isInEvent},
        {"BtTakeOn", isOwned && !isTrying && !isWorn},
        {"BtTakeOff", isOwned && !isTrying && isWorn},
        {"BtTrial", canTry},
        {"BtTrialOff", isTrying},
        {"BtBuy", isToBeHad && isInEvent && _cfg->Price < 1},
    };
    for (auto [name, isShown] : parts) _root->Find(name)->SetActive(isShown);
    OutfitSale::ShowOffer(*_root, *_cfg, isToBeHad);

    _root->Get<Image>("Icon")->SetSprite(HotelUtils::GetCommonSprite(wardrobe.GetIcon(id)));
    _root->Get<Label>("BtTrial/Off/TimeLeft")->SetText(wardrobe.TryTimeString(id));
    // The label names what OnClickTrialOff will do next, so the two must test the same thing.
    SetTerm(*_root->Get<Label>("BtTrialOff/Label"), isWorn ? "&key.UI_fashion_put_off" : "&key.UI_fashion_try");
    ShowTimeLeft();
}

void HotelFashionItem::ShowTimeLeft() {
    auto& wardrobe = HotelFashionModel::Instance();
    std::string left = wardrobe.TimeLeftString(_cfg->Id);
    bool isTrying = wardrobe.IsTrying(_cfg->Id);
    // The time goes to one of two labels: during a trial to the one on the trial button, otherwise
    // to the badge, which disappears when there is no time to show.
    _timeBadge->SetActive(!isTrying && !left.empty());
    (isTrying ? _trialTimeLeft : _timeLeft)->SetText(left);
}

void HotelFashionItem::ShowHint() {
    if (_cfg->Hint.empty()) return;
    auto tip = UIManager::Instance().OpenWindow<TipBoxController>(s_hintBox, UIWindowType::PopupTip);
    if (tip) tip->ShowTipMsg(_cfg->Hint, _root->Find("TipNode"));
}

// --- Wearing --------------------------------------------------------------------------------------------------------

void HotelFashionItem::OnClickBG() {
    PlayClickSound();
    ShowHint();
    // This dresses the figure on the stand and leaves the wardrobe as it is. TryOn isn't among the
    // state events, so the cards don't redraw.
    GameEventDispatcher::Instance().Dispatch(FashionEventConst::TryOn, {EmployeeType(_cfg->CanEquip), _cfg->Id});
}

void HotelFashionItem::OnClickTakeOn() {
    PlayClickSound();
    auto& wardrobe = HotelFashionModel::Instance();
    // Asked again at the click, since an outfit with a time limit may have lapsed after the button
    // was drawn.
    if (wardrobe.IsOwned(_cfg->Id)) wardrobe.TakeOn(EmployeeType(_cfg->CanEquip), _cfg->Id);
}

void HotelFashionItem::OnClickTakeOff() {
    PlayClickSound();
    // Taking off is putting on outfit 0.
    HotelFashionModel::Instance().TakeOn(EmployeeType(_cfg->CanEquip), 0);
}

void HotelFashionItem::OnClickTrial() {
    if (HotelFashionModel::Instance().TryFashion(_cfg->Id)) PlayClickSound();
}

void HotelFashionItem::OnClickTrialOff() {
    const auto& wardrobe = HotelFashionModel::Instance();
    if (!wardrobe.IsTrying(_cfg->Id)) return;
    // The button toggles wearing and doesn't end the trial. OnClickTakeOn still asks IsOwned, so
    // an outfit on trial goes on only if the wardrobe counts it as owned.
    if (wardrobe.IsOn(_cfg->Id)) return OnClickTakeOff();
    OnClickTakeOn();
}

// --- Getting --------------------------------------------------------------------------------------------------------

void HotelFashionItem::OnClickBuy() {
    PlayClickSound();
    if (HotelFashionModel::Instance().IsOwned(_cfg->Id)) return;
    auto origin = HotelFashionModel::FashionOrigin(_cfg->Origin);
    // The event may have ended since the card was drawn; the player then gets the hint instead of
    // a jump.
    if (!HotelFashionModel::IsOriginAvailable(origin)) return ShowHint();
    HotelFashionModel::JumpToOrigin(origin);
}

void HotelFashionItem::OnClickBuyPrice() {
    PlayClickSound();
    // Written on each click, so a click that can be paid also clears an earlier wait.
    _buysAfterShop = !OutfitSale::CanAfford(*_cfg);
    if (_buysAfterShop) {
        ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "FashionExchange");
        return Store::UIStore::Open(true);
    }
    // The callback keeps its own handle to the outfit and doesn't use the card.
    HotelFashionConfirmController::Open(_cfg->Id, [outfit = _cfg] { OutfitSale::Buy(*outfit); });
}

void HotelFashionItem::OnUIStoreWindowClose() {
    // The flag is cleared before anything else, so one visit to the store leads to one try. With a
    // price of 80, coming back with 150 diamonds opens the confirm window, while coming back with
    // 60 does nothing.
    if (!std::exchange(_buysAfterShop, false)) return;
    if (OutfitSale::CanAfford(*_cfg) && !HotelFashionModel::Instance().IsOwned(_cfg->Id)) OnClickBuyPrice();
}
