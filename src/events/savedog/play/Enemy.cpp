/*
 * Lets a hive release bees one by one and sends each after its goal. Born parks its bees far away,
 * then places them at the hive and calls Begin, which picks the goal. From then on Enemy chooses
 * the point to fly to, Movable moves the body there in fixed steps and LookAt turns the picture
 * towards the goal. A collision replaces that point with a retreat for a moment, after which
 * OnUpdate aims at the goal again.
 */
#include "events/savedog/play/Enemy.h"

#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "events/savedog/play/Game.h"
#include "events/savedog/play/Goal.h"
#include "events/savedog/play/Sound.h"

namespace SaveDog {

static const bool NAMELESS = Template::AddComponent("SaveDog.Enemy", [](Node& node) { node.Add<Enemy>(); });
static const bool NAMELESS = Template::AddComponent("SaveDog.Born", [](Node& node) { node.Add<Born>(); });

// The value holds the speed, and an ending of Down picks that direction; anything else means Up.
// The Enemy has to be on the node already, and finds the Movable added here in its OnInit.
static const bool NAMELESS = Template::AddAttribute("attacker", [](Node& node, const std::string& value) {
    node.Get<Enemy>()->direction = value.ends_with("Down") ? Enemy::Direction::Down : Enemy::Direction::Up;
    node.Add<Movable>().speed = ReadNumbers(value, 1, 1)[0];
    node.Add<LookAt>();
});

static const bool NAMELESS = Template::AddAttribute("releases", [](Node& node, const std::string& seconds) {
    node.Get<Born>()->interval = ReadNumbers(seconds, 1)[0];
    // Gathered once, so the bees have to be there before this attribute is read.
    node.Get<Born>()->children = node.GetAll<Enemy>();
});

// --- Moving and facing ----------------------------------------------------------------------------------------------

void Movable::OnStart() { _body = GetComponent<Body>(); }

void Movable::To(Vec2 point, bool resetAccSpeed) {
    TargetPosition = point;
    if (resetAccSpeed) _accSpeed = 1;
}

// Grows by a tenth each step while below 2: from 1 it passes 1.95 after seven steps and stays at
// about 2.14 after the eighth.
void Movable::AddAccSpeed() {
    constexpr float Enough = 2, Gain = 1.1f;
    if (_accSpeed < Enough) _accSpeed *= Gain;
}

void Movable::OnFixedStep() {
    if (!IsAttemptRunning() || !_body) return;
    Vec2 way = TargetPosition - Position();
    float step = speed * _accSpeed * Clock::FixedStep;
    // When less than one step is left it lands on the point itself, so it doesn't shoot past and
    // tremble around it.
    _body->MoveTo(way.Length() < step ? TargetPosition : Position() + way.Normalized() * step);
    AddAccSpeed();
}

void LookAt::OnFrame() {
    if (!target) return;
    Vec2 way = target->Position() - Host().Position().Flat();
    Host().SetTurn(Quat::Euler({0, 0, std::atan2(way.Y, way.X) * ToDegrees}));
    Vec3 scale = Host().LocalScale();
    // A turn towards the left would put the picture on its head, so its height is mirrored there.
    // Only the sign changes, and the size stays.
    scale.Y = std::copysign(scale.Y, way.X > 0 ? 1.f : -1.f);
    Host().SetLocalScale(scale);
}

// --- The bee --------------------------------------------------------------------------------------------------------

constexpr size_t FlyingSound = 0, BounceSound = 1;

void Enemy::OnInit() {
    _sound = GetComponent<Sound>();
    _movable = GetComponent<Movable>();
    if (direction == Direction::Down) _angle = -_angle;
}

// Without a goal the target stays null, and turning, steering and bouncing all do nothing.
void Enemy::Begin() {
    _target = dynamic_cast<Goal*>(Game::Instance()->Find(Type::Goal, Position()).Get());
    GetComponent<LookAt>()->target = _target.Get();
    _sound->Play(FlyingSound, true);
}

void Enemy::OnUpdate() {
    // Waits until the retreat is over. Passing false keeps the speed gathered so far, while a
    // bounce starts again from 1.
    if (_target && Clock::Instance().Time() >= _updateTime) _movable->To(_target->Position(), false);
}

void Enemy::OnCollision(Entity& other) {
    constexpr float FarAway = 100, FrightensWithin = 5, ShortestRetreat = 0.2f, LongestRetreat = 0.5f;
    if (!_target || other.type == Type::Enemy || other.type == Type::Born) return;

    Vec2 aim = _movable->TargetPosition;
    // Leads from the aim to a point 100 beyond the bee. With the aim at (0, 0) and the bee at (3,
    // 0) it is (103, 0).
    Vec2 retreat = Position() + (Position() - aim).Normalized() * FarAway - aim;
    float distance = Distance(Position(), _target->Position());
    // The swing grows with the distance to the goal: at distance 3 an angle of 30 turns the
    // retreat by 9 degrees, at distance 10 by the full 30.
    Quat swing = Quat::Euler({0, 0, distance * GetAngle() / 10});
    if (distance <= FrightensWithin && other.type == Type::Line) _target->Fear();
    _sound->Play(BounceSound, false);
    _movable->To(aim + (swing * Vec3(retreat)).Flat(), true);
    _updateTime = Clock::Instance().Time() + Random::Instance().Range(ShortestRetreat, LongestRetreat);
}

// Has a side effect, so it is called once per bounce. A draw of 5 gives five bounces to the same
// side, this one included, before the sign flips.
float Enemy::GetAngle() {
    constexpr int ShortestRun = 5, LongestRun = 9;
    if (--_changeAngleTime >= 1) return _angle;
    _changeAngleTime = Random::Instance().Range(ShortestRun, LongestRun + 1);
    _angle = -_angle;
    return _angle;
}

// --- The hive -------------------------------------------------------------------------------------------------------

void Born::OnInit() {
    constexpr Vec2 OutOfSight{-9999, -9999};
    for (auto& child : children) child->SetPosition(OutOfSight);
}

void Born::OnFrame() {
    float now = Clock::Instance().Time();
    // Releases at most one bee a frame, in the order they were gathered, and stops for good after
    // the last.
    if (!IsAttemptRunning() || _time >= now - interval || _index >= children.size()) return;
    Enemy& next = *children[_index++];
    // The place comes first, because Begin looks for a goal from where the bee is.
    next.SetPosition(Position());
    next.Begin();
    _time = now;
}

}  // namespace SaveDog
