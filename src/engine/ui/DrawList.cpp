/*
 * Flattens the canvases' hierarchy into lists of graphics, masks, scopes and runs, which painting
 * can go through in order. Collect rebuilds them when the count of node changes has moved; Refresh
 * then reads what can change without that, such as sorting, alpha and pressed controls. The lists
 * refer to each other by index, with -1 for none, and an outer entry stands before those inside
 * it. They hold plain pointers to nodes and components, so they must be brought up to date before
 * they are read.
 */
#include "engine/ui/DrawList.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/World.h"
#include "engine/ui/Controls.h"

Vec2 FlatLocal(const Affine& place, Vec2 world) {
    Vec2 x = place.AxisX.Flat(), y = place.AxisY.Flat(), p = world - place.Origin.Flat();
    float area = x.X * y.Y - x.Y * y.X;
    if (std::abs(area) < 1e-20f) return {INFINITY, INFINITY};  // turned or shrunk away: no point lies on it
    // Solves p = a * x + b * y for a and b. With x = (2, 0), y = (0, 4) and p = (3, 2), the area
    // is 8 and the result (1.5, 0.5).
    return {(p.X * y.Y - p.Y * y.X) / area, (x.X * p.Y - x.Y * p.X) / area};
}

// --- Collecting -----------------------------------------------------------------------------------------------------

bool DrawList::IsRoot(const Canvas& canvas) {
    for (auto above = canvas.Host().Parent(); above; above = above->Parent()) {
        for (auto& part : above->Components()) {
            // A canvas that is switched off still counts, so those below it do not become roots
            // meanwhile; one that is dying does not.
            if (part->_role == Component::Role::Canvas && !part->_dying) return false;
        }
    }
    return true;
}

const std::vector<Canvas*>& DrawList::Roots() {
    if (_changes != Node::Changes()) Collect();
    return _roots;
}

// Its place among its siblings, and theirs, from the top down. For a few nodes: Node::Order counts all that there are.
static std::vector<size_t> PlaceInHierarchy(const Node& node) {
    std::vector<size_t> places{node.Index()};
    for (auto above = node.Parent(); above; above = above->Parent()) places.push_back(above->Index());
    places.push_back(node.IsBelow(World::Instance().StayingRoot()));  // they come after those of the scene
    std::ranges::reverse(places);
    return places;
}

void DrawList::Collect() {
    _changes = Node::Changes();
    _scopes.clear();
    _clips.clear();
    _items.clear();
    _runs.clear();
    _nested.clear();
    _roots.clear();
    std::ranges::copy_if(_canvases, std::back_inserter(_roots), [](Canvas* canvas) { return IsRoot(*canvas); });
    // _roots keeps the order of _canvases, by which Canvas::Fit picks the first of a camera; the
    // sorted copy gives the order of the walk.
    _sortedRoots = _roots;
    std::ranges::sort(_sortedRoots, {}, [](Canvas* root) { return PlaceInHierarchy(root->Host()); });
    for (Canvas* root : _sortedRoots) {
        Walk(root->Host(), -1, -1, -1);
        BeginRun(-1);
    }
}

// Ends the open run at the current item, drops it if it is empty, and opens one for the canvas, or
// none for -1. A canvas with a nested one in its middle gets two runs, one on each side, so that
// the nested one can be sorted apart.
void DrawList::BeginRun(int canvas) {
    int here = int(_items.size());
    if (!_runs.empty()) {
        _runs.back().To = here;
        if (_runs.back().From == here) _runs.pop_back();
    }
    if (canvas < 0) return;
    int root = canvas;
    while (_nested[size_t(root)].Outer >= 0) root = _nested[size_t(root)].Outer;
    _runs.push_back({canvas, here, here, _nested[size_t(root)].Who});
}

