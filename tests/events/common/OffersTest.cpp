/*
 * Tests what an event can offer the game, using a small event made for the purpose. Fair hands
 * over its offers in MeetGame, and their callbacks work on its own counters, so a test can set
 * Shells or read PaidFor directly. FairGame clears the registry, registers the one Fair instance
 * and fetches the list so that it opens. The tests then play levels, move the clock through the
 * run and look at the windows, button, widget and guide that result. The last two do without the
 * fair and check OnceADay and three real events.
 */
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "events/common/offers/Event.h"
#include "events/common/views/CommonWindows.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/TaskCheckButtonGainEffect.h"
#include "guide/world/GuideSteps.h"
#include "level/Player.h"
#include "level/guests/Guest.h"
#include "level/orders/OrderAttrManager.h"
#include "meta/levelui/LossWarning.h"
#include "player/HotelUtils.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using namespace EventLevels;

constexpr const char *NoticePath = "EventLooks/Notice", *HelpPath = "EventLooks/Help";
constexpr const char* FairButton = "WinStreak2_UIEntrance";
constexpr GuideId FairGuide = GuideId::WorldGuide_Garden_1;

// Shells on three orders of each level. It borrows the garden's rows.
class Fair : public Activity::Event<Fair> {
public:
    static constexpr const char* TypeName = "Fair";
    std::string ActivityType() const override { return "OPS_EVENT_TYPE_GARDEN"; }

    // Three orders in any level carry the mark. Shells adds up all payments, while Unseen keeps
    // just the latest one until the button's TakeGain fetches it: 8 shells and a payment of 2
    // leave 10 and 2.
    MarkedOrders Orders{.Mark = OrderAttrType::Summer,
                        .Count = [](int) { return 3; },
                        .Icon = [] { return HotelUtils::GetCommonSprite("icon_shell"); },
                        .Pays = [this](int count, int levelId) { Shells += count, Unseen = count, PaidFor = levelId; }};
    struct : StorageBase {
        Saved<int64_t> LastNotice{this, "lastNotice", ServerSince};
    } Data;
    int Shells = 0, Unseen = 0, PaidFor = 0, LevelsHeard = 0;

private:
    void MeetGame() override {
        // TakeGain empties Unseen as it reads it, so a gain rises from the button once.
        Offer(Entrance{.Id = "EventGarden",
                       .Template = FairButton,
                       .Opens = {this, &Fair::OpenNotice},
                       .IsLit = [this] { return Shells > 0; },
                       .TakeGain = [this] { return std::exchange(Unseen, 0); }});
        Offer(Popup{.Task = "WinStreak2Model", .Opens = {this, &Fair::OpenNotice}, .Daily = [this] {
                        return OnceADay(Data.LastNotice);
                    }});
        Offer(Orders);
        Offer(QuitWarning{.OnQuit = 1, .Window = "EventLooks/Warning", .Count = [this] { return OrdersServed(); }});
        // The counting takes half a second a shell after a wait of one, so going from 8 shells to
        // 10 is done about two seconds in.
        Offer(LevelWidget{.Kind = eSchedule::EventGarden,
                          .Template = "EventLooks/Widget",
                          .Shows = [this](auto&) { return WidgetProgress{Shells, 10, OrdersServed()}; },
                          .Wait = 1,
                          .SecondsEach = 0.5f});
        Offer(Guide{.Id = FairGuide,
                    .Window = NoticePath,
                    .Steps = {Tip(0).Says([] { return 301; }), Press(303, In(NoticePath, "ConfirmButton"))}});
        AddEvent(EventEnum::HotelLevelStart, {this, [this](const BaseEvent&) { ++LevelsHeard; }});
    }
    void ForgetRun() override { Shells = 0; }
    void OpenNotice() {
        Activity::NoticeWindow::Open(*this, NoticePath, [this] { Activity::HelpWindow::Open(*this, HelpPath); });
    }
};

// The fair is the only event that the game knows.
struct FairGame : TestEvents {
    // change runs before the fair is registered and initialised, so what it sets is there from the
    // start. It is a plain function pointer, so a lambda given here must capture nothing.
    explicit FairGame(void (*change)(Fair&) = nullptr) : TestEvents("OPS_EVENT_TYPE_GARDEN") {
        auto& registry = Activity::Model::Instance();
        // The real garden event has the same type as the fair, so it has to leave the registry
        // first.
        registry.Dispose();
        Run(1);  // the garden's own notice and button go
        if (change) change(Fair::Instance());
        registry.Register(Fair::Instance());
        registry.Init();
        FetchList();
        REQUIRE(Fair::Instance().IsActivityOpenedWithRes());
    }
    // Lets a check that is still running finish, starts a new one, and waits for the window. A
    // notice left open counts as having come, so shut it before asking again.
    bool DoesNoticeCome() {
        RunUntil([] { return !TaskSystem::Model::Instance().IsInCheckTask(); }, 2);
        TaskSystem::Model::Instance().StartTask();
        return RunUntil([] { return bool(Window(NoticePath)); }, 2);
    }
    // marked is the total served, not an addition, and the wait is for exactly that number: asking
    // for fewer than are already served fails.
    void Serve(int marked) {
        REQUIRE(Player(*this).PlayUntil([=] { return Fair::Instance().OrdersServed() == marked; }));
    }
};

}  // namespace

