/*
 * Creates the look-around layer from its template among the screens, switched off, and destroys it
 * on disposal.
 */
#include "Kavo/Features/Saga/Cameras/CameraLookAroundOverlay.h"

#include "Engine/Assets/Template.h"

namespace Kavo::Features::Saga {

CameraLookAroundOverlay::CameraLookAroundOverlay(const Ref<UIPlaceholder>& placeholder)
    : _lookAround(Instantiate(Resources::Load<Template<CameraLookAround>>("CameraLookAroundOverlay"),
                              placeholder->ScreensContainer.Get())) {
    // The first sibling lies behind the others, so screens get the touches before it.
    _lookAround->Owner().SetSiblingIndex(0);
    _lookAround->SetActive(false);
}

void CameraLookAroundOverlay::Dispose() {
    if (_lookAround) {
        Destroy(&_lookAround->Owner());
    }
}

}  // namespace Kavo::Features::Saga
