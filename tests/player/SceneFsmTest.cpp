#include "assets/resources/ResourcesManager.h"
#include "level/ClientMgr.h"
#include "player/scene/CutSceneCtrl.h"

#include "TestGame.h"
#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"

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

TEST_CASE("each kind of cover hides the screen before the scene changes, and opens a second later") {
    TestGame game;
    Listen();
    SceneFsm& scenes = SceneFsm::Instance();
    for (auto kind : {SceneCover::Normal, SceneCover::Sakura, SceneCover::Black}) {
        CAPTURE(kind);
        scenes.ChangeScene(Garden);
        game.Frames(9);
        TakeStory();
        SceneCover cover{kind, [] { s_story += "covered "; }, [] { s_story += "open "; }};
        scenes.ChangeSceneWithEffect(Pool, cover, {1});
        game.Run(0.2);
        CHECK(TakeStory() == "");
        game.Run(1);
        CHECK(TakeStory() == "covered -Garden +Pool1 ");
        CHECK(game.RunUntil([] { return !CutSceneCtrl::IsPlaying(); }, 1.2));
        game.Frames(2);
        CHECK(TakeStory() == "OnTransSceneEffectStartOpen:Pool open OnTransSceneEffectEnd:Pool ");
    }
}

TEST_CASE("a cover that is taken over tells its first caller no more, and one that begins at another's end plays") {
    TestGame game;
    std::string heard;
    auto listen = [&](char who) {
        return [&, who](SceneCover::Stage stage) { heard += {who, char('0' + stage), ' '}; };
    };
    CutSceneCtrl::Instance().Play(SceneCover::Normal, listen('a'), 1);
    game.Run(0.6);
    CutSceneCtrl::Instance().Play(
        SceneCover::Black,
        [&](SceneCover::Stage stage) {
            listen('b')(stage);
            if (stage == SceneCover::End) CutSceneCtrl::Instance().Play(SceneCover::Black, listen('c'), -0.2f);
        },
        0);
    game.Run(3);
    CHECK(heard == "a0 b0 b1 b2 c0 c1 c2 ");
    CHECK_FALSE(CutSceneCtrl::IsPlaying());
}

TEST_CASE("the cover shows the pictures that it is given, else those of the place") {
    const std::string cup = "Textures/UILoadingImages/Loading_ChallengeCup_image_";
    const std::string inn = "UI/TarvikMaps/Map11/Loading_map11_image_",
                      beach = "UI/TarvikMaps/Map12/Loading_map12_image_";
    struct {
        int MapId;
        std::vector<std::string> Given;
        eMapMode Mode;
        std::string First, Second;
    } cases[] = {{-1, {}, eMapMode::Main, inn + "1", inn + "2"},
                 {12, {"nothing"}, eMapMode::Main, beach + "1", beach + "2"},
                 {12, {cup + "2", "nothing"}, eMapMode::Main, cup + "2", cup + "2"},
                 {12, {}, eMapMode::ChallengeCup, cup + "1", cup + "2"}};
    TestGame game;
    auto load = [](const std::string& path) {
        return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Sprite>(path);
    };
    for (auto& one : cases) {
        CAPTURE(one.First);
        ClientMgr::Instance().CurMapMode = one.Mode;
        CutSceneCtrl::Instance().Play(SceneCover::Normal, nullptr, 0, one.MapId, -1, one.Given);
        REQUIRE(game.Find("Photo_Img02"));
        CHECK(game.Find("Photo_Img01")->Get<Image>()->Picture() == load(one.First));
        CHECK(game.Find("Photo_Img02")->Get<Image>()->Picture() == load(one.Second));
    }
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
