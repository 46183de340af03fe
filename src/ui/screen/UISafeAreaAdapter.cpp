#include "ui/screen/UISafeAreaAdapter.h"

#include "engine/content/Template.h"

static const bool NAMELESS = Template::AddAttribute("safe", [](Node& node, const std::string& value) {
    node.GetOrAdd<UISafeAreaAdapter>().Vertical = value != "sides";
});

UISafeAreaAdapter::Device UISafeAreaAdapter::Look() const {
    const ::Screen& screen = ::Screen::Instance();
    Vec2 size = screen.Size();
    return {{0, 0, size.X, size.Y}, screen.SafeArea, screen.Turned, Host().Parent() ? Host().Parent()->Size() : Vec2()};
}

// The part of the screen that the panel may cover.
Rect UISafeAreaAdapter::Target() const {
    const Rect &all = _device.Screen, &safe = _device.Safe;
    float left = safe.X, right = all.Right() - safe.Right();
    bool isLeft = _device.Turned == Orientation::LandscapeLeft, isRight = _device.Turned == Orientation::LandscapeRight;
    if (FollowsOrientation && isLeft) right = 0;
    if (FollowsOrientation && isRight) left = 0;
    Rect target = Vertical ? Rect{left, safe.Y, 0, safe.Height} : Rect{left, all.Y, 0, all.Height};
    target.Width = all.Width - left - right;
    if (!FollowsOrientation || std::abs(safe.Width - all.Width) <= 0.001f) return target;
    return {target.X + (isLeft ? Padding.Left : Padding.Right), target.Y + Padding.Bottom,
            target.Width - Padding.Left - Padding.Right, target.Height - Padding.Top - Padding.Bottom};
}

void UISafeAreaAdapter::Init() {
    _device = Look();
    if (!_enable || _device.Screen.Width <= 0) return Host().Fill();
    Rect all = _device.Screen, target = Target();
    Vec2 units = Vec2(_device.Room.X / all.Width, _device.Room.Y / all.Height) * Percentage;
    Vec2 low = (target.Min() - all.Min()) * units, high = (all.Max() - target.Max()) * units;
    Host().Fill(low.X, low.Y, high.X, high.Y);
}

void UISafeAreaAdapter::SetEnable(bool enable) {
    if (std::exchange(_enable, enable) != enable) Init();
}

void UISafeAreaAdapter::OnFrame() {
    if (_device != Look()) Init();
}

void UISafeAreaAdapter::CopyLook(const Component& original) {
    auto& from = static_cast<const UISafeAreaAdapter&>(original);
    Vertical = from.Vertical;
    FollowsOrientation = from.FollowsOrientation;
    Percentage = from.Percentage;
    Padding = from.Padding;
    _enable = from._enable;
}
