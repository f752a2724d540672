/*
 * Registers the scene's provider components and, when the canvas provider is created, gives its
 * camera to whichever of its two canvases is set.
 */
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/UI/CanvasProvider.h"
#include "Kavo/Core/UI/ContainerProvider.h"

namespace Kavo::Core {

COMPONENT(CanvasProvider);
COMPONENT(CameraProvider);
COMPONENT(ContainerProvider);
COMPONENT(ShadowCameraView);

void CanvasProvider::OnCreated() {
    Component::OnCreated();
    for (const auto& canvas : {_main, _a2BAnimations}) {
        if (canvas) {
            canvas->Camera = _camera;
        }
    }
}

}  // namespace Kavo::Core
