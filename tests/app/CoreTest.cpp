/*
 * Checks the machinery that runs things later: managers made on demand, two event buses, delayed
 * actions, timers, and tasks on a second thread. A case lets time pass with engine.Frames or
 * engine.Run, or with Update for the plain countdowns. What is called back adds a word or a count,
 * often taken and emptied with std::exchange, so that one comparison tells both what ran and in
 * which order.
 */
#include <thread>

#include "TestEngine.h"
#include "app/buses/EventDispatcher.h"
#include "app/buses/SdkEvents.h"
#include "app/core/Behaviours.h"
#include "app/timers/CoroutineManager.h"
#include "app/timers/KeyedActions.h"
#include "app/timers/Timer.h"
#include "app/timers/TimerManager.h"
#include "app/unused/AsyncTask.h"
#include "engine/core/Log.h"

namespace {
struct Purse : Manager<Purse> {
    static constexpr const char* TypeName = "Shop.Purse";
    int Inits = 0;

private:
    // Instance() must already give this object while it is being set up; if it doesn't, the 100
    // spoils the count that the case compares with 1.
    void InitImmediately() override { Inits += &Instance() == this ? 1 : 100; }
};
}  // namespace

TEST_CASE("a manager is found in the scene, or else made once and kept") {
    World::AddScene("Next", [](Node&) {});
    {
        TestEngine engine;
        Purse& made = Purse::Instance();
        CHECK(made.Inits == 1);
        CHECK(&Purse::Instance() == &made);
        CHECK(made.Host().Name == "Shop.Purse (Singleton)");
        World::Instance().LoadScene("Next");
        engine.Frames(1);
        CHECK(&Purse::Instance() == &made);
        CHECK(made.Inits == 1);

        Ref<Node> host = made.Host();
        host->Destroy();
        engine.Frames(1);
        CHECK_FALSE(Purse::HasInstance());
        CHECK(Purse::Instance().Inits == 1);
        CHECK_FALSE(host);
    }
    // The engine ended with the block, and the manager didn't outlive it.
    CHECK_FALSE(Purse::HasInstance());
    TestEngine engine;
    Purse& placed = engine.Root("desk").Add<Purse>();
    CHECK(&Purse::Instance() == &placed);
    // One that already stands in the scene is taken as it is, without InitImmediately, so a placed
    // manager can't count on that method.
    CHECK(placed.Inits == 0);
}

namespace {
// Writes down what it hears, and then does what it was told to do at that word.
struct Hearer : Object {
    explicit Hearer(std::string name = "") : Name(std::move(name)) {}
    void Hear(const BaseEvent& event) {
        Heard += Name + event.Type + " ";
        if (auto then = Then.find(event.Type); then != Then.end()) then->second();
    }
    std::string Take() { return std::exchange(Heard, ""); }

    std::string Name;
    std::map<std::string, std::function<void()>> Then;
    // Shared by all hearers, so a.Take() also gives what b heard, in the true order. It outlives a
    // subcase, so each has to leave it empty for the next.
    static inline std::string Heard;
};
}  // namespace

