#pragma once
#include <memory>

#include "engine/core/Object.h"
#include "engine/scene/Routine.h"

class Node;
enum class Pass : uint8_t { Fixed, Frame, Animate, Late };

// Who comes first in the per-frame hooks of a frame. Within one place, the older component does.
enum class FrameOrder : uint8_t {
    BackKey,
    MainBus,
    FrameCallbacks,
    SdkEvents,
    Network,
    Storage,
    SceneStates,
    Others,
};

// A piece of behaviour or looks on a node. Override the hooks you need; those you don't cost nothing.
class Component : public Object {
public:
    // The node that this is on. Not there yet in the constructor.
    Node& Host() const { return *_host; }
    bool IsOnNode() const { return _host != nullptr; }

    bool Enabled() const { return _enabled; }
    void SetEnabled(bool enabled);              // its own switch, beside the node's
    bool IsActive() const { return _running; }  // switched on, on a node that is active
    bool IsDying() const { return _dying; }
    void Destroy();  // at the end of the frame's updates

    template <class T>
    Ref<T> GetComponent() const;  // another one on the same node

    // Runs it up to its first wait at once; it ends with this component and when the node is hidden.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines() { Routines::StopOwned(*this); }

protected:
    virtual void OnCreate() {}  // once, when first active in the hierarchy
    virtual void OnEnable() {}
    virtual void OnStart() {}    // once, before the first per-frame hook
    virtual void OnDisable() {}  // always pairs with OnEnable, at destruction too
    virtual void OnDestroy() {}  // only after OnCreate

    // The standard forms of the per-frame hooks take the component off their list.
    virtual void OnFixedStep() { Leave(Pass::Fixed); }
    virtual void OnFrame() { Leave(Pass::Frame); }
    virtual void OnAnimate() { Leave(Pass::Animate); }  // after routines and tweens
    virtual void OnLateFrame() { Leave(Pass::Late); }

    virtual void OnPause(bool paused) { (void)paused; }  // the whole application, not a level
    virtual void OnFocus(bool focused) { (void)focused; }
    virtual void OnQuit() {}

    virtual FrameOrder FramePlace() const { return FrameOrder::Others; }

    // Takes over what is seen of the component that this one is a copy of. The whole copy is there by then, but not
    // alive yet.
    virtual void CopyLook(const Component& original) { (void)original; }

    // Within CopyLook: a node or component of the copied tree becomes the copy's own; all others are shared.
    template <class T>
    static Ref<T> Twin(const Ref<T>& original) {
        return original ? static_cast<T*>(FindTwin(original.Get())) : nullptr;
    }

    // What the interface takes it for. Asked of every component at once, where casts would take too long.
    enum class Role : uint8_t { None, Graphic, Canvas, CanvasGroup, Mask, Control };
    Role _role = Role::None;

private:
    friend class Node;
    friend class World;
    friend class DrawList;
    static Object* FindTwin(Object* original);
    void Leave(Pass pass) { _passes &= uint8_t(~(1u << int(pass))); }
    void Refresh();  // brings it to the state that its node and its switch ask for
    void End();      // the last hooks; afterwards it reads as none

    Node* _host = nullptr;
    std::unique_ptr<Component> (*_makeAnother)() = nullptr;
    uint64_t _place = 0;  // order and age, for the per-frame lists
    uint8_t _passes = 0xf;
    bool _enabled = true, _created = false, _running = false, _started = false, _dying = false;
};
