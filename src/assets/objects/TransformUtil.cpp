/*
 * Turns directions into rotations, reads the upright part of a rotation and copies a node's place
 * in the scene.
 */
#include "assets/objects/TransformUtil.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Node.h"

namespace Framework::TransformUtil {

std::optional<Quat> ToRotation(Vec3 direction, Vec3 up) {
    if (direction == Vec3() || up == Vec3()) return std::nullopt;
    return Quat::Between(direction, up);
}

// A direction straight up or down, such as (0, 5, 0), becomes zero here and gives none.
std::optional<Quat> ToRotationH(Vec3 direction) { return ToRotation({direction.X, 0, direction.Z}, {0, 1, 0}); }

float GetAngleH(const Quat& rotation) {
    float sine = std::hypot(rotation.X, rotation.Y, rotation.Z);  // of half the angle
    if (sine == 0) return 0;
    float degrees = 2 * std::atan2(sine, rotation.W) * 180 / std::numbers::pi_v<float>;
    // The angle times the upright share of the axis: 90 degrees about Y give 90, about X 0.
    return degrees * rotation.Y / sine;
}

void CopyTransform(const Node& source, Node& target) {
    // The parent comes first, as the local values that follow are relative to it. Without one, the
    // target keeps its own.
    if (source.Parent()) target.SetParent(*source.Parent(), false);
    target.SetLocalPosition(source.LocalPosition());
    target.SetLocalTurn(source.LocalTurn());
    target.SetLocalScale(source.LocalScale());
}

}  // namespace Framework::TransformUtil
