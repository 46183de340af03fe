#include "TestEngine.h"
#include "app/buses/EventDispatcher.h"
#include "app/platform/GamePauseManager.h"
#include "app/states/FsmStateMachine.h"
#include "app/states/HierarchicalStateMachine.h"
#include "app/timers/CoroutineManager.h"
#include "engine/content/Content.h"
#include "meta/home/GameStates.h"
#include "services/content/PreloadSubSystem.h"
#include "start/entry/MyGame.h"

static std::string s_story;
static std::string TakeStory() { return std::exchange(s_story, ""); }

namespace {
template <int N>
struct Service : Framework::GlobalSystem<Service<N>> {
    static std::unique_ptr<Framework::SubSystem> Make() { return std::make_unique<Service>(); }
    void Tell(const char* what) { s_story += what + std::to_string(N) + " "; }
    void Init() override { Tell(this->HasInstance() ? "too early " : "init"); }
    void Start() override { Tell("start"); }
    void OnApplicationPause(bool paused) override { Tell(paused ? "pause" : "resume"); }
    void Release() override { Tell("release"); }
};
}  // namespace

TEST_CASE("subsystems live by their list: forward at the start, backward at the end") {
    Framework::SubSystemManager manager;
    CHECK_FALSE(manager.AddSubSystem({"", Service<0>::Make}));
    CHECK(TakeStory() == "");
    CHECK(manager.AddGroup("low"));
    CHECK(manager.AddGroup("high"));
    CHECK_FALSE(manager.AddGroup("low"));
    manager.AddSubSystem({"", Service<3>::Make});
    manager.AddSubSystem({"", Service<1>::Make}, "low");
    manager.AddSubSystem({"", Service<2>::Make});
    manager.AddSubSystem({"", Service<4>::Make}, "top");
    CHECK(TakeStory() == "init3 init1 init2 init4 ");
    CHECK(Service<2>::HasInstance());
    manager.Start();
    manager.OnApplicationPause(true);
    CHECK(TakeStory() == "start1 start2 start3 start4 pause1 pause2 pause3 pause4 ");
    manager.Release();
    CHECK(TakeStory() == "release4 release3 release2 release1 ");
    CHECK_FALSE(Service<2>::HasInstance());
    CHECK_THROWS_AS(Service<2>::Instance(), MissingObject);
}

TEST_CASE("the game lasts through scene changes and tells when the application is put aside") {
    TestEngine engine;
    World::AddScene("First", [](Node& root) { root.AddChild("Main").Add<Gameplay::MyMain>(); });
    World::AddScene("Next", [](Node&) {});
    World::Instance().LoadScene("First");
    engine.Frames(1);
    bool paused = false;
    EventDispatcher::Instance().AddEventListener(EventEnum::OnApplicationPause,
                                                 [&](const BaseEvent& event) { paused = event.Get<bool>(); });
    World::Instance().TellPause(true);

    int steps = 0;
    auto count = [&]() -> Routine {
        for (;; ++steps) co_await NextFrame();
    };
    auto routine = Framework::CoroutineManager::Instance().StartCoroutine(count());
    World::Instance().LoadScene("Next");
    engine.Frames(3);
    CHECK(paused);
    CHECK(steps == 3);
    CHECK_FALSE(Framework::Game::Instance().IsInHome());
    Framework::Game::Instance().CurrentScene = [] { return SceneType::Home; };
    CHECK(Framework::Game::Instance().IsInHome());
    CHECK_FALSE(Framework::Game::Instance().IsInTinyGame());
    Framework::CoroutineManager::Instance().StopAllCoroutines();
    CHECK_FALSE(routine.Running());

    CHECK_FALSE(GamePauseManager::HasInstance());
    GamePauseManager pause;
    pause.ToGlobal();
    GamePauseManager::RegisterPauseReason(GamePauseManager::Share);
    GamePauseManager::RegisterPauseReason(GamePauseManager::RateUs);
    int reasons = 0;
    pause.AddCallback([&] { reasons += pause.PauseReasons(); });
    for (bool isAway : {false, true, false}) static_cast<Framework::SubSystem&>(pause).OnApplicationPause(isAway);
    CHECK(reasons == 20);  // once
    CHECK(pause.PauseReasons() == 0);
}

namespace {
struct Scene : FsmState {
    explicit Scene(SceneType type) : FsmState(type) {}
    void Enter(const Args& args) override {
        s_story += std::string("enter ") + ToText(Type) + std::to_string(args.Size()) + " ";
        if (Also) Also();
    }
    void Exit() override { s_story += std::string("exit ") + ToText(Type) + " "; }
    std::function<void()> Also;
};
}  // namespace

