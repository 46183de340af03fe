#pragma once
#include "engine/core/Delegate.h"
#include "engine/ui/Pointer.h"

// Listeners of one kind of change, called in the order they came.
template <class... A>
class Listeners {
public:
    using Listener = Delegate<void(A...)>;
    void Add(Listener listener) { Own().push_back(std::move(listener)); }
    void Remove(const Listener& listener) {
        auto& all = Own();
        for (size_t i = all.size(); i-- > 0;) {
            if (all[i] == listener) return void(all.erase(all.begin() + ptrdiff_t(i)));
        }
    }
    void Clear() { _all.reset(); }
    bool Empty() const { return !_all || _all->empty(); }
    void operator()(A... values) const {
        auto all = _all;  // a listener may change them, and even end their owner
        for (size_t i = 0; all && i < all->size(); ++i) (*all)[i](values...);
    }

private:
    using List = std::vector<Listener>;
    List& Own() {  // apart from the list that is being called
        if (!_all || _all.use_count() > 1) _all = _all ? std::make_shared<List>(*_all) : std::make_shared<List>();
        return *_all;
    }
    std::shared_ptr<List> _all;
};

// The base of what a player operates. A pressed one is drawn a little smaller, one that is switched off is drawn grey,
// each with all below it; the nodes and graphics themselves stay as they are, so nothing fights with tweens.
class Control : public Component, public TakesDown, public TakesUp {
public:
    Control() { _role = Role::Control; }
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable) { _interactable = interactable; }
    bool Usable() const;  // interactable, as all groups above it are, and active

    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;

    virtual float DrawnScale() const;

protected:
    void OnDisable() override;
    void CopyLook(const Component& original) override;

    bool _interactable = true, _pressed = false;

private:
    float Pressure() const;
    float _pressure = 0, _since = 0;  // how far it was pressed when that last changed, and when
};

class Button : public Control, public TakesClick {
public:
    Listeners<> Clicked;
    void Click();  // as if the player had clicked it, when it is usable
    void OnClick(PointerEvent& event) override;
};

// Toggles of which one is on at a time.
class ToggleGroup : public Component {
public:
    bool AllowNone = false;
    Ref<class Toggle> On() const;

protected:
    void CopyLook(const Component& original) override;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> _toggles;
};

class Toggle : public Control, public TakesClick {
public:
    Listeners<bool> Changed;
    Ref<Node> Mark;  // shown while it is on

    const Ref<ToggleGroup>& Group() const { return _group; }
    void SetGroup(Ref<ToggleGroup> group);
    bool IsOn() const { return _on; }
    void SetOn(bool on) { Set(on, true); }  // tells the listeners if it changes
    void SetOnQuietly(bool on) { Set(on, false); }
    void OnClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void CopyLook(const Component& original) override;

private:
    void Set(bool on, bool tell);
    Ref<ToggleGroup> _group;
    bool _on = false;
};

class Slider : public Control, public TakesDrag {
public:
    Listeners<float> Changed;
    Ref<Node> FillPart, Handle;  // follow the value through their anchors
    bool Whole = false, Vertical = false;

    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);
    float Value() const { return _value; }
    void SetValue(float value);
    void OnDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    float DrawnScale() const override { return 1; }

protected:
    void OnCreate() override { Show(); }
    void CopyLook(const Component& original) override;

private:
    float Part() const { return _max > _min ? (_value - _min) / (_max - _min) : 0; }
    float PartAt(const PointerEvent& event) const;  // of its track
    void Show();
    float _min = 0, _max = 1, _value = 0;
    float _grip = 0;  // how far from the handle's middle it was taken
};

// Moves a content larger than its window.
class ScrollRect : public Component, public TakesDrag, public TakesWheel {
public:
    enum class Movement { Free, Elastic, Clamped };

    Ref<Node> Content, Viewport;  // no viewport: this node's own rectangle
    bool Horizontal = false, Vertical = true, Inertia = true;
    Movement Moves = Movement::Elastic;
    float Slowing = 0.135f;  // the part of its speed left after a second
    float WheelStep = 1;     // 0: the wheel does nothing
    Ref<Slider> HorizontalBar, VerticalBar;
    Listeners<Vec2> Changed;  // also when a tween or code has moved the content

    Vec2 Position() const;  // 0: left and bottom, 1: right and top
    void SetPosition(Vec2 position);
    Vec2 Hidden() const;  // how much longer the content is than its window
    // The position that shows a point of the content, in the units of a node there, at this part of the window, as far
    // as the content goes.
    Vec2 PositionFor(const Node& node, Vec2 point, Vec2 part = {0.5f, 0.5f}) const;
    const Node& Window() const { return Viewport ? *Viewport : Host(); }
    Vec2 Velocity() const { return _velocity; }
    void Stop() { _velocity = {}; }

    void OnPress(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

protected:
    void OnLateFrame() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;

private:
    struct Places {
        Rect View, Content;  // both in the view's units
        bool operator==(const Places&) const = default;
    };
    Places Find() const;
    void MoveContent(Vec2 by);
    Vec2 Overshoot(const Places& places, Vec2 move) const;  // what brings the content back into its bounds
    void FollowBars();

    Vec2 _velocity, _dragFrom, _contentFrom, _barsShow;
    Places _last;
    bool _dragging = false, _known = false;
};

class InputField : public Control, public TakesClick, public TakesSelection {
public:
    enum class Kind { Text, Number, Email, Password, Lines };
    Listeners<const std::string&> Changed, Finished;
    Ref<Label> Shown, Placeholder;
    Kind Takes = Kind::Text;
    int MaxLength = 0;  // in characters; 0: any

    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    void OnClick(PointerEvent& event) override;
    void OnSelect() override;
    void OnDeselect() override;
    float DrawnScale() const override { return 1; }

protected:
    void OnCreate() override;
    void OnFrame() override;
    void CopyLook(const Component& original) override;

private:
    void Insert(const std::string& typed);
    std::string Visible(size_t upTo) const;
    void Show();
    void ShowCursor();
    std::string _text;
    size_t _cursor = 0;  // in bytes, always between characters
    Ref<Node> _mark;     // shows the cursor
};
