#pragma once
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

// The root of interface graphics, or a part of them with an order of its own. Graphics are drawn by sorting layer,
// order, then the hierarchy, and hit the other way round.
class Canvas : public Component {
public:
    Ref<Camera> View;         // shows a root canvas; none: it lies over the whole screen
    bool InWorld = false;     // keeps its own size and place, instead of filling the view
    bool OwnSorting = false;  // a nested canvas without it is drawn with its parent
    int SortingLayer = 0;

    Canvas() { _role = Role::Canvas; }
    int16_t Order() const { return _order; }
    void SetOrder(int order) { _order = int16_t(order); }
    bool IsRoot() const;
    Canvas& RootCanvas() const;
    float ScaleFactor() const;  // screen pixels in one canvas unit
    bool IsUnseen() const;      // it has come up so lately that no press can have been meant for it

    // Points of the screen, in pixels from the lower left, in the world and in the units of a node.
    Vec2 ScreenToWorld(Vec2 screen) const;
    Vec2 WorldToScreen(Vec2 world) const;
    Vec2 ScreenToLocal(const Node& node, Vec2 screen) const;
    Vec2 LocalToScreen(const Node& node, Vec2 local) const;

    // A root canvas takes the size of its view, at 100 units to one of the world. The first canvas of a camera sets how
    // much of the world that shows; others of another size are scaled to fit it.
    void Fit();
    static void FitAll();  // each frame, before layouts

protected:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;

private:
    int _shownIn = 0;  // this frame
    int16_t _order = 0;
};

// Fits a root canvas to the screen: 0 keeps the reference width, 1 its height.
class CanvasScaler : public Component {
public:
    Vec2 Reference{1334, 750};
    float Match = 1;
    void Apply();  // done before each layout; call it to read sizes at once
    // Screen pixels in one canvas unit.
    float FactorFor(Vec2 screen) const { return FactorFor(screen, Match); }
    float FactorFor(Vec2 screen, float match) const;

protected:
    void OnEnable() override { Apply(); }
    void CopyLook(const Component& original) override;
};

// Acts on all graphics below, through nested canvases.
class CanvasGroup : public Component {
public:
    float Alpha = 1;  // at 0 it still takes hits
    bool Interactable = true;
    bool BlocksHits = true;
    bool IgnoreParents = false;

    CanvasGroup() { _role = Role::CanvasGroup; }

protected:
    void CopyLook(const Component& original) override;
};

// Draws the canvases whose root canvas this camera shows, by sorting layer and order; none: the overlays, after all
// cameras. Before each part with an order of its own, it calls before(layer, order), so that the camera can put sprites
// and particles between them.
void PaintCanvases(const Camera* camera, class Painter& painter, const Delegate<void(int, int)>& before = nullptr);
