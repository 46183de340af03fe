#include "TestGame.h"
#include "app/buses/EventDispatcher.h"
#include "engine/draw/Screen.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "guide/overlay/GuideOverlays.h"
#include "guide/world/GuideSteps.h"
#include "meta/TestProgress.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIRoot.h"

namespace {

HotelWorldGuideManager& WorldGuides() { return HotelWorldGuideManager::Instance(); }

// What the tests' own guide points at, and what it has done.
struct Practice : Singleton<Practice> {
    Ref<Node> Target;
    std::string Done;
    bool Fails = false;
};

Ref<Node> PracticeTarget() { return Practice::Instance().Target; }

Action Note(char step) {
    return [=] {
        if (Practice::Instance().Fails) throw std::runtime_error("a broken button");
        Practice::Instance().Done += step;
    };
}

constexpr GuideId PracticeId = GuideId::PassMap4;
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = PracticeId,
    .Condition = GuideWhen::PassMap,
    .Value = 14,
    .Steps = {Press(301, &PracticeTarget).Does(Note('a')),
              Press(302, &PracticeTarget).Does(Note('b')).After(0.5f).WaitsForWindow(),
              Press(303, &PracticeTarget).Does(Note('c')).NotForced()},
    .AfterBreakOff = [] { Practice::Instance().Done += '!'; },
}};

constexpr GuideId FreeId = GuideId::PassMap3;
std::optional<HotelWorldGuideData> FreeStep() {
    auto step = Press(301, &PracticeTarget).Does(Note('x')).NotForced()();
    step->callbackOutside = Note('o');
    return step;
}
const Registered<WorldGuide> NAMELESS{{.GuideStep = FreeId, .Steps = {&FreeStep, Tip(302)}}};

// At a quiet home, with the first step of the practice on the screen.
class PracticeGame : public TestGame {
public:
    static constexpr Vec2 Hole{667, 375}, Beside{667 + 140, 375};

    PracticeGame() {
        Run(3);
        MakeTarget();
        WorldGuides().OpenGuide = true;
        Offer(14);
        REQUIRE(WorldGuides().CurrentStep() == PracticeId);
    }
    static void MakeTarget() {
        Node& target = UIRoot::Instance().mRoot->AddChild("Target");
        target.SetSize({200, 100});
        Practice::Instance().Target = target;
    }
    void Offer(int value) {
        WorldGuides().CheckGuide(PracticeId, value);
        Frames(2);
    }
    void Continue() {
        WorldGuides().CheckContinue();
        Frames(2);
    }
    static const std::string& Done() { return Practice::Instance().Done; }
    static bool IsScreenFree() {
        return !WorldGuides().IsRunning() && !WorldGuides().Overlays().Mask->IsShown() && UIMask::MaskCount() == 0;
    }
};

}  // namespace

TEST_CASE("a guide goes on by taps in its hole, waits for its window, and is saved by its last step") {
    PracticeGame game;
    game.TapAt(game.Beside);
    game.Continue();
    game.PressBack();
    CHECK(game.Done() == "");
    CHECK_FALSE(game.Find("YesButton"));

    game.TapAt(game.Hole);
    game.TapAt(game.Hole);  // the next hole isn't open yet
    CHECK(game.Done() == "a");
    game.Run(0.6);
    game.TapAt(game.Hole);
    CHECK(game.Done() == "ab");
    CHECK(game.IsScreenFree());

    Practice::Instance().Target->DestroyNow();
    game.Continue();
    game.Offer(14);
    CHECK((game.IsScreenFree() && WorldGuides().HasMark(PracticeId)));
    game.MakeTarget();
    game.Continue();
    CHECK_FALSE(WorldGuides().IsFinished(PracticeId));

    SUBCASE("then it doesn't come again, until it is cleared") {
        game.TapAt(game.Hole);
        CHECK(game.Done() == "abc");
        CHECK((WorldGuides().IsFinished(PracticeId) && !WorldGuides().HasMark(PracticeId)));
        game.Offer(14);
        CHECK(game.IsScreenFree());
        WorldGuides().ClearStep(PracticeId);
        game.Offer(15);
        CHECK(game.IsScreenFree());
        game.Offer(14);
        CHECK(WorldGuides().IsRunning());
    }
    SUBCASE("a step that isn't forced gives way to a tap beside it, unsaved") {
        game.TapAt(game.Beside);
        CHECK(game.Done() == "ab");
        CHECK((game.IsScreenFree() && !WorldGuides().IsFinished(PracticeId)));
    }
}

TEST_CASE("a guide waits until a chest is closed, and a step may answer to a tap beside it") {
    PracticeGame game;
    WorldGuides().BreakOff(PracticeId);
    GiftBagOpenController::Open(ChestType::Blue, {101}, {5});
    WorldGuides().CheckGuide(FreeId, 0);
    game.Run(3);
    CHECK_FALSE(WorldGuides().IsRunning());
    game.TapAt({40, 400});
    REQUIRE(game.RunUntil([] { return WorldGuides().CurrentStep() == FreeId; }));

    game.TapAt(game.Beside);
    CHECK(game.IsScreenFree());
    CHECK(game.Done().ends_with('o'));
    game.Continue();
    CHECK(WorldGuides().CurrentStep() == FreeId);
}

