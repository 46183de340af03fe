#pragma once
#include <memory>

#include "engine/motion/Tween.h"

// What a tween's handle stands for. Each kind of change says how to begin and how to show a part of its way. Time
// counts from the end of the delay on; a sequence moves its steps through theirs, and back again when it loops.
class RunningTween : public Object {
public:
    RunningTween(float seconds, Ref<Object> target) : _target(target), _length(std::max(seconds, 0.f)) {}

    static Tween Start(std::unique_ptr<RunningTween> tween);

protected:
    virtual void Begin() {}                         // reads the first value
    virtual void Show(double part) { (void)part; }  // of one loop, from 0 to 1
    virtual void Rewind() {}                        // before a loop that starts from the beginning again
    virtual void StopSteps() {}

    bool Live() const { return _state <= State::Runs; }
    float Eased(double part) const { return EaseAt(_ease, float(part)); }

    Ref<Object> _target;
    double _length;

private:
    friend class Tween;
    friend class TweenSequence;
    struct Calls {
        Action Start, Update, Loop, Complete, Kill;
    };

    double Total() const { return (_delay + _length * std::abs(_loops)) / (_speed > 0 ? _speed : 1); }
    void Frame(float gameSeconds, float realSeconds, int frame);
    void RunTo(double seconds);  // in the time of what moves it
    void GoBackTo(double seconds);
    void Move(double time);
    void MoveOn(double time);
    void ShowLoop(double part);
    void EndLoop();
    void Complete();
    void Kill();
    void Drop();  // ends it without a word
    bool Lost() const { return (Had(_target) && !_target) || (Had(_owner) && !_owner); }
    static bool Had(const Ref<Object>& object) { return object.ObjectLife().Generation != 0; }
    bool BelongsTo(const Object& object) const { return _target.Get() == &object || _owner.Get() == &object; }
    void Tell(Action Calls::* call) {
        if (_calls) Call(*_calls.*call);
    }
    void Call(Action action);  // by value: it may replace itself
    Calls& Listeners();

    enum class State : uint8_t { Waits, Runs, Done, Over };  // a step that is done may run again in a loop
    State _state = State::Waits;
    bool _realTime = false, _paused = false, _isStep = false;
    bool _turns = false, _backwards = false;  // goes back and forth; is on its way back
    Ease _ease = Ease::Default;
    double _time = 0, _loopAt = 0;  // the running loop's start
    float _delay = 0, _speed = 1;
    int _loops = 1, _loop = 0, _madeIn = 0;
    Ref<Object> _owner;
    std::unique_ptr<Calls> _calls;
};

// Changes a value of a target, which it reads when it begins.
template <class T, class V, class Read, class Write>
class ValueTween : public RunningTween {
public:
    ValueTween(T& target, V to, float seconds, Read read, Write write)
        : RunningTween(seconds, target), _changed(target), _from(to), _to(to), _read(read), _write(write) {}

private:
    void Begin() override { _from = _read(_changed); }
    void Show(double part) override {
        float eased = Eased(part);
        _write(_changed, eased == 1 ? _to : Lerp(_from, _to, eased));
    }

    T& _changed;  // shown only while the target lives
    V _from, _to;
    [[no_unique_address]] Read _read;
    [[no_unique_address]] Write _write;
};

template <class T, class V, class Read, class Write>
Tween ChangeValue(T& target, V to, float seconds, Read read, Write write) {
    return RunningTween::Start(std::make_unique<ValueTween<T, V, Read, Write>>(target, to, seconds, read, write));
}
