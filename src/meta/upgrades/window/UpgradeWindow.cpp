/*
 * Runs the upgrade window: it lists the facilities, keeps one of them chosen and starts, hurries
 * and pays for its upgrade. The chosen id is the shared state: the list sets it, the details show
 * it, and the buttons and the tick act on it. Starting an upgrade or receiving the upgrade event
 * redraws cells and details and covers the buttons for a moment. Upgrades started here also count
 * towards an offer of the delivery pack, which is checked again after a short delay before it
 * opens.
 */
#include "meta/upgrades/window/UpgradeWindow.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/TimeUtils.h"
#include "engine/motion/Animator.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/tips/TipBox.h"
#include "meta/upgrades/window/ResourcesNotEnoughUIController.h"
#include "meta/upgrades/window/UpgradeCells.h"
#include "meta/upgrades/window/UpgradeDetails.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/CurrencyUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/window/UIStore.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

WINDOW_CLASS_AT(UpgradeWindow, UINameConst::UpgradeUI)
static const Registered<StartStep> NAMELESS{{"UpgradeWindow", &UpgradeWindow::InitPool}};

static HotelUpgradeModel& Upgrades() { return *ClientMgr::Instance().UpgradeModel; }

Ref<UpgradeWindow> UpgradeWindow::Open(const Args& args, UIWindowType type) {
    return UIManager::Instance().OpenWindow<UpgradeWindow>(UINameConst::UpgradeUI, type, args);
}

Ref<UpgradeWindow> UpgradeWindow::Get() {
    return UIManager::Instance().GetOpenedWindowByPath<UpgradeWindow>(UINameConst::UpgradeUI);
}

// Fills the pool ahead of time. All ten cells are created before the first is released, so that no
// released cell can be handed out again while the pool is being filled.
void UpgradeWindow::InitPool() {
    constexpr int cellCount = 10;
    SimpleScenodePool& pool = ClientMgr::ScenodePool();
    std::vector<Ref<Node>> cells;
    for (int i = 0; i < cellCount; ++i) cells.push_back(pool.Create(UIUpgradeItem::TemplatePath));
    for (; !cells.empty(); cells.pop_back()) pool.Release(cells.back());
}

// --- Opening and closing --------------------------------------------------------------------------------------------

void UpgradeWindow::PrivateAwake() {
    const std::string group = "Root/UpgradeGroup/", content = group + "ContentGroup/";
    _details = FindObj(group + "ContentGroup")->Add<UpgradeDetails>();
    _list = GetItem<ScrollRect>(group + "ListGroup/Scroll View");
    _buttonCover = FindObj(content + "ButtonCover");
    CloseTrans = OnClick("Root/BGGroup/CloseButton", {this, &UpgradeWindow::OnClickClose});
    BtnUpgrade = OnClick(content + "UpgradeButton", {this, &UpgradeWindow::OnClickUpgrade});
    SpeedUpRect = OnClick(content + "SpeedUpGroup/SpeedUpButton", {this, &UpgradeWindow::OnClickSpeedUp});
    auto advert = OnClick(content + "SpeedUpGroup/AdsButton", {this, &UpgradeWindow::OnClickRV});
    AdRewardedVideoPlacementMonitor::Bind(advert, eAdReward::SpeedUp);
    _accelerateButton = OnClick(group + "AccelerateButton", {this, [this] { PopPackOrShowTip(false); }});
    // Needs the list found above, because the cells are placed in its content.
    MakeCells();
}

void UpgradeWindow::AddEventListener() {
    AddEvent(EventEnum::HOTELCOMPONENT_UPGRADE, {this, &UpgradeWindow::OnUpgrade});
    AddEvent(EventEnum::OnUnLockUpgradeAcceleratePack, {this, &UpgradeWindow::OnBuyAcceleratePack});
}

void UpgradeWindow::OnOpenWindow(const Args& args) {
    UIMainGroupController::HideOtherUIForPopPanel(true);
    ShowCurrencies();
    int wanted = args.Get<int>(0, -1);
    // Must be set before SelectItem, which shows the details and with them the price of speeding
    // up.
    _details->IsSpeedUpFree = args.Get<bool>(1);
    _openFromLevelObj = args.Get<bool>(2);
    if (wanted == -1) wanted = Upgrades().GetRecommendID();
    // If the wanted facility is not listed, or nothing is recommended and the id is still -1, the
    // current one stays. On a new window that is the first cell, as set by MakeCells.
    SelectItem(CellOf(wanted) ? wanted : _curId);
    // The cells get their looks here; MakeCells only gives them id, group and callback.
    RefreshUI();
    ApplyTheme();
    Appear([] { HotelWorldGuideManager::Instance().CheckContinue(); });
}

