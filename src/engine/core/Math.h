/*
 * Small value types for vectors, turns, rectangles, colours and placements, which the engine
 * passes around by copy. Angles are given in degrees and turned into radians inside. Affine
 * applies scale, then turn, then position, and both Quat and Affine products read from right to
 * left. The equality operators compare exactly, without a tolerance.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

constexpr float Pi = 3.14159265358979f;
constexpr float ToRadians = Pi / 180;
constexpr float ToDegrees = 180 / Pi;

struct Vec2 {
    float X = 0, Y = 0;

    Vec2 operator+(Vec2 b) const { return {X + b.X, Y + b.Y}; }
    Vec2 operator-(Vec2 b) const { return {X - b.X, Y - b.Y}; }
    Vec2 operator-() const { return {-X, -Y}; }
    Vec2 operator*(float k) const { return {X * k, Y * k}; }
    // Multiplies part by part, as for a scale; this is not a dot product.
    Vec2 operator*(Vec2 b) const { return {X * b.X, Y * b.Y}; }
    Vec2 operator/(float k) const { return {X / k, Y / k}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(X * X + Y * Y); }
    // A vector too short to have a usable direction gives zero instead of a division by almost
    // nothing, so callers can test for zero.
    Vec2 Normalized() const { return Length() > 1e-5f ? *this / Length() : Vec2(); }
};

struct Vec3 {
    float X = 0, Y = 0, Z = 0;

    Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    // Not explicit, so a Vec2 can be passed where a Vec3 is wanted and lies at z 0.
    constexpr Vec3(Vec2 v, float z = 0) : X(v.X), Y(v.Y), Z(z) {}
    Vec2 Flat() const { return {X, Y}; }

    Vec3 operator+(Vec3 b) const { return {X + b.X, Y + b.Y, Z + b.Z}; }
    Vec3 operator-(Vec3 b) const { return {X - b.X, Y - b.Y, Z - b.Z}; }
    Vec3 operator-() const { return {-X, -Y, -Z}; }
    Vec3 operator*(float k) const { return {X * k, Y * k, Z * k}; }
    Vec3 operator*(Vec3 b) const { return {X * b.X, Y * b.Y, Z * b.Z}; }
    Vec3 operator/(float k) const { return {X / k, Y / k, Z / k}; }
    Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    Vec3& operator-=(Vec3 b) { return *this = *this - b; }
    bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
    Vec3 Normalized() const { return Length() > 1e-5f ? *this / Length() : Vec3(); }
};

// t is not limited: 1.5 goes half the distance beyond b. Put it through Clamp01 where that must
// not happen.
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline float Clamp01(float t) { return std::clamp(t, 0.f, 1.f); }
inline float Distance(Vec2 a, Vec2 b) { return (b - a).Length(); }
inline float Distance(Vec3 a, Vec3 b) { return (b - a).Length(); }

// A turn in space. Four zeros turn nothing.
struct Quat {
    float X = 0, Y = 0, Z = 0, W = 1;

    static Quat Euler(Vec3 degrees);             // about z first, then x, then y
    static Quat Between(Vec3 forward, Vec3 up);  // looks along forward
    Vec3 ToEuler() const;                        // each angle in [0, 360)
    Quat operator*(const Quat& b) const;
    Vec3 operator*(Vec3 v) const;
    // Holds for turns of length 1, which Euler and Between give up to rounding.
    Quat Inverse() const { return {-X, -Y, -Z, W}; }
    // Compares the four numbers: a turn and its negation turn alike but are not equal.
    bool operator==(const Quat&) const = default;
};

// A rectangle by its lower left corner and size.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;

    float Right() const { return X + Width; }
    float Top() const { return Y + Height; }
    Vec2 Min() const { return {X, Y}; }
    Vec2 Max() const { return {Right(), Top()}; }
    Vec2 Size() const { return {Width, Height}; }
    Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    // The left and lower edges belong to the rectangle, the right and upper ones don't, so a point
    // on the border between two neighbours is in just one of them.
    bool Contains(Vec2 p) const { return p.X >= X && p.X < Right() && p.Y >= Y && p.Y < Top(); }
    // Rectangles that merely touch along an edge don't overlap.
    bool Overlaps(const Rect& b) const { return X < b.Right() && b.X < Right() && Y < b.Top() && b.Y < Top(); }
    bool operator==(const Rect&) const = default;
};

struct Color {
    float R = 1, G = 1, B = 1, A = 1;

    // Takes red from the highest of the three bytes: 0xff8000 gives 1, about 0.5 and 0. Bits above
    // the lowest 24 are ignored.
    static Color Hex(uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    // Tints part by part; the default, opaque white, changes nothing.
    Color operator*(const Color& b) const { return {R * b.R, G * b.G, B * b.B, A * b.A}; }
    bool operator==(const Color&) const = default;
};
inline Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}

// A placement in space as three axes and an origin.
struct Affine {
    Vec3 AxisX{1, 0, 0}, AxisY{0, 1, 0}, AxisZ{0, 0, 1}, Origin;

    static Affine Make(Vec3 position, const Quat& turn, Vec3 scale);
    Vec3 Point(Vec3 p) const { return Origin + Direction(p); }
    // Leaves the origin out, so moving the placement doesn't change a direction.
    Vec3 Direction(Vec3 d) const { return AxisX * d.X + AxisY * d.Y + AxisZ * d.Z; }
    // The result takes a point through inner first and then through this one, as a child's
    // placement goes through its parent's.
    Affine operator*(const Affine& inner) const {
        return {Direction(inner.AxisX), Direction(inner.AxisY), Direction(inner.AxisZ), Point(inner.Origin)};
    }
    Affine Inverse() const;  // an axis of length 0 stays 0
};
