/*
 * Calculates with vectors, rotations, matrices and colours, and at the end reads and writes some
 * of them as JSON. Matrices act on column vectors and have the translation in their last column,
 * so in a * b the right factor acts first; products of quaternions keep the same order. Compose
 * and Euler share one conversion from quaternion to matrix, which expects unit length. Angles are
 * degrees at the interface and radians inside.
 */
#include "Engine/Math.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "Base/Errors.h"

namespace Engine {

namespace {

// Turns each axis of a rotation into a column.
void Columns(const Quaternion& q, float (&m)[3][3]) {
    // Holds for unit quaternions. A half turn about y, (0, 1, 0, 0), gives the diagonal -1, 1, -1
    // and zeros elsewhere.
    m[0][0] = 1 - 2 * (q.Y * q.Y + q.Z * q.Z);
    m[0][1] = 2 * (q.X * q.Y - q.Z * q.W);
    m[0][2] = 2 * (q.X * q.Z + q.Y * q.W);
    m[1][0] = 2 * (q.X * q.Y + q.Z * q.W);
    m[1][1] = 1 - 2 * (q.X * q.X + q.Z * q.Z);
    m[1][2] = 2 * (q.Y * q.Z - q.X * q.W);
    m[2][0] = 2 * (q.X * q.Z - q.Y * q.W);
    m[2][1] = 2 * (q.Y * q.Z + q.X * q.W);
    m[2][2] = 1 - 2 * (q.X * q.X + q.Y * q.Y);
}

}  // namespace

bool NearlyEqual(float a, float b) {
    float larger = std::max(std::abs(a), std::abs(b));
    // The tolerance grows with the values: near 1000 it is 0.001. The tiny second term is for
    // zeros, since 0 < 0 would make 0 differ from itself.
    return std::abs(a - b) < std::max(1e-6f * larger, 8 * std::numeric_limits<float>::denorm_min());
}

Vector2 Vector2::Normalized() const {
    float length = Length();
    // Length 0 gives the default vector, where the division would give NaN.
    return length > 0 ? *this / length : Vector2{};
}

Vector3 Vector3::Normalized() const {
    float length = Length();
    return length > 0 ? *this / length : Vector3{};
}

Quaternion operator*(const Quaternion& a, const Quaternion& b) {
    return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y - a.X * b.Z + a.Y * b.W + a.Z * b.X,
            a.W * b.Z + a.X * b.Y - a.Y * b.X + a.Z * b.W, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
}

Vector3 operator*(const Quaternion& rotation, Vector3 v) {
    Vector3 axis{rotation.X, rotation.Y, rotation.Z};
    // Gives the same as the product q * v * conjugate(q) for a unit q, with less work. A quarter
    // turn about y takes (0, 0, 1) to (1, 0, 0).
    Vector3 turned = 2 * Vector3::Cross(axis, v);
    return v + rotation.W * turned + Vector3::Cross(axis, turned);
}

Vector3 Quaternion::Euler() const {
    float m[3][3];
    Columns(*this, m);
    // In the order of FromEuler, m[1][2] is -sin(x). Rounding can push it slightly beyond 1, where
    // asin would return NaN.
    float sine = std::clamp(-m[1][2], -1.0f, 1.0f);
    Vector3 angles;
    if (std::abs(sine) < 0.99999f) {
        angles = {std::asin(sine), std::atan2(m[0][2], m[2][2]), std::atan2(m[1][0], m[1][1])};
    } else {
        // Looking straight up or down, y and z turn about the same axis.
        angles = {std::copysign(Pi / 2, sine), std::atan2(-m[2][0], m[0][0]), 0};
    }
    auto degrees = [](float radians) {
        float angle = radians / Radians;
        // Negative angles move up by a full turn: -90 becomes 270.
        return angle < 0 ? angle + 360 : angle;
    };
    return {degrees(angles.X), degrees(angles.Y), degrees(angles.Z)};
}

Quaternion Quaternion::FromEuler(Vector3 degrees) {
    // Turns about z first, then x, then y. Euler takes the matrix apart in just this order, so the
    // two must change together.
    return AngleAxis(degrees.Y, {0, 1, 0}) * AngleAxis(degrees.X, {1, 0, 0}) * AngleAxis(degrees.Z, {0, 0, 1});
}

Quaternion Quaternion::AngleAxis(float degrees, Vector3 axis) {
    // A quaternion holds the sine and cosine of half the angle: 90 degrees about y give about (0,
    // 0.707, 0, 0.707).
    Vector3 part = axis.Normalized() * std::sin(degrees * Radians / 2);
    return {part.X, part.Y, part.Z, std::cos(degrees * Radians / 2)};
}

// Builds the turned axes, z along forward and y as near to up as that allows, then reads the
// quaternion from the matrix that has them as columns. A zero forward gives the default rotation.
Quaternion Quaternion::LookRotation(Vector3 forward, Vector3 up) {
    Vector3 z = forward.Normalized();
    if (z == Vector3{}) {
        return {};
    }
    Vector3 x = Vector3::Cross(up, z).Normalized();
    // Here up is zero or parallel to forward, so another one stands in. For forward (0, 1, 0) that
    // is (0, 0, -1), which makes x (1, 0, 0).
    if (x == Vector3{}) {
        x = Vector3::Cross(std::abs(z.Y) > 0.9f ? Vector3{0, 0, -z.Y} : Vector3{0, 1, 0}, z).Normalized();
    }
    Vector3 y = Vector3::Cross(z, x);
    float trace = x.X + y.Y + z.Z;
    // Each branch divides by four times one component of the result, chosen to be well away from
    // 0. For a half turn about y, W is 0 and the trace -1; y.Y is the largest, s is 4 and the
    // result (0, 1, 0, 0).
    if (trace > 0) {
        float s = 2 * std::sqrt(trace + 1);
        return {(y.Z - z.Y) / s, (z.X - x.Z) / s, (x.Y - y.X) / s, s / 4};
    }
    if (x.X > y.Y && x.X > z.Z) {
        float s = 2 * std::sqrt(1 + x.X - y.Y - z.Z);
        return {s / 4, (y.X + x.Y) / s, (z.X + x.Z) / s, (y.Z - z.Y) / s};
    }
    if (y.Y > z.Z) {
        float s = 2 * std::sqrt(1 + y.Y - x.X - z.Z);
        return {(y.X + x.Y) / s, s / 4, (z.Y + y.Z) / s, (z.X - x.Z) / s};
    }
    float s = 2 * std::sqrt(1 + z.Z - x.X - y.Y);
    return {(z.X + x.Z) / s, (z.Y + y.Z) / s, s / 4, (x.Y - y.X) / s};
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float t) {
    float cosine = a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W;
    // A quaternion and its negative are the same rotation. Flipping b where the cosine is negative
    // takes the shorter way round.
    float sign = cosine < 0 ? -1.0f : 1.0f;
    float angle = std::acos(std::min(std::abs(cosine), 1.0f));
    float from = 1 - t;
    float to = t;
    // For nearly equal rotations the sine in the divisor goes to 0, and plain linear weights are
    // close enough.
    if (angle > 1e-3f) {
        from = std::sin((1 - t) * angle) / std::sin(angle);
        to = std::sin(t * angle) / std::sin(angle);
    }
    to *= sign;
    return {a.X * from + b.X * to, a.Y * from + b.Y * to, a.Z * from + b.Z * to, a.W * from + b.W * to};
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
    Matrix4 result;
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            result.M[row][column] = a.M[row][0] * b.M[0][column] + a.M[row][1] * b.M[1][column] +
                                    a.M[row][2] * b.M[2][column] + a.M[row][3] * b.M[3][column];
        }
    }
    return result;
}