void UpgradeWindow::ShowCurrencies() {
    if (ClientMgr::Instance().IsInTheGame) return;
    // One sorting step above the window keeps the currencies in front of it. The owner is the key
    // by which OnCloseWindow takes them back, which it does even if none were pushed.
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::Coin | TopCurrencyType::Diamond,
                         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
                         .CurrencyPadding = LayoutGroup::Edges{.Left = 50, .Top = 5},
                         .Owner = this});
}

bool UpgradeWindow::InSpeedUpGuide() const { return _details->IsSpeedUpFree; }
void UpgradeWindow::EndSpeedUpGuide() { _details->IsSpeedUpFree = false; }

void UpgradeWindow::OnClickClose() {
    if (IsClosing()) return;
    PlayCancelSound();
    if (!_openFromLevelObj) return Dismiss();
    // Opened before this window goes, so that OnCloseWindow finds it and does not bring home back
    // behind it.
    LevelObjWindow::Open(UIWindowType::Fixed);
    DismissNow();
}

// Home comes back however it goes: another window may take its place.
void UpgradeWindow::OnCloseWindow(bool destroy) {
    if (destroy && !LevelObjWindow::Get()) UIMainGroupController::TryAnimShow(this);
    CurrencyUtils::TakeBack(this);
    if (!destroy) return;
    // The member is emptied first, so nothing can look up a cell that is already back in the pool.
    for (auto& cell : std::exchange(_cells, {})) cell->Dispose();
}

// --- The list -------------------------------------------------------------------------------------------------------

// Those that are unlocked come first.
static std::vector<int> ListedFacilities() {
    Rows<HotelUpgradeConfig> listed;
    for (auto& [id, rows] : Upgrades().Cfgs()) {
        // The first row stands for the whole facility. A priority of 0 or less keeps it off the
        // list.
        if (rows.front()->ShowPriority > 0) listed.push_back(rows.front());
    }
    // False sorts before true, so an unlocked facility with priority 5 stands before a locked one
    // with priority 1. Within each half the lower priority comes first, and equal ones keep the
    // order of the configs.
    std::ranges::stable_sort(listed, {},
                             [](auto& row) { return std::pair(!Upgrades().IsUnlock(row->ItemId), row->ShowPriority); });
    std::vector<int> ids;
    for (auto& row : listed) ids.push_back(row->ItemId);
    return ids;
}

void UpgradeWindow::MakeCells() {
    for (int id : ListedFacilities()) {
        Node& node = *ClientMgr::ScenodePool().Create(UIUpgradeItem::TemplatePath);
        node.SetParent(*_list->Content, false);
        node.SetLocalScale(1);
        auto& cell = node.GetOrAdd<UIUpgradeItem>();
        cell.SetID(id);
        cell.SetGroup(*_list->Content);
        cell.AddEvent({this, &UpgradeWindow::OnSelectItem});
        _cells.push_back(cell);
    }
    if (!_cells.empty()) _curId = _cells.front()->ID();
}

Ref<UIUpgradeItem> UpgradeWindow::CellOf(int itemId) const {
    auto cell = std::ranges::find(_cells, itemId, [](auto& one) { return one->ID(); });
    return cell == _cells.end() ? nullptr : *cell;
}

// Chooses a facility from code, and does nothing if it is not listed. The id is stored before the
// toggle is switched, so that OnSelectItem sees no change and returns early.
void UpgradeWindow::SelectItem(int itemId) {
    auto cell = CellOf(itemId);
    if (!cell) return;
    _curId = itemId;
    cell->Choice().SetOn(true);
    _details->Show(itemId);
    // Ends a scroll that still waits for its frame. A tween already under way is not part of that
    // routine and is killed in ScrollTo.
    _scrolling.Stop();
    if (IsActive()) _scrolling = StartRoutine(ScrollTo(cell));
}

