#pragma once
#include <functional>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    Default = OutQuad,
};
float EaseAt(Ease ease, float part);

class CanvasGroup;
class Graphic;
class Label;
class Renderer;
class RunningTween;

// A change over time. It starts by itself in the frame it was made; put into a sequence it starts at its turn there,
// and reads its first value then. This is a handle: an ended or empty one can be used without harm. A tween whose
// target is gone ends silently. In game time nothing moves while the clock stands still.
class Tween {
public:
    enum class Loop { Again, BackAndForth };

    Tween() = default;

    // World and local places, one axis of them through the mask; rectangles by their anchored position.
    static Tween Move(Node& node, Vec3 to, float seconds, Vec3 axes = {1, 1, 1});
    static Tween MoveLocal(Node& node, Vec3 to, float seconds, Vec3 axes = {1, 1, 1});
    static Tween MoveAnchored(Node& node, Vec2 to, float seconds, Vec2 axes = {1, 1});
    static Tween MoveAlong(Node& node, std::vector<Vec3> points, float seconds);  // a smooth path through world points
    static Tween Scale(Node& node, Vec3 to, float seconds);
    static Tween Scale(Node& node, float to, float seconds) { return Scale(node, Vec3(to, to, to), seconds); }
    static Tween Rotate(Node& node, float degrees, float seconds);    // by the shorter arc
    static Tween RotateBy(Node& node, float degrees, float seconds);  // may pass 360
    static Tween Resize(Node& node, Vec2 to, float seconds);
    static Tween Shake(Node& node, float strength, float seconds, int swings = 10);
    static Tween Fade(CanvasGroup& group, float to, float seconds);
    static Tween Fade(Graphic& graphic, float to, float seconds);
    static Tween Fade(Renderer& renderer, float to, float seconds);
    static Tween Tint(Graphic& graphic, Color to, float seconds);
    static Tween Write(Label& label, std::string text, float seconds);  // letter by letter
    // Any number, read and set through functions; it ends with its owner.
    static Tween Change(Ref<Object> owner, std::function<float()> get, std::function<void(float)> set, float to,
                        float seconds);
    static Tween Change(Ref<Object> owner, float from, float to, float seconds, std::function<void(float)> set);

    // Calls after so many seconds of game time, or of real time; with an owner only as long as that one lives.
    static Tween Call(float seconds, Action call, bool realTime = false);
    static Tween Repeat(float first, float every, Action call, bool realTime = false);

    static Tween Sequence();
    Tween& Append(Tween step);
    Tween& Join(Tween step);  // together with the step before it
    Tween& Insert(float at, Tween step);
    Tween& Wait(float seconds);
    Tween& Then(Action call);

    Tween& SetEase(Ease ease);  // of one change; a sequence leaves it to its steps
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int count, Loop how = Loop::Again);  // -1: for ever
    Tween& SetRealTime(bool real = true);
    Tween& SetSpeed(float scale);
    Tween& SetOwner(Ref<Object> owner);  // ends silently with it, callbacks too
    Tween& OnStart(Action call);
    Tween& OnUpdate(Action call);
    Tween& OnLoop(Action call);
    Tween& OnComplete(Action call);
    Tween& OnKill(Action call);  // only when it is killed, not at its normal end

    bool Running() const;  // not ended yet; also while it pauses
    void Pause();
    void Play();
    void Complete();  // jumps to the end and runs its completion, or goes on if it loops for ever
    void Kill();
    ::Wait Ended() const;  // for routines
    bool operator==(const Tween&) const = default;

    // Those that change this object or belong to it; sequences only by their owner.
    static void KillAll(const Object& target);
    static void CompleteAll(const Object& target);
    static void PauseAll(const Object& target, bool paused = true);
    static void CompleteEverything();  // all there are at this moment, delayed calls too

    static void RunAll();  // once a frame
    static size_t Count();

private:
    explicit Tween(Ref<RunningTween> running) : _running(running) {}
    friend class RunningTween;
    Ref<RunningTween> _running;
};
