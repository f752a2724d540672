#pragma once

#include <optional>
#include <vector>

#include "Base/Json.h"
#include "Engine/Math.h"

namespace Engine {

using namespace Base;

// A value over time: straight between its keys, or cubic where they have tangents. The end values hold outside. Of two
// keys with one time the later counts from there on, which makes a step.
//
// Written as [[time, value], ...] or [[time, value, tangent in, tangent out], ...].
class Curve {
public:
    struct Key {
        float Time = 0;
        float Value = 0;
        // Slopes before and after the key; without one the curve is straight on that side.
        std::optional<float> In;
        std::optional<float> Out;
        bool operator==(const Key&) const = default;
    };

    // Zero everywhere.
    Curve() = default;
    explicit Curve(std::vector<Key> keys);
    static Curve Constant(float value) { return Curve({{0, value}}); }
    static Curve Straight(Vector2 from, Vector2 to) { return Curve({{from.X, from.Y}, {to.X, to.Y}}); }

    float At(float time) const;
    // Sorted by time.
    const std::vector<Key>& Keys() const { return _keys; }
    bool IsEmpty() const { return _keys.empty(); }
    bool operator==(const Curve&) const = default;

private:
    std::vector<Key> _keys;
};

// A colour over time, straight between its keys; white without any. Written as [[time, "#RRGGBBAA"], ...].
class Gradient {
public:
    struct Key {
        float Time = 0;
        Colour Value;
        bool operator==(const Key&) const = default;
    };

    Gradient() = default;
    explicit Gradient(std::vector<Key> keys);

    Colour At(float time) const;
    const std::vector<Key>& Keys() const { return _keys; }
    bool operator==(const Gradient&) const = default;

private:
    std::vector<Key> _keys;
};

}  // namespace Engine

template <>
struct Base::Json::Codec<Engine::Curve> {
    static JsonValue Write(const Engine::Curve& curve);
    static Engine::Curve Read(const JsonValue& json);
};

template <>
struct Base::Json::Codec<Engine::Gradient> {
    static JsonValue Write(const Engine::Gradient& gradient);
    static Engine::Gradient Read(const JsonValue& json);
};
