#pragma once
#include <functional>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"
#include "guide/HotelWorldGuideStepEnum.h"

// One step of a guide outside of levels. Sizes and shifts are in units of the canvas, those of the arrow in the
// world's.
struct HotelWorldGuideData {
    // --- What it points at and does ---------------------------------------------------------------------------------
    Ref<Node> target;
    Delegate<Ref<Node>()> TargetGetter;           // in its place: asked each time
    std::vector<std::function<Rect()>> SpokenOf;  // parts of the screen that the words leave free, beside the target
    Action callbackInside;                        // does what the button under the hole would
    Action callbackOutside;
    bool canTouchAnywhere2FinishCurrentSubStep = false;
    bool forceGuide = true;   // else a touch outside of the hole takes the step away
    bool waitNextUI = false;  // the next step waits until a window lets the guides go on
    int subStep = 0;          // for analytics

    // --- Before it is shown -----------------------------------------------------------------------------------------
    std::function<Routine()> PreGuide;
    float DelaySetTarget = -1;  // seconds in which the screen is dark, without hole and arrow

    // --- Its looks --------------------------------------------------------------------------------------------------
    int tutorialId = -1;  // the row of what is said
    float npcScale = 1;
    bool showMask = true, isTransparent = false, hasCircle = false, showArrow = true;
    bool autoTrace = false;                      // hole and arrow follow the target
    float radiusScale = 0.5f, radiusOffset = 0;  // of the target's longer side, and beyond that
    Vec2 HoleMarginPos;                          // from the target's middle
    bool rectMask = false;
    Vec2 rectSize;
    int gradient = 40;
    float offsetX = 0, offsetY = 0;  // of the ring alone
    float arrowOffsetX = 0, arrowOffsetY = 0;
    bool arrowPointFromLeft2Right = false;

    // --- Filled in by its guide -------------------------------------------------------------------------------------
    HotelWorldGuideStepEnum step = HotelWorldGuideStepEnum::None;
    bool isSave = true;      // it is the last one
    bool isAtOnce = false;   // it follows a tap; else it comes when no other window lies over its target
    bool isLeftOut = false;  // there is nothing to show, and the guide goes on without it
    Action postCallback;

    Ref<Node> Target() const { return TargetGetter ? TargetGetter() : target; }
};
