/*
 * The window of the trail, which shows the record and plays what has changed in it since the
 * player last looked. LevelViewed and StatusViewed trail behind Level and Status; a difference is
 * what gets animated, and the routine that plays it brings the viewed value up to date. Show draws
 * the old state first, then CheckFlow runs the animations, the guide and at last the level window
 * or the offer of the pass, one after another. Once the event has ended the record must be left
 * alone.
 */
#include "events/nodemap/UIMain.h"

#include <algorithm>
#include <cmath>

#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/common/views/CommonWindows.h"
#include "events/nodemap/Popups.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/BlockInput.h"
#include "ui/texts/LocalizationManager.h"

namespace EventHalloween2022 {

constexpr const char *PlayButton = "Root/MapPanel/StartButton", *BundleButton = "Root/MapPanel/ComBuyBundle";
constexpr float NodeChangeInterval = 0.8f;

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() { Model::Instance().Open<UIMain>(Path, UIWindowType::Fixed); }
void UIMain::Close() { UIManager::Instance().CloseWindow(Path, true); }
Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetUIWindow<UIMain>(Path); }

void UIMain::Bind() {
    _counters = GetItem<UICurrencyController>("Root/MapPanel/UICurrencyGroup");
    _map = GetItem<ScrollRect>("Root/ScrollViewMap");
    _ticketIcon = FindObj("Root/MapPanel/PumkinButton/Root/Image");
    OnClick("Root/MapPanel/CloseButton", {this, &UIMain::OnClose});
    BindClick("Root/MapPanel/PumkinButton", {this, [this](Node&) { OnClickTicket(); }});
    OnButton("Root/MapPanel/HelpButton", [this] { Activity::HelpWindow::Open(_model, "EventHalloween2022/UIHelp"); });
    OnButton(PlayButton, {this, &UIMain::OnClickPlay});
    OnButton(BundleButton, {this, &UIMain::OnClickBundle});
    // Needs _map, so it follows the lookups above.
    InitCells();
}

void UIMain::InitCells() {
    Node &slots = *_map->Content->Find("NodeCellGroup"), &places = *_map->Content->Find("ADCellGroup");
    for (const Row<Config::Node>& node : Model::ConfigMgr().NodeList) {
        // Slots are filled in the order of the rows, while the map is keyed by Index: with three
        // cells made, the next row takes Child(3) whatever its Index is. Rows beyond the last slot
        // are logged and left out.
        if (_cells.size() == slots.ChildCount()) {
            Ferrunkit::DebugUtil::LogError("the pumpkin trail has too few node slots: {0}", slots.ChildCount());
            break;
        }
        _cells[node->Index] = UINodeCell::Create(node, slots.Child(_cells.size()));
    }
    for (size_t i = 0; i < places.ChildCount(); ++i) {
        _boxes.push_back(UIAdCell::Create(places.Child(i), {this, &UIMain::ShowBoxReward}));
    }
}

void UIMain::AddEventListener() { AddEvent(EventEnum::OnEventPurchased, {this, &UIMain::OnPurchased}); }

void UIMain::Show(const Args&) {
    _model.SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW");
    RefreshTicket();
    RefreshNodeCells(false);
    RefreshAdCells(false);
    RefreshButtons();
    // Starts at the node the player last saw as the next one: with LevelViewed 3 that is node 4.
    // PlayNodeChange scrolls on from there.
    MoveToAssignNode(_model.GetData().LevelViewed + 1, NodeChangeInterval);
    StartRoutine(CheckFlow());
    // An empty result leaves the flight its usual target. That happens when the window is gone,
    // when GetFlyPos knows no place, and for EnergyUpperLimit, although GetFlyPos has a place for
    // it.
    EffectManager::Instance().SetInjectFlyDestFunc([window = Ref<UIMain>(this)](int itemId) {
        const eBoosterType type = HotelItemModel::GetItemTypeById(itemId);
        const bool isUsual = !window || type == eBoosterType::EnergyUpperLimit || window->GetFlyPos(type) == Vec2();
        return isUsual ? std::nullopt : std::optional(window->GetFlyPos(type));
    });
}

// Takes back what Show has set, so that flights elsewhere no longer ask this window.
void UIMain::OnCloseWindow(bool) { EffectManager::Instance().ClearInjectFlyDestFunc(); }

void UIMain::OnClose() {
    PlayCancelSound();
    Model::Quit(true);
}

