#include "events/egghunt/UIMain.h"

#include "config/core/ItemIds.h"
#include "events/common/views/CommonWindows.h"
#include "events/egghunt/DialogBoxCtr.h"
#include "events/egghunt/EggGroup.h"
#include "events/egghunt/ItemCell.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/ProgressTrack.h"
#include "events/egghunt/RewardRow.h"
#include "events/egghunt/UIEasterBundle.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/Currencies.h"
#include "services/store/window/UIStore.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

namespace Easter2022 {

constexpr const char *Counters = "Root/UICurrencyGroup", *Buttons = "Root/MiddleGroup/ButtonGroup";

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static void BehindCover(Action change) {
    constexpr float staySeconds = 0.5f;
    auto onStage = [change](SceneCover::Stage stage) {
        if (stage == SceneCover::CoverScreen) change();
    };
    CutSceneCtrl::Instance().Play(SceneCover::Black, onStage, staySeconds);
}

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

Ref<UIMain> UIMain::Open() {
    Model& model = Model::Instance();
    if (Get() || !model.IsActivityOpened()) return Get();
    return model.Open<UIMain>(Path, UIWindowType::Fixed);
}

void UIMain::OpenBehindCover() {
    BehindCover([] { Open(); });
}

Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetUIWindow<UIMain>(Path); }

Ref<Node> UIMain::GuideEgg1() const { return _eggs->PrizeAnchor(); }
Ref<Node> UIMain::GuideEgg2() const { return _eggs->EmptyEgg(); }
Ref<Node> UIMain::GuideEgg3() const { return _eggs->Host().Child(2).Find("RewardItem"); }
Ref<Node> UIMain::TicketIcon() const { return FindObj(Counters)->Find("Root/Tickets1/Root/Image"); }

// --- Its life -------------------------------------------------------------------------------------------------------

void UIMain::Bind() {
    _hare = FindObj("Root/BGGroup/DialogBox")->Add<DialogBoxCtr>();
    _eggs = FindObj("Root/MiddleGroup/ShowGroup")->Add<EggGroup>([this](int egg) { StartRoutine(ResolvePick(egg)); });
    _rewards = FindObj("Root/MiddleGroup/RewardGroup")->Add<RewardRow>();
    _track = FindObj("Root/SafeArea/RightGroup")->Add<ProgressTrack>();
    _timer = GetItem<Label>("Root/SafeArea/TimerGroup/TimerText");
    _giftTimer = GetItem<Label>("Root/SafeArea/GiftButton/Countdown/CountdownLabel");
    GetItem<UICurrencyController>(Counters)->IsContinueCheck = false;

    OnButton("Root/SafeArea/GiftButton", &UIEasterBundle::Open);
    OnButton("Root/SafeArea/HelpButton", [this] { Activity::HelpWindow::Open(_model, "EventEaster2022/UIHelp"); });
    OnButton("Root/SafeArea/RightGroup/Awards/Button", {&*_track, &ProgressTrack::ShowChestTip});
    OnButton("Root/MiddleGroup/ButtonGroup/PlayButton", {this, &UIMain::OnTicket1Start});
    OnButton("Root/MiddleGroup/ButtonGroup/ContinueButton", {this, &UIMain::OnTicket1Start});
    OnButton("Root/MiddleGroup/ButtonGroup/ConfirmButton", {this, &UIMain::OnTicket2Start});
    OnButton("Root/MiddleGroup/ButtonGroup/BackButton", {this, &UIMain::AskToGiveUp});
    OnButton("Root/MiddleGroup/ButtonGroup/GetButton", [this] { StartRoutine(ClaimRewards()); });
}

void UIMain::AddEventListener() {
    for (auto name : {EventEnum::HOTEL_CHANGE_Ticket_Easter2022, EventEnum::HOTEL_PurchaseSuccess_Easter2022}) {
        AddEvent(name, {this, &UIMain::Refresh});
    }
}

// A round that was broken off goes on with the same eggs, and isn't paid again.
void UIMain::Show(const Args&) {
    _model.ReportEntry("2");
    _model.Report(Activity::OpsAction::Play);
    _track->Build();
    _rewards->Refresh();
    _hare->SetText(DialogType::Waiting);
    Refresh();
    StartRoutine(CatchUp());
    if (_model.GetData().IsBreakOff) StartRoutine(PresentEggs(false));
}

void UIMain::Tick(float seconds) {
    EventWindow::Tick(seconds);
    _giftTimer->SetText(_timer->Text());
}