TEST_CASE("events reach their listeners in the next frame, in order") {
    TestEngine engine;
    EventDispatcher& bus = EventDispatcher::Instance();
    Hearer a("a:"), b("b:");
    EventListener hearA{&a, &Hearer::Hear}, hearB{&b, &Hearer::Hear};
    auto raise = [](const char* name) { return CommonEvent::DispatchEvent(name); };
    auto story = [&] {
        engine.Frames(1);
        return a.Take();
    };

    // Doctest runs the case from the top for each subcase, with a new engine and new hearers.
    SUBCASE("one without listeners is lost") {
        CHECK_FALSE(raise("coin"));
        bus.AddEventListener("coin", hearA);
        CHECK(story() == "");
        CHECK(raise("coin"));
        CHECK(raise("coin"));
        CHECK(a.Take() == "");
        CHECK(story() == "a:coin a:coin ");
        bus.RemoveEventListener("coin", hearA);
        CHECK_FALSE(raise("coin"));
    }
    SUBCASE("the listeners of the moment of delivery are called") {
        bus.AddEventListener("coin", hearA);
        raise("coin");
        bus.AddEventListener("coin", hearB);
        bus.RemoveEventListener("coin", hearA);
        CHECK(story() == "b:coin ");
        // Two entries of b are there when delivery begins, and both are called although the first
        // call already changes the list. Each call swaps one b for an a, hence two a's next time.
        b.Then["coin"] = [&] {
            bus.AddEventListener("coin", hearA);
            bus.RemoveEventListener("coin", hearB);
        };
        bus.AddEventListener("coin", hearB);
        raise("coin");
        CHECK(story() == "b:coin b:coin ");
        raise("coin");
        CHECK(story() == "a:coin a:coin ");
    }
    SUBCASE("removal takes the latest of equal ones") {
        for (auto& listener : {hearA, hearB, hearA}) bus.AddEventListener("coin", listener);
        // The list was a, b, a. Taking the first would give "b:coin a:coin ".
        bus.RemoveEventListener("coin", hearA);
        raise("coin");
        CHECK(story() == "a:coin b:coin ");
    }
    SUBCASE("what a listener raises comes in the same frame, after all that waited") {
        for (auto name : {"coin", "gem", "star"}) bus.AddEventListener(name, hearA);
        a.Then["coin"] = [&] {
            CHECK(raise("gem"));
            // Delivered inside this call, ahead of the star that waits in the queue. The gem goes
            // behind that star, so star is heard twice before gem.
            bus.DispatchEventImmediately({"star"});
        };
        raise("coin");
        raise("star");
        CHECK(story() == "a:coin a:star a:star a:gem ");
    }
    SUBCASE("a game that is put aside has heard all of them") {
        for (auto name : {"won", "gem"}) bus.AddEventListener(name, hearA);
        std::string saved;
        Ferrunkit::ManagerBehaviour::Instance().AddApplicationPauseDelegate([&](bool) { saved = a.Take(); });
        raise("won");
        // Delivers the waiting events first and then calls the pause delegates, without a frame in
        // between, so that a save holds their effects.
        World::Instance().TellPause(true);
        CHECK(saved == "a:won ");
        // A pause in the middle of a delivery doesn't start another: the delegate sees "a:won "
        // only, and the gem follows after it in the same frame.
        a.Then["won"] = [] { World::Instance().TellPause(true); };  // an advert, for one
        raise("won");
        raise("gem");
        engine.Frames(1);
        CHECK(saved == "a:won ");
        CHECK(a.Take() == "a:gem ");
    }
    SUBCASE("one that fails ends the frame's delivery, not the queue") {
        Log::SetSink([](LogLevel, std::string_view) {});
        for (auto& listener : {hearA, hearB}) bus.AddEventListener("coin", listener);
        bus.AddEventListener("gem", hearB);
        // The coin never reaches b, not even later; the gem waits for the next frame.
        a.Then["coin"] = [] { throw std::runtime_error("broken"); };
        raise("coin");
        raise("gem");
        CHECK(story() == "a:coin ");
        CHECK(story() == "b:gem ");
    }
    SUBCASE("a listener that is gone hears nothing") {
        auto gone = std::make_unique<Hearer>("gone:");
        bus.AddEventListener("coin", {gone.get(), &Hearer::Hear});
        gone.reset();
        raise("coin");
        CHECK(story() == "");
        CHECK_FALSE(raise("coin"));
    }
    SUBCASE("who begins once more is called once, and a Listening takes back what it has") {
        {
            Listening kept;
            kept.Add("coin", hearA);
            // Keeps the listener from being added twice. It isn't a listener for one event: b
            // hears the second coin too, while hearA has gone with kept.
            for (int i = 0; i < 2; ++i) bus.ListenOnce("coin", hearB);
            raise("coin");
            CHECK(story() == "a:coin b:coin ");
        }
        raise("coin");
        CHECK(story() == "b:coin ");
    }
    SUBCASE("other threads raise events too, and none is lost") {
        int count = 0;
        // Runs within engine.Frames on this thread, so a plain int will do. After the join all
        // 1000 are queued, and one more frame delivers the rest.
        bus.AddEventListener("coin", {&a, [&](const BaseEvent& event) { count += event.Get<int>(); }});
        std::thread other([] {
            for (int i = 0; i < 1000; ++i) CommonEvent::DispatchEvent("coin", 1);
        });
        while (count < 500) engine.Frames(1);
        other.join();
        engine.Frames(1);
        CHECK(count == 1000);
    }
}

TEST_CASE("an event carries values, which read as none when they are of another kind") {
    TestEngine engine;
    int seen = 0;
    EventDispatcher::Instance().AddEventListener("SELECT_DECO", [&](const BaseEvent& event) {
        ++seen;
        CHECK(event.Get<int>(0) == 3);
        CHECK(event.Get<bool>(1));
        CHECK(event.Get<std::string>(0) == "");
        CHECK(event.Get<int>(2) == 0);
    });
    // Listeners are matched by the constant's text, which is "SELECT_DECO" and not its name.
    CommonEvent::DispatchEvent(EventEnum::SELECT_FISH_POOL_ITEM, 3, true);
    engine.Frames(1);
    CHECK(seen == 1);
}

