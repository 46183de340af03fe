#pragma once
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

// Looks at the world along z, without perspective. Cameras draw in the order of their depth.
class Camera : public Component {
public:
    float HalfHeight = 3.75f;  // world units from the middle of the view to its upper edge
    uint32_t Layers = ~0u;     // bit n: sees nodes of layer n
    float Depth = 0;
    bool Clears = true;
    Color Background{0, 0, 0, 1};
    TexturePtr Target;  // draws into it instead of the screen

    // The one that shows the world: on a node with the tag "MainCamera", or the first to draw on the screen.
    static Ref<Camera> Main();
    static std::vector<Ref<Camera>> All();  // the active ones, in the order they draw

    Vec2 ViewSize() const;                  // in pixels
    Vec2 WorldToScreen(Vec3 world) const;   // pixels from the lower left
    Vec3 ScreenToWorld(Vec2 screen) const;  // at z 0
    Affine ToScreen() const;                // from the world to pixels from the top left, as the Painter takes them
    void Render();                          // once, at this moment, into its target

    // Called with the camera after each of its drawings; headless, where a frame isn't drawn, all the same.
    Delegate<void(Camera&)> Drawn;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;
};

// What a camera can draw: sprites in the world, figures, particles. Interface graphics are drawn by their canvas.
class Renderer : public Component {
public:
    int SortingLayer = 0;
    int Order = 0;  // within the layer; then farther z first, then by the hierarchy
    Color Tint;
    bool Visible = true;

    virtual void Paint(class Painter& painter) = 0;  // in the node's units; its place is set
    virtual Rect Bounds() const { return {}; }       // in the node's units; empty: always drawn

protected:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;
};

// A sprite in the world, 100 of its units to one of the world's.
class SpriteRenderer : public Renderer {
public:
    SpritePtr Picture;
    bool FlipX = false, FlipY = false;

    void Paint(Painter& painter) override;
    Rect Bounds() const override;

protected:
    void CopyLook(const Component& original) override;
};
