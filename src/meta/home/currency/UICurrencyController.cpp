#include "meta/home/currency/UICurrencyController.h"

#include "engine/content/Template.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "meta/home/currency/CounterParts.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/numbers/UITweenNumber.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"

static const bool NAMELESS =
    Template::AddComponent("UICurrencyController", [](Node& node) { node.Add<UICurrencyController>(); });

static constexpr const char *EnergyCounter = "Root/EnergyButton", *CoinCounter = "Root/CoinButton",
                            *DiamondCounter = "Root/DiamondButton", *ShopMark = "Root/DiamondButton/Root/TopDiamondsBT",
                            *FreeGiftMark = "Root/DiamondButton/Root/TipBoxTop";
static constexpr std::pair<TopCurrencyType, const char*> WidgetCounters[] = {
    {TopCurrencyType::Energy, EnergyCounter},
    {TopCurrencyType::Coin, CoinCounter},
    {TopCurrencyType::Diamond, DiamondCounter},
    {TopCurrencyType::DecoCoin, "Root/ChallengeCupButton"}};

// --- Life -----------------------------------------------------------------------------------------------------------

void UICurrencyController::OnCreate() {
    Host().Find(EnergyCounter)->GetOrAdd<Button>().Clicked.Add({this, &UICurrencyController::OnClickEnergy});
    auto openShop = [this] { CounterParts::OpenShop(IsContinueCheck); };
    Host().Find(DiamondCounter)->GetOrAdd<Button>().Clicked.Add({this, openShop});
    ShowCoinIcon();
    auto listen = [this](const char* change, void (UICurrencyController::*answer)()) {
        for (const char* event : {change, EventEnum::OnPurchaseOrReward}) {
            EventDispatcher::Instance().AddEventListener(event, {this, answer});
        }
    };
    listen(EventEnum::CHANGE_GOLD, &UICurrencyController::OnCoinsChanged);
    listen(EventEnum::CHANGE_DIAMOND, &UICurrencyController::OnDiamondsChanged);
    listen(EventEnum::CHANGE_ENERGY, &UICurrencyController::ShowEnergy);
    CurrencyUtils::AddCurrencyController(this);
}

void UICurrencyController::OnStart() {
    for (auto [type, path] : WidgetCounters) {
        if (Ref<Node> button = Host().Find(path); button->IsOn()) CurrencyUtils::RegisterCurrencyRect(type, button);
    }
    DoStart();
}

void UICurrencyController::OnFrame() {
    if ((_untilTick -= Clock::Instance().Delta()) > 0) return;
    _untilTick += 1;
    ShowEnergy();
    Host().Find(FreeGiftMark)->SetActive(Host().Find(ShopMark)->IsOn() && CounterParts::IsFreeGiftWaiting());
}

void UICurrencyController::OnDestroy() {
    if (!EventDispatcher::HasInstance()) return;
    CurrencyUtils::RemoveCurrencyController(this);
    for (auto [type, path] : WidgetCounters) CurrencyUtils::UnregisterCurrencyRect(type, Host().Find(path));
}

// --- Coins and diamonds ---------------------------------------------------------------------------------------------

Label& UICurrencyController::CountOf(const char* button) const {
    return *Host().Find(button)->Get<Label>("Root/CountText");
}

int UICurrencyController::Coins() const {
    const auto& coins = HotelCoinModel::Instance();
    return _showsMaxCoin ? coins.CoinNumberByWorldId(ClientMgr::Instance().MaxWorldID()) : coins.CoinNumber();
}

void UICurrencyController::ShowCoinIcon() {
    GetIconTransform(TopCurrencyType::Coin)
        ->Get<Image>()
        ->SetSprite(_showsMaxCoin ? HotelUtils::GetWorldCoinSprite(ClientMgr::Instance().MaxWorldID())
                                  : HotelUtils::GetCurCoinSprite());
}

// A count that is under way would write over it.
static void WriteNumber(Label& label, int number) {
    if (auto counting = label.GetComponent<UITweenNumber>()) counting->Kill();
    label.SetText(std::to_string(number));
}

static void CountToNumber(Label& label, std::optional<int>& last, int number) {
    if (!last) {
        WriteNumber(label, number);
    } else if (*last != number) {
        UITweenNumber::Create(label, number);
    }
    last = number;
}

