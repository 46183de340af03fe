#pragma once
#include "engine/core/Math.h"
#include "engine/core/Random.h"

// The curves on which rewards fly, and points between them.
namespace PathUtils {

inline Vec3 GetBezierPoint2(Vec3 begin, Vec3 end, Vec3 control, float t) {
    return Lerp(Lerp(begin, control, t), Lerp(control, end, t), t);
}

inline Vec3 GetBezierPoint3(Vec3 begin, Vec3 end, Vec3 control1, Vec3 control2, float t) {
    return Lerp(GetBezierPoint2(begin, control2, control1, t), GetBezierPoint2(control1, end, control2, t), t);
}

// Somewhere beside the way from begin to end.
inline Vec3 CreateControlPoint(Vec3 begin, Vec3 end, float strength) {
    Vec3 way = (end - begin).Normalized();
    Random& chance = Random::Instance();
    return {begin.X + way.X * chance.Range(-strength, strength), begin.Y + way.Y * chance.Range(0.2f, 0.9f), begin.Z};
}

}  // namespace PathUtils
