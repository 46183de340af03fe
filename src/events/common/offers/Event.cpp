#include "events/common/offers/Event.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Json.h"
#include "events/common/offers/OrderHooks.h"
#include "events/common/views/CommonWindows.h"
#include "events/common/views/EntranceButton.h"
#include "events/common/views/ProgressWidget.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/levelui/LossWarning.h"
#include "net/BIManager.h"
#include "player/analytics/LevelInfo.h"
#include "ui/common/CommonUtils.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace Activity {

static Ref<Node> MakeFromTemplate(const std::string& path, Node& parent) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    return source ? &source->MakeIn(parent) : nullptr;
}

static bool IsRunningState(State state) { return state == State::Open || state == State::InReward; }

EventBase::EventBase() = default;
EventBase::~EventBase() = default;

// --- Its life -------------------------------------------------------------------------------------------------------

bool EventBase::Init() {
    if (!EventModel::Init()) return false;
    MeetGame();
    NotedOrder::TakeFromDevice(ActivityType());
    _tellsOfPaid = true;
    return true;
}

void EventBase::Dispose() {
    EventModel::Dispose();
    FollowRun();
    _listening.Clear();
    for (const Action& withdraw : std::exchange(_withdrawals, {})) withdraw();
    for (const Ref<Node>& button : std::exchange(_buttons, {})) {
        if (button) button->Destroy();
    }
    _entranceIds.clear();
    _entrances.clear();
    _popups.clear();
    _guideWindows.clear();
    _orders.reset();
}

// Events that never run together may share the names of their tasks: those belong to whichever came last.
void EventBase::InitFromServerData(const Record& record) {
    EventModel::InitFromServerData(record);
    FollowRun();
    for (const Popup& popup : _popups) BindPopup(popup);
}

void EventBase::OnFrame() {
    EventModel::OnFrame();
    if (GetState() != _runState) FollowRun();
    if (_tellsOfPaid && TaskSystem::Model::Instance().IsHomeQuiet()) TellOfPaid();
}

// Goes by the run's own state: asking the event whether it is open could make the player join.
void EventBase::FollowRun() {
    bool wasRunning = IsRunningState(std::exchange(_runState, GetState()));
    bool isAnother = std::exchange(_runKey, StorageKey()) != StorageKey();
    bool hasEnded = wasRunning && (isAnother || !IsRunningState(_runState));
    if (hasEnded && !isAnother) SendOwed();  // as long as it knows of it
    if (hasEnded) EndRun();
    if (hasEnded || isAnother) ForgetRun();
    if (!_entranceIds.empty()) UIEntranceUpdate{_entranceIds}.Dispatch();
}

void EventBase::EndRun() {
    for (const auto& [id, window] : _guideWindows) HotelWorldGuideManager::Instance().BreakOff(id);
    if (_orders) _orders->CountRemain = 0;
    if (_widget) _widget->Destroy();
    Ended();
}

void EventBase::Require(bool holds, const char* what) {
    if (!holds) throw std::runtime_error(std::string("its tables don't fit: ") + what);
}

bool EventBase::IsIn(Phase phase) {
    if (phase == Phase::Both) return IsActivityActiveWithRes();
    return phase == Phase::Play ? IsActivityOpenedWithRes() : IsActivityInRewardWithRes();
}

std::string EventBase::TimeLeftText() {
    return GetActivityLeftTime() > 0 ? GetActivityLeftTimeString() : Localized("UI_event_valentine_end");
}

void EventBase::Report(OpsAction action, const std::vector<std::string>& parameters) {
    using Ferrunkit::Network::BI::BIManager;
    BIManager::Instance().SendCommonOpsEvent(ActivityType(), ActivityId(), BIManager::OpsEventAction(action),
                                             parameters);
}

// What the run can't take, or its tables no longer know, goes on waiting.
void EventBase::PayToRun(const NotedOrder& paid) {
    PayToNextRun(paid);
    TakePaid();
}

void EventBase::PayToNextRun(const NotedOrder& paid) {
    paid.Await(ActivityType());
    _tellsOfPaid = true;
}

void EventBase::TakePaid() {
    NotedOrder::HandOver(
        ActivityType(), [this] { return CanTakePaid(); }, [this](const NotedOrder& paid) { OnPaid(paid); });
}