TEST_CASE("scenes change one at a time, and a failing one doesn't block the next") {
    Scene login(SceneType::Login), home(SceneType::Home), fish(SceneType::Fish);
    FsmStateMachine machine;
    Log::SetSink([](LogLevel, std::string_view) {});
    machine.InitCurrentState(&login, {1, 2});
    machine.ReverToPreviousState();  // there is none
    CHECK(TakeStory() == "enter Login2 ");
    home.Also = [&] {
        machine.ChangeState(&fish, {});
        throw std::runtime_error("broken");
    };
    machine.ChangeState(&home, {1});
    CHECK(TakeStory() == "exit Login enter Home1 ");
    CHECK(machine.GetCurrentState() == &home);
    machine.ReverToPreviousState();
    CHECK(TakeStory() == "exit Home enter Login0 ");
    Log::SetSink(nullptr);
}

namespace {
struct Mood : CustomFSMState {
    using CustomFSMState::CustomFSMState;
    void OnEnter() override { s_story += "+" + Name; }
    void OnExit() override { s_story += "-" + Name; }
    void Update() override { s_story += "." + Name; }
};
}  // namespace

TEST_CASE("a named state is changed at the next update") {
    HierarchicalStateMachine machine("test");
    machine.Init({std::make_shared<Mood>("a"), std::make_shared<Mood>("b"), std::make_shared<Mood>("c")}, "a");
    struct Case {
        const char* When;
        std::function<void()> What;
        const char* Story;  // from an update in state a
    };
    const Case cases[] = {
        {"nothing asked", [] {}, ".a"},
        {"the later wins", [&] { machine.ChangeState("b"), machine.ChangeState("c"); }, "-a+c.c"},
        {"one that can't be replaced", [&] { machine.ChangeState("b", false), machine.ChangeState("c"); }, "-a+b.b"},
        {"the same again", [&] { machine.ChangeState("a"); }, "-a+a.a"},
        {"taken back", [&] { machine.ChangeState("b", false), machine.CleanPendingState(); }, ".a"},
        {"at once", [&] { machine.ChangeState("b"), machine.ForceChangeState("c"); }, "-a+c.c"},
        {"one that isn't there", [&] { machine.ChangeState("x"); }, ".a"},
    };
    Log::SetSink([](LogLevel, std::string_view) {});
    for (auto& [when, what, story] : cases) {
        CAPTURE(when);
        machine.ForceChangeState("a");
        TakeStory();
        what();
        machine.Update();
        CHECK(TakeStory() == story);
    }
    Log::SetSink(nullptr);
}

namespace {
struct Lamp {
    std::string Story;
};
struct Lit : Framework::FSMState<Lamp> {
    void Enter(Lamp& lamp) override { lamp.Story += "on "; }
    void Exit(Lamp& lamp) override { lamp.Story += "off "; }
};
}  // namespace

TEST_CASE("an entity changes its state behind a cover that takes its time") {
    TestEngine engine;
    Lamp lamp;
    Lit first, second;
    Framework::FSM<Lamp> machine(lamp);
    machine.ShowCover = [&] { lamp.Story += "cover "; };
    machine.ChangeState(&first);
    engine.Run(0.12);
    machine.ChangeState(&second, true, [&] { lamp.Story += "done"; });
    engine.Run(2.4);
    CHECK(lamp.Story == "on cover ");
    engine.Run(0.2);
    CHECK(lamp.Story == "on cover off on ");
    engine.Run(0.5);
    CHECK(lamp.Story == "on cover off on done");

    int ends = 0;
    for (int i = 0; i < 2; ++i) machine.ChangeState(&first, false, [&] { ++ends; });
    engine.Run(0.3);
    CHECK(ends == 2);
}

TEST_CASE("the shop's cells are there before they are wanted") {
    TestEngine engine;
    Content::Instance().AddSource([](const std::string& path, std::string& text) {
        bool isCell = path == "ui/home/uishopbasecommodityitem.xml";
        if (isCell) text = "<Cell/>";
        return isCell;
    });
    Gameplay::PreloadSubSystem preload;
    using Gameplay::TempletName;
    CHECK_FALSE(preload.GetTemplet(TempletName::UIShopBaseCommodityItem));
    preload.PreloadAsset();
    CHECK(preload.GetTemplet(TempletName::UIShopBaseCommodityItem));
    CHECK_FALSE(preload.GetTemplet(TempletName::UIShopBaseBundleItem));
}
