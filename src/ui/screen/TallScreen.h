#pragma once
#include "engine/ui/Canvas.h"

// Has a node use the room that a screen higher than 16:9 leaves above and below: at 4:3 it stands Shift away from its
// place, is Scale times as large and higher by Growth, in between accordingly. In templates: tall="0 95 1.4", or with
// the growth tall="0 95 1 140"; with a last word "wide" it keeps its width on the screen, and so shows less of a list.
class TallScreen : public Component {
public:
    Vec2 Shift;
    float Scale = 1, Growth = 0;
    bool KeepsWidth = false;

    static float CanvasMatch();  // for the CanvasScaler of all that is seen on this screen

private:
    void OnEnable() override { Fit(); }
    void OnFrame() override { Fit(); }
    void CopyLook(const Component& original) override;
    void Fit();

    float _height = 0;  // 0 on a canvas as high as the reference, 1 at 4:3
};
