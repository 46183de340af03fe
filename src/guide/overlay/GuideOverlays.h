#pragma once
#include "guide/overlay/HotelGuideArrow.h"
#include "guide/overlay/HotelGuideMask.h"
#include "guide/overlay/HotelGuideNpcSay.h"

// All that a guide lays over the game, on a canvas of its own above the windows. Each manager has one.
class GuideOverlays : public Component {
public:
    static GuideOverlays& MakeIn(Node& owner, const GuideTouch& onTouch);  // all hidden
    static float NpcScale();                                               // smaller on the screen of a tablet

    void HideStep();                     // all but the tip
    Rect FromScreen(Rect pixels) const;  // in the units of the canvas

    Ref<HotelGuideMask> Mask;
    Ref<HotelGuideArrow> Arrow;
    Ref<HotelGuideNpcSay> NpcSay;
    Ref<HotelGuideTip> Tip;
    Ref<HotelGuideTouchAnywhere> TouchAnywhere;

private:
    void OnFrame() override;
};
