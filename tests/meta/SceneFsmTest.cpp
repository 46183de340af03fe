#include "meta/scene/SceneFsm.h"

#include "TestEngine.h"
#include "app/core/EventDispatcher.h"
#include "app/core/EventEnum.h"

namespace {

std::string s_story;
std::string TakeStory() { return std::exchange(s_story, ""); }

// Scenes that no feature of the game offers.
constexpr SceneType Pool{90}, Garden{91}, Nowhere{92};
std::string Name(SceneType type) { return type == Pool ? "Pool" : "Garden"; }
template <SceneType Which>
struct TellingScene : FsmState {
    TellingScene() : FsmState(Which) {}
    void Enter(const Args& args) override { s_story += "+" + Name(Type) + args[0].ToText() + " "; }
    void Exit() override { s_story += "-" + Name(Type) + " "; }
};
const OfferedScene<TellingScene<Pool>> NAMELESS;
const OfferedScene<TellingScene<Garden>> NAMELESS;

void Listen() {
    for (const char* name : {EventEnum::OnNeedCheckTransSceneEnd, EventEnum::OnTransSceneEnd,
                             EventEnum::OnTransSceneEffectStartOpen, EventEnum::OnTransSceneEffectEnd}) {
        EventDispatcher::Instance().AddEventListener(name, [=](const BaseEvent& event) {
            s_story += std::string(name) + ":" + Name(event.Get<SceneType>()) + " ";
        });
    }
}

}  // namespace

TEST_CASE("a scene is changed two frames after it was asked for, and told of three frames later") {
    TestEngine engine;
    Listen();
    SceneFsm& scenes = SceneFsm::Instance();
    CHECK(scenes.GetCurrSceneType() == SceneType::Non);
    struct {
        SceneType Type;
        Args Arguments;
        const char *AfterTwo, *AfterSix;
    } cases[] = {{Pool, {true}, "+PoolTrue ", "OnNeedCheckTransSceneEnd:Pool OnTransSceneEnd:Pool "},
                 {Garden, {3}, "-Pool +Garden3 ", "OnTransSceneEnd:Garden "},
                 {Pool, {}, "-Garden +Pool ", "OnTransSceneEnd:Pool "}};
    for (auto& [type, arguments, afterTwo, afterSix] : cases) {
        scenes.ChangeScene(type, arguments);
        engine.Frames(1);
        CHECK(TakeStory() == "");
        engine.Frames(1);
        CHECK(TakeStory() == afterTwo);
        CHECK(scenes.GetCurrSceneType() == type);
        engine.Frames(4);
        CHECK(TakeStory() == afterSix);
    }
    CHECK(scenes.GetPreSceneType() == Garden);
}

TEST_CASE("a cover decides when the scene behind it changes") {
    TestEngine engine;
    Listen();
    SceneFsm& scenes = SceneFsm::Instance();
    SceneCover cover{.OnCover = [] { s_story += "covered "; }, .OnEnd = [] { s_story += "open "; }};
    scenes.ChangeSceneWithEffect(Pool, cover, {1});
    engine.Frames(8);
    CHECK(TakeStory() == "covered +Pool1 open OnTransSceneEffectStartOpen:Pool OnTransSceneEffectEnd:Pool ");

    Delegate<void(SceneCover::Stage)> tell;
    scenes.PlayCover.Set([&](const SceneCover&, Delegate<void(SceneCover::Stage)> onStage) { tell = onStage; });
    scenes.ChangeSceneWithEffect(Garden, cover);
    engine.Frames(9);
    CHECK(TakeStory() == "");
    tell(SceneCover::CoverScreen);
    engine.Frames(9);
    CHECK(TakeStory() == "covered -Pool +Garden ");
}

TEST_CASE("the game stays where it is when a scene isn't there") {
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    SceneFsm& scenes = SceneFsm::Instance();
    scenes.ChangeScene(Pool);
    engine.Frames(3);
    TakeStory();
    scenes.ChangeScene(Nowhere);
    scenes.ChangeScene(SceneType::Loading, {Nowhere});
    scenes.ChangeSceneWithEffect(SceneType::Non, {});
    engine.Frames(9);
    CHECK(TakeStory() == "");
    CHECK(scenes.GetCurrSceneType() == Pool);
}
