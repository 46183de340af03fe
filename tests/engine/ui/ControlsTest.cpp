/*
 * Uses buttons, toggles, sliders, fields and copied controls as a player would, by simulated
 * touches and keys. The handlers write what they hear into counters and strings, so the checks see
 * how often and in what order events came, not just the final state. Plates are placed around the
 * middle of their parent, and clicks use the same units.
 */
#include "TestInterface.h"
#include "engine/ui/Layout.h"

TEST_CASE("a button works as long as it and all groups above it may be used") {
    TestInterface test;
    int clicks = 0;
    Node& window = test.Plate(test.Top, "window", {-200, -200, 400, 400});
    Button& button = test.Plate(window, "button", {-50, -50, 100, 100}).Add<Button>();
    button.Clicked.Add([&] { ++clicks; });
    test.Click({0, 0});
    CHECK(clicks == 1);
    CHECK(Input::Instance().Selected().Get() == &button.Host());
    // The window takes this click but is no control, so the selection is cleared.
    test.Click({150, 150});
    CHECK_FALSE(Input::Instance().Selected());

    button.SetInteractable(false);
    test.Click({0, 0});
    // Calling Click from code is ignored as well while the button can't be used.
    button.Click();
    button.SetInteractable(true);
    CanvasGroup& group = test.Top.Add<CanvasGroup>();
    // A canvas with its own sorting must not free the button from the group above it.
    window.Add<Canvas>().OwnSorting = true;
    group.Interactable = false;
    test.Click({0, 0});
    CHECK(clicks == 1);
    CHECK_FALSE(Input::Instance().Selected());
    group.Interactable = true;
    // The button is destroyed while its own event is running. The first handler still counts this
    // click, and the next click finds no button.
    button.Clicked.Add([&] { button.Host().Destroy(); });
    test.Click({0, 0});
    CHECK(clicks == 2);
    test.Click({0, 0});
    CHECK(clicks == 2);
}

TEST_CASE("a pressed button is drawn smaller, and its node stays free for tweens") {
    TestInterface test;
    Button& button = test.Plate(test.Top, "button", {-50, -50, 100, 100}).Add<Button>();
    test.Press({0, 0});
    test.Run(0.2);
    CHECK(button.DrawnScale() < 0.95f);
    // The shrinking is kept apart from the node's own scale, so a tween on that isn't overwritten.
    CHECK(button.Host().LocalScale().X == 1);
    test.Release();
    test.Run(0.2);
    CHECK(button.DrawnScale() == 1);
}

TEST_CASE("of the toggles in a group one is on") {
    TestInterface test;
    std::string story;
    ToggleGroup& group = test.Top.Add<ToggleGroup>();
    auto add = [&](const char* name, float x) -> Toggle& {
        Node& node = test.Plate(test.Top, name, {x, -20, 40, 40});
        Toggle& toggle = node.Add<Toggle>();
        toggle.Mark = node.AddChild("Mark");
        toggle.SetGroup(group);
        // The name is captured by value, because the handler outlives this call.
        toggle.Changed.Add([&story, name](bool on) { story += std::string(on ? "+" : "-") + name; });
        return toggle;
    };
    Toggle &a = add("a", 0), &b = add("b", 100);
    // The quiet way updates the mark but doesn't call Changed.
    a.SetOnQuietly(true);
    CHECK(story == "");
    CHECK(a.Mark->IsActive());
    test.Click({120, 0});
    // The old toggle goes off before the new one comes on.
    CHECK(story == "-a+b");
    CHECK_FALSE(a.Mark->IsActive());
    CHECK(group.On().Get() == &b);
    // Without AllowNone, a click on the toggle that is on changes nothing.
    test.Click({120, 0});
    CHECK(story == "-a+b");
    group.AllowNone = true;
    test.Click({120, 0});
    CHECK(story == "-a+b-b");
}

