/*
 * Places the island with the chosen purchases and nothing unlocked, then moves the camera to its
 * rest.
 */
#include "Kavo/Features/Saga/Views/SagaSceneTestPreview.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaSceneTestPreview);

void SagaSceneTestPreview::Start() {
    _sagaSceneView->Init(PurchasedItems, {}, Self(_cameraBoundingBoxFitter.Get()));
    _cameraFollower->SyncTransform(_sagaSceneView->CameraTransform());
}

}  // namespace Kavo::Features::Saga