Routine UpgradeWindow::ScrollTo(Ref<UIUpgradeItem> cell) {
    constexpr size_t seenAtTop = 5;
    constexpr float seconds = 0.5f;
    Tween::KillAll(*_list);
    co_await EndOfFrame();  // the list is laid out
    size_t index = cell->Host().Index(), count = _cells.size();
    // 1 is the top of the list and 0 the bottom. With 10 cells, indices 0 to 4 give 1, index 5
    // gives (10 - 1 - 5) / 10 = 0.4, and index 9 gives 0.
    float target = index < seenAtTop ? 1 : float(count - 1 - index) / float(count);
    if (std::abs(_list->Position().Y - target) <= 0.001f) co_return;
    // The callback holds its own reference to the list and does not go through the window.
    Tween::Change(_list, _list->Position().Y, target, seconds, [list = _list](float y) { list->SetPosition({0, y}); });
}

// What the window chooses itself is the current one already, and comes without a sound.
void UpgradeWindow::OnSelectItem(int itemId) {
    // Stores the new id and compares the old one in a single step.
    if (std::exchange(_curId, itemId) == itemId) return;
    PlayClickSound();
    _details->Show(itemId);
    _details->GetComponent<Animator>()->Play("chosen");
}

void UpgradeWindow::RefreshUI() {
    for (auto& cell : _cells) cell->Refresh();
    if (CellOf(_curId)) _details->Show(_curId);
    _accelerateButton->Find("LockImage")->SetActive(!Upgrades().IsUnLockUpgradeAcceleratePack());
}

void UpgradeWindow::Tick(float seconds) {
    constexpr float refreshEvery = 0.5f;
    _coveredFor -= seconds;
    // Ends the cover that PauseButtons began. The remaining time goes on falling below zero, which
    // changes nothing, as PauseButtons sets it anew.
    _buttonCover->SetActive(_coveredFor > 0);
    if ((_sinceRefresh += seconds) < refreshEvery) return;
    _sinceRefresh = 0;
    auto item = Upgrades().GetUpgradeItemByID(_curId);
    // During the guide the time and bars stand still, since nothing else here renews them between
    // two calls of Show.
    if (item && item->IsUpgrading() && !InSpeedUpGuide()) _details->RefrshDeliveryTime(*item);
}

void UpgradeWindow::OnUpgrade(const BaseEvent& event) {
    int recommended = Upgrades().GetRecommendID();
    // Moves on to the recommended facility if there is one, and otherwise chooses the one that the
    // event names. RefreshUI follows because SelectItem does not redraw the cells.
    SelectItem(recommended != -1 ? recommended : event.Get<int>());
    RefreshUI();
    PauseButtons();
}

// --- Buying ---------------------------------------------------------------------------------------------------------

// The buttons take each other's place: the second half of a double click must not buy what comes up under it.
void UpgradeWindow::PauseButtons() {
    constexpr float seconds = 0.45f;
    _coveredFor = seconds;
    // Switched on at once instead of at the next tick, which could come after the second click.
    _buttonCover->SetActive(true);
}

static void ReportUpgrade(int facilityId, int level) {
    ZovuzAD::SendGameEvent("GAME_EVENT_UPGRADE", std::to_string(facilityId),
                           std::to_string(ClientMgr::Instance().CurMapId()), std::to_string(level));
}

static void OfferDiamonds() {
    ZovuzAD::SendGameEvent("GAME_EVENT_SHOP_OPEN", "upgrade");
    Store::UIStore::Open(true);
}

// Refusals come in a fixed order: locked, at the top or already delivering, too few coins, then
// whatever else CanUpgrade refuses, which leads to the shop. Nothing is started before all of
// these have passed.
void UpgradeWindow::OnClickUpgrade() {
    PlayClickSound();
    auto item = Upgrades().GetUpgradeItemByID(_curId);
    if (!item) return DebugUtil::LogError("点击未解锁升级{0}", _curId);
    if (item->IsMax() || item->IsUpgrading()) return;
    ReportFirstUpgrade("GAME_EVENT_FTE_UPGRADE");
    // Reported before the price is checked, so a click that fails for lack of coins is counted
    // too. At level 2 it sends 2; a started upgrade sends a second event with the level plus one.
    ReportUpgrade(_curId, item->Level());
    if (!item->IsCoinEnough()) {
        ResourcesNotEnoughUIController::OpenWindow(item->Config()->Coins, item->Config()->Diamond);
        return ReportFirstUpgrade("GAME_EVENT_FTE_UPGRADE_FAIL");
    }
    if (!item->CanUpgrade()) {
        OfferDiamonds();
        return ReportFirstUpgrade("GAME_EVENT_FTE_UPGRADE_USE_DIAMOND_FAIL");
    }

    Upgrades().StartUpgrade(_curId);
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_START_UPGRADE);
    ReportUpgrade(_curId, item->Level() + 1);
    RefreshUI();
    PauseButtons();
    AudioManager::PlaySound("sfx_ui_Upgrade_Change");
    _details->GetComponent<Animator>()->Play("ordered");
    CountTowardsPackOffer();
}

