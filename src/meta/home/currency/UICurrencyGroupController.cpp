#include "meta/home/currency/UICurrencyGroupController.h"

#include <algorithm>
#include <map>

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "meta/home/currency/CounterParts.h"
#include "player/HotelUtils.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UICurrencyGroupController)

static constexpr float BarSeconds = 0.5f;  // of a slide, and of a count

namespace {
// The numbers that the last bar showed: the next one counts on from there.
struct LastNumbers : Singleton<LastNumbers> {
    std::map<TopCurrencyType, int> Of;
};
}  // namespace

static bool Includes(TopCurrencyType types, TopCurrencyType one) { return (types & one) != TopCurrencyType::None; }

Ref<UICurrencyGroupController> UICurrencyGroupController::Instance() {
    return dynamic_cast<UICurrencyGroupController*>(CurrencyUtils::InsUi().Get());
}

// --- Life -----------------------------------------------------------------------------------------------------------

void UICurrencyGroupController::PrivateAwake() {
    using enum TopCurrencyType;
    constexpr std::pair<TopCurrencyType, const char*> buttons[] = {{Energy, "Root/EnergyButton"},
                                                                   {Coin, "Root/CoinButton"},
                                                                   {Diamond, "Root/DiamondButton"},
                                                                   {Star, "Root/StarButton"},
                                                                   {DecoCoin, "Root/ChallengeCupButton"}};
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    for (size_t i = 0; i < _counters.size(); ++i) {
        Counter& counter = _counters[i];
        counter.Type = buttons[i].first;
        counter.Button = FindObj(buttons[i].second);
        counter.Icon = counter.Button->Find(counter.Type == Diamond ? "Root/DiamondImage" : "Root/Image");
        counter.Number.emplace(*counter.Button, "Root/CountText");
        Slide(counter, false, 0);
    }
    const RowLayout& row = *GetItem<RowLayout>("Root");
    _standard = {AllExceptWand, std::nullopt, row.Spacing.X, row.Padding, row.Alignment};

    ClickAction explainStars = [](Node&) {
        UIManager::Instance().OpenWindow(UINameConst::UILackOfStarHelp, UIWindowType::Normal);
    };
    BindClick(ButtonOf(Energy), {this, &UICurrencyGroupController::OnClickEnergy});
    BindClick(ButtonOf(Star), explainStars);
    BindClick(ButtonOf(DecoCoin), explainStars);
    BindClick(ButtonOf(Diamond), [](Node&) { CounterParts::OpenShop(true); }, false);
    ButtonOf(Diamond)->Find("Root/TopDiamondsBT")->SetActive(true);
}

void UICurrencyGroupController::AddEventListener() {
    using enum TopCurrencyType;
    constexpr std::pair<const char*, TopCurrencyType> changes[] = {{EventEnum::CHANGE_GOLD, Coin},
                                                                   {EventEnum::CHANGE_DIAMOND, Diamond},
                                                                   {EventEnum::CHANGE_ENERGY, Energy},
                                                                   {EventEnum::STAR_CHANGED, Star},
                                                                   {EventEnum::DECOCOIN_CHANGED, DecoCoin}};
    for (auto change : changes) {
        AddEvent(change.first, {this, [=, this](const BaseEvent&) { UpdateText(change.second, BarSeconds); }});
    }
    AddEvent(EventEnum::OnEnterPostCardRoom, {this, [this](const BaseEvent&) { CloseWindowWithinUIMgr(true); }});
    AddEvent(EventEnum::OnDecorShowSelectPanel, {this, &UICurrencyGroupController::OnShowSelectPanel});
    AddEvent(EventEnum::HOTEL_SHOP_FREEITEM_CLAIM, {this, &UICurrencyGroupController::ShowShopTips});
}

void UICurrencyGroupController::OnOpenWindow(const Args&) {
    CurrencyUtils::SetInsUi(this);
    if (!_standard.LayoutSortingOrder) _standard.LayoutSortingOrder = GetComponent<Canvas>()->Order();
    if (_layouts.empty() && _shown == TopCurrencyType::None) _layouts.push_back({TopCurrencyType::None});
    if (_worldId < 1) ChangeWorldCoin(ClientMgr::Instance().CurWorldId());
    for (Counter& counter : _counters) counter.Number->SetCurrent(LastNumbers::Instance().Of[counter.Type]);
    _showsEnergyCount = false;
    ShowEnergy();
    ShowShopTips();
}

void UICurrencyGroupController::OnCloseWindow(bool destroy) {
    if (destroy && CurrencyUtils::InsUi() == this) CurrencyUtils::SetInsUi(nullptr);
}

void UICurrencyGroupController::Tick(float seconds) {
    constexpr float lookEvery = 0.1f;
    if (Input::Instance().PrimaryDown()) ButtonOf(TopCurrencyType::Energy)->Find("Root/Bubble")->SetActive(false);
    if ((_untilLook -= seconds) > 0) return;
    _untilLook = lookEvery;
    if (!Find(TopCurrencyType::Energy)->Number->IsAnimating()) ShowEnergy();
    ShowShopTips();
}

