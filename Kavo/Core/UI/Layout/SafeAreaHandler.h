#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Keeps its rectangle, which otherwise fills its parent, clear of notches, rounded corners and system bars.
class SafeAreaHandler : public Component {
public:
    bool SafeTop = true;
    bool SafeBottom = true;

    void OnEnabled() override;
    void LateUpdate() override;
    void OnRectChanged() override { _needsUpdate = true; }

private:
    void Apply(const Engine::Rect& safe);

    Engine::Rect _lastSafeArea;
    bool _needsUpdate = true;

    BOOST_DESCRIBE_CLASS(SafeAreaHandler, (Component), (SafeTop, SafeBottom), (), ())
};

}  // namespace Kavo::Core
