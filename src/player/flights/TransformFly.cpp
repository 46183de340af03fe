/*
 * Both senders work out one way and share it among all copies. SendOne gives each copy its own
 * duration and starts a routine that moves it frame by frame. On arrival the copy is destroyed,
 * and the callback then comes at once or after a delay.
 */
#include "player/flights/TransformFly.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"

Routine FlyAlong(Ref<Node> node, FlightPath path, Action onArrival) {
    while (node && path.Move(*node, Clock::Instance().Delta())) co_await EndOfFrame();
    // If the node was destroyed on its way, the callback never comes.
    if (!node) co_return;
    Tween::PauseAll(*node);
    onArrival();
}

Vec2 TransformFly::GetControl(Vec2 from, Vec2 to, ControlType bends) {
    // From (0, 0) to (2, 0) the middle is (1, 0) and aside is (-1, -2). Left then gives about
    // (0.55, -0.89) and Right (1.45, 0.89). Neither lies more than 1 from the middle.
    Vec2 way = to - from, middle = (from + to) / 2, aside = Vec2(way.Y, -way.X) - middle;
    if (bends == ControlType::Right) return middle - aside.Normalized();
    return aside.Length() <= 1 ? middle + aside : middle + aside.Normalized();
}

static Routine Tell(TransformFly::Arrived callback, float delay, int index) {
    if (delay >= 0) co_await Seconds(delay);
    callback(index);
}

// Each takes this much longer than the one before it.
static constexpr float Step = 0.15f;

static void SendOne(int index, const FlightPath& way, Node& flown, const Original& effect, Node& parent,
                    const TransformFly::FlyData& data, const TransformFly::Arrived& callback, float delayCallback) {
    Node& copy = flown.CopyTo(parent);
    copy.SetPosition({way.From, copy.Position().Z});
    copy.SetActive(true);
    if (effect) copy.Adopt(effect.Make()).SetLocalPosition({});
    FlightPath path = way;
    // With a duration of 0.5 the third copy, index 2, takes 0.8.
    path.Seconds = data.Duration + float(index) * Step;
    if (data.ScaleAnimate) Tween::Scale(copy, data.ScaleTo, path.Seconds);
    Routines::Start(FlyAlong(copy, path, [=, node = Ref<Node>(copy)] {
        // The copy is gone before the callback runs, which is why that gets just the index.
        node->Destroy();
        if (callback) Routines::Start(Tell(callback, delayCallback, index));
    }));
}

float TransformFly::FlyToTargetTransform(Vec3 from, Ref<Node> to, Ref<Node> flown, const Original& effect, Node& parent,
                                         const FlyData& data, Arrived callback, float delayCallback) {
    Vec2 end = to->Position().Flat();
    FlightPath way{from.Flat(), GetControl(from.Flat(), end, data.Bends), end, 0, to};
    for (int i = 0; i < data.ObjCount; ++i) SendOne(i, way, *flown, effect, parent, data, callback, delayCallback);
    // Three copies of 0.5 give 0.95, one step beyond the last arrival at 0.8. A callback delay is
    // not included.
    return float(data.ObjCount) * Step + data.Duration;
}

float TransformFly::FlyToTargetPos(Vec3 from, Vec3 to, Ref<Node> flown, const Original& effect, Node& parent,
                                   const FlyData& data, Arrived callback, float delayCallback,
                                   Ref<Node> firstSpecialTip) {
    FlightPath way{from.Flat(), GetControl(from.Flat(), to.Flat(), data.Bends), to.Flat()};
    if (firstSpecialTip) firstSpecialTip->SetActive(false);
    // Runs backwards so that copy 0, the fastest, is made last and lies over the others. The tip
    // is switched on just before it, so the earlier copies are taken with the tip hidden.
    for (int i = data.ObjCount; i-- > 0;) {
        if (firstSpecialTip && i == 0) firstSpecialTip->SetActive(true);
        SendOne(i, way, *flown, effect, parent, data, callback, delayCallback);
    }
    return float(data.ObjCount) * Step + data.Duration;
}
