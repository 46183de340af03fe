/*
 * Builds, combines and takes apart turns and placements, with turns held as unit quaternions. A
 * product applies its right side first, and the placements in Affine get their axes by turning
 * scaled unit vectors.
 */
#include "engine/core/Math.h"

// A quaternion holds the sine and cosine of half the angle. 90 degrees about y gives Y and W of
// about 0.707, which turns the z axis onto the x axis.
Quat Quat::Euler(Vec3 degrees) {
    Vec3 half = degrees * (ToRadians / 2);
    Quat x{std::sin(half.X), 0, 0, std::cos(half.X)};
    Quat y{0, std::sin(half.Y), 0, std::cos(half.Y)};
    Quat z{0, 0, std::sin(half.Z), std::cos(half.Z)};
    return y * x * z;
}

static Vec3 Cross(Vec3 a, Vec3 b) { return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X}; }

// Expects perpendicular axes of length 1. The branches keep the square root well above 0, as each
// result is divided by it; without a turn the trace is 3, s is 4 and W is 1.
static Quat FromAxes(Vec3 x, Vec3 y, Vec3 z) {
    float trace = x.X + y.Y + z.Z;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        return {(y.Z - z.Y) / s, (z.X - x.Z) / s, (x.Y - y.X) / s, s / 4};
    }
    if (x.X > y.Y && x.X > z.Z) {
        float s = std::sqrt(1 + x.X - y.Y - z.Z) * 2;
        return {s / 4, (y.X + x.Y) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
    }
    if (y.Y > z.Z) {
        float s = std::sqrt(1 + y.Y - x.X - z.Z) * 2;
        return {(y.X + x.Y) / s, s / 4, (z.Y + y.Z) / s, (z.X - x.Z) / s};
    }
    float s = std::sqrt(1 + z.Z - x.X - y.Y) * 2;
    return {(z.X + x.Z) / s, (z.Y + y.Z) / s, s / 4, (x.Y - y.X) / s};
}

Quat Quat::Between(Vec3 forward, Vec3 up) {
    Vec3 z = forward.Normalized();
    Vec3 x = Cross(up, z).Normalized();
    // No direction, or an up along forward, leaves the sideways axis undefined: the result turns
    // nothing.
    if (z == Vec3() || x == Vec3()) return {};
    return FromAxes(x, Cross(z, x), z);
}

Vec3 Quat::ToEuler() const {
    auto degrees = [](float radians) {
        // Wraps -90 to 270, and takes rounding noise around 0 as 0 so that it doesn't show up as
        // almost 360.
        float d = std::fmod(radians * ToDegrees, 360.f);
        if (d < -1e-3f) d += 360;
        return std::abs(d) < 1e-3f || d >= 360 ? 0.f : d;
    };
    // Rounding can push this just past 1, where asin would give NaN.
    float sinX = std::clamp(2 * (W * X - Y * Z), -1.f, 1.f);
    // Looking straight up or down, y and z turn about the same line, so y takes the whole turn and
    // z is 0.
    if (std::abs(sinX) > 0.99999f) return {degrees(std::asin(sinX)), degrees(2 * std::atan2(Y, W)), 0};
    return {degrees(std::asin(sinX)), degrees(std::atan2(2 * (W * Y + X * Z), 1 - 2 * (X * X + Y * Y))),
            degrees(std::atan2(2 * (W * Z + X * Y), 1 - 2 * (X * X + Z * Z)))};
}

Quat Quat::operator*(const Quat& b) const {
    return {W * b.X + X * b.W + Y * b.Z - Z * b.Y, W * b.Y + Y * b.W + Z * b.X - X * b.Z,
            W * b.Z + Z * b.W + X * b.Y - Y * b.X, W * b.W - X * b.X - Y * b.Y - Z * b.Z};
}

Vec3 Quat::operator*(Vec3 v) const {
    Vec3 axis{X, Y, Z};
    Vec3 t = Cross(axis, v) * 2;
    return v + t * W + Cross(axis, t);
}

Affine Affine::Make(Vec3 position, const Quat& turn, Vec3 scale) {
    if (turn.X == 0 && turn.Y == 0 && turn.Z == 0) {
        return {{scale.X, 0, 0}, {0, scale.Y, 0}, {0, 0, scale.Z}, position};
    }
    return {turn * Vec3(scale.X, 0, 0), turn * Vec3(0, scale.Y, 0), turn * Vec3(0, 0, scale.Z), position};
}

Affine Affine::Inverse() const {
    Vec3 yz = Cross(AxisY, AxisZ), zx = Cross(AxisZ, AxisX), xy = Cross(AxisX, AxisY);
    float det = AxisX.X * yz.X + AxisX.Y * yz.Y + AxisX.Z * yz.Z;
    // Flattened axes have no inverse; k of 0 then makes the whole result 0 instead of infinite.
    float k = std::abs(det) > 1e-20f ? 1 / det : 0;
    Affine inverse{Vec3(yz.X, zx.X, xy.X) * k, Vec3(yz.Y, zx.Y, xy.Y) * k, Vec3(yz.Z, zx.Z, xy.Z) * k, {}};
    // Needs the inverted axes first. With a scale of 2 and an origin at x 10, the inverse has a
    // scale of 0.5 and an origin at x -5.
    inverse.Origin = -inverse.Direction(Origin);
    return inverse;
}