// The record may be another run's from now on.
void UIMain::OnEventEnd() {
    // Keeps Tick and OnPurchased from touching the record. Stopping the routines matters as well,
    // since they would write LevelViewed or StatusViewed into the other run.
    _isOver = true;
    StopRoutines();
    EnableMask(true);
    Model::Quit(true);
}

void UIMain::Tick(float seconds) {
    EventWindow::Tick(seconds);
    _sinceRefresh += seconds;
    // Once a second is enough to hide the buttons when the event closes while the window is open.
    // RefreshButtons resets the timer itself, so a refresh from elsewhere delays the next one.
    if (_sinceRefresh >= 1 && !_isOver) RefreshButtons();
}

// --- What it shows --------------------------------------------------------------------------------------------------

void UIMain::RefreshTicket() {
    _ticketIcon->Parent()->Get<Label>("CountText")->SetText(std::to_string(_model.GetData().TicketCount.Get()));
}

void UIMain::RefreshNodeCells(bool updateLock) {
    for (const auto& [index, cell] : _cells) cell->UpdateStatus(updateLock);
}

void UIMain::RefreshButtons() {
    _sinceRefresh = 0;
    bool isOpen = _model.IsActivityOpened();
    Node& play = *FindObj(PlayButton);
    play.SetActive(isOpen && !_model.HasPassedAllLevel());
    // Level counts the wins, so the next level is one higher: a new player with 0 wins sees 1.
    play.Get<Label>("LevelText")->SetText(Localized("UI_level_level", _model.GetData().Level + 1));
    // Status 0 means that the pass hasn't been bought.
    FindObj(BundleButton)->SetActive(isOpen && _model.GetStatus(false) == 0);
}

// Today's boxes are those nearest to the player.
void UIMain::RefreshAdCells(bool showAll) {
    Ref<UINodeCell> current = CellOf(_model.GetData().LevelViewed + 1);
    // Sorts by distance from the next node. With that node at 500 and boxes at 100, 400 and 900
    // the distances are 400, 100 and 400, so the box at 400 comes first and the other two keep
    // their former order. Past the last node there is no such cell, and the rightmost box comes
    // first.
    std::ranges::stable_sort(_boxes, {}, [&](const Ref<UIAdCell>& box) {
        float x = box->Host().Position().X;
        return current ? std::abs(x - current->Host().Position().X) : -x;
    });
    int left = showAll ? int(_boxes.size()) : _model.AdBoxesLeft();
    // The first boxes in the new order are shown: with 2 left the tests see 2, 1, 0 and so on, and
    // two pass.
    for (const Ref<UIAdCell>& box : _boxes) box->Host().SetActive(left-- > 0);
}

void UIMain::MoveToAssignNode(int index, float seconds) {
    Ref<UINodeCell> cell = CellOf(index);
    if (!cell) return;
    auto scroll = [this](float x) { _map->SetPosition({x, _map->Position().Y}); };
    float target = _map->PositionFor(cell->Host(), {}).X;
    // Both the scroll's own motion and an earlier tween have to end, or they would pull against
    // the new one.
    _map->Stop();
    _scrolling.Kill();
    // Zero seconds means a jump, which the guide uses to have the first node in place.
    if (seconds <= 0) return scroll(target);
    _scrolling = Tween::Change(this, _map->Position().X, target, seconds, scroll);
    _scrolling.SetEase(Ease::InOutQuad);
}

// What home counts goes to the way home; (0, 0): the effect manager chooses.
Vec2 UIMain::GetFlyPos(eBoosterType type) const {
    using enum eBoosterType;
    switch (type) {
        case Diamond: return _counters->GetIconTransform(TopCurrencyType::Diamond)->Position().Flat();
        case Coin:
        case AutoConvertCoin: return _counters->GetIconTransform(TopCurrencyType::Coin)->Position().Flat();
        case Energy:
        case EnergyInfinite:
        case EnergyUpperLimit:
        case Portrait:
        case PortraitFrame:
        case CustomGuest:
        case CustomGuestMaterial: return FindObj("Root/MapPanel/CloseButton/Icon")->Position().Flat();
        default: return {};
    }
}

void UIMain::ShowBoxReward(const Rewards::Items& items) { StartRoutine(RewardPlayerAssemble::PlayReward(items)); }

// --- What has happened since it was last seen -----------------------------------------------------------------------

