#include "assets/util/CommonUtils.h"

#include "GameWindows.h"

TEST_CASE("a panel springs up, bounces as it closes, and stays when it is opened again meanwhile") {
    GameWindows game;
    Node& window = UIRoot::Instance().mRoot->AddChild("Window");
    Node& panel = window.AddChild("Panel");
    panel.SetLocalScale(2);
    int opened = 0, closed = 0;
    CommonUtils::TweenOpen(panel, [&] { ++opened; });
    CHECK(panel.LocalScale().X == 0);
    game.Run(0.16);
    CHECK(panel.LocalScale().X > 1.05f);
    game.Run(0.08);
    CHECK(panel.LocalScale() == Vec3(1, 1, 1));
    CHECK(opened == 1);

    auto close = [&] {
        CommonUtils::TweenClose(
            panel, [&] { ++closed; }, true);
    };
    close();
    game.Run(0.1);
    CHECK(window.Get<CanvasGroup>()->Alpha < 0.5f);
    CommonUtils::TweenOpen(panel);
    game.Run(0.3);
    CHECK(closed == 0);
    CHECK_FALSE(window.Get<CanvasGroup>());
    close();
    game.Run(0.16);
    CHECK(closed == 1);
    CHECK_FALSE(window.Get<CanvasGroup>());
    CommonUtils::TweenClose(nullptr, [&] { ++closed; });
    CHECK(closed == 1);
}

TEST_CASE("what is pressed again and again keeps its size") {
    GameWindows game;
    Node &shelf = game.Root("Shelf"), &cup = shelf.AddChild("Cup"), &spoon = cup.AddChild("Spoon");
    cup.Tag = spoon.Tag = "DoScale";
    cup.SetLocalScale(2);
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
    CHECK(CommonUtils::FindDoScaleChildren(shelf).empty());
}

TEST_CASE("a guarded button acts at the end of the frame and shields the others until then") {
    GameWindows game;
    Node& node = UIRoot::Instance().mRoot->AddChild("Button");
    node.Add<Image>();
    Button& button = node.Add<Button>();
    Node& shield = UIRoot::Instance().Shield->Host();
    int clicks = 0;
    CommonUtils::AddClickListener(button, [&] { ++clicks; });
    button.Click();
    CHECK(clicks == 0);
    CHECK(shield.IsOn());
    game.Frames(1);
    CHECK(clicks == 1);
    game.Frames(1);
    CHECK_FALSE(shield.IsOn());

    button.Click();
    node.Destroy();
    game.Frames(2);
    CHECK(clicks == 1);
    CHECK_FALSE(shield.IsOn());
}

TEST_CASE("one mask over everything closes what a bubble shows, in its time or at a tap") {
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
            game.Run(closesAfter < 0 ? 5 : closesAfter - 0.03);
            CHECK(closed == (tap && atTap));
            game.Frames(3);
            if (closesAfter < 0 && !closed) Tap(game, mask);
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
    CHECK(masks() == before + 1);
    CommonUtils::CloseGlobalMask();
    CommonUtils::CloseGlobalMask();
    CHECK(masks() == before);
}
