/*
 * Fits renderers that stand inside an interface, and masks for them, into the drawing order of the
 * canvas above. Changes just mark the component, and the work is done once in the late frame,
 * however many there were.
 */
#include "ui/figures/UIEffect.h"

#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"

static const bool NAMELESS = Template::AddComponent("UIEffect", [](Node& node) { node.Add<UIEffect>(); }) &&
                             Template::AddComponent("UIEffectMask", [](Node& node) { node.Add<UIEffectMask>(); });

void UIEffect::SetLayerOffset(int offset) {
    if (std::exchange(_layerOffset, offset) != offset) _dirty = true;
}

void UIEffect::SetWithChildren(bool withChildren) {
    if (std::exchange(_withChildren, withChildren) != withChildren) _dirty = true;
}

void UIEffect::OnLateFrame() {
    if (!std::exchange(_dirty, false)) return;
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return;
    auto sort = [&](Node& node) {
        auto renderer = node.Get<Renderer>();
        if (!renderer || !renderer->Enabled()) return;
        renderer->SortingLayer = canvas->SortingLayer;
        // An offset of 0 counts as 1, so the effect lies above its canvas: order 10 gives 11, and
        // with an offset of -2 it gives 8.
        renderer->Order = canvas->Order() + (_layerOffset ? _layerOffset : 1);
        node.Layer = canvas->Host().Layer;
    };
    sort(Host());
    for (size_t i = 0; _withChildren && i < Host().ChildCount(); ++i) {
        // A child with its own UIEffect sorts itself. Deeper descendants aren't reached.
        if (!Host().Child(i).Get<UIEffect>()) sort(Host().Child(i));
    }
}

// --- UIEffectMask ---------------------------------------------------------------------------------------------------

void UIEffectMask::OnEnable() {
    RendererMask::OnEnable();
    // The node may have come under another canvas while it was off.
    _dirty = true;
}

void UIEffectMask::OnLateFrame() {
    if (!std::exchange(_dirty, false)) return;
    auto canvas = Host().GetAbove<Canvas>();
    if (!canvas) return;
    // Orders can be compared only within one sorting layer.
    if (canvas->SortingLayer == SortingLayer) From = canvas->Order();
    Host().Layer = canvas->Host().Layer;
}