void UIMain::OnClose() {
    PlayCancelSound();
    EnableMask(true);
    BehindCover({this, [this] { DismissNow(); }});
}

// Its shows would go on without a run.
void UIMain::OnEventEnd() {
    if (_question) _question->CloseWindowWithinUIMgr(true);
    DismissNow();
}

// --- Counters and buttons -------------------------------------------------------------------------------------------

void UIMain::Refresh() {
    using enum UIMainState;
    constexpr float rewardsLow = 156, rewardsHigh = 300;
    Node &counters = *FindObj(Counters), &buttons = *FindObj(Buttons);
    counters.Get<UICurrencyController>()->UpdateDiamond();
    counters.Get<Label>("Root/Tickets1/Root/CountText")->SetText(std::to_string(_model.TicketCount(TicketType::Egg)));
    counters.Get<Label>("Root/Tickets2/Root/CountText")
        ->SetText(std::to_string(_model.TicketCount(TicketType::Revive)));

    buttons.SetActive(!_isInRound);
    FindObj("Root/CloseButton")->SetActive(!_isInRound);
    if (_isInRound) return;

    UIMainState state = _model.GetUIMainState();
    bool hasFailed = state == Resurge || state == SavePointResurge;
    buttons.Find("PlayButton")->SetActive(state == SavePointPlay);
    buttons.Find("ContinueButton")->SetActive(state == Normal);
    buttons.Find("ConfirmButton")->SetActive(hasFailed);
    buttons.Find("BackButton")->SetActive(hasFailed);
    buttons.Find("GetButton")->SetActive(state == SavePointGet);
    ShowCost(*buttons.Find("PlayButton"), TicketType::Egg);
    ShowCost(*buttons.Find("ContinueButton"), TicketType::Egg);
    ShowCost(*buttons.Find("ConfirmButton"), TicketType::Revive);
    _rewards->Host().SetAnchoredPosition({0, state == SavePointGet ? rewardsHigh : rewardsLow});
    FindObj("Root/MiddleGroup/Basket")->SetActive(state != SavePointGet);
}

void UIMain::ShowCost(Node& button, TicketType type) {
    const Tickets& ticket = _model.Tables().GetTicketsByType(type);
    bool takesDiamonds = type == TicketType::Revive && !_model.HasTicket(type);
    const ItemData cost =
        takesDiamonds ? ItemData{ItemId::Diamond, ticket.Price} : ItemData{ticket.ItemId, ticket.Cost};
    ShowItem(*button.Find("Ticket"), cost);
    button.Get<Label>("Ticket/Count")->SetText(std::to_string(cost.Count));
    button.Find("Ticket")->SetActive(!_model.IsNextFree(type));
    button.Find("Free")->SetActive(_model.IsNextFree(type));
}

// --- Paying ---------------------------------------------------------------------------------------------------------

void UIMain::OnTicket1Start() {
    if (_isInRound) return;
    if (_model.IsNextFree(TicketType::Egg) || _model.CostTicket(TicketType::Egg)) return StartRound(TicketType::Egg);
    NoTicketsTip();
}

// The player is asked before the first diamonds go, and never again.
void UIMain::OnTicket2Start() {
    constexpr TicketType revive = TicketType::Revive;
    if (_isInRound) return;
    if (_model.IsNextFree(revive) || _model.CostTicket(revive)) return StartRound(revive);
    if (HotelDiamondModel::Instance().DiamondNumber() < _model.Tables().GetTicketsByType(revive).Price) {
        return Store::UIStore::Open(false);
    }
    if (_model.GetData().DiamondTimes > 0) return ReviveForDiamonds();
    ++_model.GetData().DiamondTimes;
    Ask({.DescString = "UI_Easter_2022_use_diamond_desc",
         .Picture = "TarvikCommonAtlas/icon_currency_diamond",
         .OKCallback = {this, &UIMain::ReviveForDiamonds},
         .OKButtonText = Localized("UI_Easter_2022_use_diamond_title")});
}

void UIMain::ReviveForDiamonds() {
    if (!_isInRound && _model.CostDiamond(TicketType::Revive)) StartRound(TicketType::Revive);
}

void UIMain::NoTicketsTip() {
    Ask({.TitleString = Localized("UI_Easter_2022_egg_ticket_title"),
         .DescString = "UI_Easter_2022_egg_ticket_lack",
         .Picture = "TarvikCommonAtlas/icon_ticket_egg",
         .OKCallback = &UIEasterBundle::Open,
         .OKButtonText = Localized("UI_button_buy_text"),
         .CancelCallback = {this, &UIMain::GoToLevel},
         .CancelButtonText = Localized("UI_button_play"),
         .CancelLeadsOn = true});
}

