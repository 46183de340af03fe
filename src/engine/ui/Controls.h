#pragma once
#include "engine/core/Delegate.h"
#include "engine/ui/Pointer.h"

// Listeners of one kind of change, called in the order they came.
template <class... A>
class Listeners {
public:
    using Listener = Delegate<void(A...)>;
    void Add(Listener listener) { _all.push_back(std::move(listener)); }
    void Remove(const Listener& listener) {
        for (size_t i = _all.size(); i-- > 0;) {
            if (_all[i] == listener) return void(_all.erase(_all.begin() + ptrdiff_t(i)));
        }
    }
    void Clear() { _all.clear(); }
    bool Empty() const { return _all.empty(); }
    void operator()(A... values) const {
        for (auto& listener : std::vector(_all)) listener(values...);
    }

private:
    std::vector<Listener> _all;
};

// The base of what a player operates: it can be switched off, and shows when it is pressed or can't be used.
class Control : public Component, public TakesDown, public TakesUp {
public:
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool Usable() const;  // interactable, as all groups above it are, and active

    void OnDown(PointerEvent& event) override;
    void OnUp(PointerEvent& event) override;

protected:
    void OnDisable() override;
    void CopyLook(const Component& original) override;
    virtual void ShowState();  // pressed ones shrink a little, unusable ones turn grey

    bool _interactable = true, _pressed = false;
};

class Button : public Control, public TakesClick {
public:
    Listeners<> Clicked;
    void Click();  // as if the player had clicked it, when it is usable
    void OnClick(PointerEvent& event) override;
};

class ToggleGroup : public Component {
public:
    bool AllowNone = false;
    Ref<class Toggle> On() const;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> _toggles;
};

class Toggle : public Control, public TakesClick {
public:
    Listeners<bool> Changed;
    Ref<Node> Mark;  // shown while it is on
    Ref<ToggleGroup> Group;

    bool IsOn() const { return _on; }
    void SetOn(bool on);  // tells the listeners if it changes
    void SetOnQuietly(bool on);
    void OnClick(PointerEvent& event) override;

protected:
    void OnEnable() override;
    void CopyLook(const Component& original) override;

private:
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

protected:
    void OnCreate() override;
    void CopyLook(const Component& original) override;

private:
    void Show();
    float _min = 0, _max = 1, _value = 0;
};

// Moves a content larger than its window.
class ScrollRect : public Component, public TakesDrag, public TakesWheel, public TakesDown {
public:
    enum class Movement { Free, Elastic, Clamped };

    Ref<Node> Content, Viewport;  // no viewport: this node's own rectangle
    bool Horizontal = false, Vertical = true, Inertia = true;
    Movement Moves = Movement::Elastic;
    float Slowing = 0.135f;  // the part of its speed left after a second
    float WheelStep = 1;
    Ref<Slider> HorizontalBar, VerticalBar;
    Listeners<Vec2> Changed;  // also when a tween or code has moved the content

    Vec2 Position() const;  // 0: left and bottom, 1: right and top
    void SetPosition(Vec2 position);
    Vec2 Velocity() const { return _velocity; }
    void Stop() { _velocity = {}; }

    void OnDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

protected:
    void OnLateFrame() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;

private:
    Rect View() const;
    Vec2 Overshoot(Vec2 move) const;
    Vec2 _velocity, _dragFrom, _contentFrom, _last;
    bool _dragging = false;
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

protected:
    void OnFrame() override;
    void CopyLook(const Component& original) override;

private:
    void Show();
    std::string _text;
    size_t _cursor = 0;
};
