/*
 * Moves a fish through the tank and draws it flat. CreateMoveLine or CreateSpawnLine lays a curve
 * from where the fish is, and Move or SpawnMove then runs a point along it each frame while the
 * fish steers after that point. The swim is over when the point arrives, wherever the fish itself
 * is. Position, direction and speed carry over from one swim or rest to the next, so changes
 * between them stay smooth, and Show turns them into place, size, mirroring and tilt.
 */
#include "meta/aquarium/tank/FishGraphic.h"

#include "engine/core/Random.h"
#include "engine/motion/Figure.h"
#include "meta/aquarium/tank/FishPoolGraphic.h"
#include "meta/aquarium/tank/TankUtils.h"

namespace FishAndDeco {

static constexpr float NearZ = FishPoolGraphic::NearZ, FarZ = FishPoolGraphic::FarZ;

FishGraphic::FishGraphic(const std::string& resName, FishPoolGraphic& tank)
    : _tank(tank), _body(tank.FishParent().AddChild("FishRoot")), _position(tank.RandomPosition()) {
    constexpr int SteepestStart = 20;
    constexpr Vec2 TouchSize{1.6f, 1.6f};  // generous: it moves
    _selection = MakeItemObject("FishPool/Effects/{0}", "FishSelect", *_body);
    ShowSelected(false);
    _pose = _body->AddChild("Pose");
    MakeItemObject("FishPool/Fish/Fishes/{0}/Fish", resName, *_pose);
    if (auto figures = _pose->GetAll<FigureRenderer>(); !figures.empty()) _figure = figures.front();
    _body->Add<HitBox>().Size = TouchSize;
    MoveToTankLayer(*_body);

    Random& random = Random::Instance();
    _turn = Quat::Euler({float(random.Range(-SteepestStart, SteepestStart)), float(random.Range(0, 360)), 0});
    Show();
}

// --- Swimming -------------------------------------------------------------------------------------------------------

Vec3 FishGraphic::FindNewTarget() const {
    return _moveLine ? _tank->RandomPosition(_moveLine->end) : _tank->RandomPosition();
}

// The direction is left alone, so the fish bends into the new curve. A fish with some speed left
// is eased up to the new one by Move; only one at exactly zero starts with it.
void FishGraphic::CreateMoveLine(Vec3 end, float speed, std::optional<Vec3> controlPoint) {
    _targetMoveSpeed = speed;
    if (_moveSpeed == 0) _moveSpeed = speed;
    _movePercent = 0;
    _moveLine.emplace(_position, end, Vec3(0, 0, NearZ), Vec3(0, 0, FarZ));
    if (controlPoint) _moveLine->controlPoint = *controlPoint;
}

void FishGraphic::Move(float seconds) {
    if (_moveSpeed < _targetMoveSpeed) _moveSpeed = Lerp(_moveSpeed, _targetMoveSpeed, Clamp01(seconds));
    _movePercent = std::min(_movePercent + seconds * _moveSpeed, 1.f);
    Chase(_movePercent, seconds);
}

void FishGraphic::Chase(float percent, float seconds) {
    if (!_moveLine) return;
    // The offset to the point is not normalised, so a point farther away turns the fish faster.
    // Heading (0, 0, 1) with the point 2 to the right, a frame of 0.02 s gives (0.04, 0, 0.98), a
    // turn of about 2.3 degrees.
    Vec3 heading = Lerp(Forward(), _moveLine->GetBezierPoint2(percent) - _position, Clamp01(seconds));
    _turn = Quat::Between(heading, {0, 1, 0});
    Advance(seconds);
}

// Always straight ahead, and regardless of the curve's length: a swim covers about 6 units, so a
// fish whose target is farther off is still short of it when the point arrives.
void FishGraphic::Advance(float seconds) {
    constexpr float UnitsPerPath = 6;  // how far it gets while the point runs along the whole curve
    _position += Forward() * (_moveSpeed * UnitsPerPath * seconds);
    Show();
}

// --- Diving in ------------------------------------------------------------------------------------------------------

static Routine TrailBubbles(Ref<Node> body) {
    constexpr float Lasts = 2;
    Ref<Node> trail = MakeItemObject("FishPool/Effects/{0}", "vfx_fish_trail_bubble_001", *body);
    if (trail) MoveToTankLayer(*trail);
    co_await TaskUtil::DelaySecond(Lasts);
    // The trail is a child of the body and may have gone with it during the wait.
    if (trail) trail->Destroy();
}

void FishGraphic::CreateSpawnLine() {
    constexpr float Z = (NearZ + FarZ) / 2;
    float side = Random::Instance().Unit() > 0.5f ? 1 : -1;
    _movePercent = 0;
    _moveSpeed = 1;
    _position = {3 * side, 3, Z};
    _moveLine.emplace(_position, Vec3(-0.7f * side, -0.5f, Z), Vec3(0, -1, Z));
    // Already aimed down the curve, or the fish would first have to turn from its random starting
    // direction.
    _turn = Quat::Between(_moveLine->controlPoint - _position, {0, 1, 0});
    Show();
    _body->StartRoutine(TrailBubbles(_body));
}

// The speed falls from 1 towards 0.1 while the point advances at half of it. The dive thus takes a
// little under three seconds, covers about 12 units and ends at a speed near 0.48.
void FishGraphic::SpawnMove(float seconds) {
    constexpr float SlowsTo = 0.1f, Braking = 0.3f;
    _moveSpeed = Lerp(_moveSpeed, SlowsTo, Clamp01(Braking * seconds));
    Chase(std::min(_movePercent + seconds * _moveSpeed, 1.f), seconds);
    _movePercent = std::min(_movePercent + seconds * _moveSpeed / 2, 1.f);
}

// --- Resting --------------------------------------------------------------------------------------------------------

static float SignedAngle(float degrees) { return degrees > 180 ? degrees - 360 : degrees; }

bool FishGraphic::IdleMove(float targetYaw, float seconds) {
    constexpr float AsGoodAsNone = 1.f / 60;  // of speed, and of degrees
    Vec3 angles = _turn.ToEuler();
    // Angles come as 0 to 360; signed, a pitch of 350 is -10 and levels out through 0 instead of
    // the long way round.
    float pitch = SignedAngle(angles.X), yaw = SignedAngle(angles.Y), part = Clamp01(seconds);
    // Easing only comes close to zero, hence the threshold. The yaw is not asked, so a fish that
    // is soon slow and level may stop short of targetYaw. A pitch of 20 degrees takes about 7
    // seconds to level out.
    if (_moveSpeed <= AsGoodAsNone && std::abs(pitch) <= AsGoodAsNone) return false;
    _turn = Quat::Euler({Lerp(pitch, 0, part), Lerp(yaw, targetYaw, part), angles.Z});
    _moveSpeed = Lerp(_moveSpeed, 0, part);
    Advance(seconds);
    return true;
}

void FishGraphic::FacingScreen() {
    _turn = Quat::Euler({0, 180, 0});
    Play("stand");
    Show();
}

// --- Its looks ------------------------------------------------------------------------------------------------------

// A curve may lead below the view; the fish is seen to glide over the sand then.
static Vec3 OverTheSand(Vec3 place) {
    constexpr float LevelsOutAt = -1.4f, Room = 0.6f;
    // Only the drawn place is bent; _position stays on its way. The squeeze starts without a kink
    // at -1.4 and never passes -2: a fish at -2 is drawn at about -1.86.
    if (place.Y < LevelsOutAt) place.Y = LevelsOutAt - Room * std::tanh((LevelsOutAt - place.Y) / Room);
    return place;
}

void FishGraphic::Show() {
    constexpr float VanishesAtZ = 15, Smallest = 0.3f;
    constexpr float Narrowest = 1.f / 3, FullWidthFrom = 0.4f, SteepestTilt = 40;
    constexpr float SlowestFins = 0.2f;

    // Full size at depth 10 and nearer, 0.8 at 11.
    float size = std::clamp((VanishesAtZ - _position.Z) / (VanishesAtZ - NearZ), Smallest, 1.f);
    _body->SetPosition(OverTheSand(_position));
    _body->SetLocalScale(Vec3(size, size, 1));

    Vec3 forward = Forward();
    // A forward X of 0.1 gives sideways 0.5 and a width of two thirds. When X changes sign the
    // figure is at its narrowest and without tilt, which hides the jump to its mirror image.
    float side = forward.X < 0 ? -1 : 1, sideways = std::sqrt(Clamp01(std::abs(forward.X) / FullWidthFrom));
    _pose->SetLocalScale(Vec3(-side * Lerp(Narrowest, 1, sideways), 1, 1));  // figures look to the left
    _pose->SetAngle(side * sideways * forward.Y * SteepestTilt);
    if (_figure) _figure->Speed = std::max(SlowestFins, 2 * _moveSpeed);
}

void FishGraphic::Play(const std::string& animation) {
    // Asked again for the animation it already plays, the figure carries on instead of starting
    // over.
    if (_figure && _figure->Animation() != animation) _figure->Play(animation, true);
}

void FishGraphic::ShowSelected(bool selected) {
    if (_selection) _selection->SetActive(selected);
}

}  // namespace FishAndDeco