void UIMain::GoToLevel() {
    Dismiss();
    LevelObjWindow::Open(UIWindowType::PopupTip);
}

void UIMain::AskToGiveUp() {
    Ask({.TitleString = Localized("UI_Easter_2022_give_up_title"),
         .DescString = "UI_Easter_2022_revive_desc",
         .OKCallback = {this, &UIMain::GiveUp},
         .OKButtonText = Localized("UI_Easter_2022_give_up_title")});
}

void UIMain::GiveUp() {
    _model.GiveUp();
    _rewards->Refresh();
    _hare->SetText(DialogType::Waiting);
    StartRoutine(CatchUp());
}

void UIMain::Ask(NoticeUIData question) {
    question.HasCancelButton = true;
    question.Height = 460;
    _question = ::UINotice::Open(question, UIWindowType::PopupTip);
}

// --- A round --------------------------------------------------------------------------------------------------------

void UIMain::StartRound(TicketType paidWith) {
    bool isGuided = paidWith == TicketType::Egg && _model.IsNextFree(paidWith);
    _model.BeginRound(paidWith);
    StartRoutine(PresentEggs(isGuided));
}

void UIMain::OnGUide1Egg() {
    if (_isInRound) return;
    _model.BeginRound(TicketType::Egg);
    StartRoutine(PresentEggs(true));
}

Routine UIMain::CatchUp() {
    Hold blocker = BlockInput();
    Refresh();
    co_await _track->CatchUp(_rewards);
    Refresh();
}

// Shows what the eggs hold, and shuffles them for the pick. A guide has them stay open while it talks.
Routine UIMain::PresentEggs(bool isGuided) {
    constexpr float secondsBeforeArrows = 0.5f, secondsBeforePick = 0.1f;
    Hold blocker = BlockInput();
    _isInRound = true;
    Refresh();
    FindObj("Root/MiddleGroup/Basket")->SetActive(false);
    _rewards->Refresh();
    _hare->SetText(DialogType::None);
    co_await _eggs->Open(EggGroup::NoPick);
    if (isGuided) {
        co_await _model.DoCheckGuide(Model::Guide2);
        blocker.Release();
        co_await Until([] { return !HotelWorldGuideManager::Instance().HasMark(Model::Guide2); });
        blocker = BlockInput();
    }
    co_await _eggs->Close();
    co_await _eggs->Shuffle();
    _hare->SetText(DialogType::Shuffled);
    co_await Seconds(secondsBeforeArrows);
    _eggs->AskForPick();
    co_await Seconds(secondsBeforePick);
    if (isGuided) co_await _model.DoCheckGuide(Model::Guide3);
}

Routine UIMain::ResolvePick(int egg) {
    constexpr float secondsToLook = 1;
    Hold blocker = BlockInput();
    PlayClickSound();
    _hare->SetText(DialogType::Picked);
    co_await _eggs->Open(egg);

    RoutineHandle puttingAway = StartRoutine(PutEggsAway());
    Rewards::Items prize{_model.RoundRewards().front()};
    _model.SettleRound();
    if (!_model.GetData().IsFaild) co_await _rewards->Receive(prize, _eggs->PrizeAnchor()->Position().Flat());
    _rewards->Refresh();
    co_await _track->CatchUp(_rewards);
    co_await Seconds(secondsToLook);
    co_await puttingAway.Ended();

    co_await _model.DoCheckGuide(Model::Guide4);
    _isInRound = false;
    Refresh();
}

Routine UIMain::PutEggsAway() {
    co_await _eggs->Close();
    co_await _eggs->Disappear();
    _hare->SetText(DialogType::Waiting);
}

Routine UIMain::ClaimRewards() {
    constexpr float secondsAfterChest = 0.4f;
    if (!_model.IsSavePointNotClaim()) co_return;
    StepAside();
    _model.Claim();
    co_await Until([] { return !UIManager::Instance().IsWindowOpen(UINameConst::GiftBagWindow); });

    Hold blocker = BlockInput();
    _rewards->Refresh();
    _hare->SetText(DialogType::Waiting);
    Refresh();
    co_await Seconds(secondsAfterChest);
    ComeBack();
}

}  // namespace Easter2022
