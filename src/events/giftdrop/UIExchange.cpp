/*
 * Shows the offers of the exchange table as a column of bars and carries out the trades. Bind
 * makes the bars once; after that the timer, purchases and trades all end in UpdateSelf, which
 * redraws each bar, sorts the column and updates the counters. Model::TryToExchange moves the
 * items, while Redeem lowers the count in ExchangeTimes. Both the state of a bar and its place in
 * the column are read from that count, so it has to be lowered before the refresh.
 */
#include "events/giftdrop/UIExchange.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/motion/Tween.h"
#include "events/common/views/CommonWindows.h"
#include "events/giftdrop/CurrencyTag.h"
#include "events/giftdrop/ItemCells.h"
#include "events/giftdrop/Model.h"
#include "events/giftdrop/UIMain.h"
#include "events/giftdrop/UITip.h"
#include "meta/home/currency/UICurrencyController.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIUtility.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace ChristmasCarnival {

// BarHeight is also the distance from one slot to the next.
constexpr float BarHeight = 115, SlideSeconds = 0.8f;
constexpr const char* OfferList = "Root/ScrollView/Viewport/Content";

WINDOW_CLASS_AT(UIExchange, UIExchange::Path)

// One offer: its price beside what the player owns, its goods, and how often it can still be taken.
class ExchangeBar : public Component {
public:
    const int Index;  // in the table
    const Row<Config::ExchangeData> Offer;
    int Slot = -1;  // where it stands, or slides to

    // The index is used unchecked, so it has to be that of an existing row.
    explicit ExchangeBar(int index) : Index(index), Offer(Model::GetExchangeDatas()[size_t(index)]) {}
    void Init(Action redeem);
    void UpdateState();
    int TimesLeft() const { return Model::Instance().GetData().ExchangeTimes.Get(Offer->Id); }
    Node& Goods() const { return *Host().Find("RightGroup/ExchangeCell"); }

private:
    void OfferMissing(size_t place);

    Rewards::Items _price;
    std::vector<Ref<Node>> _priceCells;
};

// Has to run once before UpdateState, which writes into the price cells made here.
void ExchangeBar::Init(Action redeem) {
    if (!Model::Instance().GetData().ExchangeTimes.Has(Offer->Id)) {
        Ferrunkit::DebugUtil::Log("UpdateState error, exchangeDic error");
    }
    _price = Rewards::Of(Offer->ItemsFrom, Offer->CountsFrom);
    _priceCells = ShowItems(*Host().Find("LeftGroup"), _price);
    for (size_t i = 0; i < _priceCells.size(); ++i) {
        // The place in the price is captured and not the item, because OfferMissing needs both the
        // amount and the cell to point at.
        CommonUtils::AddClickListener(_priceCells[i]->Get<Button>(), {this, [this, i] { OfferMissing(i); }});
    }
    ShowItem(Goods(), {Offer->ItemsTo, Offer->CountsTo});
    CommonUtils::AddClickListener(Goods().Get<Button>(), &PlayClickSound);
    for (const Ref<Button>& button : Host().Find("ButtonGroup")->GetAll<Button>()) {
        CommonUtils::AddClickListener(button, redeem);
    }
}

void ExchangeBar::UpdateState() {
    bool isUsedUp = TimesLeft() < 1, isAffordable = Model::Instance().CheckCanExchangeByIndex(Index);
    for (size_t i = 0; i < _price.size(); ++i) {
        int owned = HotelItemModel::Instance().ItemNumber(_price[i].Id);
        // Green marks a part of the price that is covered: 7 owned of 5 is green, 3 of 5 is plain.
        // A used-up offer has no green at all.
        const char* format = isUsedUp || owned < _price[i].Count ? "{0}/{1}" : "<color=#0af20a>{0}/{1}</color>";
        _priceCells[i]->Get<Label>("Number")->SetText(Format(format, owned, _price[i].Count));
        UIUtility::SetImageGray(_priceCells[i]->Get<Image>("Image"), isUsedUp);
    }
    UIUtility::SetImageGray(Goods().Get<Image>("Image"), isUsedUp);
    Node& buttons = *Host().Find("ButtonGroup");
    buttons.Get<Label>("Count")->SetText(Localized("UI_Xmas2021_Left_Time", TimesLeft()));
    // The three conditions exclude each other, so exactly one of these buttons is on.
    buttons.Find("RedeemBtn")->SetActive(!isUsedUp && isAffordable);
    buttons.Find("NotRedeemBtn")->SetActive(!isUsedUp && !isAffordable);
    buttons.Find("CompletedBtn")->SetActive(isUsedUp);
}