static void CountOn(Label& label, int more, Delegate<void(Node&)> onEnd) {
    auto shown = ToNumber<int>(label.Text());
    if (shown) UITweenNumber::Create(label, *shown + more, {.OnComplete = std::move(onEnd)});
}

void UICurrencyController::DoStart(bool force) {
    if (DisableAutoSet || (std::exchange(_isStarted, true) && !force)) return;
    _lastCoins = _lastDiamonds = std::nullopt;
    UpdateCoin();
    UpdateDiamond();
    ShowEnergy();
}

void UICurrencyController::RefreshMaxCoin() {
    _showsMaxCoin = true;
    _lastCoins.reset();
    UpdateCoin();
}

void UICurrencyController::UpdateCoin() {
    ShowCoinIcon();
    CountToNumber(CountOf(CoinCounter), _lastCoins, Coins());
}

void UICurrencyController::UpdateDiamond() {
    CountToNumber(CountOf(DiamondCounter), _lastDiamonds, HotelDiamondModel::Instance().DiamondNumber());
}

void UICurrencyController::SetGoldNum(int number) {
    WriteNumber(CountOf(CoinCounter), number);
    _lastCoins = number;
}

void UICurrencyController::AddGoldNumAni(int more, Delegate<void(Node&)> onEnd) {
    CountOn(CountOf(CoinCounter), more, std::move(onEnd));
}

void UICurrencyController::AddDiamondNumAni(int more, Delegate<void(Node&)> onEnd) {
    CountOn(CountOf(DiamondCounter), more, std::move(onEnd));
}

void UICurrencyController::OnCoinsChanged() {
    if (!DisableEvent) SetGoldNum(Coins());
}

void UICurrencyController::OnDiamondsChanged() {
    if (!DisableEvent) UpdateDiamond();
}

void UICurrencyController::HideShopButton() {
    Host().Get<Button>(DiamondCounter)->SetEnabled(false);
    for (const char* mark : {ShopMark, FreeGiftMark}) Host().Find(mark)->SetActive(false);
}

// --- Energy ---------------------------------------------------------------------------------------------------------

void UICurrencyController::ShowEnergy() {
    const auto& energy = HotelEnergyModel::Instance();
    bool isUnlimited = energy.DisplayEnergyUnlimitedLeftTime() > 0;
    if (std::exchange(_isUnlimited, isUnlimited) && !isUnlimited) CounterParts::TellOfLimitedEnergy();
    GetIconTransform(TopCurrencyType::Energy)
        ->Get<Image>()
        ->SetSprite(
            HotelUtils::GetCommonSprite(isUnlimited ? "icon_currency_energy_infinite" : "icon_currency_energy"));
    Host().Find(EnergyCounter)->Find("Root/TopEnergyBT")->SetActive(!isUnlimited && !energy.IsEnergyFull());
    CountOf(EnergyCounter)
        .SetText(
            CounterParts::EnergyClock().value_or(Format("{0}/{1}", energy.DisplayEnergyNumber(), energy.MaxEnergy())));
}

void UICurrencyController::OnClickEnergy() {
    constexpr int belowCounter = -30;
    PlayClickSound();
    const auto& energy = HotelEnergyModel::Instance();
    if (energy.IsEnergyNotFull()) return energy.ShowRefillEnergyUI();
    TipBoxController::ShowTipTop(CounterParts::WhyNoRefill(), Host().Find(EnergyCounter), 0, belowCounter);
}

// --- Where rewards land ---------------------------------------------------------------------------------------------

Ref<Node> UICurrencyController::GetIconTransform(TopCurrencyType type) {
    switch (type) {
        case TopCurrencyType::Energy: return Host().Find("Root/EnergyButton/Root/Image");
        case TopCurrencyType::Coin: return Host().Find("Root/CoinButton/Root/Image");
        case TopCurrencyType::Diamond:
        case TopCurrencyType::Item: return Host().Find("Root/DiamondButton/Root/DiamondImage");
        default: return nullptr;
    }
}

void UICurrencyController::ShowFeedbackEffect(TopCurrencyType types) {
    using enum TopCurrencyType;
    for (TopCurrencyType type : {Energy, Coin, Diamond}) {
        if (types == type || types == All) CounterParts::RestartFeedback(*GetIconTransform(type));
    }
}
