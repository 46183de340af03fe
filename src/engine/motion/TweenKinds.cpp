/*
 * Builds the tweens that move, turn, scale and shake nodes or change a number through functions.
 * Simple values go through ChangeValue(), while changes that need preparation use a FreeTween,
 * whose first function runs when the tween begins and returns the one that shows each part. Start
 * values are therefore read at the tween's turn, not when it is made, which matters for the steps
 * of a sequence. The functions receive an eased part, which some eases carry below 0 or above 1.
 */
#include "engine/motion/RunningTween.h"
#include "engine/scene/Node.h"

namespace {
// Calls with the target and the eased part; made when the tween begins, from what is there then.
template <class T>
class FreeTween : public RunningTween {
public:
    using Way = std::function<void(T&, float)>;
    // begin must take along by value what the way needs, since the way outlives that call.
    FreeTween(T& target, float seconds, std::function<Way(T&)> begin)
        : RunningTween(seconds, target), _begin(std::move(begin)) {}

private:
    // The target came in as a T&, so the cast back holds. Move() has checked that it still lives
    // before Begin() or Show() is called.
    T& Target() const { return static_cast<T&>(*_target.Get()); }
    void Begin() override { _way = _begin(Target()); }
    void Show(double part) override { _way(Target(), Eased(part)); }

    std::function<Way(T&)> _begin;
    Way _way;
};

class NumberTween : public RunningTween {
public:
    // The owner serves as the target, so the tween ends with it; with an empty owner nothing but
    // its own end or a kill stops it.
    NumberTween(Ref<Object> owner, float from, float to, float seconds, std::function<float()> get,
                std::function<void(float)> set)
        : RunningTween(seconds, owner), _from(from), _to(to), _get(std::move(get)), _set(std::move(set)) {}

private:
    void Begin() override {
        // Without a getter the first value given to the constructor stays.
        if (_get) _from = _get();
    }
    void Show(double part) override {
        float eased = Eased(part);
        // The end is set exactly, without the rounding of Lerp().
        _set(eased == 1 ? _to : Lerp(_from, _to, eased));
    }
    float _from, _to;
    std::function<float()> _get;
    std::function<void(float)> _set;
};

// A turn by an angle about the view's axis.
Tween Turn(Node& node, float seconds, std::function<float(Node&)> by) {
    // The angle itself is scaled, not a way between two turns, so 720 degrees really are two
    // rounds. Each part starts from the turn kept at the beginning, and no error adds up over the
    // frames.
    return RunningTween::Start(std::make_unique<FreeTween<Node>>(node, seconds, [by](Node& start) {
        return [from = start.LocalTurn(), angle = by(start)](Node& turned, float part) {
            turned.SetLocalTurn(Quat::Euler({0, 0, angle * part}) * from);
        };
    }));
}
}  // namespace

// --- Places ---------------------------------------------------------------------------------------------------------

template <class V, class Read, class Write>
static Tween MoveBy(Node& node, V to, float seconds, V axes, V allAxes, Read read, Write write) {
    if (axes == allAxes) return ChangeValue(node, to, seconds, read, write);
    // The axes outside the mask are read afresh each time, so another tween can move them
    // meanwhile. With axes {1, 0, 0}, a value of {5, 9, 2} and the node at {3, 4, 0}, it writes
    // {5, 4, 0}.
    return ChangeValue(node, to, seconds, read, [=](Node& n, V v) { write(n, v * axes + read(n) * (allAxes - axes)); });
}

Tween Tween::Move(Node& node, Vec3 to, float seconds, Vec3 axes) {
    return MoveBy(
        node, to, seconds, axes, {1, 1, 1}, [](Node& n) { return n.Position(); },
        [](Node& n, Vec3 v) { n.SetPosition(v); });
}
Tween Tween::MoveLocal(Node& node, Vec3 to, float seconds, Vec3 axes) {
    return MoveBy(
        node, to, seconds, axes, {1, 1, 1}, [](Node& n) { return n.LocalPosition(); },
        [](Node& n, Vec3 v) { n.SetLocalPosition(v); });
}
Tween Tween::MoveAnchored(Node& node, Vec2 to, float seconds, Vec2 axes) {
    return MoveBy(
        node, to, seconds, axes, {1, 1}, [](Node& n) { return n.AnchoredPosition(); },
        [](Node& n, Vec2 v) { n.SetAnchoredPosition(v); });
}

