#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Engine {

// A box along the axes of the world.
struct Bounds {
    Vector3 Min;
    Vector3 Max;

    Bounds() = default;
    Bounds(Vector3 min, Vector3 max) : Min(min), Max(max) {}
    // Around all active graphics and sprites of an object and below it; an empty box at its place if there are none.
    explicit Bounds(const SceneObject& root);

    Vector3 Centre() const { return (Min + Max) / 2; }
    Vector3 Size() const { return Max - Min; }
    void Include(Vector3 point);
    void Include(const Bounds& other);
    bool operator==(const Bounds&) const = default;
};

}  // namespace Engine