void ExchangeBar::OfferMissing(size_t place) {
    PlayClickSound();
    auto [id, needed] = _price[place];
    int missing = needed - HotelItemModel::Instance().ItemNumber(id);
    // Nothing is offered for a part that is covered or for an offer that is used up. With 5 needed
    // and 3 owned, the tip is about the missing 2.
    if (missing < 1 || TimesLeft() < 1) return;
    UITip::ShowTip(*_priceCells[place], {id, missing}, HotelItemModel::GetItemConfigByID(id)->CostDiamond);
}

// --- The window -----------------------------------------------------------------------------------------------------

UIExchange::UIExchange() : EventWindow(Model::Instance()) {}

void UIExchange::Open() {
    Model::Instance().Open<UIExchange>(Path, UIWindowType::Normal);
    Model::SendUIShowBI("integral");
}

Ref<UIExchange> UIExchange::Get() { return UIManager::Instance().GetUIWindow<UIExchange>(Path); }

void UIExchange::Bind() {
    _tokens = FindObj("UICurrencyGroup/Root/ActivityTokenButton")->Add<CurrencyTag>();
    // The tag shows one item only, the first in the price of the first offer.
    if (auto offers = Model::GetExchangeDatas(); !offers.empty()) _tokens->SetItemID(offers.front()->ItemsFrom[0]);
    OnClick("Root/GoButton", {this, &UIExchange::GoToLevel});
    OnButton("Root/HelpButton", [this] { Activity::HelpWindow::Open(Event(), "EventXmas2022/UIXmasCarnivalHelp"); });
    MakeBars();
    Tween::Repeat(1, 1, {this, &UIExchange::EverySecond}).SetOwner(this);
}

void UIExchange::AddEventListener() {
    // Both purchases can change what the player owns, so the bars are redrawn at once instead of
    // at the next tick.
    for (auto name : {EventEnum::OnBuyXmasCarnivalItemByDiamond, EventEnum::OnBuyXmasCarnivalBundle}) {
        AddEvent(name, {this, &UIExchange::UpdateSelf});
    }
}

void UIExchange::OnCloseWindow(bool) {
    // The main window may be open behind this one, and its tag would still show the number from
    // before the trades.
    if (auto main = UIMain::Get()) main->UpdateCurrencyTagNumber();
}

// The first child of the list serves as the pattern: each bar is a copy of it, its position
// becomes the first slot, and it is hidden in the end.
void UIExchange::MakeBars() {
    Node& content = *FindObj(OfferList);
    Node& origin = content.Child(0);
    _firstSlot = origin.AnchoredPosition();
    for (int i = 0; i < int(Model::GetExchangeDatas().size()); ++i) {
        ExchangeBar& bar = origin.CopyTo(content).Add<ExchangeBar>(i);
        bar.Host().Name = Format("Offer{0}", bar.Offer->Id);
        bar.Init({this, [this, &bar] { Redeem(bar); }});
        _bars.push_back(bar);
    }
    origin.SetActive(false);
    // The height follows the number of bars, so four of them make 460.
    content.SetSize({content.Size().X, BarHeight * float(_bars.size())});
    OrderBars(0);
}

