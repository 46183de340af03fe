#pragma once
#include <map>
#include <set>

#include "app/buses/EventDispatcher.h"
#include "engine/data/List.h"
#include "engine/ui/Controls.h"
#include "events/common/frame/ModelBase.h"
#include "events/common/offers/NotedOrder.h"
#include "events/common/offers/Offers.h"
#include "ui/window/UIManager.h"

class OrderAttrBase;
struct LevelInfo;

namespace Activity {

// What analytics hear of every event.
enum class OpsAction { ShowEntry = 1, Play, Progress, Finish, Reward, Purchase };

// The model of a live event that says in one place, MeetGame, how it meets the game. What it offers there shows only
// while it runs, goes when it ends, and is taken back by Dispose. docs/events.md tells how an event is made.
class EventBase : public EventModel {
public:
    using Entrance = Activity::Entrance;
    using Popup = Activity::Popup;
    using QuitWarning = Activity::QuitWarning;
    using LevelWidget = Activity::LevelWidget;
    using LevelVisit = Activity::LevelVisit;
    using WidgetProgress = Activity::WidgetProgress;
    using MarkedOrders = Activity::MarkedOrders;
    using GoldenOrders = Activity::GoldenOrders;
    using Guide = Activity::Guide;
    using OnceADay = Activity::OnceADay;
    using OpsAction = Activity::OpsAction;
    using Phase = Activity::Phase;

    EventBase();
    ~EventBase() override;

    bool Init() override;
    void Dispose() override;
    void InitFromServerData(const Record& record) override;
    std::vector<std::string> CheckTaskList() const override { return PopupTasks(); }
    std::string EntranceId() const override;  // of the first, if it has several
    bool CanPay() override;                   // while one of its buttons is there

    bool IsIn(Phase phase);              // and has its files
    virtual std::string TimeLeftText();  // of play; "Over" afterwards
    void Report(OpsAction action, const std::vector<std::string>& parameters = {});

    // Opens an EventWindow for this event, which is its first argument.
    template <class Window, class... More>
    Ref<Window> Open(const std::string& path, UIWindowType type = UIWindowType::PopupTip, More&&... more) {
        return UIManager::Instance().OpenWindow<Window>(path, type,
                                                        Args{Value(this), Value(std::forward<More>(more))...});
    }

    // What is paid for, and only a run can use, such as a golden pass: this one has it at once, or else the next one.
    void PayToRun(const NotedOrder& paid);
    void TakePaid() override;

    void RefreshEntrances();                          // what its buttons show, or whether they are there, has changed
    Ref<Node> EntranceNode() const;                   // of its first entrance; none away from home
    Ref<Node> WidgetNode() const { return _widget; }  // none unless a window around a level shows it
    std::vector<std::string> PopupTasks() const;

    int OrdersServed() const;                          // with its mark, from the start of a level until it is left
    void ReportGoldenOrders(LevelInfo& report) const;  // adds them to the level's ActivityData

    void BeginGuide(HotelWorldGuideStepEnum id);  // unless it is done, or mustn't come now
    void BeginGuidesOf(const std::string& window);
    void RepeatGuides();        // the player is shown around once more
    bool HasBeenShown() const;  // one of its guides has led the player there

    Listeners<> Ended;  // the run is over, its time of rewards too, or another has taken its place

protected:
    virtual void MeetGame() = 0;
    void PayToNextRun(const NotedOrder& paid);  // and tells the player
    virtual void OnPaid(const NotedOrder& /*paid*/) {}
    virtual bool CanTakePaid() { return IsActivityOpened() || IsActivityInReward(); }  // it is still of use
    virtual void ForgetRun() {}  // clears what it holds in memory of a run: when that ends, and before the next one

    void Offer(Entrance entrance);
    void Offer(Popup popup);
    void Offer(QuitWarning warning);
    void Offer(LevelWidget widget);
    void Offer(MarkedOrders orders);
    void Offer(GoldenOrders orders);
    void Offer(Guide guide);
    void Offer(std::unique_ptr<OrderAttrBase> hook);  // one with rules of its own
    // Heard whether the event is open or not.
    void AddEvent(std::string_view name, EventListener listener) { _listening.Add(name, std::move(listener)); }
    void AtDispose(Action withdraw) { _withdrawals.push_back(std::move(withdraw)); }

    static constexpr int MostWins = 1000;  // that a run's tables may ask for

    // For widgets whose tables name the level that opens the event: beside the result of that one they don't stand yet.
    static bool HasJustOpened(const LevelVisit& visit, const List<int>& openType, const List<int>& openTypeParam);

    // For tables that don't fit: from InitFromServerData, this closes the event with a line in the log.
    static void Require(bool holds, const char* what);

    void OnFrame() override;

private:
    bool IsShown(const Entrance& entrance);
    Ref<Node> MakeEntrance(const Entrance& entrance, Node& parent);
    void BindPopup(const Popup& popup);
    bool IsDue(const Popup& popup);
    bool IsDue(const QuitWarning& warning);
    bool MakeWidget(const LevelWidget& widget, Node& point, const LevelVisit& visit);
    void FollowRun();
    void EndRun();
    void TellOfPaid();

    Listening _listening;
    std::vector<Action> _withdrawals;
    std::vector<Entrance> _entrances;
    std::vector<std::string> _entranceIds;
    std::vector<Ref<Node>> _buttons;
    std::set<std::string> _reportedEntrances;
    std::vector<Popup> _popups;
    std::map<HotelWorldGuideStepEnum, std::string> _guideWindows;
    std::unique_ptr<OrderAttrBase> _orders;
    Ref<Node> _widget;

    std::string _runKey;
    State _runState = State::None;
    bool _tellsOfPaid = false;
};

//   class Model : public Activity::Event<Model> {
template <class T>
using Event = ModelBase<T, EventBase>;

}  // namespace Activity
