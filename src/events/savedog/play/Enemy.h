#pragma once
#include <vector>

#include "events/savedog/play/Entity.h"

namespace SaveDog {

class Goal;
class Sound;

// Heads for a point while the attempt runs, and gathers speed.
class Movable : public Component {
public:
    float speed = 1;
    Vec2 TargetPosition;

    Vec2 Position() const { return Host().Position().Flat(); }
    void To(Vec2 point, bool resetAccSpeed);
    void AddAccSpeed();

private:
    void OnStart() override;
    void OnFixedStep() override;

    float _accSpeed = 1;
    Ref<Body> _body;
};

// Points at its target, and is never upside down.
class LookAt : public Component {
public:
    Ref<Entity> target;

private:
    void OnFrame() override;
};

// A bee: flies at the nearest dog, and bounces off what is in the way to try again a little further round.
//   attacker="3 Down": its speed, and the way it swings
class Enemy : public Entity {
public:
    enum class Direction { Up, Down };
    Direction direction = Direction::Up;

    void Begin();
    float GetAngle();  // of the next bounce, in degrees for 10 units between it and the dog

private:
    void OnInit() override;
    void OnUpdate() override;
    void OnCollision(Entity& other) override;

    Ref<Goal> _target;
    Ref<Sound> _sound;
    Ref<Movable> _movable;
    float _updateTime = 0;  // it flies away until then
    float _angle = 60;
    int _changeAngleTime = 0;  // bounces until it swings the other way
};

// A hive: lets its bees out one by one.
//   releases="0.2": the attackers below it, with these seconds between them
class Born : public Entity {
public:
    float interval = 0.2f;
    std::vector<Ref<Enemy>> children;

private:
    void OnInit() override;
    void OnFrame() override;

    size_t _index = 0;
    float _time = 0;
};

}  // namespace SaveDog
