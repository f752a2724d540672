/*
 * Tells whether input may reach an object, by looking for a locked group on or above it among the
 * enabled ones.
 */
#include "Engine/UI/CanvasGroup.h"

#include "Engine/UI/Running.h"

namespace Engine {

COMPONENT(CanvasGroup);

bool CanvasGroup::AllowsInput(const SceneObject& object) {
    return std::ranges::none_of(Running<CanvasGroup>::All(), [&](const CanvasGroup* group) {
        if (group->Interactable) {
            return false;
        }
        // Climbs from the object itself; running out of parents means that this group lies
        // elsewhere and has no say.
        const auto* above = &object;
        while (above && above != &group->Owner()) {
            above = above->Parent();
        }
        return above != nullptr;
    });
}

void CanvasGroup::OnEnabled() {
    Component::OnEnabled();
    Running<CanvasGroup>::Add(this);
}

void CanvasGroup::OnDisabled() {
    Running<CanvasGroup>::Remove(this);
    Component::OnDisabled();
}

}  // namespace Engine
