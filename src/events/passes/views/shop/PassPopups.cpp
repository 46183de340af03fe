#include "events/passes/views/shop/PassPopups.h"

#include "app/buses/EventEnum.h"
#include "engine/core/GameEnd.h"
#include "events/passes/views/track/BPComItem.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/DecorationEvent.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/window/UIStore.h"
#include "ui/texts/LocalizationManager.h"

namespace BattlePass {

// The first child is the model of all. Answers as many as are wanted, and hides the rest.
static std::vector<Ref<Node>> ShowCopies(Node& parent, size_t count) {
    while (parent.ChildCount() < count) parent.Child(0).CopyTo(parent);
    std::vector<Ref<Node>> copies = parent.Children();
    for (size_t i = 0; i < copies.size(); ++i) copies[i]->SetActive(i < count);
    copies.resize(count);
    return copies;
}

static void ShowGoods(Node& row, const BPBundle& bundle) {
    auto goods = ShowCopies(row, std::min(bundle.Items.size(), bundle.ItemsCount.size()));
    for (size_t i = 0; i < goods.size(); ++i) {
        goods[i]->Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(bundle.Items[i]));
        goods[i]->Get<Label>("Num")->SetText(Format("x{0}", bundle.ItemsCount[i]));
    }
    row.SetActive(!goods.empty());
}

static void ShowAmount(Node& node, const char* sign, int amount) {
    node.SetActive(amount > 0);
    node.Get<Label>("Num")->SetText(sign + std::to_string(amount));
}

static void ShowDiscount(Node& badge, const BPBundle& bundle) {
    badge.SetActive(!bundle.Discount.empty());
    badge.Get<Label>("Num")->SetText(bundle.Discount);
}

void PassPopup::Bind() { OnClick("Root/BGGroup/CloseButton", {this, &PassPopup::OnClose}); }

bool PassPopup::HasOrBuys(int diamonds) {
    if (HotelDiamondModel::Instance().DiamondNumber() >= diamonds) return true;
    Store::UIStore::Open(true);
    return false;
}

// --- The shop -------------------------------------------------------------------------------------------------------

static std::string TipOfExtra(const BPBundle& bundle) {
    constexpr const char* seasons[] = {"Xmas2021",       "SummerActivity", "AutumnActivity",
                                       "WinterActivity", "valentine2022",  "march2022",
                                       "Xmas2021",       "easter2022",     "EventBPMayParty2022"};
    if (bundle.Level > 0) return Localized("UI_battlepass_buy_extraLv_tips");
    std::string season = seasons[size_t(DecorationEvent::Instance().CurActivityStatus)];
    return Localized("UI_" + season + "_battlepass_buy_extra_currency_tips");
}

bool BPWinPurchase::IsOnSale(const BPBundle& bundle, int64_t millisecondsLeft) {
    if (bundle.StratTime != 0 && millisecondsLeft > bundle.StratTime * 1000LL) return false;
    return bundle.EndTime == 0 || millisecondsLeft >= bundle.EndTime * 1000LL;
}

void BPWinPurchase::AddEventListener() {
    AddEvent(EventEnum::BattlePassOnPurchaseSuccess, {this, &BPWinPurchase::OnPurchaseSuccess});
}

void BPWinPurchase::OnPurchaseSuccess(const BaseEvent& event) {
    if (Model().HasRaised(event)) Dismiss();
}

void BPWinPurchase::Show(const Args&) {
    std::vector<Row<BPBundle>> bundles;
    for (auto& bundle : Model().GetBundles(BundleType::BP)) {
        if (IsOnSale(*bundle, Model().GetActivityLeftTime())) bundles.push_back(bundle);
    }
    Node& row = *FindObj("Root/Bundles");
    auto cards = ShowCopies(row, bundles.size());
    for (size_t i = 0; i < cards.size(); ++i) ShowBundle(*cards[i], *bundles[i]);
    constexpr float cardsThatFit = 2;
    row.SetLocalScale(cardsThatFit / std::max(cardsThatFit, float(cards.size())));
}

void BPWinPurchase::ShowBundle(Node& card, const BPBundle& bundle) {
    card.Name = "Bundle" + std::to_string(bundle.Id);
    card.Get<Label>("Name")->SetText(Localized(bundle.Name));
    card.Get<Label>("Button/Price")->SetText(Model().GetBundlePrice(bundle.Id));
    ShowGoods(*card.Find("Items"), bundle);
    ShowDiscount(*card.Find("DiscountIcon"), bundle);
    ShowExtra(*card.Find("Button/TipsBg"), bundle);
    OnButton("Root/Bundles/" + card.Name + "/Button", [this, id = bundle.Id] { Model().Purchase(id); });
}

