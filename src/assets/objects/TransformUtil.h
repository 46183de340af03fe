#pragma once
#include <optional>

#include "engine/core/Math.h"

class Node;

// Turns out of directions. H: about the upright axis alone.
namespace Framework::TransformUtil {

std::optional<Quat> ToRotation(Vec3 direction, Vec3 up);  // none when one of them has no length
std::optional<Quat> ToRotationH(Vec3 direction);
float GetAngleH(const Quat& rotation);  // in degrees

void CopyTransform(const Node& source, Node& target);  // its parent too

}  // namespace Framework::TransformUtil
