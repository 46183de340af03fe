/*
 * Enabled cameras and renderers enlist in one shared Scenery and leave it when disabled. Render
 * picks the visible renderers on its layers, sorts them from back to front and paints them in
 * turns with the canvases. ToScreen gives the transformation that drawing, culling and the
 * conversions of points share.
 */
#include "engine/draw/Camera.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RendererMask.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"

namespace {
// All that is there to be drawn, and what draws it.
struct Scenery : Singleton<Scenery> {
    // Neither list owns what it points to; OnDisable takes the pointers out.
    std::vector<Camera*> Cameras;
    std::vector<Renderer*> Renderers;
};
}  // namespace

// --- Camera ---------------------------------------------------------------------------------------------------------

void Camera::OnEnable() { Scenery::Instance().Cameras.push_back(this); }
void Camera::OnDisable() { std::erase(Scenery::Instance().Cameras, this); }

// The original must be a Camera, as the cast doesn't check it. The listeners of Drawn are not
// copied.
void Camera::CopyLook(const Component& original) {
    auto& from = static_cast<const Camera&>(original);
    HalfHeight = from.HalfHeight;
    Layers = from.Layers;
    Depth = from.Depth;
    Clears = from.Clears;
    Background = from.Background;
    Target = from.Target;
}

std::vector<Ref<Camera>> Camera::All() {
    std::vector<Ref<Camera>> cameras(Scenery::Instance().Cameras.begin(), Scenery::Instance().Cameras.end());
    // Stable, so cameras of equal depth keep the order in which they were enabled.
    std::ranges::stable_sort(cameras, {}, [](const Ref<Camera>& camera) { return camera->Depth; });
    return cameras;
}

Ref<Camera> Camera::Main() {
    auto cameras = All();
    // The tag wins even for a camera that draws into a texture; only the fallback asks for one
    // without a target.
    auto found = std::ranges::find_if(cameras, [](auto& camera) { return camera->Host().Tag == "MainCamera"; });
    if (found == cameras.end()) found = std::ranges::find_if(cameras, [](auto& camera) { return !camera->Target; });
    return found == cameras.end() ? nullptr : *found;
}

Vec2 Camera::ViewSize() const {
    return Target ? Vec2(float(Target->Width()), float(Target->Height())) : Screen::Instance().Size();
}

