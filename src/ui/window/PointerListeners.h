#pragma once
#include "engine/ui/Controls.h"

// Draws nothing, and takes hits over its whole rectangle.
class QZEmptyRaycast : public Graphic {
public:
    void Paint(Painter&) override {}
};

// The button of a node, without any listeners. One that shows nothing gets something to hit.
Button& MakeButton(Node& node);

// All pointer events of a node as plain callbacks. A click is left out after a drag or a long tap.
class PaneloEventListener : public Component,
                            public TakesDown,
                            public TakesUp,
                            public TakesClick,
                            public TakesDrag,
                            public TakesHover,
                            public TakesWheel,
                            public TakesSelection {
public:
    using VoidDelegate = Delegate<void(Node&)>;
    using PointerDelegate = Delegate<void(Node&, PointerEvent&)>;

    VoidDelegate onClick, onSelect, onUpdateSelect, onSubmit;
    PointerDelegate onDown, onDrag, onDragBegin, onDragEnd, onEnter, onExit, onScroll, onUp, onLongTap;
    float LongTapTime = 0.5f;
    void SetLongTapTime(float seconds) { LongTapTime = seconds; }

    static PaneloEventListener& Get(Node& node) { return node.GetOrAdd<PaneloEventListener>(); }

    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;
    void OnClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { onDrag(Host(), event); }
    void OnEndDrag(PointerEvent& event) override;
    void OnEnter(PointerEvent& event) override { onEnter(Host(), event); }
    void OnExit(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override { onScroll(Host(), event); }
    void OnSelect() override { onSelect(Host()); }
    void OnDeselect() override {}

private:
    void OnFrame() override;
    Routine WaitForLongTap(float remaining, PointerEvent press);

    RoutineHandle _longTap;
    bool _isDown = false, _isInDrag = false, _isInLongTap = false;
};

// Its clicks only.
class PaneloClickListener : public Component, public TakesClick {
public:
    Delegate<void(Node&)> onClick;
    static PaneloClickListener& Get(Node& node) { return node.GetOrAdd<PaneloClickListener>(); }
    void OnClick(PointerEvent&) override { onClick(Host()); }
};

// Its drags only, for any number of listeners.
class DragTrigger : public Component, public TakesDrag {
public:
    Listeners<PointerEvent&> Dragged;
    void OnDrag(PointerEvent& event) override { Dragged(event); }
};
