#pragma once

#include <unordered_map>

#include "Engine/Scene/ObjectPool.h"
#include "Engine/UI/Shape.h"

namespace TestAutomation {

using namespace Base;
using namespace Engine;

// Shows where synthetic fingers press and let go, above everything else, for whoever looks on or records.
class VisualFxService : public Object {
public:
    static constexpr double FadeSeconds = 0.7;

    void BeginFX(int fingerId, Vector2 position);
    void MovedFX(int fingerId, Vector2 position);
    // The mark fades away where the finger was.
    void EndedFX(int fingerId, Vector2 position);
    void Dispose() override;

private:
    Handle<Shape> CreateMark();
    void Place(const Handle<Shape>& mark, Vector2 position, Colour colour) const;

    Handle<SceneObject> _canvas;
    ObjectPool<Handle<Shape>> _pool{{.Create = [this] { return CreateMark(); },
                                     .OnGet = [](const Handle<Shape>& mark) { mark->Owner().SetActive(true); },
                                     .OnRelease = [](const Handle<Shape>& mark) { mark->Owner().SetActive(false); }}};
    std::unordered_map<int, Handle<Shape>> _active;
};

}  // namespace TestAutomation
