#pragma once
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/ui/Graphic.h"

class Control;
class HitBox;

// All graphics of the game in the order of the hierarchy, with what acts on them from above. The list is made again
// only when nodes or components have come, gone or moved; what groups and controls say is read at each use.
class DrawList : public Singleton<DrawList> {
public:
    // A node that acts on itself and all below it.
    struct Scope {
        const Node* Where;
        const CanvasGroup* Group;
        const Control* Operated;
        int Outer;

        float Alpha = 1;
        bool TakesHits = true, Grey = false;
        bool Shifted = false;  // a pressed control is drawn smaller
        Affine Shift;
    };
    struct Clip {
        const Node* Where;
        int Scope, Outer, Depth;
    };
    struct Item {
        Graphic* What;
        int Scope, Clip;
        const Mask* Shape;  // the mask that it is the shape of
    };
    // Neighbouring graphics of one canvas.
    struct Run {
        int Canvas;  // in the list of canvases
        int From, To;
        const ::Canvas* Root;
        const ::Canvas* Sorts = nullptr;  // whose order holds for it
        auto Key() const;
        bool IsSeen() const;  // by the camera of its root canvas
    };

    void Join(Canvas& canvas) { _canvases.push_back(&canvas); }
    void Leave(Canvas& canvas) { std::erase(_canvases, &canvas), std::erase(_roots, &canvas); }
    void Join(HitBox& box) { _boxes.push_back(&box); }
    void Leave(HitBox& box) { std::erase(_boxes, &box); }

    static bool IsRoot(const Canvas& canvas);
    const std::vector<Canvas*>& Roots();  // the oldest first

    void Refresh();  // brings all that follows up to date
    const std::vector<HitBox*>& Boxes() const { return _boxes; }
    const std::vector<Run>& Runs() const { return _runs; }  // the lowest first
    const std::vector<Item>& Items() const { return _items; }
    const std::vector<Scope>& Scopes() const { return _scopes; }
    const std::vector<Clip>& Clips() const { return _clips; }

    Affine PlaceOf(const Node& node, int scope) const;  // in the world, as it is drawn
    bool Inside(int clip, Vec2 world) const;            // no mask cuts that point off

private:
    struct Nested {
        const Canvas* Who;
        int Outer;
    };
    void Collect();
    void Walk(const Node& node, int canvas, int scope, int clip);
    void BeginRun(int canvas);
    void Read(Scope& scope) const;

    std::vector<Canvas*> _canvases, _roots, _sortedRoots;
    std::vector<Nested> _nested;
    std::vector<HitBox*> _boxes;
    std::vector<Scope> _scopes;
    std::vector<Clip> _clips;
    std::vector<Item> _items;
    std::vector<Run> _runs;
    uint64_t _changes = UINT64_MAX;
};

// A point of the world in the units of a node that lies flat in it.
Vec2 FlatLocal(const Affine& place, Vec2 world);