TEST_CASE("an event's notice comes once a day, leads on, and follows the event to its end") {
    FairGame game;
    Fair& fair = Fair::Instance();
    REQUIRE(game.DoesNoticeCome());
    CHECK(game.Text("Notice/Root/Timer/TimerText") == fair.GetActivityLeftTimeString());
    game.Click("Notice/Root/ConfirmButton");
    CHECK_FALSE(game.Window(NoticePath));
    game.Click("Help/Shade");
    CHECK_FALSE(game.DoesNoticeCome());
    CHECK_FALSE(game.Window(HelpPath));

    // These two hours carry the clock into the next day, so the notice that was just refused is
    // due again.
    game.PassSeconds(2 * 3600);
    REQUIRE(game.DoesNoticeCome());
    fair.Shells = 4;
    // In reward time the run is over but not forgotten: button and shells stay until ToEnd, after
    // which the shells are back at 0.
    game.ToRewardTime();
    game.Run(1.1);
    CHECK(game.Text("Notice/Root/Timer/TimerText") == "Over");
    CHECK(fair.EntranceNode());
    CHECK(fair.Shells == 4);

    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Window(NoticePath));
    CHECK_FALSE(fair.EntranceNode());
    CHECK_FALSE(game.DoesNoticeCome());
    CHECK(fair.Shells == 0);

    game.ToNextRound();
    CHECK(fair.EntranceNode());
    CHECK(game.DoesNoticeCome());
}

TEST_CASE("marked orders wear the event's token, are counted up beside the result, and rise from its button") {
    FairGame game;
    Fair& fair = Fair::Instance();
    // Marks today's notice as given, so that it doesn't come up in the way of the level.
    fair.Data.LastNotice = Clock::Instance().UtcMilliseconds();
    fair.Shells = 8;
    Enter(game);
    REQUIRE(Player(game).PlayUntil([&] { return bool(game.Find("Timer/CollectShow")); }));
    CHECK(game.Find("Timer/CollectShow/Image_CollectShow")->Get<Image>()->Picture()->Name == "icon_shell");
    game.Serve(2);
    Win(game);
    CHECK(fair.Shells == 10);
    CHECK(fair.PaidFor == TestEvents::FirstLevel());

    // Shells is already 10, but the widget still starts from 8, and shows its effect only on
    // reaching its goal of 10.
    game.Run(0.9);
    CHECK(game.Text("Widget/Root/Text") == "8/10");
    game.Run(0.8);
    CHECK(game.Text("Widget/Root/Text") == "9/10");
    CHECK_FALSE(game.Find("Widget/Root/vfx_BG"));
    game.Run(0.5);
    CHECK(game.Text("Widget/Root/Text") == "10/10");
    CHECK(game.Find("Widget/Root/vfx_BG"));

    GoHome(game);
    CHECK(fair.Shells == 10);
    if (!game.Find(FairButton)) game.Click("MergeButton/Root");
    game.Run(1);
    TaskSystem::TaskCheckButtonGainEffect::Instance().PlayAll();
    CHECK(game.Text("Awards/Root/Num") == "+2");
    CHECK(fair.EntranceNode()->Find("Reminder")->IsOn());
    // The first PlayAll took the gain, so a second one has nothing to play.
    CHECK_FALSE(TaskSystem::TaskCheckButtonGainEffect::Instance().PlayAll());
}

TEST_CASE("a level that is lost pays its marked orders once, and only where the event says so") {
    for (bool paysWhenLost : {false, true}) {
        auto generous = [](Fair& fair) { fair.Orders.PaysWhenLost = true; };
        auto strict = [](Fair& fair) { fair.Orders.Badge = Activity::OrderBadge::LevelRush; };
        // Two lambdas have two types. The plus turns each into a function pointer, without which
        // the choice between them would not compile.
        FairGame game(paysWhenLost ? +generous : +strict);
        Enter(game);
        CHECK_FALSE(LossWarning::First(&LossWarning::OnQuit));
        game.Serve(1);
        CHECK(LossWarning::First(&LossWarning::OnQuit));
        CHECK_FALSE(LossWarning::First(&LossWarning::OnDecline));
        Lose(game);
        GoHome(game);
        CHECK(Fair::Instance().Shells == (paysWhenLost ? 1 : 0));
    }
}