void UpgradeWindow::OnClickSpeedUp() {
    PlayClickSound();
    auto item = Upgrades().GetUpgradeItemByID(_curId);
    if (!item || !item->IsUpgrading()) return;
    auto& diamonds = HotelDiamondModel::Instance();
    // Worked out anew at the click, as the label may be up to half a second old. In the guide it
    // is 0, which passes the check below and costs nothing.
    int price = _details->SpeedUpPrice(*item);
    if (diamonds.DiamondNumber() < price) {
        DebugUtil::Log("钻石不够 {0}", price);
        return OfferDiamonds();
    }
    if (price > 0) diamonds.CostDiamond(price, ItemChangeReason::Speedup);
    Upgrades().SpeedUp(_curId);
    PauseButtons();
}

void UpgradeWindow::OnClickRV() {
    PlayClickSound();
    auto& adverts = AdLogicManager::Instance();
    // Asked again because the button shows only what was true at its last refresh.
    if (!adverts.ShouldShowRV(eAdReward::SpeedUp, true)) return;
    // What was watched counts even if the window is gone by then.
    auto onEnd = [item = Upgrades().GetUpgradeItemByID(_curId), details = _details](bool watched,
                                                                                    const std::string& message) {
        DebugUtil::Log("加速广告播放结束{0}", message);
        if (watched && item) item->AfterWatchVideo();
        if (details) details->ShowAdvertButton();
    };
    adverts.TryShowRewardedVideo(eAdReward::SpeedUp, onEnd);
}

// --- The pack that halves deliveries --------------------------------------------------------------------------------

void UpgradeWindow::CountTowardsPackOffer() {
    constexpr float offerAfter = 0.3f;  // seconds
    HotelUpgradeModel& model = Upgrades();
    // An upgrade counts only while the pack is not owned, counting is enabled and the offers are
    // not used up.
    if (model.IsUnLockUpgradeAcceleratePack() || !model.EnableAddTempUpgradeCount() || model.IsPopUpCountUseUp())
        return;
    model.SetTempUpgradeCount(model.TempUpgradeCount() + 1);
    Tween::Call(offerAfter, {this, &UpgradeWindow::CheckPopupAcceleratePack});
}

void UpgradeWindow::CheckPopupAcceleratePack() {
    HotelUpgradeModel& model = Upgrades();
    // Checked after the delay, because by then the window may be closing, the pack bought or a
    // guide running. Each early return leaves the count as it is, so a later upgrade can still
    // bring the offer; it goes back to 0 only when the offer is made.
    if (IsClosing() || model.IsUnLockUpgradeAcceleratePack() || HotelWorldGuideManager::Instance().IsRunning()) return;
    if (!model.LstUpgradeOK.empty() || !model.IsMeetPopUpAcceleratePackCountAndTime()) return;
    model.SetTempUpgradeCount(0);
    PopPackOrShowTip(true);
}

// Shows a tip if the pack is already owned and opens the offer otherwise. An offer that the player
// asks for is reported but leaves the counters and the time of the last offer alone, so it does
// not use up an automatic one.
void UpgradeWindow::PopPackOrShowTip(bool isAuto) {
    HotelUpgradeModel& model = Upgrades();
    if (model.IsUnLockUpgradeAcceleratePack()) {
        return TipBoxController::ShowTipTop(Localized("UI_upgrade_speeduppack_desc5"), _accelerateButton, 0, -20);
    }
    UIManager::Instance().OpenWindow(UINameConst::UpgradeAcceleratePackUI, {Ref<UpgradeWindow>(this)});
    if (!isAuto) {
        return ZovuzAD::SendGameEvent("GAME_EVENT_SPEEDUP_CLICK", std::to_string(ClientMgr::Instance().CurMapId()));
    }
    // The reset comes before the increment; the other way round it could wipe out the offer just
    // counted.
    model.TryResetTempPopUpAcceleratePackCount();
    model.SetTempPopUpAcceleratePackCount(model.TempPopUpAcceleratePackCount() + 1);
    model.SetLastPopUpAcceleratePackTime(Ferrunkit::Utils::GetTimeStampSeconds());
}

// The pack changes the vehicle in cells and details, the delivery times and the lock on the
// button, so everything is redrawn.
void UpgradeWindow::OnBuyAcceleratePack() { RefreshUI(); }