void DrawList::Walk(const Node& node, int canvas, int scope, int clip) {
    const CanvasGroup* group = nullptr;
    const Control* control = nullptr;
    const Mask* mask = nullptr;
    const Canvas* own = nullptr;
    for (auto& component : node.Components()) {
        Component* part = component.get();
        if (part->_role == Component::Role::None) continue;
        if (!part->_running) {
            if (part->_role == Component::Role::Canvas && !part->_dying) return;  // switched off: nothing below shows
            continue;
        }
        switch (part->_role) {
            case Component::Role::Canvas: own = static_cast<Canvas*>(part); break;
            case Component::Role::CanvasGroup: group = static_cast<CanvasGroup*>(part); break;
            case Component::Role::Control: control = static_cast<Control*>(part); break;
            case Component::Role::Mask: mask = static_cast<Mask*>(part); break;
            default: break;
        }
    }
    int outer = canvas;
    if (own) {
        canvas = int(_nested.size());
        _nested.push_back({own, outer});
        BeginRun(canvas);
    }
    if (group || control) {
        // A group and a control on one node share a scope. It is made before the graphics are
        // added, so it holds for those of the same node too.
        _scopes.push_back({&node, group, control, scope});
        scope = int(_scopes.size()) - 1;
    }
    // A second pass, because a graphic may stand before the group, control or mask among the
    // components.
    for (auto& component : node.Components()) {
        if (component->_role != Component::Role::Graphic || !component->_running) continue;
        _items.push_back({static_cast<Graphic*>(component.get()), scope, clip, mask});
    }
    // Comes after the node's own graphics, so the mask cuts what lies below it but not them.
    if (mask) {
        _clips.push_back({&node, scope, clip, clip < 0 ? 1 : _clips[size_t(clip)].Depth + 1});
        clip = int(_clips.size()) - 1;
    }
    for (size_t i = 0; i < node.ChildCount(); ++i) {
        if (node.Child(i).IsActive()) Walk(node.Child(i), canvas, scope, clip);
    }
    // What follows in the outer canvas is drawn after the nested one, so it needs a run of its
    // own.
    if (own && outer >= 0) BeginRun(outer);
}

// --- Reading --------------------------------------------------------------------------------------------------------

auto DrawList::Run::Key() const {
    // False sorts before true, so overlays come after all cameras. From comes last and keeps the
    // order of the hierarchy among equals.
    return std::tuple(!Root->View, Root->View ? Root->View->Depth : 0, Sorts->SortingLayer, Sorts->Order(), From);
}

// The layer of the node that sorts the run decides for the whole run, not those of the single
// graphics.
bool DrawList::Run::IsSeen() const { return !Root->View || Root->View->Layers >> (Sorts->Host().Layer & 31) & 1; }

void DrawList::Refresh() {
    if (_changes != Node::Changes()) Collect();
    for (Run& run : _runs) {
        int canvas = run.Canvas;
        // Climbs to the nearest canvas that sorts for itself, or to the root. This is done each
        // time, as OwnSorting is a plain field that changes without any notice.
        while (!_nested[size_t(canvas)].Who->OwnSorting && _nested[size_t(canvas)].Outer >= 0) {
            canvas = _nested[size_t(canvas)].Outer;
        }
        run.Sorts = _nested[size_t(canvas)].Who;
    }
    if (!std::ranges::is_sorted(_runs, {}, &Run::Key)) std::ranges::sort(_runs, {}, &Run::Key);
    // One pass forward is enough, since each outer scope stands before its inner ones and has been
    // read already.
    for (Scope& scope : _scopes) Read(scope);
}

void DrawList::Read(Scope& scope) const {
    const Scope* outer = scope.Outer < 0 ? nullptr : &_scopes[size_t(scope.Outer)];
    // A group that ignores its parents starts with full alpha and takes hits again, but grey and
    // shrinking still come down from above.
    bool alone = !outer || (scope.Group && scope.Group->IgnoreParents);
    scope.Alpha = alone ? 1 : outer->Alpha;
    scope.TakesHits = alone || outer->TakesHits;
    scope.Grey = outer && outer->Grey;
    scope.Shifted = outer && outer->Shifted;
    if (scope.Shifted) scope.Shift = outer->Shift;
    if (scope.Group) {
        scope.Alpha *= scope.Group->Alpha;
        scope.TakesHits = scope.TakesHits && scope.Group->BlocksHits;
    }
    if (!scope.Operated) return;
    scope.Grey = scope.Grey || !scope.Operated->Interactable();
    float scale = scope.Operated->DrawnScale();
    if (scale == 1) return;
    Vec3 middle = scope.Where->ToWorld(scope.Where->Area().Center());
    // Shrinks about the middle, which stays in place: at a scale of 0.93, a middle at 10 goes to
    // 0.7 + 9.3 = 10.
    Affine shrink = Affine::Make(middle * (1 - scale), {}, {scale, scale, scale});
    // The own shrinking applies first, then the outer one, as the middle was measured in the world
    // without any shift.
    scope.Shift = scope.Shifted ? scope.Shift * shrink : shrink;
    scope.Shifted = true;
}

Affine DrawList::PlaceOf(const Node& node, int scope) const {
    bool shifted = scope >= 0 && _scopes[size_t(scope)].Shifted;
    return shifted ? _scopes[size_t(scope)].Shift * node.Placement() : node.Placement();
}

bool DrawList::Inside(int clip, Vec2 world) const {
    // The point must lie in each mask up to the outermost. Masks are taken at their own placement,
    // without the shrinking of a pressed control, so a press does not move the bounds for hits.
    for (; clip >= 0; clip = _clips[size_t(clip)].Outer) {
        const Node& mask = *_clips[size_t(clip)].Where;
        if (!mask.Area().Contains(FlatLocal(mask.Placement(), world))) return false;
    }
    return true;
}
