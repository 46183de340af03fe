/*
 * Notes each renderer's own order once, at creation, and from then on sets it relative to the
 * nearest canvas above that sorts by itself, again whenever that canvas's order changes.
 */
#include "player/flights/ParticalOrderInLayer.h"

#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"

static const bool NAMELESS =
    Template::AddComponent("ParticalOrderInLayer", [](Node& node) { node.Add<ParticalOrderInLayer>(); });

void ParticalOrderInLayer::OnCreate() {
    for (auto& render : Host().GetAll<Renderer>()) _renders.emplace_back(render, render->Order);
}

void ParticalOrderInLayer::RefreshSortingOrder() {
    _parentCanvas = Host().GetAbove<Canvas>();
    // Canvases that neither sort by themselves nor are the root are passed over.
    while (_parentCanvas && !_parentCanvas->OwnSorting && !_parentCanvas->IsRoot()) {
        _parentCanvas = _parentCanvas->Host().Parent()->GetAbove<Canvas>();
    }
    if (!_parentCanvas) return;
    _parentOrder = _parentCanvas->Order();
    for (auto& [render, order] : _renders) {
        if (!render) continue;
        // Counted from the noted order, so repeated refreshes don't add up: own order 2 on a
        // canvas of 10 gives 12.
        render->Order = _parentOrder + order;
        render->SortingLayer = _parentCanvas->SortingLayer;
    }
}

void ParticalOrderInLayer::OnFrame() {
    if (_parentCanvas && _parentCanvas->Order() != _parentOrder) RefreshSortingOrder();
}