TEST_CASE("a slider follows the finger and shows its value") {
    TestInterface test;
    Node& track = test.Plate(test.Top, "slider", {-100, -10, 200, 20});
    Slider& slider = track.Add<Slider>();
    slider.Handle = test.Plate(track, "handle", {-10, -10, 20, 20});
    slider.FillPart = track.AddChild("fill");
    slider.FillPart->SetSize({0, 20});
    slider.SetRange(0, 10);
    float heard = -1;
    slider.Changed.Add([&](float value) { heard = value; });
    test.Press({0, 0});
    // The track runs from -100 to 100, so 0 is halfway through the range of 10, and the fill is
    // 100 of 200 wide.
    CHECK(heard == doctest::Approx(5));
    CHECK(slider.Handle->LocalPosition().X == doctest::Approx(0));
    CHECK(slider.FillPart->Size().X == doctest::Approx(100));
    slider.Whole = true;
    // (47 + 100) / 200 * 10 is 7.35, which becomes 7. Once pressed, the slider follows the finger
    // even far above the track.
    test.Move({47, 300});
    CHECK(slider.Value() == 7);
    test.Move({900, 0});
    // Beyond the end the value stays at its limit.
    CHECK(slider.Value() == 10);
    test.Release();
    test.Press({95, 5});  // taken beside its middle, the handle doesn't jump
    CHECK(slider.Value() == 10);
}

TEST_CASE("a field takes what is typed while it is selected") {
    TestInterface test;
    Node& node = test.Plate(test.Top, "field", {-100, -20, 200, 40});
    InputField& field = node.Add<InputField>();
    field.Shown = node.AddChild("Text").Add<Label>();
    field.MaxLength = 5;
    std::string finished;
    field.Finished.Add([&](const std::string& text) { finished = text; });
    auto type = [&](const char* text) { test.Do([&](Input& input) { input.Type(text); }); };
    auto tap = [&](Key key) { test.Do([&](Input& input) { input.Tap(key); }); };
    type("lost");
    test.Click({0, 0});
    type("Zoë");
    // Removes ë as one letter, although it is two bytes in UTF-8.
    tap(Key::Backspace);
    tap(Key::Home);
    type("<b>");
    CHECK(field.Text() == "<b>Zo");
    CHECK(field.Shown->Text() == "<b>Zo");
    // The text already has the five letters allowed, so nothing is added.
    type("more");
    // The caret stands behind "<b>", steps over Z, and Delete then takes the o.
    tap(Key::Right);
    tap(Key::Delete);
    CHECK(field.Text() == "<b>Z");
    CHECK(finished == "");
    tap(Key::Enter);
    CHECK(finished == "<b>Z");
    // Enter has also ended the typing, so this goes nowhere.
    type("lost");
    CHECK(field.Text() == "<b>Z");

    field.Takes = InputField::Kind::Number;
    test.Click({0, 0});
    field.SetText("");
    type("1a2");
    CHECK(field.Text() == "12");
    // A click elsewhere finishes the text just as Enter does.
    test.Click({400, 0});
    CHECK(finished == "12");
}

TEST_CASE("a copied control works on its own parts") {
    TestInterface test;
    Node& list = test.Plate(test.Top, "list", {-50, -50, 100, 100});
    ScrollRect& scroll = list.Add<ScrollRect>();
    scroll.Content = list.AddChild("Content");
    scroll.VerticalBar = list.AddChild("Bar").Add<Slider>();
    scroll.VerticalBar->Handle = scroll.VerticalBar->Host().AddChild("Handle");
    // This one lies outside the copied list, so the copy has to keep pointing to it. References to
    // parts inside the list must lead to the copy's own parts, also those held by a control
    // further down, such as the handle of the bar.
    scroll.Viewport = test.Top.AddChild("elsewhere");
    Node& copy = list.CopyTo(test.Top);
    auto copied = copy.Get<ScrollRect>();
    CHECK(copied->Content == copy.Find("Content"));
    CHECK(copied->VerticalBar == copy.Get<Slider>("Bar"));
    CHECK(copied->VerticalBar->Handle == copy.Find("Bar/Handle"));
    CHECK(copied->Viewport == test.Top.Find("elsewhere"));
}
