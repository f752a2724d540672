/*
 * Places and shows an item of the interface, and reports an item without an image as soon as it is
 * created.
 */
#include "Kavo/Core/A2BAnimation/Flying2DObject.h"

namespace Kavo::Core {

COMPONENT(Flying2DObject);

void Flying2DObject::OnCreated() {
    Component::OnCreated();
    if (!_image) {
        ErrorHandler::Report(Errors::A2BAnimation::ImageComponentMissingError,
                             "The flying item \"" + Owner().Name() + "\" has no image.");
    }
}

void Flying2DObject::Initialize(Vector2 anchoredPosition, float scale) {
    OwnTransform().SetAnchoredPosition(anchoredPosition);
    OwnTransform().SetLocalScale(scale);
    // Comes last, so that an inactive item appears at its new place and scale.
    Owner().SetActive(true);
}

}  // namespace Kavo::Core
