#pragma once

#include <boost/describe.hpp>

#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

#include "Base/Json.h"

namespace Engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float Radians = Pi / 180.0f;

// |a - b| below a millionth of the larger one. Everything that acts "only when changed" uses it.
bool NearlyEqual(float a, float b);

struct Vector2 {
    float X = 0;
    float Y = 0;

    friend Vector2 operator+(Vector2 a, Vector2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend Vector2 operator-(Vector2 a, Vector2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend Vector2 operator-(Vector2 a) { return {-a.X, -a.Y}; }
    friend Vector2 operator*(Vector2 a, Vector2 b) { return {a.X * b.X, a.Y * b.Y}; }
    friend Vector2 operator*(Vector2 a, float s) { return {a.X * s, a.Y * s}; }
    friend Vector2 operator*(float s, Vector2 a) { return a * s; }
    friend Vector2 operator/(Vector2 a, float s) { return {a.X / s, a.Y / s}; }
    Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    Vector2& operator*=(float s) { return *this = *this * s; }
    bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(X * X + Y * Y); }
    Vector2 Normalized() const;
};

struct Vector3 {
    float X = 0;
    float Y = 0;
    float Z = 0;

    Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    constexpr Vector3(Vector2 xy, float z = 0) : X(xy.X), Y(xy.Y), Z(z) {}
    friend Vector3 operator+(Vector3 a, Vector3 b) { return {a.X + b.X, a.Y + b.Y, a.Z + b.Z}; }
    friend Vector3 operator-(Vector3 a, Vector3 b) { return {a.X - b.X, a.Y - b.Y, a.Z - b.Z}; }
    friend Vector3 operator-(Vector3 a) { return {-a.X, -a.Y, -a.Z}; }
    friend Vector3 operator*(Vector3 a, Vector3 b) { return {a.X * b.X, a.Y * b.Y, a.Z * b.Z}; }
    friend Vector3 operator*(Vector3 a, float s) { return {a.X * s, a.Y * s, a.Z * s}; }
    friend Vector3 operator*(float s, Vector3 a) { return a * s; }
    friend Vector3 operator/(Vector3 a, float s) { return {a.X / s, a.Y / s, a.Z / s}; }
    Vector3& operator+=(Vector3 b) { return *this = *this + b; }
    Vector3& operator-=(Vector3 b) { return *this = *this - b; }
    Vector3& operator*=(float s) { return *this = *this * s; }
    bool operator==(const Vector3&) const = default;
    Vector2 Xy() const { return {X, Y}; }
    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
    Vector3 Normalized() const;
    static float Dot(Vector3 a, Vector3 b) { return a.X * b.X + a.Y * b.Y + a.Z * b.Z; }
    static Vector3 Cross(Vector3 a, Vector3 b) {
        return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
    }
};

inline float Lerp(float a, float b, float t) {
    return a + (b - a) * t;
}
inline Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return a + (b - a) * t;
}
inline Vector3 Lerp(Vector3 a, Vector3 b, float t) {
    return a + (b - a) * t;
}

// A rotation. Euler angles are degrees and turn about z, then x, then y.
struct Quaternion {
    float X = 0;
    float Y = 0;
    float Z = 0;
    float W = 1;

    // Turns by b first.
    friend Quaternion operator*(const Quaternion& a, const Quaternion& b);
    friend Vector3 operator*(const Quaternion& rotation, Vector3 v);
    bool operator==(const Quaternion&) const = default;
    Quaternion Inverse() const { return {-X, -Y, -Z, W}; }
    // Each from 0 to 360.
    Vector3 Euler() const;
    static Quaternion FromEuler(Vector3 degrees);
    static Quaternion AngleAxis(float degrees, Vector3 axis);
    // The identity for a zero direction.
    static Quaternion LookRotation(Vector3 forward, Vector3 up = {0, 1, 0});
    static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
};

// Column vectors: (a * b) applies b first.
struct Matrix4 {
    float M[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    friend Matrix4 operator*(const Matrix4& a, const Matrix4& b);
    Vector3 Point(Vector3 p) const;    // without perspective division
    Vector3 Project(Vector3 p) const;  // with it
    Vector3 Direction(Vector3 d) const;
    // If the matrix scales everything to nothing, its inverse takes every point to the origin. If it only flattens z,
    // the inverse still finds x and y.
    Matrix4 Inverse() const;
    static Matrix4 Compose(Vector3 position, const Quaternion& rotation, Vector3 scale);
};

// y is up: (X, Y) is the bottom left corner.
struct Rect {
    float X = 0;
    float Y = 0;
    float Width = 0;
    float Height = 0;

    float Right() const { return X + Width; }
    float Top() const { return Y + Height; }
    Vector2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
    Vector2 Size() const { return {Width, Height}; }
    bool Contains(Vector2 p) const { return p.X >= X && p.X < Right() && p.Y >= Y && p.Y < Top(); }
    bool operator==(const Rect&) const = default;
};

// sRGB, each channel 0 to 1.
struct Colour {
    float R = 1;
    float G = 1;
    float B = 1;
    float A = 1;

    friend Colour operator*(Colour a, Colour b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
    bool operator==(const Colour&) const = default;
    Colour WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    // "#RRGGBB" or "#RRGGBBAA"; throws ArgumentError for anything else.
    static Colour Parse(std::string_view text);
    std::string Text() const;  // "#RRGGBBAA"
};

inline Colour Lerp(Colour a, Colour b, float t) {
    return {Lerp(a.R, b.R, t), Lerp(a.G, b.G, t), Lerp(a.B, b.B, t), Lerp(a.A, b.A, t)};
}

BOOST_DESCRIBE_STRUCT(Vector2, (), (X, Y))
BOOST_DESCRIBE_STRUCT(Vector3, (), (X, Y, Z))
BOOST_DESCRIBE_STRUCT(Quaternion, (), (X, Y, Z, W))
BOOST_DESCRIBE_STRUCT(Rect, (), (X, Y, Width, Height))
BOOST_DESCRIBE_STRUCT(Colour, (), (R, G, B, A))

}  // namespace Engine

// In JSON, Vector2 is [x, y], Vector3 [x, y, z] or [x, y], and Colour "#RRGGBB" or "#RRGGBBAA".
template <>
struct Base::Json::Codec<Engine::Vector2> {
    static JsonValue Write(const Engine::Vector2& vector);
    static Engine::Vector2 Read(const JsonValue& json);
};
template <>
struct Base::Json::Codec<Engine::Vector3> {
    static JsonValue Write(const Engine::Vector3& vector);
    static Engine::Vector3 Read(const JsonValue& json);
};
template <>
struct Base::Json::Codec<Engine::Colour> {
    static JsonValue Write(const Engine::Colour& colour);
    static Engine::Colour Read(const JsonValue& json);
};