// Once home is quiet: a payment may arrive in a level, or before the list of events. The game may end before that, so
// each start looks whether something is still to be told.
void EventBase::TellOfPaid() {
    _tellsOfPaid = false;
    if (!NotedOrder::TakeUntold(ActivityType())) return;
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_event_paid_late", Localized(TermOfName()))});
}

// --- At home --------------------------------------------------------------------------------------------------------

void EventBase::Offer(Entrance entrance) {
    int uid = ControlCenterModel::RegisterEntrance(
        entrance.Id, {this, [this, entrance] { return IsShown(entrance); }},
        {this, [this, entrance](Node& parent) { return MakeEntrance(entrance, parent); }});
    _entranceIds.push_back(entrance.Id);
    _entrances.push_back(entrance);
    AtDispose([id = entrance.Id, uid] { ControlCenterModel::LogoutEntrance(id, uid); });
}

bool EventBase::IsShown(const Entrance& entrance) {
    if (!Entity()) return false;
    return entrance.When ? entrance.When() : IsActivityOpened() || IsActivityInReward();
}

std::string EventBase::EntranceId() const { return _entranceIds.empty() ? "" : _entranceIds.front(); }

bool EventBase::CanPay() {
    return std::ranges::any_of(_entrances, [this](const Entrance& entrance) { return IsShown(entrance); });
}

Ref<Node> EventBase::MakeEntrance(const Entrance& entrance, Node& parent) {
    Ref<Node> button = MakeFromTemplate("UI/EventButton/" + entrance.Template, parent);
    if (!button) return nullptr;
    if (entrance.ReportsShown && _reportedEntrances.insert(entrance.Id).second) Report(OpsAction::ShowEntry);
    button->SetFirst();
    button->Add<EntranceButton>(*this, entrance);
    entrance.Adds(*button);
    std::erase(_buttons, nullptr);
    _buttons.push_back(button);
    return button;
}

void EventBase::RefreshEntrances() {
    for (const Ref<Node>& button : _buttons) {
        if (button && button->IsActive() && !button->IsDying()) button->Get<EntranceButton>()->Refresh();
    }
    UIEntranceUpdate{_entranceIds}.Dispatch();
}

Ref<Node> EventBase::EntranceNode() const {
    Ref<UIEntrance> home = UIEntrance::AtHome();
    return home ? home->GetEntrance(EntranceId()) : nullptr;
}

void EventBase::Offer(Popup popup) { _popups.push_back(std::move(popup)); }

void EventBase::BindPopup(const Popup& popup) {
    auto open = [this, popup] {
        popup.Daily().Mark();
        popup.Opens();
    };
    TaskSystem::Model::Instance().RegiterTaskNode({.EntityName = popup.Task,
                                                   .TaskCondition = {this, [this, popup] { return IsDue(popup); }},
                                                   .ExecuteCall = {this, open}});
}

static bool IsOn(Popup::Maps maps) {
    eMapMode mode = ClientMgr::Instance().CurMapMode;
    if (maps == Popup::Maps::Main) return mode == eMapMode::Main;
    return maps == Popup::Maps::All || mode != eMapMode::ChallengeCup;
}

bool EventBase::IsDue(const Popup& popup) {
    if (!IsOn(popup.On) || ClientMgr::Instance().IsInTheGame || !IsIn(popup.During)) return false;
    return popup.Daily().IsDue() && (!popup.When || popup.When());
}

std::vector<std::string> EventBase::PopupTasks() const {
    std::vector<std::string> tasks;
    for (const Popup& popup : _popups) tasks.push_back(popup.Task);
    return tasks;
}

// --- Around a level -------------------------------------------------------------------------------------------------

void EventBase::Offer(QuitWarning warning) {
    auto open = [this, warning](Action giveUp, Action goOn) {
        if (warning.Opens) return warning.Opens(giveUp, goOn);
        if (!Open<WarningWindow>(warning.Window, UIWindowType::PopupTip, warning, giveUp, goOn)) goOn();
    };
    int number = LossWarning::Add(
        {warning.OnQuit, warning.OnDecline, {this, [this, warning] { return IsDue(warning); }}, {this, open}});
    AtDispose([number] { LossWarning::Remove(number); });
}

bool EventBase::IsDue(const QuitWarning& warning) {
    return IsIn(warning.During) && (warning.When ? warning.When() : warning.Count() > 0);
}

