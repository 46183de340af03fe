#include "Proofreader.h"
#include "TestGame.h"
#include "engine/ui/Graphic.h"

TEST_CASE("the proofreader finds each kind of fault, and none in a sound window") {
    TestGame game;
    Node& window = UIRoot::Instance().mRoot->AddChild("Proof");
    auto write = [&](const char* name, const char* text, Vec2 at, Vec2 size) -> Label& {
        Node& node = window.AddChild(name);
        node.SetAnchoredPosition(at);
        node.SetSize(size);
        Label& label = node.Add<Label>();
        label.SetText(text);
        return label;
    };
    write("Sound", "Welcome", {0, 0}, {300, 50});
    CHECK(Proofreader::FaultsOf(window).empty());

    write("Over", "Hello", {20, 5}, {300, 50});
    write("Key", "UI_no_text", {0, 100}, {300, 50});
    write("Long", "Far too long", {0, 200}, {60, 50}).Wrap = false;
    write("Word", "Zimmerservice", {-400, 0}, {120, 200});
    write("Small", "Much too small to be read", {0, -100}, {60, 24}).SmallestFit = 4;
    write("Pale", "Like its edge", {0, -200}, {300, 50}).SetStyle({.OutlineColor = Color::Hex(0xfffbf0), .Outline = 3});
    write("Away", "Gone", {660, 0}, {300, 50});
    Node& button = window.AddChild("Button");
    button.SetAnchoredPosition({0, 400});
    button.Add<Image>();
    button.Add<Button>();
    write("Crowd", "Close", {350, -186}, {100, 50});
    Node& below = window.AddChild("Below");
    below.SetAnchoredPosition({350, -250});
    below.Add<Image>().Tint = Color::Hex(0x5bb33c);
    below.Add<Button>();
    std::string found;
    for (auto& fault : Proofreader::FaultsOf(window)) found += fault.substr(0, fault.find(" \"")) + "; ";
    CHECK(found ==
          "overlaps: /Over; unfinished: /Key; overflows: /Long; breaks a word: /Word; tiny: /Small; "
          "hard to read: /Pale; off the screen: /Away; no picture: /Button; out of reach: /Button; crowds: /Crowd; ");
}
