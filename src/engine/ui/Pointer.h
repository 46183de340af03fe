#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"
#include "engine/ui/Graphic.h"

// One finger, or the mouse as finger 0.
struct PointerEvent {
    int Finger = 0;
    Vec2 Position, Delta, PressedAt;  // in screen pixels, from the lower left
    bool Dragging = false;
    float Wheel = 0;
    Ref<Node> Hit;      // the topmost object under it
    Ref<Node> Pressed;  // what took the press
    Ref<Camera> View;
};

// What a component can take. An event goes to the nearest node, upwards from the hit, with a component that takes its
// kind, and there to all of them. Order: down, begin of drag, drag, up, click, end of drag. A press that another node
// takes over as a drag is lifted at once and gets no click.
struct TakesDown {
    virtual ~TakesDown() = default;
    virtual void OnDown(PointerEvent& event) = 0;
};
struct TakesUp {
    virtual ~TakesUp() = default;
    virtual void OnUp(PointerEvent& event) = 0;
};
struct TakesClick {
    virtual ~TakesClick() = default;
    virtual void OnClick(PointerEvent& event) = 0;
};
struct TakesDrag {
    virtual ~TakesDrag() = default;
    virtual void OnPress(PointerEvent&) {}  // a finger went down that may become a drag, on whatever is in front
    virtual void OnBeginDrag(PointerEvent&) {}
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent&) {}
};
struct TakesHover {
    virtual ~TakesHover() = default;
    virtual void OnEnter(PointerEvent&) = 0;
    virtual void OnExit(PointerEvent&) = 0;
};
struct TakesWheel {
    virtual ~TakesWheel() = default;
    virtual void OnWheel(PointerEvent& event) = 0;
};
struct TakesSelection {
    virtual ~TakesSelection() = default;
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};

// Makes an object of the world hit by pointers, behind all interface graphics.
class HitBox : public Component {
public:
    Vec2 Center, Size{1, 1};  // in the node's units

protected:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;
};

enum class Key { Back, Left, Right, Up, Down, Enter, Delete, Backspace, Tab, Home, End, Space, Debug };

// Fingers, mouse and keyboard as they are in this frame, and the events they make.
class Input : public Singleton<Input> {
public:
    enum class Phase { None, Began, Moved, Still, Ended };
    struct Touch {
        int Finger = 0;
        Phase Now = Phase::None;
        Vec2 Position, Delta;
    };

    // As it is within this frame.
    bool PrimaryDown() const;  // went down in this frame
    bool PrimaryHeld() const;
    bool PrimaryUp() const;  // was lifted in this frame
    Vec2 PrimaryPosition() const;
    const std::vector<Touch>& Touches() const { return _touches; }
    // Where fingers went down in this frame, one after the other. On a slow machine that may be more than there are.
    const std::vector<Touch>& Presses() const { return _presses; }
    bool KeyDown(Key key) const;
    const std::string& TypedText() const { return _typed; }
    bool MultiTouch = true;
    float DragThreshold = 10;  // in pixels

    Ref<Node> Selected() const { return _selected; }
    void Select(Ref<Node> node);

    // Everything under a point, topmost first; filters are asked.
    std::vector<Ref<Node>> HitTest(Vec2 screen);

    // What the window system and tests put in; it counts from the next frame on. A press reaches what was on top when
    // it was made, or nothing: no window that has come up since, and nothing at all once it is older than 0.3 s.
    void Press(Vec2 screen, int finger = 0, double secondsAgo = 0);
    void Move(Vec2 screen, int finger = 0);
    void Release(int finger = 0);
    void Wheel(Vec2 screen, float amount);
    void Tap(Key key);
    void Type(std::string text);

    void Process();  // one frame: flags, hit test, then events

private:
    struct Finger;
    Finger& At(int finger);
    void NoteWhatIsSeen();
    void PlayStep();
    void Point(Finger& finger);
    bool IsMeantFor(const Ref<Node>& hit, const Finger& finger) const;

    std::map<int, std::shared_ptr<Finger>> _fingers;
    std::vector<Touch> _touches, _presses;
    std::vector<Key> _keys, _comingKeys;
    std::string _typed, _comingText;
    float _comingWheel = 0;
    Ref<Node> _selected;
};
