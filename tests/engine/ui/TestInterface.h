#pragma once
#include "TestEngine.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Controls.h"

// A canvas on a screen of 1334 x 750, one pixel to a unit. Points are given from its middle.
struct TestInterface : TestEngine {
    Node& Top = Root("top", true);

    TestInterface() {
        Top.Add<Canvas>();
        Frames(1);  // so that it has been seen
    }

    static Node& Box(Node& parent, std::string name, Rect place) {
        Node& box = parent.AddChild(std::move(name));
        box.SetSize(place.Size());
        box.SetLocalPosition(place.Center());
        return box;
    }
    // With a graphic, so that it takes hits.
    static Node& Plate(Node& parent, std::string name, Rect place) {
        Node& plate = Box(parent, std::move(name), place);
        plate.Add<Image>();
        return plate;
    }
    static Vec2 Pixel(Vec2 point) { return point + Screen::Instance().Size() / 2; }

    void Press(Vec2 point) {
        Do([&](Input& input) { input.Press(Pixel(point)); });
    }
    void Move(Vec2 point) {
        Do([&](Input& input) { input.Move(Pixel(point)); });
    }
    void Release() {
        Do([&](Input& input) { input.Release(); });
    }
    void Click(Vec2 point) {
        Press(point);
        Release();
    }
    template <class F>
    void Do(F&& input) {
        input(Input::Instance());
        Frames(1);
    }
};
