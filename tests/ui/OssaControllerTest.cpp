/*
 * Plays animations on a small figure and checks when its end is told, how one animation passes
 * into the next, and where carried nodes are placed. Those cases build a Stage, start something on
 * its controller, run the clock and read the call count, a bone or a node's place. The last case
 * asks a manager for figures instead and reads the order and frame in which they come.
 */
#include "ui/figures/OssaController.h"

#include "TestEngine.h"
#include "engine/content/Content.h"
#include "ui/figures/FashionOssaManager.h"

namespace {

// The body stands at x 0 in idle and hot_spring and at x 100 in walk and bath_work, so its x tells
// how far a blend has come. The other bones hang 10 to the side of it, at height 50.
const char* const Waiter = R"(
bone body - 0 50
bone waiter_R_hand1 body 10 0
bone waiter_R_hand body 10 0
bone ear body 10 0
slot light body -
slot light_2 body -
skin red light=#ff0000
animation idle 1s
    body at 0: 0 0
animation walk 0.5s
    body at 0: 100 0
animation bath_work 0.5s
    body at 0: 100 0
animation hot_spring 0.5s
    body at 0: 0 0
)";

// The order of the members matters: Figure has to be there before Ossa is bound, because Add()
// works on it. The graphic with its bones is added before the controller.
struct Stage : TestEngine {
    Node& Figure = Root("canvas", true).AddChild("Root");
    OssaController& Ossa;
    int Calls = 0;
    Action Call{&Figure, [this] { ++Calls; }};

    Stage() : Ossa(Add()) {}
    OssaController& Add() {
        Figure.Add<FigureGraphic>().SetFigure(ParseFigure(Waiter));
        return Figure.Add<OssaController>();
    }
};

}  // namespace

TEST_CASE("a figure calls back once at the end of what it plays") {
    // Walk lasts 0.5 s, so 0.48 s is too early for the call and 0.52 s is enough; a loop of four
    // rounds still calls once. Another animation started meanwhile drops the call. An unknown or
    // empty name calls at once, unless Seconds is given: then the call waits for that time, here
    // 0.3 s.
    struct {
        const char* Animation;
        bool Loop, Played;
        float Seconds;
        const char* Then;
        double Run;
        int Calls;
    } cases[] = {
        {"walk", false, true, 0, "", 0.48, 0},     {"walk", false, true, 0, "", 0.52, 1},
        {"walk", true, true, 0, "", 2, 1},         {"walk", false, true, 0, "idle", 2, 0},
        {"dance", false, false, 0, "", 0, 1},      {"", false, false, 0, "", 0, 1},
        {"walk", false, true, 2, "idle", 1.9, 0},  {"walk", true, true, 2, "", 2.1, 1},
        {"dance", false, false, 0.3f, "", 0.2, 0},
    };
    for (auto& [animation, loop, played, seconds, then, run, calls] : cases) {
        CAPTURE(animation);
        CAPTURE(seconds);
        Stage stage;
        Log::SetSink([](LogLevel, std::string_view) {});
        CHECK(stage.Ossa.Play(animation, loop, stage.Call, seconds) == played);
        CHECK(stage.Ossa.CurrentAnimationName() == (played ? animation : ""));
        if (*then) stage.Ossa.PlayLoop(then);
        // With the clock's scale at 0, the call can come only if Seconds is counted in unscaled
        // time.
        if (seconds > 0) Clock::Instance().SetScale(0);  // in real time
        stage.Run(run);
        CHECK(stage.Calls == calls);
    }
    Stage stage;
    stage.Ossa.PlayOnece("walk", stage.Call);
    stage.Ossa.Pause();
    // The pause is twice as long as the animation, and still no call may come until it is resumed.
    stage.Run(1);
    CHECK(stage.Calls == 0);
    stage.Ossa.Resume();
    stage.Run(0.6);
    CHECK(stage.Calls == 1);
}

