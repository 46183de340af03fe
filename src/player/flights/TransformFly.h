#pragma once
#include "player/flights/EffectFly.h"

// Sends copies of an object from one place to another, each a little slower than the one before.
class TransformFly {
public:
    enum class ControlType { Left, Right };  // to which side the way bends
    struct FlyData {
        int ObjCount = 3;
        float Duration = 0.5f;      // of the first
        bool ScaleAnimate = false;  // it grows or shrinks to ScaleTo on its way
        float ScaleTo = 1;
        ControlType Bends = ControlType::Left;
    };
    using Arrived = Delegate<void(int index)>;

    // Both answer how long all of them take. An effect may be attached to each. The callback comes as each arrives, or
    // so many seconds later.
    static float FlyToTargetTransform(Vec3 from, Ref<Node> to, Ref<Node> flown, const Original& effect, Node& parent,
                                      const FlyData& data, Arrived callback = nullptr, float delayCallback = -1);
    // The first to arrive lies on top. A part of the object may be shown on that one alone.
    static float FlyToTargetPos(Vec3 from, Vec3 to, Ref<Node> flown, const Original& effect, Node& parent,
                                const FlyData& data, Arrived callback = nullptr, float delayCallback = -1,
                                Ref<Node> firstSpecialTip = nullptr);

    static Vec2 GetControl(Vec2 from, Vec2 to, ControlType bends);
};

// Moves a node along a path and then calls back, unless it is gone by then.
Routine FlyAlong(Ref<Node> node, FlightPath path, Action onArrival);
