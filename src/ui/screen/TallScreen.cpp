#include "ui/screen/TallScreen.h"

#include <algorithm>
#include <sstream>

#include "engine/content/Template.h"
#include "engine/draw/Screen.h"

static const bool NAMELESS = Template::AddAttribute("tall", [](Node& node, const std::string& value) {
    TallScreen& tall = node.GetOrAdd<TallScreen>();
    std::istringstream words(value);
    words >> tall.Shift.X >> tall.Shift.Y >> tall.Scale >> tall.Growth;
    tall.KeepsWidth = value.ends_with("wide");
});

// Screens up to 16:10, and windows taller than wide, keep the width of what they show, wider ones its height.
float TallScreen::CanvasMatch() {
    Vec2 screen = Screen::Instance().Size();
    return screen.X / screen.Y <= 1.605f ? 0 : 1;
}

void TallScreen::Fit() {
    constexpr float lowest = 750, highest = 1000;
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return;
    float height = std::clamp((canvas->RootCanvas().Host().Size().Y - lowest) / (highest - lowest), 0.f, 1.f);
    float before = std::exchange(_height, height);
    if (before == height) return;
    float scale = std::lerp(1.f, Scale, height) / std::lerp(1.f, Scale, before);
    Host().SetAnchoredPosition(Host().AnchoredPosition() + Shift * (height - before));
    Host().SetLocalScale(Host().LocalScale() * scale);
    Vec2 size = Host().Size();
    if (KeepsWidth || Growth)
        Host().SetSize({KeepsWidth ? size.X / scale : size.X, size.Y + Growth * (height - before)});
}

void TallScreen::CopyLook(const Component& original) {
    auto& from = static_cast<const TallScreen&>(original);
    Shift = from.Shift;
    Scale = from.Scale;
    Growth = from.Growth;
    KeepsWidth = from.KeepsWidth;
    _height = from._height;  // what is copied may have been fitted already
}
