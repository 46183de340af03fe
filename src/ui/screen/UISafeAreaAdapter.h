#pragma once
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"

// Keeps a panel out of notches and round corners: as large as its parent, less what the device says isn't safe. In
// templates: safe="", or safe="sides" for the sides alone.
class UISafeAreaAdapter : public Component {
public:
    bool Vertical = true;            // at the top and the bottom too
    bool FollowsOrientation = true;  // on its side, only where the notch is, and with the padding
    float Percentage = 1;            // how much of it
    LayoutGroup::Edges Padding;      // in pixels

    void Init();  // fits it anew, after a change of these
    void SetEnable(bool enable);

private:
    struct Device {
        Rect Screen, Safe;
        Orientation Turned = Orientation::Unknown;
        Vec2 Room;
        bool operator==(const Device&) const = default;
    };
    Device Look() const;
    Rect Target() const;
    void OnCreate() override { Init(); }
    void OnFrame() override;
    void CopyLook(const Component& original) override;

    bool _enable = true;
    Device _device;
};