// After a win the current level is the next one already.
void EventBase::Offer(LevelWidget widget) {
    auto make = [this, widget](Node& point, UIScheduleSource source, eMapMode, int levelId) {
        bool isResult = source == UIScheduleSource::LevelResult;
        return MakeWidget(widget, point, {isResult ? ClientMgr::Instance().LastFightLevelId() : levelId, isResult});
    };
    ControlCenterModel::Instance().RegisterSchedule(widget.Kind, {this, make});
    AtDispose([kind = widget.Kind] { ControlCenterModel::Instance().UnRegisterSchedule(kind); });
}

bool EventBase::MakeWidget(const LevelWidget& widget, Node& point, const LevelVisit& visit) {
    if (!IsIn(widget.During)) {
        widget.IfClosed();
        return false;
    }
    if (widget.When && !widget.When(visit)) return false;
    _widget = MakeFromTemplate("UI/" + widget.Template, point);
    if (!_widget) return false;
    if (widget.Shows) _widget->Add<ProgressWidget>(widget, visit);
    widget.Adds(*_widget, visit);
    return true;
}

bool EventBase::HasJustOpened(const LevelVisit& visit, const List<int>& openType, const List<int>& openTypeParam) {
    constexpr int byLevel = 1;
    bool opensByLevel = !openType.empty() && openType.front() == byLevel && !openTypeParam.empty();
    if (!visit.IsResult || !opensByLevel || openTypeParam.front() != visit.LevelId) return false;
    Ferrunkit::DebugUtil::Log("刚刚通过开放关卡");
    return true;
}

// --- In a level -----------------------------------------------------------------------------------------------------

void EventBase::Offer(MarkedOrders orders) { Offer(std::make_unique<MarkedOrderHook>(*this, std::move(orders))); }

void EventBase::Offer(GoldenOrders orders) { Offer(std::make_unique<GoldenOrderHook>(*this, std::move(orders))); }

void EventBase::Offer(std::unique_ptr<OrderAttrBase> hook) {
    _orders = std::move(hook);
    OrderAttrManager::Instance().RegisterOrderEntity(*_orders);
    AtDispose([this] { OrderAttrManager::Instance().UnregisterOrderEntity(*_orders); });
}

int EventBase::OrdersServed() const { return _orders ? _orders->CountFinished : 0; }

// The analytics server reads the events' objects one after another, without a list around them.
void EventBase::ReportGoldenOrders(LevelInfo& report) const {
    report.ActivityData += Json::Object({{"activity_id", ActivityId()},
                                         {"golden_orders_count", std::to_string(_orders->CountRemain + OrdersServed())},
                                         {"golden_orders_completed", std::to_string(OrdersServed())}})
                               .Write();
}

// --- Guides ---------------------------------------------------------------------------------------------------------

void EventBase::Offer(Guide guide) {
    Delegate<bool()> accepts{
        this, [this, during = guide.During, when = guide.When] { return IsIn(during) && (!when || when()); }};
    _guideWindows[guide.Id] = guide.Window;
    HotelWorldGuideManager::Instance().SetGuide(
        {.GuideStep = guide.Id, .Accepts = accepts, .Steps = std::move(guide.Steps), .AfterEnd = guide.AfterEnd});
}

void EventBase::BeginGuide(HotelWorldGuideStepEnum id) {
    auto& guides = HotelWorldGuideManager::Instance();
    if (guides.CanDoGuide(id, 0)) guides.CheckGuide(id, 0);
}

// One guide at a time: one that has led here goes on, else the first of the window's that is due begins.
void EventBase::BeginGuidesOf(const std::string& window) {
    auto& guides = HotelWorldGuideManager::Instance();
    if (guides.AnyMarked()) return guides.CheckContinue();
    Ref<UIWindow> open = UIManager::Instance().GetOpenedWindowByPath(window);
    for (const auto& [id, itsWindow] : _guideWindows) {
        if (open && itsWindow == window && guides.CanDoGuide(id, 0)) return guides.CheckGuide(id, 0, open->Host());
    }
}

void EventBase::RepeatGuides() {
    for (const auto& [id, window] : _guideWindows) HotelWorldGuideManager::Instance().ClearStep(id);
}

bool EventBase::HasBeenShown() const {
    return std::ranges::any_of(_guideWindows,
                               [](auto& guide) { return HotelWorldGuideManager::Instance().IsFinished(guide.first); });
}

}  // namespace Activity
