/*
 * Shows the days of the level rush as a row of cells, fills the bar of the current task and pays
 * its reward once the bar is full. Show builds the cells with the bar at the progress last seen,
 * then StartProgress runs PlayProgress, which passes a claimable task on to PlayClaim. While
 * _isClaiming is set, a change of day or the end of the event is put off, and OnRewardsSeen
 * catches up on both. On closing, the window stores the progress it has shown and announces items
 * that were paid but not yet listed.
 */
#include "events/levelrush/LevelRushController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/levelrush/LevelRushFoodCellController.h"
#include "level/ClientMgr.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelEnergyModel.h"
#include "ui/common/BlockInput.h"
#include "ui/lists/ScrollHelpers.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/CountTo.h"

WINDOW_CLASS_AT(LevelRushController, LevelRushController::Path)

constexpr const char* RushProgressGroup = "Root/MainGroup/ProgressGroup";

LevelRushController::LevelRushController()
    : EventWindow(LevelRushActivityModel::Instance()), _model(LevelRushActivityModel::Instance()) {}

void LevelRushController::Open() {
    auto& model = LevelRushActivityModel::Instance();
    if (model.IsActivityOpened()) model.Open<LevelRushController>(Path);
}

void LevelRushController::Bind() {
    _pager = FindObj("Root/MainGroup/ScrollView")->Add<UIPageable>();
    _bar = FindObj(RushProgressGroup)->Get<Slider>("Slider");
    OnClick("Root/MainGroup/StartButton", {this, &LevelRushController::OnClickStart});
}

void LevelRushController::AddEventListener() {
    AddEvent(EventEnum::HOTEL_LEVELRUSH_NEXTDAY, {this, &LevelRushController::OnNextDay});
    AddEvent(EventEnum::HOTEL_LEVEL_TASKTIMEOUT, {this, &LevelRushController::OnTaskTimeOut});
}

void LevelRushController::Show(const Args&) {
    if (_isClaiming) return;
    _task = _model.GetCurTask();
    MakeCells();
    ShowTask();
    // Without a current task the start page is the number of cells, one past the last index: 7 for
    // seven cells.
    _pager->Init(int(_cells.size()), _task ? PageOfToday() : int(_cells.size()));
}

// A claim may itself end the run: its reward is shown first.
void LevelRushController::OnEventEnd() {
    _progressPlay.Stop();
    if (!_isClaiming) Dismiss();
}

void LevelRushController::OnCloseWindow(bool) {
    // The progress is kept only while the task is still the current one; otherwise the next day's
    // bar would start from another task's value.
    if (_task && _task == _model.GetCurTask()) _model.ShownProgress = _task->Progress();
    // Filled only if the window closes between payment and the list of rewards, as while the
    // flower grows. The exchange empties the member first, so a second call announces nothing.
    for (int itemId : std::exchange(_unannounced, {})) Rewards::Announce(itemId);
}

static void OfferLevelAfterRush() {
    if (ClientMgr::Instance().IsInTheGame) return Ferrunkit::DebugUtil::LogError("游戏已经开始，点击开始无效");
    HotelEnergyModel::Instance().ShowRefillEnergyUI();
    LevelObjWindow::Open(UIWindowType::PopupTip);
}

void LevelRushController::OnClickStart() {
    if (!HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId())) return OnClose();
    PlayClickSound();
    Dismiss(&OfferLevelAfterRush);
}

// Show only puts the bar at the old value, so the fill has to be started here as OnAppeared does
// after a normal opening.
void LevelRushController::OnClickOpenStart() {
    PlayClickSound();
    if (_isClaiming) return;
    Show({});
    StartProgress();
}

// --- What it shows --------------------------------------------------------------------------------------------------

void LevelRushController::MakeCells() {
    Node& content = *FindObj("Root/MainGroup/ScrollView/Viewport/Content");
    content.DestroyChildren();
    _cells.clear();
    for (const auto& [day, task] : _model.Tasks()) {
        std::string path = "UI/EventLevelRush/" + task->Cfg()->Flower;
        auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
        // A flower whose template doesn't load gets no cell, so an index into _cells is not always
        // the day's number.
        if (!source) continue;
        Node& node = source->MakeIn(content);
        node.Name = Format("Day{0}", day + 1);
        _cells.push_back(node.Add<Cell>());
        _cells.back()->SetData(task);
    }
    Layout::Rebuild(content);  // the pager goes by its width
}

// Searches by day, because days can lack a cell: with cells for days 0, 1 and 3, a task of day 3
// is on page 2.
int LevelRushController::PageOfToday() const {
    auto cell =
        std::ranges::find_if(_cells, [this](const Ref<Cell>& one) { return _task && one->Day() == _task->Day(); });
    return cell == _cells.end() ? -1 : int(cell - _cells.begin());
}

void LevelRushController::ShowTask() {
    ShowTodayState();
    if (!_task) return;
    Node& group = *FindObj(RushProgressGroup);
    group.Get<Label>("Text")->SetText(Format("{0}/{1}", _task->GetNum(), _task->TargetNum()));
    group.Get<Image>("FoodIcon")->SetSprite(_task->FoodIconSprite());
    group.Get<Animator>()->Play("idle");
    // A remembered 0.2 with a progress of 0.5 starts the bar at 0.2 and leaves the rest to
    // PlayProgress. With nothing remembered the 1 loses to the real progress, so the bar stands
    // there at once and nothing is animated.
    _bar->SetValue(std::min(_model.ShownProgress.value_or(1), _task->Progress()));
}

