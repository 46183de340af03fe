/*
 * Keeps a list of the enabled masks and clips the painter to those that apply to a renderer. Push
 * leaves its clips in place, so its caller has to pop as many as it answers, and to set the
 * painter's place again.
 */
#include "engine/draw/RendererMask.h"

#include "engine/core/Singleton.h"
#include "engine/draw/Painter.h"

namespace {
struct Masks : Singleton<Masks> {
    std::vector<RendererMask*> All;
};
}  // namespace

void RendererMask::OnEnable() { Masks::Instance().All.push_back(this); }
void RendererMask::OnDisable() { std::erase(Masks::Instance().All, this); }

void RendererMask::CopyLook(const Component& original) {
    auto& from = static_cast<const RendererMask&>(original);
    SortingLayer = from.SortingLayer;
    Front = from.Front;
    Back = from.Back;
}

int RendererMask::Push(const Renderer& renderer, const Affine& toScreen, Painter& painter) {
    int cuts = 0;
    for (const RendererMask* mask : Masks::Instance().All) {
        // With From 10, Back 0 and Front 1, order 11 is cut, but 10 and 12 aren't.
        int order = renderer.Order - mask->From;
        if (mask->SortingLayer != renderer.SortingLayer || order <= mask->Back || order > mask->Front) continue;
        Rect area = mask->Host().Area();
        Vec2 corners[] = {area.Min(), {area.Right(), area.Y}, area.Max(), {area.X, area.Top()}};
        painter.SetPlace(toScreen * mask->Host().Placement());
        painter.PushClip(corners);
        ++cuts;
    }
    return cuts;
}
