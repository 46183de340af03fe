#pragma once
#include "engine/draw/Camera.h"

// Cuts sprites, figures and particles to its node's rectangle: those of its sorting layer whose order lies above Back
// and not above Front. Interface graphics have masks of their own.
class RendererMask : public Component {
public:
    int SortingLayer = 0;
    int Front = 1, Back = 0;
    int From = 0;  // what both are counted from

    // Lets the painter cut as all masks want it for this renderer; answers how often.
    static int Push(const Renderer& renderer, const Affine& toScreen, Painter& painter);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;
};