Vector3 Matrix4::Point(Vector3 p) const {
    return Direction(p) + Vector3{M[0][3], M[1][3], M[2][3]};
}

Vector3 Matrix4::Project(Vector3 p) const {
    // Point ignores the last row; dividing by what that row gives makes the perspective. It must
    // not be 0 at p.
    return Point(p) / (M[3][0] * p.X + M[3][1] * p.Y + M[3][2] * p.Z + M[3][3]);
}

Vector3 Matrix4::Direction(Vector3 d) const {
    // Leaves out the last column, so a direction is turned and scaled but not moved.
    return {M[0][0] * d.X + M[0][1] * d.Y + M[0][2] * d.Z, M[1][0] * d.X + M[1][1] * d.Y + M[1][2] * d.Z,
            M[2][0] * d.X + M[2][1] * d.Y + M[2][2] * d.Z};
}

Matrix4 Matrix4::Inverse() const {
    // What is flat still has its x and y: the normal stands in for the missing axis.
    if (M[0][2] == 0 && M[1][2] == 0 && M[2][2] == 0 && M[3][2] == 0) {
        auto normal = Vector3::Cross(Direction({1, 0, 0}), Direction({0, 1, 0})).Normalized();
        if (normal != Vector3()) {
            auto full = *this;
            full.M[0][2] = normal.X;
            full.M[1][2] = normal.Y;
            full.M[2][2] = normal.Z;
            // Ends after one more level, because the third column is no longer zero.
            auto inverse = full.Inverse();
            std::ranges::fill(inverse.M[2], 0.0f);
            return inverse;
        }
    }
    // Gauss-Jordan in double. A matrix without an inverse (something scaled to 0) gives zeros, not infinities.
    double rows[4][8] = {};
    for (int row = 0; row < 4; ++row) {
        std::copy_n(M[row], 4, rows[row]);
        // The right half starts as the identity. The steps that turn the left half into the
        // identity turn this one into the inverse.
        rows[row][4 + row] = 1;
    }
    for (int column = 0; column < 4; ++column) {
        // The largest value in the column becomes the pivot. That keeps rounding errors small, and
        // a 0 on the diagonal is no obstacle while a lower row has something else.
        int best = column;
        for (int row = column + 1; row < 4; ++row) {
            if (std::abs(rows[row][column]) > std::abs(rows[best][column])) {
                best = row;
            }
        }
        if (rows[best][column] == 0) {
            // Relies on a default Matrix4 being the identity: with these three entries cleared,
            // each point maps to the origin.
            Matrix4 none;
            none.M[0][0] = none.M[1][1] = none.M[2][2] = 0;
            return none;
        }
        std::swap(rows[best], rows[column]);
        double pivot = rows[column][column];
        for (double& value : rows[column]) {
            value /= pivot;
        }
        for (int row = 0; row < 4; ++row) {
            double factor = rows[row][column];
            // The pivot row is skipped, as it would subtract itself away.
            for (int i = 0; row != column && i < 8; ++i) {
                rows[row][i] -= factor * rows[column][i];
            }
        }
    }
    Matrix4 result;
    for (int row = 0; row < 4; ++row) {
        for (int column = 0; column < 4; ++column) {
            result.M[row][column] = static_cast<float>(rows[row][4 + column]);
        }
    }
    return result;
}