// --- Layouts --------------------------------------------------------------------------------------------------------

float UICurrencyGroupController::Show(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers) {
    _layouts.clear();
    return Push(layout, animate, updateNumbers, {});
}

float UICurrencyGroupController::Push(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers,
                                      Seconds duration) {
    if (layout.Owner) std::erase_if(_layouts, [&](const auto& old) { return old.Owner == layout.Owner; });
    _layouts.push_back(layout);
    return ApplyLayouts(animate, updateNumbers, duration);
}

float UICurrencyGroupController::Pop(Seconds duration) {
    if (_layouts.empty()) return 0;
    _layouts.pop_back();
    return Refresh(duration);
}

void UICurrencyGroupController::TakeBack(const void* owner) {
    if (std::erase_if(_layouts, [=](const UICurrencyLayoutInfo& layout) { return layout.Owner == owner; })) Refresh({});
}

float UICurrencyGroupController::Refresh(Seconds duration) { return ApplyLayouts(false, true, duration); }

void UICurrencyGroupController::Append(TopCurrencyType types) { Push({types | _shown}, true, true, {}); }

// What the latest layout that cares asks for.
template <class T>
T UICurrencyGroupController::Wanted(std::optional<T> UICurrencyLayoutInfo::* field) const {
    T wanted = *(_standard.*field);
    for (const auto& layout : _layouts) wanted = (layout.*field).value_or(wanted);
    return wanted;
}

// New counters come in at once. Energy, coins and diamonds leave only when the numbers that stay have been counted.
float UICurrencyGroupController::ApplyLayouts(bool animate, bool updateNumbers, Seconds duration) {
    using Info = UICurrencyLayoutInfo;
    StopRoutines();
    RowLayout& row = *GetItem<RowLayout>("Root");
    row.Alignment = Wanted(&Info::CurrencyChildAlignment);
    row.Padding = Wanted(&Info::CurrencyPadding);
    row.Spacing.X = Wanted(&Info::LayoutSpacing);
    GetComponent<Canvas>()->SetOrder(Wanted(&Info::LayoutSortingOrder));

    _shown = Wanted(&Info::CurrencyType);
    bool isCup = ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup;
    for (Counter& counter : _counters) {
        bool isStar = counter.Type == TopCurrencyType::Star, isToken = counter.Type == TopCurrencyType::DecoCoin;
        bool isWanted = Includes(_shown, counter.Type);
        if (isWanted == counter.IsIn || (isStar && isCup)) continue;
        if (isWanted || isStar || isToken) Slide(counter, isWanted, isToken ? Seconds() : duration);
    }
    if (updateNumbers) {
        UpdateText(_shown, animate ? BarSeconds : 0, {this, [=, this] { SlideOutUnwanted(duration); }});
    } else {
        SlideOutUnwanted(duration);
    }
    return 0;
}

void UICurrencyGroupController::SlideOutUnwanted(Seconds duration) {
    using enum TopCurrencyType;
    for (TopCurrencyType type : {Energy, Coin, Diamond}) {
        Counter& counter = *Find(type);
        if (counter.IsIn && !Includes(_shown, type)) Slide(counter, false, duration);
    }
}

void UICurrencyGroupController::Slide(Counter& counter, bool isIn, Seconds duration) {
    constexpr float currencyOutSideY = 100;
    float seconds = duration.value_or(BarSeconds);
    Ref<Node> button = counter.Button;
    counter.IsIn = isIn;
    if (isIn) button->SetActive(true);
    counter.Icon->Find("vfx_Feedback_001")->SetActive(false);
    counter.Sliding.Kill();
    counter.Sliding =
        Tween::MoveAnchored(*button->Find("Root"), {0, isIn ? 0 : currencyOutSideY}, std::max(seconds, 0.0f), {0, 1})
            .OnComplete([=] { button->SetActive(isIn); });
    if (seconds <= 0) counter.Sliding.Complete();
}

void UICurrencyGroupController::OnShowSelectPanel() {
    if (!CurrencyUtils::EnableOnShowSelectPanelListener()) return;
    eMapMode mode = ClientMgr::Instance().CurMapMode;
    if (mode == eMapMode::Main) Show({TopCurrencyType::AllExceptDecoCoin}, false, true);
    if (mode == eMapMode::ChallengeCup) Show({TopCurrencyType::AllExceptStar}, false, true);
}

// --- Numbers --------------------------------------------------------------------------------------------------------

int UICurrencyGroupController::Balance(TopCurrencyType type) const {
    constexpr int mostShown = 9999;
    switch (type) {
        case TopCurrencyType::Energy: return HotelEnergyModel::Instance().DisplayEnergyNumber();
        case TopCurrencyType::Coin: return HotelCoinModel::Instance().CoinNumberByWorldId(_worldId);
        case TopCurrencyType::Diamond: return HotelDiamondModel::Instance().DiamondNumber();
        case TopCurrencyType::Star: return std::clamp(StarModel::Instance().StarNumber(), 0, mostShown);
        default:
            return std::clamp(HotelItemModel::Instance().ItemNumber(Gameplay::UserData::ChallengeCupCurrency), 0,
                              mostShown);
    }
}