TEST_CASE("events of the platform go to those who were there when they were taken") {
    using namespace Ferrunkit;
    using namespace Ferrunkit::SDKEvents;
    TestEngine engine;
    EventManager& bus = EventManager::Instance();
    std::string heard;
    using Handler = Delegate<void(const AdsOnCurrencySpend&)>;
    Handler second = [&](const AdsOnCurrencySpend& event) { heard += "2:" + event.Name + std::to_string(event.Cut); };
    Handler first = [&](const AdsOnCurrencySpend& event) {
        heard += "1:" + event.Name + " ";
        // The second handler is still called for this event, as the listeners were fixed at the
        // trigger; from the next one on it isn't.
        bus.Unsubscribe(second);
    };
    bus.Trigger<AdsOnCurrencySpend>().Data("nobody", 1).Trigger();
    bus.Subscribe(first);
    bus.Subscribe(second);
    // A handler subscribed twice is called once and goes with one Unsubscribe. The Cut of -5 below
    // arrives as 0.
    bus.Subscribe(second);
    bus.Trigger<AdsOnCurrencySpend>().Data("a", -5).Trigger();
    CHECK(std::exchange(heard, "") == "1:a 2:a0");

    bus.Trigger<AdsOnCurrencySpend>().Data("b", 1).TriggerInMainThread();
    bus.Trigger<AdsOnCurrencySpend>().Data("c", 1).TriggerInMainThread();
    CHECK(heard == "");
    engine.Frames(1);
    CHECK(heard == "1:b 1:c ");

    DeepLinkEvent link;
    // Values of a repeated key are joined with a comma. "Title" with a capital isn't taken for the
    // title but stays in RawData.
    link.Data({{"route", "shop"}, {"Title", "x"}, {"route", "gold"}});
    CHECK(link.Route == "shop,gold");
    CHECK(link.Title == "");
    CHECK(link.RawData.size() == 3);
}

TEST_CASE("of several actions under one key the last runs, when its delay is over") {
    using Ferrunkit::DelayActionManager;
    TestEngine engine;
    auto& delays = DelayActionManager::Instance();
    std::string ran;
    auto write = [&](std::string what) { return [&ran, what] { ran += what; }; };
    delays.DebounceInMainThread("now", 0, write("now "));
    CHECK(std::exchange(ran, "") == "now ");
    delays.DebounceInMainThread("", 1, write("no key"));

    delays.DebounceInMainThread("k", 2000, write("A"));
    engine.Run(0.5);
    // B replaces A and starts the 2000 ms over, so it is due at 2.5 s: not yet at 2.4, done at
    // 2.7.
    delays.DebounceInMainThread("k", 2000, write("B"));
    engine.Run(1.9);
    CHECK(ran == "");
    engine.Run(0.3);
    CHECK(std::exchange(ran, "") == "B");

    // An action can't start itself over, but what another thread puts there meanwhile stays.
    delays.DebounceInMainThread("k", 1, [&] {
        ran += "C";
        delays.DebounceInMainThread("k", 1, write("itself"));
        // The join makes sure that D is put in while C's action still runs; otherwise it might
        // come after and prove nothing.
        std::thread([&] { delays.DebounceInMainThread("k", 1, write("D")); }).join();
    });
    engine.Run(0.5);
    CHECK(std::exchange(ran, "") == "CD");

    Clock::Instance().SetScale(0);
    engine.Run(0.2);
    delays.DebounceInMainThread("k", 1, write("E"));
    engine.Run(1);
    CHECK(ran == "");
    Clock::Instance().SetScale(1);
    engine.Run(0.2);
    CHECK(std::exchange(ran, "") == "E");

    auto& freezes = Ferrunkit::SingleActionManager::Instance();
    for (int i = 0; i < 4; ++i) {  // at 0, 0.4, 0.8 and 1.2 s
        freezes.ExecuteOnceInFreezeTime("k", 1000, write(std::to_string(i)));
        engine.Run(0.4);
    }
    // Call 0 closes the key for 1000 ms. Those at 0.4 and 0.8 s are dropped and don't lengthen
    // that time, so the one at 1.2 s runs.
    CHECK(ran == "03");
}