Affine Camera::ToScreen() const {
    Vec2 size = ViewSize();
    float scale = size.Y / 2 / HalfHeight;
    // The node's scale is left out, so it doesn't zoom the view.
    Affine view = Affine::Make(Host().Position(), Host().Turn(), {1, 1, 1}).Inverse();
    // Scales, turns y downwards and moves the origin to the middle. In a view of 800 by 600 with a
    // HalfHeight of 3.75 a unit has 80 pixels, and a point one unit above an unturned camera lands
    // at (400, 220).
    return Affine{{scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, {size.X / 2, size.Y / 2, 0}} * view;
}

Vec2 Camera::WorldToScreen(Vec3 world) const {
    Vec2 point = ToScreen().Point(world).Flat();
    return {point.X, ViewSize().Y - point.Y};
}

Vec3 Camera::ScreenToWorld(Vec2 screen) const {
    // Undoes the flip of WorldToScreen first, since ToScreen counts from the top.
    Vec3 world = ToScreen().Inverse().Point({screen.X, ViewSize().Y - screen.Y});
    world.Z = 0;
    return world;
}

// Whether a rectangle reaches into a picture of this size.
static bool Reaches(const Affine& toScreen, const Rect& area, Vec2 view) {
    // Tests the upright box around the four corners. A turned rectangle may thus be drawn though
    // only its box reaches in, but one that is seen isn't dropped.
    Vec2 min{INFINITY, INFINITY}, max{-INFINITY, -INFINITY};
    for (Vec2 corner : {area.Min(), area.Max(), Vec2{area.X, area.Top()}, Vec2{area.Right(), area.Y}}) {
        Vec2 at = toScreen.Point(corner).Flat();
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    return max.X > 0 && max.Y > 0 && min.X < view.X && min.Y < view.Y;
}

void Camera::Render() {
    struct Item {
        int Layer, Order;
        float Z;
        uint32_t Place;
        Renderer* Who;
        // Z is negated so that the farther one comes first; Place decides between those at the
        // same depth.
        auto Key() const { return std::tuple(Layer, Order, -Z, Place); }
    };
    std::vector<Item> items;
    for (Renderer* renderer : Scenery::Instance().Renderers) {
        Node& node = renderer->Host();
        // The mask keeps the shift below 32. With Layers at 5, layers 0 and 2 are seen.
        if (!renderer->Visible || !(Layers >> (node.Layer & 31) & 1)) continue;
        items.push_back({renderer->SortingLayer, renderer->Order, node.Position().Z, node.Order(), renderer});
    }
    std::ranges::stable_sort(items, {}, &Item::Key);

    Painter painter;
    painter.Begin(Target, Background, Clears);
    Affine toScreen = ToScreen();
    Vec2 view = ViewSize();
    painter.SetUnit(view.Y / 2 / HalfHeight * 0.01f);
    // Only moves forward across the calls of paintUpTo, so no renderer is painted twice in one
    // Render.
    auto next = items.begin();
    auto paintUpTo = [&](int layer, int order) {  // what is of the same order as a canvas is behind it
        for (; next != items.end() && std::pair(next->Layer, next->Order) <= std::pair(layer, order); ++next) {
            Affine place = toScreen * next->Who->Host().Placement();
            Rect bounds = next->Who->Bounds();
            // Bounds without a width say nothing about the place, so such a renderer is painted
            // without the test.
            if (bounds.Width > 0 && !Reaches(place, bounds, view)) continue;
            int cuts = RendererMask::Push(*next->Who, toScreen, painter);
            // Place, tint and grey are set anew for each renderer, as the one before may have
            // changed them.
            painter.SetPlace(place);
            painter.SetTint({});
            painter.SetGrey(false);
            Guarded("drawing", [&] { next->Who->Paint(painter); });
            // Takes off as many clips as Push reported, or they would cut the next renderer too.
            for (; cuts > 0; --cuts) painter.PopClip();
        }
    };
    PaintCanvases(this, painter, paintUpTo);
    // Paints what lies in front of the last canvas, or everything when there was none.
    paintUpTo(INT_MAX, INT_MAX);
    painter.End();
    // Comes after End, when the painter has finished with the target.
    Drawn(*this);
}

// --- Renderers ------------------------------------------------------------------------------------------------------

void Renderer::OnEnable() { Scenery::Instance().Renderers.push_back(this); }
void Renderer::OnDisable() { std::erase(Scenery::Instance().Renderers, this); }

void Renderer::CopyLook(const Component& original) {
    auto& from = static_cast<const Renderer&>(original);
    SortingLayer = from.SortingLayer;
    Order = from.Order;
    Tint = from.Tint;
    Visible = from.Visible;
}

void SpriteRenderer::CopyLook(const Component& original) {
    Renderer::CopyLook(original);
    auto& from = static_cast<const SpriteRenderer&>(original);
    Picture = from.Picture;
    FlipX = from.FlipX;
    FlipY = from.FlipY;
}

Rect SpriteRenderer::Bounds() const {
    if (!Picture) return {};
    Vec2 size = Picture->Size * 0.01f, corner = -(size * Picture->Pivot);
    // Mirrors the area about the pivot. For a width of 2 and a pivot at 0.25 it runs from -0.5 to
    // 1.5, and flipped from -1.5 to 0.5.
    if (FlipX) corner.X = -corner.X - size.X;
    if (FlipY) corner.Y = -corner.Y - size.Y;
    return {corner.X, corner.Y, size.X, size.Y};
}

void SpriteRenderer::Paint(Painter& painter) {
    if (!Picture) return;
    Rect place = Bounds();
    // The same area, begun at its other edge with a negative width, which mirrors the picture:
    // from 0.5 with a width of -2 in the example of Bounds.
    if (FlipX) place = {place.Right(), place.Y, -place.Width, place.Height};
    if (FlipY) place = {place.X, place.Top(), place.Width, -place.Height};
    painter.DrawSprite(*Picture, place, Tint);
}