void LevelRushController::ShowTodayState() {
    // A task that was claimed before its time ran out doesn't count as missed.
    bool isMissed = !_task || (_task->TimeOut() && !_task->IsGetReward());
    const char* text = isMissed ? "UI_button_undone" : "UI_event_LevelRush_task";
    GetItem<Label>("Root/MainGroup/DescribeText")->SetText(Localized(text));
    FindObj("Root/MainGroup/StartButton")->SetActive(!isMissed);
    FindObj(RushProgressGroup)->SetActive(!isMissed);
}

void LevelRushController::Tick(float seconds) {
    EventWindow::Tick(seconds);
    ShowLight(_pager->CurrentPage() == PageOfToday());
}

void LevelRushController::ShowLight(bool isOn) {
    // Tick asks for this again and again; only a change may start an animation, or it would
    // restart each time.
    if (std::exchange(_isLit, isOn) == isOn) return;
    Ref<Node> light = FindObj("Root/MainGroup/LevelRush_Flower_light");
    light->SetActive(true);
    if (isOn) return light->Get<Animator>()->Play("LevelRush_Flower_appear");
    // The light is switched off only when its animation has ended, and the callback holds its own
    // reference to the node.
    light->Get<Animator>()->Play("LevelRush_Flower_disappear", [light] { light->SetActive(false); });
}

// A flower that is growing stays in sight.
void LevelRushController::OnNextDay() {
    // OnRewardsSeen makes up for this call when the claim is over.
    if (_isClaiming) return;
    LevelRushTaskPtr task = _model.GetCurTask();
    if (!task) return Ferrunkit::DebugUtil::LogError("OnNextDay error, _task is null ");
    _task = task;
    for (const Ref<Cell>& cell : _cells) cell->Refresh();
    ShowTask();
    StartProgress();
    _pager->GotoPage(PageOfToday());
}

void LevelRushController::OnTaskTimeOut() {
    for (const Ref<Cell>& cell : _cells) cell->Refresh();
    ShowTodayState();
}

// --- Progress and claim ---------------------------------------------------------------------------------------------

void LevelRushController::StartProgress() {
    // Two routines at once would both move the bar.
    _progressPlay.Stop();
    if (_task) _progressPlay = StartRoutine(PlayProgress());
}

Routine LevelRushController::PlayProgress() {
    constexpr float fillSeconds = 1;
    Ref<Node> spark = _bar->Host().Find("FillArea/Fill/vfx_Slider_up");
    // Taken before the count, which moves the bar: from 0.25 to 0.5 there is news, and with equal
    // values the routine goes straight to the check for a claim.
    bool hasNews = _bar->Value() < _task->Progress();
    spark->SetActive(hasNews);
    if (hasNews) {
        AudioManager::PlaySound("sfx_ui_LevelRush_progress");
        Delegate<void(double)> fill{this, [this](double part) { _bar->SetValue(float(part)); }};
        co_await CountTo(_bar->Value(), _task->Progress(), fillSeconds, fill);
        _bar->SetValue(_task->Progress());
        spark->SetActive(false);
        if (_task->IsFull()) FindObj(RushProgressGroup)->Get<Animator>()->Play("progressbarGlow");
    }
    // The fill takes a second, in which the window may have begun to close or the run may have
    // ended. A full task left unclaimed earlier also gets here, without any fill.
    if (IsClosing() || !_task->CanClaim() || !_model.IsActivityOpened()) co_return;
    int page = PageOfToday();
    // The claim is a routine of its own, so stopping _progressPlay, as OnEventEnd does, can't cut
    // it off halfway. It may run without a cell and then skips the growing.
    StartRoutine(PlayClaim(_task, page < 0 ? nullptr : _cells[size_t(page)]));
}

Routine LevelRushController::PlayClaim(LevelRushTaskPtr task, Ref<Cell> cell) {
    const LevelRushTaskRow& row = *task->Cfg();
    // The flag and the list must be set before Claim, which sends events and may end the run:
    // OnEventEnd would otherwise dismiss the window before the reward is seen.
    _isClaiming = true;
    _unannounced.assign(row.TaskBonus.begin(), row.TaskBonus.end());
    task->Claim();
    if (cell) {
        // The hold lasts to the end of this block, so input returns before the list of rewards
        // opens.
        Hold input = BlockInput();
        _pager->GotoPage(PageOfToday());
        co_await cell->Grow();
    }
    StepAside();
    // The exchange hands the items to the list and leaves _unannounced empty, so that
    // OnCloseWindow doesn't announce them again.
    ListGiftBagController::Open(std::exchange(_unannounced, {}), {row.BonusNum.begin(), row.BonusNum.end()},
                                ChestType::Purple, {this, &LevelRushController::OnRewardsSeen});
}

void LevelRushController::OnRewardsSeen() {
    // Cleared first, because OnNextDay does nothing while a claim is on. If the run ended during
    // the claim, the dismissal that OnEventEnd held back happens now.
    _isClaiming = false;
    if (!_model.IsActivityOpened()) return DismissNow();
    ComeBack();
    if (_task != _model.GetCurTask()) OnNextDay();
}