TEST_CASE("timers fire, loop, pause and end with their owner") {
    using Tamberlo::AI::Timer;
    TestEngine engine;
    int fired = 0;
    auto count = [&] { ++fired; };
    auto firedIn = [&](double seconds) {
        engine.Run(seconds);
        return std::exchange(fired, 0);
    };

    auto once = Timer::Register(2, count);
    CHECK(firedIn(1.9) == 0);
    CHECK(once->GetTimeRemaining() == doctest::Approx(0.1).epsilon(0.01));
    CHECK(firedIn(0.2) == 1);
    CHECK(once->IsCompleted());
    CHECK(firedIn(5) == 0);

    auto loop = Timer::Register(1, count, {.IsLooped = true});
    CHECK(firedIn(3.5) == 3);
    loop->Pause();
    float elapsed = loop->GetTimeElapsed();
    CHECK(firedIn(5) == 0);
    CHECK(loop->GetTimeElapsed() == doctest::Approx(elapsed));
    // The fourth round stood at about 0.5 s when it was paused, so it goes on to 0.8 and then past
    // 1, where it fires.
    loop->Resume();
    CHECK(firedIn(0.3) == 0);
    CHECK(firedIn(0.4) == 1);
    elapsed = loop->GetTimeElapsed();
    loop->Cancel();
    CHECK(firedIn(5) == 0);
    CHECK(loop->GetTimeElapsed() == elapsed);

    Clock::Instance().SetScale(0);
    // Stands still at scale 0, while the one on real time fires, and has its turn once the scale
    // is 1 again. Both handles are thrown away, so a timer runs on without one.
    Timer::Register(1, count);
    Timer::Register(1, count, {.UsesRealTime = true});
    CHECK(firedIn(2) == 1);
    Clock::Instance().SetScale(1);
    CHECK(firedIn(2) == 1);

    Node& owner = engine.Root("owner");
    Timer::Register(1, count, {.AutoDestroyOwner = owner});
    owner.DestroyNow();
    CHECK(firedIn(2) == 0);
    Timer::Register(1, count);
    Timer::CancelAllRegisteredTimers();
    CHECK(firedIn(2) == 0);
}

TEST_CASE("countdowns that are moved on by hand") {
    // Another class than the Timer above, moved on by Update alone. The second step makes 1.2 s,
    // but Current stops at the length of 1.
    Framework::Timer timer(1);
    CHECK_FALSE(timer.Update(0.6f));
    CHECK(timer.Update(0.6f));
    CHECK(timer.Current() == 1);
    CHECK(timer.Normalize() == 1);
    int cycles = 0;
    Framework::AdvancedTimer advanced(3, 1);
    advanced.OnCycle = [&](Framework::AdvancedTimer&) { ++cycles; };
    // 2.5 s hold two whole cycles, but this Update tells only one; the second comes with the next
    // 0.1 s.
    advanced.Update(2.5f);
    CHECK(cycles == 1);
    CHECK_FALSE(advanced.Update(0.1f));
    CHECK(cycles == 2);
    CHECK(advanced.Update(0.5f));
}

TEST_CASE("plain functions hear of the application's focus and pauses") {
    TestEngine engine;
    std::string heard;
    auto& manager = Ferrunkit::ManagerBehaviour::Instance();
    manager.AddApplicationFocusDelegate([&](bool focused) {
        heard += focused ? "focus " : "blur ";
        // Added during a call, it is first heard at the next focus change: one "later ", though
        // two were added by the end.
        manager.AddApplicationFocusDelegate([&](bool) { heard += "later "; });
    });
    manager.AddApplicationPauseDelegate([&](bool paused) { heard += paused ? "pause " : "resume "; });
    World::Instance().TellFocus(false);
    World::Instance().TellPause(true);
    World::Instance().TellFocus(true);
    CHECK(heard == "blur pause focus later ");
}

TEST_CASE("tasks run on another thread and are finished one a frame, in order") {
    using namespace Ferrunkit::AsyncTask;
    struct Count : Task {
        Count(std::string& story, int number) : Story(story), Number(number) {}
        void Execute() override {
            IsAside = std::this_thread::get_id() != Main;
            if (Number == 2) throw std::runtime_error("broken");
        }
        void OnFinish() override { Story += std::to_string(Number) + (Exception ? "! " : " "); }
        std::string& Story;
        int Number;
        std::thread::id Main = std::this_thread::get_id();
        bool IsAside = false;
    };
    TestEngine engine;
    std::string story;
    std::vector<std::shared_ptr<Count>> tasks;
    for (int round = 0; round < 2; ++round) {
        for (int i = 1; i <= 3; ++i) {
            tasks.push_back(std::make_shared<Count>(story, i));
            AsyncTaskManager::Instance().AddTask(tasks.back());
        }
        size_t most = 0;  // letters told in one frame
        // "1 2! 3 " has 7 letters. The frames repeat because the other thread takes its own time.
        while (story.size() < 7) {
            size_t before = story.size();
            engine.Frames(1);
            most = std::max(most, story.size() - before);
        }
        // A finished task tells 2 or 3 letters, so two in one frame would make at least 4.
        CHECK(most <= 3);
        CHECK(std::exchange(story, "") == "1 2! 3 ");
    }
    for (auto& task : tasks) CHECK(task->IsAside);
}
