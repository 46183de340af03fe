/*
 * Tries the helpers that windows use for movement and input: opening and closing a panel, scaling
 * on a press, guarded clicks, masks over the screen, animations and progress bars. Most tests
 * start something, run the game for part of its time and look at it midway, then run past the end
 * and count the callbacks. Much of it is about calls that come again while the first is still at
 * work, which must neither add up nor report twice.
 */
#include "ui/common/CommonUtils.h"

#include "GameWindows.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Animator.h"
#include "ui/common/ExtendMethods.h"

TEST_CASE("a panel springs up, bounces as it closes, and stays when it is opened again meanwhile") {
    GameWindows game;
    Node& window = UIRoot::Instance().mRoot->AddChild("Window");
    Node& panel = window.AddChild("Panel");
    // Any other size than 1, to show that opening ends at 1 and doesn't return to the size before.
    panel.SetLocalScale(2);
    int opened = 0, closed = 0;
    CommonUtils::TweenOpen(panel, [&] { ++opened; });
    CHECK(panel.LocalScale().X == 0);
    game.Run(0.16);
    // Beyond its full size on the way, and back at 1 after 0.24 seconds.
    CHECK(panel.LocalScale().X > 1.05f);
    game.Run(0.08);
    CHECK(panel.LocalScale() == Vec3(1, 1, 1));
    CHECK(opened == 1);

    auto close = [&] { CommonUtils::TweenClose(panel, [&] { ++closed; }, true); };
    close();
    game.Run(0.1);
    // The fading is done by a CanvasGroup on the parent of the panel, which is there only while it
    // closes.
    CHECK(window.Get<CanvasGroup>()->Alpha < 0.5f);
    // Opening again calls off the closing: its callback never comes and the group is removed, or
    // the window would stay half transparent.
    CommonUtils::TweenOpen(panel);
    game.Run(0.3);
    CHECK(closed == 0);
    CHECK_FALSE(window.Get<CanvasGroup>());
    close();
    game.Run(0.16);
    CHECK(closed == 1);
    CHECK_FALSE(window.Get<CanvasGroup>());
    // Without a panel nothing closes, so the callback isn't called either.
    CommonUtils::TweenClose(nullptr, [&] { ++closed; });
    CHECK(closed == 1);
}

TEST_CASE("what is pressed again and again keeps its size") {
    GameWindows game;
    Node &shelf = game.Root("Shelf"), &cup = shelf.AddChild("Cup"), &spoon = cup.AddChild("Spoon");
    // The spoon has the tag as well and lies inside a node that has it; both must end at their own
    // size.
    cup.Tag = spoon.Tag = "DoScale";
    cup.SetLocalScale(2);
    // Each press comes 0.06 seconds after the last, while the cup is still larger than 2. If that
    // size were taken for the new start, it would grow from press to press and leave the limit of
    // 2.2.
    for (int i = 0; i < 5; ++i) {
        CommonUtils::DoScale(shelf, true);
        game.Run(0.06);
        CHECK(cup.LocalScale().X > 2);
        CHECK(cup.LocalScale().X <= 2.2f);
    }
    game.Run(0.2);
    CHECK(cup.LocalScale() == Vec3(2, 2, 2));
    CHECK(spoon.LocalScale() == Vec3(1, 1, 1));
    cup.SetActive(false);
    // What is switched off isn't found, and neither is what lies inside it.
    CHECK(CommonUtils::FindDoScaleChildren(shelf).empty());
}

TEST_CASE("a guarded button acts at the end of the click's frame, and shields the others until the next one") {
    // Notes how many clicks had been counted when the late part of the frame ran, which tells
    // whether the action came before or after it.
    struct Watch : Component {
        int* Clicks = nullptr;
        int SeenLate = -1;
        void OnLateFrame() override { SeenLate = *Clicks; }
    };
    GameWindows game;
    Node& root = *UIRoot::Instance().mRoot;
    int clicks = 0, others = 0;
    auto make = [&](Vec2 place, int& count) -> Node& {
        Node& node = root.AddChild("Button");
        node.SetAnchoredPosition(place);
        node.Add<Image>();
        CommonUtils::AddClickListener(node.Add<Button>(), [&count] { ++count; });
        return node;
    };
    Node &node = make({-200, 0}, clicks), &other = make({200, 0}, others);
    Watch& watch = root.Add<Watch>();
    watch.Clicks = &clicks;
    Node& shield = UIRoot::Instance().Shield->Host();
    Canvas& canvas = *UIRoot::Instance().mRootCanvas;
    auto tapBoth = [&] {  // with two fingers, lifted at once
        Input::Instance().Press(canvas.LocalToScreen(node, {}), 0);
        Input::Instance().Press(canvas.LocalToScreen(other, {}), 1);
        game.Frames(1);
        Input::Instance().Release(0);
        Input::Instance().Release(1);
        game.Frames(1);
    };
    tapBoth();
    // The late part still saw 0 although the click counts by the end of the same frame, so the
    // action runs after it.
    CHECK(watch.SeenLate == 0);
    CHECK(clicks == 1);
    // The other button was released in the same frame, but the first click had already claimed it.
    CHECK(others == 0);
    CHECK(shield.IsOn());
    game.Frames(1);
    CHECK_FALSE(shield.IsOn());

    // This handler runs at the click itself, so the button is gone before its guarded action is
    // due. The action must then be dropped, and the shield must still be lifted, or no other
    // button could be tapped.
    node.Get<Button>()->Clicked.Add([&] { node.Destroy(); });
    tapBoth();
    CHECK(clicks == 1);
    game.Frames(1);
    CHECK_FALSE(shield.IsOn());
    Tap(game, other);
    CHECK(others == 1);
}

