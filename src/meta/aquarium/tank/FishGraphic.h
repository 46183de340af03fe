#pragma once
#include <optional>
#include <string>

#include "app/util/PathUtils.h"
#include "engine/scene/Node.h"

class FigureRenderer;

namespace FishAndDeco {

class FishPoolGraphic;

// How a fish moves and looks. It swims and turns in space, and is drawn flat: mirrored by where it heads, narrower
// while it turns, tilted as it rises and sinks. It chases a point that runs along a curve; speeds are parts of that
// curve in a second.
class FishGraphic {
public:
    FishGraphic(const std::string& resName, FishPoolGraphic& tank);

    Ref<Node> Body() const { return _body; }
    float Yaw() const { return _turn.ToEuler().Y; }  // 0 to 360; 0: away from the glass, 90: to the right

    Vec3 FindNewTarget() const;
    void CreateMoveLine(Vec3 end, float speed, std::optional<Vec3> controlPoint);
    void Move(float seconds);
    bool ReachTarget() const { return _movePercent >= 1; }

    void CreateSpawnLine();
    void SpawnMove(float seconds);
    void ResetMoveSpeed() { _moveSpeed = 0; }

    bool IdleMove(float targetYaw, float seconds);  // false once it has settled
    void FacingScreen();

    void Play(const std::string& animation);
    void ShowSelected(bool selected);

private:
    Vec3 Forward() const { return _turn * Vec3(0, 0, 1); }
    void Chase(float percent, float seconds);
    void Advance(float seconds);
    void Show();

    Ref<FishPoolGraphic> _tank;
    Ref<Node> _body, _pose, _selection;
    Ref<FigureRenderer> _figure;

    Vec3 _position;
    Quat _turn;
    std::optional<BezierLine2> _moveLine;
    float _movePercent = 0, _moveSpeed = 0, _targetMoveSpeed = 0;
};

}  // namespace FishAndDeco
