#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Engine {

// Fades, locks or lets taps through for everything below it.
class CanvasGroup : public Component {
public:
    float Alpha = 1;  // multiplies down the tree; at 0, graphics still catch taps
    bool Interactable = true;
    bool BlocksRaycasts = true;

    // Whether all groups on and above the object are interactable.
    static bool AllowsInput(const SceneObject& object);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (Alpha, Interactable, BlocksRaycasts), (), ())
};

}  // namespace Engine
