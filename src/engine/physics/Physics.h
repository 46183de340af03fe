#pragma once
#include <memory>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

class b2Body;
struct Simulation;

// Moves the bodies at and below its node, once in each fixed step. Bodies of different spaces never meet.
class PhysicsSpace : public Component {
public:
    PhysicsSpace();

    // Bit n of the layers: bodies on nodes of layer n.
    bool IsInside(Vec2 point, uint32_t layers) const;
    bool IsBlocked(Vec2 from, Vec2 to, uint32_t layers) const;  // also when it starts inside of one

private:
    friend class Body;
    void OnFixedStep() override;
    void TellTouches();

    std::shared_ptr<Simulation> _simulation;
};

// A rigid body with its collider, in units of the world; its node's scale doesn't count. It takes its node along, and
// follows when that is put elsewhere. In templates:
//   collider="circle 0.5", "box 3 1"
//   body="loose upright density=2 friction=0.1 gravity=0 drag=0.5"; a kind and, each if need be, the rest
class Body : public Component {
public:
    enum class Kind {
        Fixed,
        Loose,
        Pinned,  // turns about its node's place
        Ghost,   // touches nothing, but is found by points and rays
    };

    // These count when it comes to life.
    Kind Is = Kind::Fixed;
    bool Upright = false;  // never turns, and leaves its node's angle to others
    float Density = 1, Friction = 0.6f, GravityScale = 1, Drag = 0;
    float Radius = 0;
    Vec2 Box;

    // Once when the two begin to touch, at however many places; after the step, so it may change anything.
    Delegate<void(Body& other)> Touched;

    // Asleep, which it is at first, it stays where it is whatever touches it.
    void Sleep();
    void WakeUp();
    void MoveTo(Vec2 point);  // within the next step, as far as nothing is in the way
    void Ignore(const Body& other);

    // The collider becomes a stroke of even width. Its outline runs down one side and back up the other, so that the
    // first point lies opposite the last. It may cross itself, and have any number of points at any distance.
    void SetStroke(std::vector<Vec2> outline);
    const std::vector<Vec2>& Outline() const { return _outline; }
    void RemoveCollider();
    bool HasCollider() const;

private:
    friend class PhysicsSpace;
    void OnCreate() override;
    void OnDestroy() override;
    void AddDisc(Vec2 center, float radius, float density);
    void AddBox(Vec2 center, Vec2 size, float radians);
    void Pin();
    void FollowNode();
    void MoveNode();

    std::shared_ptr<Simulation> _simulation;
    b2Body* _body = nullptr;
    std::vector<Vec2> _outline;
    Vec2 _placed;  // where the node was when the two last agreed
    bool _isSteered = false;
};
