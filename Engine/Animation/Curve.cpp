/*
 * Evaluates curves and colour gradients at a time and converts both from and to JSON. The
 * constructors sort the keys, and evaluation relies on that order to find the two neighbours of a
 * time by binary search. Reading checks the shape of each key first and then builds through the
 * same constructors, so keys in a file may stand in any order.
 */
#include "Engine/Animation/Curve.h"

namespace Engine {

namespace {

template <class TKey>
void Sort(std::vector<TKey>& keys) {
    // Stable, so keys with one time keep their given order and the later one wins in a step.
    std::ranges::stable_sort(keys, {}, &TKey::Time);
}

// Returns the keys before and after a time. Outside of all keys, both are the nearest one.
template <class TKey>
std::pair<const TKey*, const TKey*> Around(const std::vector<TKey>& keys, float time) {
    // Finds the first key strictly after the time. With keys at 2, 2 and 4, time 2 gives the
    // second and third. Two different keys thus never share a time, and callers may divide by
    // their distance. The keys must not be empty.
    auto after = std::ranges::upper_bound(keys, time, {}, &TKey::Time);
    if (after == keys.begin()) {
        return {&keys.front(), &keys.front()};
    }
    return {&after[-1], after == keys.end() ? &after[-1] : &*after};
}

}  // namespace

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
    Sort(_keys);
}

float Curve::At(float time) const {
    if (_keys.empty()) {
        return 0;
    }
    auto [before, after] = Around(_keys, time);
    if (before == after) {
        return before->Value;
    }
    float length = after->Time - before->Time;
    float rise = after->Value - before->Value;
    float t = (time - before->Time) / length;
    // Only the tangents that face this stretch count: the one out of the key before and the one
    // into the key after.
    if (!before->Out && !after->In) {
        return before->Value + rise * t;
    }
    // Tangents are slopes per unit of time, while `t` runs from 0 to 1, so they are scaled by the
    // length. A missing one takes the slope of the straight line.
    float out = before->Out.value_or(rise / length) * length;
    float in = after->In.value_or(rise / length) * length;
    // A cubic that gives the first value at t = 0 and the second at t = 1, as the terms in the
    // brackets then add up to the rise.
    return before->Value + t * (out + t * (3 * rise - 2 * out - in + t * (out + in - 2 * rise)));
}

Gradient::Gradient(std::vector<Key> keys) : _keys(std::move(keys)) {
    Sort(_keys);
}

Colour Gradient::At(float time) const {
    if (_keys.empty()) {
        return {};
    }
    auto [before, after] = Around(_keys, time);
    if (before == after) {
        return before->Value;
    }
    return Lerp(before->Value, after->Value, (time - before->Time) / (after->Time - before->Time));
}

}  // namespace Engine

namespace Base::Json {

namespace {

std::vector<std::vector<JsonValue>> ReadKeys(const JsonValue& json, std::size_t longest) {
    auto keys = FromValue<std::vector<std::vector<JsonValue>>>(json);
    for (const auto& key : keys) {
        // A curve passes 4 and takes keys of two or four parts; a gradient passes 2 and takes only
        // pairs.
        if (key.size() != 2 && key.size() != longest) {
            throw JsonError("", "has a key that is no list of a time and a value");
        }
    }
    return keys;
}

}  // namespace

JsonValue Codec<Engine::Curve>::Write(const Engine::Curve& curve) {
    boost::json::array keys;
    for (const auto& key : curve.Keys()) {
        boost::json::array parts{key.Time, key.Value};
        // Keys without tangents stay pairs, so they are still straight when read back.
        if (key.In || key.Out) {
            parts.push_back(key.In.value_or(0));
            parts.push_back(key.Out.value_or(0));
        }
        keys.push_back(std::move(parts));
    }
    return keys;
}

Engine::Curve Codec<Engine::Curve>::Read(const JsonValue& json) {
    std::vector<Engine::Curve::Key> keys;
    for (const auto& key : ReadKeys(json, 4)) {
        keys.push_back({FromValue<float>(key[0]), FromValue<float>(key[1])});
        if (key.size() == 4) {
            keys.back().In = FromValue<float>(key[2]);
            keys.back().Out = FromValue<float>(key[3]);
        }
    }
    return Engine::Curve(std::move(keys));
}

JsonValue Codec<Engine::Gradient>::Write(const Engine::Gradient& gradient) {
    boost::json::array keys;
    for (const auto& key : gradient.Keys()) {
        keys.push_back(boost::json::array{key.Time, ToValue(key.Value)});
    }
    return keys;
}

Engine::Gradient Codec<Engine::Gradient>::Read(const JsonValue& json) {
    std::vector<Engine::Gradient::Key> keys;
    for (const auto& key : ReadKeys(json, 2)) {
        keys.push_back({FromValue<float>(key[0]), FromValue<Engine::Colour>(key[1])});
    }
    return Engine::Gradient(std::move(keys));
}

}  // namespace Base::Json