TEST_CASE("an event that ends in a level marks and pays no more, but its warning waits for an answer") {
    FairGame game;
    Enter(game);
    game.Serve(1);
    AskToQuit(game);
    game.ToEnd();
    // The open warning keeps its count although the event is over. Once it is answered the level
    // goes on, now without marks, pay or widget.
    game.Run(1);
    CHECK(game.Text("Warning/Root/CountText") == "x1");
    game.Click("BottomGroup/Continue");
    CHECK_FALSE(Level().IsPause);
    CHECK(OrderAttrManager::Instance().GetOrderCountRemain(OrderAttrType::Summer) == 0);
    Win(game);
    CHECK(Fair::Instance().Shells == 0);
    CHECK_FALSE(Fair::Instance().WidgetNode());
}

TEST_CASE("an event's guide begins with its window, and is broken off when the event ends") {
    FairGame game;
    auto& guides = HotelWorldGuideManager::Instance();
    REQUIRE(game.DoesNoticeCome());
    guides.OpenGuide = true;
    REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
    CHECK(guides.ShownStep()->tutorialId == 301);

    // The whole case runs anew for each SUBCASE, so both begin with a guide that has just started.
    SUBCASE("followed") {
        // The Ref turns false when the button is gone with its window, which ends the loop; ten
        // taps are the limit if the guide gets stuck.
        Ref<Node> button = game.Find("Notice/Root/ConfirmButton");
        for (int taps = 0; taps < 10 && button; ++taps) {
            game.Tap(*button);
            game.Run(1);
        }
        CHECK(game.Window(HelpPath));
        CHECK(guides.IsFinished(FairGuide));
        Fair::Instance().RepeatGuides();
        CHECK(guides.CanDoGuide(FairGuide, 0));
    }
    SUBCASE("ended") {
        game.ToEnd();
        CHECK_FALSE(guides.IsRunning());
        CHECK_FALSE(guides.AnyMarked());
        CHECK_FALSE(guides.CanDoGuide(FairGuide, 0));
    }
}

TEST_CASE("an event that is disposed of has taken back all that it offered") {
    FairGame game;
    Fair& fair = Fair::Instance();
    // A Ref doesn't keep the node alive, so two frames after Dispose it tells whether the button
    // was destroyed.
    Ref<Node> button = fair.EntranceNode();
    REQUIRE(button);
    fair.Dispose();
    CommonEvent::DispatchEvent(EventEnum::HotelLevelStart, TestEvents::FirstLevel());
    game.Frames(2);
    CHECK_FALSE(button);
    CHECK(fair.LevelsHeard == 0);
    CHECK(ControlCenterModel::GetEntranceInfo("EventGarden").empty());
    for (auto& widget : ControlCenterModel::Instance().GetSchedules()) CHECK(widget.Type != eSchedule::EventGarden);
    CHECK_FALSE(OrderAttrManager::Instance().GetOrderBase(OrderAttrType::Summer));
    CHECK(fair.Init());  // what is offered twice is an error in the log
}

TEST_CASE("once a day counts the days of UTC, whatever its field holds") {
    using Activity::OnceADay;
    TestEngine engine;
    // Times are in milliseconds here, so this is the start of day 20,000, and Days is the length
    // of one day.
    constexpr int64_t midnight = 20'000LL * OnceADay::Days;
    for (auto unit : {OnceADay::Milliseconds, OnceADay::Seconds, OnceADay::Days}) {
        struct : StorageBase {
            Saved<int64_t> Stamp{this, "stamp", ServerSince};
        } record;
        auto takeAt = [&](int64_t time) {
            Clock::Instance().SetUtc(time, 120);
            return OnceADay(record.Stamp, unit, OnceADay::Device).Take();
        };
        CHECK(takeAt(midnight + 5000));
        // The stamp is kept in the field's own unit: with Days it is 20,000, the five seconds
        // being cut off.
        CHECK(record.Stamp == (midnight + 5000) / unit);
        CHECK_FALSE(takeAt(midnight + OnceADay::Days - 1000));
        CHECK(takeAt(midnight + OnceADay::Days));
    }
}

TEST_CASE("three events have their daily notice in the cup, too") {
    // One entry is spelled out as a pair because the list's type can't be deduced from braces
    // alone.
    for (auto [type, task] : {std::pair("OPS_EVENT_TYPE_GARDEN", "CheckGradenTaskNotice"),
                              {"OPS_EVENT_TYPE_WINSTREAK_PLUS", "PopWinStreakPlusNotice"},
                              {"OPS_EVENT_TYPE_THANKSGIVING", "ThanksgivingPop"}}) {
        CAPTURE(type);
        TestEvents game(type);
        game.PassDays(1);
        ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
        CHECK(TaskSystem::Model::Instance().GetTaskComponent(task)->CheckCondition());
    }
}