TEST_CASE("work begins and ends at once, other animations blend") {
    struct {
        const char *From, *To;
        // An even blend over 0.1 s gives 60 of 100 after 0.06 s. The full 100 or 0 means that the
        // new pose was taken at once.
        float After;  // how far the body has come after 0.06 s
    } cases[] = {{"idle", "walk", 60},
                 {"idle", "bath_work", 100},
                 {"bath_work", "idle", 0},
                 {"hot_spring", "walk", 100},
                 {"hot_spring", "idle", 0}};
    for (auto& [from, to, after] : cases) {
        CAPTURE(from);
        CAPTURE(to);
        Stage stage;
        stage.Ossa.PlayLoop(from);
        stage.Run(0.2);
        stage.Ossa.PlayLoop(to);
        stage.Run(0.06);
        CHECK(stage.Figure.Get<FigureGraphic>()->BonePosition("body").X == doctest::Approx(after));
    }
}

TEST_CASE("what a figure carries stays at its bones, on the side to which it looks") {
    // The hand bones lie at (10, 50). The offset (3, 2) is taken off in x for waiter_R_hand1, 10 -
    // 3 = 7, and added for waiter_R_hand, 10 + 3 = 13; the ear gets none. Mirroring turns the sign
    // of the finished x. No bone is called tail, so the tray stays at (1, 1).
    struct {
        const char* Bone;
        bool Mirrored;
        Vec2 At;
    } cases[] = {{"waiter_R_hand1", false, {7, 52}},
                 {"waiter_R_hand1", true, {-7, 52}},
                 {"waiter_R_hand", false, {13, 52}},
                 {"waiter_R_hand", true, {-13, 52}},
                 {"ear", false, {10, 50}},
                 {"ear", true, {-10, 50}},
                 {"tail", false, {1, 1}}};
    for (auto& [bone, mirrored, at] : cases) {
        CAPTURE(bone);
        CAPTURE(mirrored);
        Stage stage;
        Node& tray = stage.Figure.AddChild("tray");
        tray.SetLocalPosition({1, 1});
        stage.Ossa.SetLeftOffset({3, 2});
        stage.Ossa.SetRightOffset({3, 2});
        stage.Ossa.SyncPos(tray, bone);
        stage.Ossa.SyncPos(nullptr, bone);
        stage.Ossa.FlipX(mirrored);
        CHECK(stage.Ossa.IsOrientationLeft() == !mirrored);
        stage.Frames(2);
        CHECK(Distance(tray.LocalPosition().Flat(), at) < 0.01f);
        stage.Ossa.ResetData();
        // After the reset the tray is no longer moved to its bone, so it stays where it is put.
        tray.SetLocalPosition({});
        stage.Frames(1);
        CHECK(tray.LocalPosition() == Vec3());
    }
}

TEST_CASE("figures for windows come one a frame, in the order in which they were asked for") {
    TestEngine engine;
    Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
        if (path == "styles.xml") return bytes = "<styles/>", true;
        if (path == "character/anna.xml") return bytes = "<Anna size='1 1'><Root/><Shadow/></Anna>", true;
        // Ben has neither Root nor Shadow and is told as "none", just as Nobody, who has no file.
        if (path == "character/ben.xml") return bytes = "<Ben size='1 1'><Body/></Ben>", true;
        return false;
    });
    std::string story;
    auto note = [&](Ref<OssaController> figure) {
        story += figure ? figure->RootTransform()->Name : "none";
        story += std::to_string(Clock::Instance().Frame()) + " ";
        if (figure) CHECK_FALSE(figure->RootTransform()->Find("Shadow")->IsOn());
    };
    auto& manager = FashionOssaManager::Instance();
    int first = manager.CreateTask("Anna", note);
    int second = manager.CreateTask("Anna", note);
    CHECK(second == first + 1);
    manager.CreateTask("Ben", note);
    manager.CreateTask("Nobody", note);
    manager.CreateTask("Anna", note);
    manager.RemoveTask(second);
    // The removed task gets no call and takes up no frame, so Ben comes in frame 2. A number that
    // belongs to no task changes nothing.
    manager.RemoveTask(-1);
    engine.Frames(6);
    CHECK(story == "Anna1 none2 none3 Anna4 ");
}