static std::string EnergyFormat() { return "{0}/" + std::to_string(HotelEnergyModel::Instance().MaxEnergy()); }

void UICurrencyGroupController::UpdateText(TopCurrencyType types, float duration, Action onFinish, bool force) {
    bool isChanged = false;
    for (Counter& counter : _counters) {
        if (!Includes(types, counter.Type)) continue;
        bool isEnergy = counter.Type == TopCurrencyType::Energy;
        int balance = LastNumbers::Instance().Of[counter.Type] = Balance(counter.Type);
        if (balance == counter.Number->Current() && !counter.Number->IsAnimating() && !(isEnergy && force)) continue;
        isChanged = true;
        if (isEnergy) counter.Number->SetFormat(EnergyFormat());
        counter.Number->AnimateTo(balance, isEnergy && !_showsEnergyCount ? 0 : duration);
        if (isEnergy && !counter.Number->IsAnimating()) ShowEnergy();
    }
    if (!isChanged) return onFinish();
    if (onFinish) StartRoutine(CommonUtils::DelayWork(duration + BarSeconds, std::move(onFinish)));
}

void UICurrencyGroupController::ChangeWorldCoin(int worldId) {
    if (std::exchange(_worldId, worldId) == worldId) return;
    GetIconTransform(TopCurrencyType::Coin)->Get<Image>()->SetSprite(HotelUtils::GetWorldCoinSprite(worldId));
    UpdateText(TopCurrencyType::Coin, -1);
}

// The count; or a clock, while energy is unlimited or all gone.
void UICurrencyGroupController::ShowEnergy() {
    const auto& energy = HotelEnergyModel::Instance();
    Counter& counter = *Find(TopCurrencyType::Energy);
    Node& plate = *counter.Button->Find("Root");
    bool isUnlimited = energy.DisplayEnergyUnlimitedLeftTime() > 0;
    if (plate.Find("Infinite")->IsOn() && !isUnlimited) CounterParts::TellOfLimitedEnergy();
    plate.Find("Infinite")->SetActive(isUnlimited);
    plate.Find("TopEnergyBT")->SetActive(energy.IsEnergyNotFull());

    auto clock = CounterParts::EnergyClock();
    counter.Number->SetFormat(EnergyFormat());
    if (!std::exchange(_showsEnergyCount, !clock)) counter.Number->SetCurrent(Balance(counter.Type));
    counter.Number->GetText()->SetText(clock.value_or(Format(EnergyFormat(), counter.Number->Current())));
}

void UICurrencyGroupController::ShowShopTips() {
    Node& plate = *ButtonOf(TopCurrencyType::Diamond)->Find("Root");
    plate.Find("DiamondDiscount")->SetActive(Store::Model::Instance().HasDiscount());
    plate.Find("TipBoxTop")->SetActive(CounterParts::IsFreeGiftWaiting());
}

void UICurrencyGroupController::OnClickEnergy() {
    if (!_isEnergyButtonEnabled)
        return Ferrunkit::DebugUtil::Log("UICurrencyGroupController.AddEnergy, button enable = False");
    const auto& energy = HotelEnergyModel::Instance();
    if (energy.IsEnergyNotFull()) return energy.ShowRefillEnergyUI();
    Node& bubble = *ButtonOf(TopCurrencyType::Energy)->Find("Root/Bubble");
    bubble.Get<Label>("Box/Text")->SetText(CounterParts::WhyNoRefill());
    bubble.SetActive(true);
}

// --- Its parts ------------------------------------------------------------------------------------------------------

UICurrencyGroupController::Counter* UICurrencyGroupController::Find(TopCurrencyType type) {
    auto found = std::ranges::find(_counters, type, &Counter::Type);
    return found == _counters.end() ? nullptr : &*found;
}

Ref<Node> UICurrencyGroupController::ButtonOf(TopCurrencyType type) {
    Counter* counter = Find(type);
    return counter ? counter->Button : nullptr;
}

Ref<Label> UICurrencyGroupController::GetText(TopCurrencyType type) {
    Counter* counter = Find(type);
    return counter ? counter->Number->GetText() : nullptr;
}

Ref<Node> UICurrencyGroupController::GetIconTransform(TopCurrencyType type) {
    Counter* counter = Find(type == TopCurrencyType::Item ? TopCurrencyType::Diamond : type);
    return counter ? counter->Icon : nullptr;
}

void UICurrencyGroupController::PlayEffect(TopCurrencyType types) {
    using enum TopCurrencyType;
    for (Counter& counter : _counters) {
        if (!Includes(types, counter.Type) || !counter.IsIn) continue;
        counter.Button->Get<Animator>()->Play("gain");
        if (Includes(Energy | Coin | Diamond, counter.Type)) CounterParts::RestartFeedback(*counter.Icon);
    }
}