// A curve through all points, cut into short straight pieces that are passed at an even speed.
static std::vector<Vec3> SmoothPath(const std::vector<Vec3>& points) {
    // There must be at least one point. A single one gives a path of just that point.
    constexpr int Pieces = 16;
    std::vector<Vec3> path{points[0]};
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vec3 b = points[i], c = points[i + 1];
        // The curve between b and c also needs their neighbours. At the ends these are mirrored,
        // so that a path of two points becomes a straight line.
        Vec3 a = i > 0 ? points[i - 1] : b * 2 - c, d = i + 2 < points.size() ? points[i + 2] : c * 2 - b;
        for (int piece = 1; piece < Pieces; ++piece) {
            float t = float(piece) / Pieces;
            path.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
                2);
        }
        // The formula would give c at t = 1 too; adding it directly passes through the point
        // without rounding.
        path.push_back(c);
    }
    return path;
}

Tween Tween::MoveAlong(Node& node, std::vector<Vec3> points, float seconds) {
    return RunningTween::Start(std::make_unique<FreeTween<Node>>(node, seconds, [points](Node& start) {
        // The path begins where the node is at that moment, so without any points it stays there.
        std::vector<Vec3> way{start.Position()};
        way.insert(way.end(), points.begin(), points.end());
        std::vector<Vec3> path = SmoothPath(way);
        // The distance from the start to each point of the path, which makes the speed independent
        // of how long the pieces are.
        std::vector<float> passed{0};
        for (size_t i = 1; i < path.size(); ++i) passed.push_back(passed.back() + Distance(path[i - 1], path[i]));
        return [path, passed](Node& moved, float part) {
            float at = passed.back() * part;
            size_t next = size_t(std::ranges::lower_bound(passed, at) - passed.begin());
            // Parts below 0 or above 1 are held at the ends of the path. A path without length
            // stops here too, before the division.
            if (next == 0 || next == path.size()) return moved.SetPosition(next ? path.back() : path.front());
            // The search found the first distance not below at, so the one before it is smaller
            // and the divisor is above 0. With distances 0, 1 and 3 and part 0.5, at is 1.5 and
            // the piece 0.25.
            float piece = (at - passed[next - 1]) / (passed[next] - passed[next - 1]);
            moved.SetPosition(Lerp(path[next - 1], path[next], piece));
        };
    }));
}

Tween Tween::Shake(Node& node, float strength, float seconds, int swings) {
    return RunningTween::Start(std::make_unique<FreeTween<Node>>(node, seconds, [=](Node& start) {
        return [=, from = start.LocalPosition()](Node& shaken, float part) {
            // With 10 swings, part 0.125 is swing 1, a quarter through it: the sine is 1 and the
            // node is out by 0.875 of the strength.
            float swing = std::floor(part * float(swings)), within = part * float(swings) - swing;
            float direction = swing * 2.4f;  // each swing goes another way
            // A whole sine wave goes out to both sides and back. The factor fades to 0, so the
            // node ends exactly where it began.
            float far = strength * (1 - part) * std::sin(within * 2 * Pi);
            shaken.SetLocalPosition(from + Vec3(std::cos(direction), std::sin(direction)) * far);
        };
    }));
}

// --- Size and turn --------------------------------------------------------------------------------------------------

Tween Tween::Scale(Node& node, Vec3 to, float seconds) {
    return ChangeValue(
        node, to, seconds, [](Node& n) { return n.LocalScale(); }, [](Node& n, Vec3 v) { n.SetLocalScale(v); });
}
Tween Tween::Resize(Node& node, Vec2 to, float seconds) {
    return ChangeValue(node, to, seconds, [](Node& n) { return n.Size(); }, [](Node& n, Vec2 v) { n.SetSize(v); });
}
Tween Tween::Rotate(Node& node, float degrees, float seconds) {
    // The remainder lies between -180 and 180: from 350 to 10 degrees it is 20, not -340.
    return Turn(node, seconds, [=](Node& start) { return std::remainder(degrees - start.Angle(), 360.f); });
}
Tween Tween::RotateBy(Node& node, float degrees, float seconds) {
    return Turn(node, seconds, [=](Node&) { return degrees; });
}

// --- Numbers --------------------------------------------------------------------------------------------------------

Tween Tween::Change(Ref<Object> owner, std::function<float()> get, std::function<void(float)> set, float to,
                    float seconds) {
    // The first value is only a filler here, since the getter replaces it when the tween begins.
    return RunningTween::Start(std::make_unique<NumberTween>(owner, to, to, seconds, std::move(get), std::move(set)));
}
Tween Tween::Change(Ref<Object> owner, float from, float to, float seconds, std::function<void(float)> set) {
    return RunningTween::Start(std::make_unique<NumberTween>(owner, from, to, seconds, nullptr, std::move(set)));
}
