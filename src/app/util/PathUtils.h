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

// Away from the middle of the way, to its right; below 0: to its left.
inline Vec3 BesideMiddle(Vec3 begin, Vec3 end, float distance) {
    return (begin + end) / 2 + Quat::Between(end - begin, {0, 1, 0}) * Vec3(distance, 0, 0);
}

}  // namespace PathUtils

// A way that bends once.
struct BezierLine2 {
    Vec3 begin, end, controlPoint;

    BezierLine2(Vec3 begin, Vec3 end, Vec3 controlPoint) : begin(begin), end(end), controlPoint(controlPoint) {}
    // To either side, as chance will have it; its depth stays within the limits.
    BezierLine2(Vec3 begin, Vec3 end, Vec3 limitMin, Vec3 limitMax) : begin(begin), end(end) {
        int side = Random::Instance().Range(0, 2) * 2 - 1;
        controlPoint = PathUtils::BesideMiddle(begin, end, float(side * Random::Instance().Range(1, 5)));
        controlPoint.Z = std::min(std::max(controlPoint.Z, limitMin.Z), limitMax.Z);
    }
    Vec3 GetBezierPoint2(float percent) const { return PathUtils::GetBezierPoint2(begin, end, controlPoint, percent); }
};