Routine UIMain::CheckFlow() {
    while (CutSceneCtrl::IsPlaying()) co_await NextFrame();
    // The steps wait for each other, so the guide finds the trail at rest and in its new state.
    if (_model.GetData().LevelViewed != _model.GetData().Level) co_await PlayNodeChange();
    if (_model.GetStatus(true) != _model.GetStatus(false)) co_await PlayUnlock();

    Action showFirstNode = [this] { MoveToAssignNode(1, 0); };
    co_await _model.DoGuide(_model.GetData().Level == 0 ? Model::Guide2 : Model::Guide4, showFirstNode);
    // A served retry ends the flow here, so that the offer of the pass doesn't pop up over the
    // level window.
    if (_model.TryEnterLevelAgain() || HotelWorldGuideManager::Instance().AnyMarked()) co_return;
    _model.TryAutoPopPurchase();
}

Routine UIMain::PlayNodeChange() {
    Hold block = BlockInput();
    co_await Seconds(NodeChangeInterval);
    StorageEventHalloween2022& record = _model.GetData();
    // Both cells are found before LevelViewed changes. With LevelViewed 2 and Level 5, the player
    // leaves node 3 and reaches node 6; nodes 4 and 5 are only refreshed at the end. After the
    // last level there is no cell to reach.
    Ref<UINodeCell> left = CellOf(record.LevelViewed + 1), reached = CellOf(record.Level + 1);
    // Written before the animation, so a window closed halfway doesn't play it again.
    record.LevelViewed = record.Level.Get();
    MoveToAssignNode(record.Level + 1, NodeChangeInterval / 2);
    if (left) {
        left->UpdateStatus(false);
        co_await Seconds(NodeChangeInterval);
    }
    if (reached) {
        reached->UpdateStatus(true);
        co_await Seconds(NodeChangeInterval);
    }
    RefreshNodeCells(false);  // those between, after several wins
}

Routine UIMain::PlayUnlock() {
    RefreshNodeCells(true);
    // The cells are all refreshed together, so the length of the first one's animation serves for
    // the whole trail. It needs a node with Index 1.
    co_await Seconds(GetFirstNode()->Host().Get<Animator>("Root/Rewards/GoldenReward")->Length("unlock"));
    // Written only after the wait: an unlock that was cut short is played again at the next visit.
    _model.GetData().StatusViewed = _model.GetStatus(false);
    RefreshNodeCells(false);
}

void UIMain::OnPurchased(const BaseEvent& event) {
    if (event.Get<Ref<Model>>(0) && !_isOver) StartRoutine(PlayUnlock());
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void UIMain::OnClickPlay() {
    // The guide explains the level window, so it starts only if that has really opened.
    if (_model.TryEnterLevel(true)) StartRoutine(CheckGuide3());
}

Routine UIMain::CheckGuide3() {
    constexpr float secondsToAppear = 0.3f;
    Hold block = BlockInput();  // the window mustn't go before its guide comes
    co_await Seconds(secondsToAppear);
    co_await _model.DoGuide(Model::Guide3);
}

void UIMain::OnClickTicket() {
    constexpr int tipOffset = -30, tipSeconds = 5;
    TipBoxController::ShowTipTop(Localized("UI_Halloween_Rule1"), _ticketIcon, 0, tipOffset, tipSeconds);
}

void UIMain::OnClickBundle() {
    constexpr int tipOffset = -50;
    if (_model.GetStatus(false) > 0) return;
    // The button can stay for up to a second after the event has closed, until the next refresh. A
    // click in that time gets the tip instead of the offer.
    if (_model.IsActivityOpened()) return UIPurchase::Open();
    TipBoxController::ShowTipTop(Localized("UI_battlepass_tips09_text"), FindObj(BundleButton), 0, tipOffset);
}

void UIMain::ReceiveTicket(const SpritePtr& picture, Vec2 from) {
    constexpr float flightSeconds = 0.5f;
    EffectManager::Instance().FlySprite(picture, from, _ticketIcon->Position().Flat(), flightSeconds, nullptr,
                                        {.Scale = 0.25f});
    // The purchase is already in the record, but the count on screen waits until the picture
    // lands.
    StartRoutine(AwaitTicket(flightSeconds));
}

Routine UIMain::AwaitTicket(float seconds) {
    Hold block = BlockInput();
    co_await Seconds(seconds);
    RefreshTicket();
    // Opens the level window if it can, and offers nothing else if it can't.
    _model.TryEnterLevel(false);
}

}  // namespace EventHalloween2022
