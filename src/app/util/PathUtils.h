#pragma once
#include <vector>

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

// Away from the middle of the way, to its right; below 0: to its left.
inline Vec3 BesideMiddle(Vec3 begin, Vec3 end, float distance) {
    return (begin + end) / 2 + Quat::Between(end - begin, {0, 1, 0}) * Vec3(distance, 0, 0);
}

// Anywhere in the box between two corners.
inline Vec3 Within(Vec3 corner, Vec3 opposite) {
    auto draw = [](float a, float b) { return Random::Instance().Range(std::min(a, b), std::max(a, b)); };
    float x = draw(corner.X, opposite.X), y = draw(corner.Y, opposite.Y);
    return {x, y, draw(corner.Z, opposite.Z)};
}

// So many points of a way, evenly spread over its course. The last is its end; its beginning isn't among them.
template <class F>
std::vector<Vec3> GetBezierList(int count, const F& way) {
    std::vector<Vec3> points;
    for (int i = 1; i <= count; ++i) points.push_back(way(float(i) / float(count)));
    return points;
}
inline std::vector<Vec3> GetBezierList(Vec3 begin, Vec3 control, Vec3 end, int count) {
    return GetBezierList(count, [=](float t) { return GetBezierPoint2(begin, end, control, t); });
}
inline std::vector<Vec3> GetBezierList(Vec3 begin, Vec3 control1, Vec3 control2, Vec3 end, int count) {
    return GetBezierList(count, [=](float t) { return GetBezierPoint3(begin, end, control1, control2, t); });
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

// A way that bends twice, as chance will have it.
struct BezierLine3 {
    Vec3 begin, end, controlPoint1, controlPoint2;

    BezierLine3(Vec3 begin, Vec3 end)
        : begin(begin),
          end(end),
          controlPoint1(PathUtils::Within(begin, (begin + end) / 2)),
          controlPoint2(PathUtils::Within((begin + end) / 2, end)) {}
    Vec3 GetBezierPoint3(float percent) const {
        return PathUtils::GetBezierPoint3(begin, end, controlPoint1, controlPoint2, percent);
    }
};

// The way of a coin: it bends to either side, by as much as chance draws.
struct CoinBezierLine2 : BezierLine2 {
    using BezierLine2::BezierLine2;
    CoinBezierLine2(Vec3 begin, Vec3 end, float least, float most) : BezierLine2(begin, end, Vec3()) {
        int side = Random::Instance().Range(0, 2) * 2 - 1;
        controlPoint = PathUtils::BesideMiddle(begin, end, float(side) * Random::Instance().Range(least, most));
    }
};

// The way of a level's reward: always the same bend to the left.
struct CoinBezierLineGameReward : BezierLine2 {
    CoinBezierLineGameReward(Vec3 begin, Vec3 end)
        : BezierLine2(begin, end, PathUtils::BesideMiddle(begin, end, -1.1f)) {}
};