TEST_CASE("one mask over everything closes what a bubble shows, in its time or at a tap") {
    // Zero seconds mean no limit, but only if a tap can close the mask. Without taps it would stay
    // forever, so it closes after 0.1 seconds instead.
    struct {
        float Seconds;
        bool CanClick;
        double ClosesAfter;  // below 0: never by itself
        bool AtTap;
    } cases[] = {{0, true, -1, true}, {0, false, 0.1, false}, {1, true, 1, true}, {1, false, 1, false}};
    GameWindows game;
    for (auto& [seconds, canClick, closesAfter, atTap] : cases) {
        CAPTURE(seconds);
        CAPTURE(canClick);
        for (bool tap : {false, true}) {
            int closed = 0;
            CommonUtils::BubbleCloseButton([&] { ++closed; }, seconds, canClick);
            game.Frames(1);
            auto mask = UIRoot::Instance().mRoot->Find("BubbleCloseButton");
            REQUIRE(mask->IsOn());
            if (tap) mask->Get<Button>()->Click();
            CHECK(closed == (tap && atTap));
            // Stops 0.03 seconds short of the time to see that nothing closes early; the three
            // frames below go past it.
            game.Run(closesAfter < 0 ? 5 : closesAfter - 0.03);
            CHECK(closed == (tap && atTap));
            game.Frames(3);
            // A mask without a limit is closed here, so that the next round begins without one.
            if (closesAfter < 0 && !closed) Tap(game, mask);
            // Once and not twice, even if a tap closed it before its time was up.
            CHECK(closed == 1);
        }
    }
    auto masks = [&] {
        game.Frames(1);
        return UIRoot::Instance().mRoot->ChildCount();
    };
    size_t before = masks();
    CommonUtils::OpenGlobalMask();
    CommonUtils::OpenGlobalMask();
    // Two calls share one mask, and closing as often as opening leaves nothing behind.
    CHECK(masks() == before + 1);
    CommonUtils::CloseGlobalMask();
    CommonUtils::CloseGlobalMask();
    CHECK(masks() == before);
}

TEST_CASE("animations are played one after the other, if they are there") {
    GameWindows game;
    Node& node = game.Root("door");
    Ref<Animator> animator = node.Add<Animator>();
    animator->SetClips(ClipSet::Parse("closed 1s\nopen 0.5s\nstands 1s loop\n"));
    int ends = 0;
    Action end = [&] { ++ends; };
    node.SetActive(false);
    // A clip or an animator that isn't there is answered with false, without calling the end or
    // switching the node on.
    CHECK_FALSE(ExtendMethods::Play(animator, "locked", end));
    CHECK_FALSE(ExtendMethods::Play(nullptr, "open", end));
    CHECK_FALSE(node.IsOn());
    CHECK(ExtendMethods::Play(animator, "open", end));
    game.Run(0.4);
    CHECK(ends == 0);
    game.Run(0.2);
    CHECK(ends == 1);
    int atOnce = 0;
    // Begun at 1, its very end, the clip is over at once: the callback runs within the call and
    // doesn't come again in later frames.
    ExtendMethods::Play(animator, "open", [&] { ++atOnce; }, 1);
    CHECK(atOnce == 1);
    game.Frames(2);
    CHECK(atOnce == 1);

    CHECK(CommonUtils::GetAnimTime(*animator, "open") == 0.5f);
    // A clip that isn't there counts as one second long.
    CHECK(CommonUtils::GetAnimTime(*animator, "locked") == 1);
    node.StartRoutine(CommonUtils::PlayAnimation(animator, "open", "stands", end));
    game.Run(0.4);
    CHECK(animator->State() == "open");
    game.Run(0.2);
    CHECK(animator->State() == "stands");
    // The callback belongs to the end of the first clip; the second one loops and would never end.
    CHECK(ends == 2);

    Slider& bar = game.Root("bar", true).Add<Slider>();
    CommonUtils::DoProgressJump(bar, 0.5f, 1, 1, end);
    game.Run(0.5);
    // Halfway in time from 0.5 to 1 is 0.75, with some room for the length of a frame.
    CHECK(bar.Value() == doctest::Approx(0.75).epsilon(0.05));
    game.Run(0.6);
    CHECK(bar.Value() == 1);
    CHECK(ends == 3);
}

TEST_CASE("tablets are told from phones") {
    // IsLE_16_10 divides the longer side by the shorter, so turning the screen changes nothing,
    // and 1.605 still passes. IsWide takes width by height as the screen is held: 1024 / 768 =
    // 1.33 and all upright screens count, 1.6 and more don't.
    struct {
        int Width, Height;
        bool IsLE_16_10, IsWide;
    } screens[] = {{2560, 1600, true, false},  {1600, 2560, true, true},  {1605, 1000, true, false},
                   {1920, 1080, false, false}, {1080, 1920, false, true}, {1024, 768, true, true}};
    TestEngine engine;
    for (auto& screen : screens) {
        Screen::Instance().Resize(screen.Width, screen.Height);
        CHECK(CommonUtils::IsLE_16_10() == screen.IsLE_16_10);
        CHECK(CommonUtils::IsWideScreenDevice() == screen.IsWide);
    }
}