void UIExchange::OrderBars(float seconds) {
    // False sorts before true, so offers that can still be taken come first, and each group keeps
    // the order of the table. If only offer 1 of 0, 1 and 2 is used up, the order is 0, 2, 1.
    std::ranges::sort(_bars, {},
                      [](const Ref<ExchangeBar>& bar) { return std::pair(bar->TimesLeft() < 1, bar->Index); });
    for (int slot = 0; slot < int(_bars.size()); ++slot) {
        ExchangeBar& bar = *_bars[size_t(slot)];
        // Slot starts at -1, so the first pass places every bar. Later passes skip the bars that
        // stay where they are; without this, each second would start their slides anew.
        if (std::exchange(bar.Slot, slot) == slot) continue;
        // Slots go down from the first one: slot 2 lies 230 below it.
        Vec2 place{_firstSlot.X, _firstSlot.Y - BarHeight * float(slot)};
        if (seconds > 0) {
            Tween::MoveAnchored(bar.Host(), place, seconds).SetEase(Ease::InOutCubic);
        } else {
            bar.Host().SetAnchoredPosition(place);
        }
    }
}

// Moves the list by 20 and waits one frame. It has no limit of its own, so whoever repeats it has
// to ask IsMovedBottom when to stop.
Routine UIExchange::MoveToBottom() {
    constexpr Vec2 step{0, 20};
    Node& content = *FindObj(OfferList);
    content.SetAnchoredPosition(content.AnchoredPosition() + step);
    co_await NextFrame();
}

bool UIExchange::IsMovedBottom() const {
    const Node& content = *FindObj(OfferList);
    // One unit of slack absorbs rounding: a list of 460 in a view of 300 is at the bottom from 159
    // on. A list shorter than its view is there from the start.
    return content.AnchoredPosition().Y >= content.Size().Y - content.Parent()->Size().Y - 1;
}

void UIExchange::EverySecond() {
    // Once the activity's own time is over, the label counts down the time left for rewards.
    bool isPlaying = Event().GetActivityLeftTime() > 0;
    GetItem<Label>("Root/Timer/Time")
        ->SetText(isPlaying ? Event().GetActivityLeftTimeString() : Event().GetActivityRewardLeftTimeString());
    UpdateSelf();
}

void UIExchange::UpdateSelf() {
    if (IsClosing()) return;
    for (const Ref<ExchangeBar>& bar : _bars) bar->UpdateState();
    OrderBars(SlideSeconds);
    auto counters = GetItem<UICurrencyController>("UICurrencyGroup");
    counters->UpdateCoin();
    counters->UpdateDiamond();
    _tokens->UpdateNumber();
}

// The count is tested here because TryToExchange does not look at it. A trade that fails leaves
// the count alone and opens the notice about missing items.
void UIExchange::Redeem(ExchangeBar& bar) {
    constexpr float flightSeconds = 1.2f;
    PlayClickSound();
    if (IsClosing() || bar.TimesLeft() < 1) return;
    Model& model = Model::Instance();
    std::optional<ItemData> goods = model.TryToExchange(bar.Index, bar.Offer->Id);
    if (!goods) {
        return CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_qz_tips_no_resource", .HasCloseButton = false});
    }
    model.GetData().ExchangeTimes.Set(bar.Offer->Id, bar.TimesLeft() - 1);
    AudioManager::PlaySound("vo_SantaClaus_Aha");
    EffectManager::Instance().FlyRewards(goods->Id, goods->Count, bar.Goods().Position().Flat(), {}, flightSeconds);
    // Comes after the count is lowered, so a bar that was just used up begins its slide now.
    UpdateSelf();
    EnableMask(true);  // another bar may slide under the finger
    // The mask stays for as long as the slide takes. If the window is closing by then, the mask is
    // kept on.
    Tween::Call(SlideSeconds, {this, [this] { EnableMask(IsClosing()); }}).SetOwner(this);
}

void UIExchange::GoToLevel() {
    DismissNow();
    if (auto main = UIMain::Get()) main->OnStartBtnClick();
}

}  // namespace ChristmasCarnival