Matrix4 Matrix4::Compose(Vector3 position, const Quaternion& rotation, Vector3 scale) {
    float m[3][3];
    Columns(rotation, m);
    Matrix4 result;
    const float scales[] = {scale.X, scale.Y, scale.Z};
    const float positions[] = {position.X, position.Y, position.Z};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            // Scaling whole columns applies the scale before the rotation; the position is added
            // last.
            result.M[row][column] = m[row][column] * scales[column];
        }
        result.M[row][3] = positions[row];
    }
    return result;
}

Colour Colour::Parse(std::string_view text) {
    std::uint32_t value = 0;
    const char* end = text.data() + text.size();
    bool isLong = text.size() == 9;
    // The length is tested before the first character is read. from_chars stops at the first
    // character that isn't a hexadecimal digit, so it must have reached the end.
    if ((text.size() != 7 && !isLong) || text[0] != '#' ||
        std::from_chars(text.data() + 1, end, value, 16).ptr != end) {
        throw Base::ArgumentError("text", "\"" + std::string(text) + "\" is no colour like #RRGGBB or #RRGGBBAA.");
    }
    if (!isLong) {
        // Without alpha the colour is opaque: "#FF8000" becomes FF8000FF, which gives 1, about
        // 0.502, 0 and 1.
        value = value << 8 | 0xFF;
    }
    auto channel = [value](int shift) { return static_cast<float>(value >> shift & 0xFF) / 255.0f; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

std::string Colour::Text() const {
    std::string text = "#";
    for (float channel : {R, G, B, A}) {
        // Clamped, because two digits hold 0 to 255 and the value is an index below. 0.5 gives
        // 127.5, rounded to 128 and written as 80.
        int value = static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
        text += "0123456789ABCDEF"[value >> 4];
        text += "0123456789ABCDEF"[value & 15];
    }
    return text;
}

}  // namespace Engine

namespace Base::Json {

using namespace Engine;

static std::vector<float> ReadNumbers(const JsonValue& json, std::size_t least, std::size_t most) {
    auto numbers = FromValue<std::vector<float>>(json);
    if (numbers.size() < least || numbers.size() > most) {
        throw JsonError("", "has another number of items");
    }
    // Fills a shorter list with 0, so [1, 2] reads as the Vector3 (1, 2, 0).
    numbers.resize(most);
    return numbers;
}

JsonValue Codec<Vector2>::Write(const Vector2& vector) {
    return {vector.X, vector.Y};
}

Vector2 Codec<Vector2>::Read(const JsonValue& json) {
    auto numbers = ReadNumbers(json, 2, 2);
    return {numbers[0], numbers[1]};
}

JsonValue Codec<Vector3>::Write(const Vector3& vector) {
    return {vector.X, vector.Y, vector.Z};
}

Vector3 Codec<Vector3>::Read(const JsonValue& json) {
    auto numbers = ReadNumbers(json, 2, 3);
    return {numbers[0], numbers[1], numbers[2]};
}

JsonValue Codec<Colour>::Write(const Colour& colour) {
    // As text each channel is rounded to a step of 1/255, so a colour may come back slightly
    // changed.
    return boost::json::string(colour.Text());
}

Colour Codec<Colour>::Read(const JsonValue& json) {
    // Turns the error of Parse into a JsonError, the kind that ReadNumbers throws as well.
    try {
        return Colour::Parse(FromValue<std::string>(json));
    } catch (const ArgumentError&) {
        throw JsonError("", "is no colour like \"#RRGGBB\"");
    }
}

}  // namespace Base::Json