// Levels and tokens that come with it; where both do, the tokens stand beside the levels.
void BPWinPurchase::ShowExtra(Node& badge, const BPBundle& bundle) {
    constexpr int tipAbove = 20;
    badge.SetActive(bundle.Level > 0 || bundle.Token > 0);
    ShowAmount(*badge.Find("Level"), "+", bundle.Level);
    ShowAmount(*badge.Find("Token"), "+", bundle.Token);
    badge.Find("Token")->SetAnchoredPosition({bundle.Level > 0 ? badge.Size().X : 0, 0});
    BindClick(badge, [tip = TipOfExtra(bundle)](Node& at) { TipBoxController::ShowTip(tip, at, 0, tipAbove); });
}

// --- A special offer ------------------------------------------------------------------------------------------------

static std::string DescriptionOf(const BPBundle& bundle) {
    std::string text = bundle.Desc.empty() ? "" : Localized(bundle.Desc);
    if (size_t place = text.find("%s"); place != text.npos) text.replace(place, 2, std::to_string(bundle.Level));
    return text;
}

void BPWinBundleLevel::Open(BattlePassModel& model, bool autoPop) {
    OpenFor<BPWinBundleLevel>(model, model.ResPath() + "BPWinBundleLevel", autoPop);
}

void BPWinBundleLevel::Bind() {
    PassPopup::Bind();
    OnButton("Root/ContentGroup/Btn", {this, &BPWinBundleLevel::OnClickConfirm});
}

void BPWinBundleLevel::Show(const Args& args) {
    _offer = Model().GetConfigBundle(Model().SpecialOfferGetActiveId());
    if (!_offer) return;
    GetItem<Label>("Root/Title/Text")->SetText(Localized(_offer->Name));
    GetItem<Label>("Root/ContentGroup/Text")->SetText(DescriptionOf(*_offer));
    GetItem<Label>("Root/ContentGroup/Btn/Price")->SetText(Model().GetBundlePrice(_offer->Id));
    ShowDiscount(*FindObj("Root/ContentGroup/Btn/DiscountIcon"), *_offer);
    ShowLevels();
    ShowAmount(*FindObj("Root/Reward2/Token"), "x", _offer->Token);
    ShowGoods(*FindObj("Root/Reward2/Items"), *_offer);
    Model().Report(BpBIType::ShowWinBuyBundle, args.Get<bool>(1) ? "pop" : "click", std::to_string(_offer->Id));
    Tick(0);
}

void BPWinBundleLevel::ShowLevels() {
    Node &levels = *FindObj("Root/Reward1/Level"), &reward = *levels.Find("BPComItem");
    auto route = _offer->RewardRouteId > 0 ? Model().GetConfigRoute(_offer->RewardRouteId) : nullptr;
    levels.SetActive(_offer->Level > 0);
    Node& goods = *FindObj("Root/Reward2");
    if (_offer->Level == 0) goods.SetAnchoredPosition({0, goods.AnchoredPosition().Y});  // they stand alone
    ShowAmount(*levels.Find("TipsBg/Level"), "+", _offer->Level);
    levels.Find("IconReward")->SetActive(!route);
    reward.SetActive(bool(route));
    if (!route) return;
    if (!reward.Get<BPComItem>()) reward.Add<BPComItem>(Model());
    reward.Get<BPComItem>()->Init(route, _offer->RewardRoutefree ? BpStatus::Normal : BpStatus::Golden, true);
}

void BPWinBundleLevel::Tick(float) {
    if (!_offer || Model().SpecialOfferGetActiveId() != _offer->Id) return Dismiss();
    bool ends = Model().SpecialOfferLeftTime(_offer->Id) >= 0;
    FindObj("Root/ContentGroup/Timer")->SetActive(ends);
    if (ends) GetItem<Label>("Root/ContentGroup/Timer/Text")->SetText(Model().SpecialOfferLeftTimeString(_offer->Id));
}

void BPWinBundleLevel::OnClickConfirm() {
    Dismiss();
    Model().Purchase(_offer->Id);
}

// --- Levels ---------------------------------------------------------------------------------------------------------

void BPWinBuyLevel::Show(const Args&) {
    GetItem<Label>("Root/ButtonGroup/Button/Text")->SetText(std::to_string(Model().GetBuyLevelPrice()));
    OnButton("Root/ButtonGroup/Button", {this, &BPWinBuyLevel::OnClickConfirm});
}

void BPWinBuyLevel::OnClickConfirm() {
    if (!HasOrBuys(Model().GetBuyLevelPrice())) return;
    Model().BuyLevel();
    Dismiss();
}

Hold BPWinLevelUp::Show(BattlePassModel& model, int rewardCount) {
    auto banner = UIManager::Instance().OpenWindow<BPWinLevelUp>(model.ResPath() + "BPWinLevelUp",
                                                                 UIWindowType::PopupTip, Args{Value(rewardCount)});
    return Hold([banner] {
        if (!IsGameEnding() && banner && banner->IsOpen()) banner->CloseWindowWithinUIMgr(true);
    });
}

void BPWinLevelUp::OnOpenWindow(const Args& args) {
    int rewardCount = args.Get<int>(0);
    FindObj("Root/TipsGroup")->SetActive(rewardCount > 0);
    GetItem<Label>("Root/TipsGroup/TipsText")->SetText("+" + std::to_string(rewardCount));
}

}  // namespace BattlePass