TEST_CASE("a guide that can't go on frees the screen, and begins anew when it is offered again") {
    PracticeGame game;
    SUBCASE("its target is destroyed") { Practice::Instance().Target->Destroy(); }
    SUBCASE("its target is hidden") { Practice::Instance().Target->SetActive(false); }
    SUBCASE("its target has slid out of the screen") { Practice::Instance().Target->SetAnchoredPosition({0, -400}); }
    SUBCASE("a level begins") { CommonEvent::DispatchEvent(EventEnum::GAME_START); }
    SUBCASE("its button fails") {
        game.ExpectError("a broken button");
        Practice::Instance().Fails = true;
        game.TapAt(game.Hole);
        Practice::Instance().Fails = false;
    }
    game.Run(3.5);
    CHECK(game.IsScreenFree());
    game.MakeTarget();
    game.Offer(14);
    game.TapAt(game.Hole);
    CHECK(game.Done() == "!a");
}

TEST_CASE("a guide neither begins over a chest nor stays under one") {
    TestGame game({.Prepare = [] { StandAt(11010); }});
    game.Run(3);
    WorldGuides().OpenGuide = true;
    auto openChest = [&] {
        GiftBagOpenController::Open(ChestType::Blue, {101}, {5});
        game.Run(2);
    };
    Ref<UIWindow> window = UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Normal);
    Practice::Instance().Target = window->Host().AddChild("Target");
    Practice::Instance().Target->SetSize({200, 100});
    openChest();
    CHECK_FALSE(WorldGuides().AnyMarked());  // such as that of a booster that this chest doesn't hold

    WorldGuides().CheckGuide(PracticeId, 14, window->Host());
    game.Run(1);
    CHECK_FALSE(WorldGuides().IsRunning());
    game.TapAt({667, 100});
    game.Run(2);
    CHECK(WorldGuides().CurrentStep() == PracticeId);

    openChest();
    game.Run(2);
    CHECK(PracticeGame::IsScreenFree());

    WorldGuides().CheckContinue();  // by some other window
    game.Run(1);
    CHECK_FALSE(WorldGuides().IsRunning());
    game.TapAt({667, 100});
    game.Run(2);
    REQUIRE(WorldGuides().CurrentStep() == PracticeId);
    CHECK(WorldGuides().ShownStep()->subStep == 1);
    CHECK(PracticeGame::Done() == "");  // it has only stepped aside
}

TEST_CASE("the hole stays on its target, and the speech clear of it, on screens of any shape") {
    PracticeGame game;
    GuideOverlays& overlays = WorldGuides().Overlays();
    Node& speech = overlays.NpcSay->Host();
    CHECK(std::abs(speech.LocalPosition().Y) - speech.Size().Y / 2 >= overlays.Mask->HoleArea().Top());

    Screen::Instance().Resize(1024, 768);
    Node& target = *Practice::Instance().Target;
    target.SetAnchors({1, 1}, {1, 1});
    target.SetAnchoredPosition({-150, -150});
    game.Frames(3);
    speech.SetLocalPosition({0, -400});
    Screen::Instance().Resize(1334, 750);
    game.Frames(3);
    CHECK(speech.LocalPosition().Y - speech.Size().Y / 2 >= speech.Parent()->Area().Y);
    game.Tap(target);
    CHECK(game.Done() == "a");
}

TEST_CASE("the hand is seen whole, wherever it points and whatever shape the screen has") {
    PracticeGame game;
    Node& target = *Practice::Instance().Target;
    for (auto [width, height] : {std::pair(1334, 750), {1024, 768}, {1800, 750}}) {
        Screen::Instance().Resize(width, height);
        for (Vec2 side : {Vec2(0, 0), {0.5f, 0}, {1, 0}, {0, 1}, {1, 1}, {0.5f, 0.5f}}) {
            CAPTURE(width);
            CAPTURE(side.X);
            CAPTURE(side.Y);
            target.SetAnchors(side, side);
            target.SetAnchoredPosition((Vec2(0.5f, 0.5f) - side) * 120);
            for (int moment = 0; moment < 4; ++moment) {  // it bobs
                game.Run(0.2);
                CHECK(Learner::HasWholeHand(WorldGuides().Overlays()));
            }
        }
    }
}

TEST_CASE("the guides that give a booster for each try are never saved") {
    TestGame game;
    for (GuideId guide : {GuideId::UseBooster602, GuideId::UseBooster603, GuideId::WorldUnlockGuide}) {
        WorldGuides().SaveStep(guide);
        CHECK_FALSE(WorldGuides().IsFinished(guide));
    }
    WorldGuides().OpenGuide = true;
    CHECK_FALSE(WorldGuides().CanDoGuide(GuideId::UseBooster602, 11024));
    HotelItemModel::Instance().AddItem(602, 1);
    CHECK(WorldGuides().CanDoGuide(GuideId::UseBooster602, 11024));
    WorldGuides().OpenGuide = false;
    CHECK_FALSE(WorldGuides().CanDoGuide(GuideId::UseBooster602, 11024));  // nobody may wait for what won't begin
    CHECK_FALSE(WorldGuides().CanDoGuide(GuideId::PiggyBank, 0));
}
