/*
 * Previews an island in a chosen state of building, with only a camera, its fitter and the
 * island's view.
 */
#pragma once

#include "Kavo/Core/UI/Cameras/TransformFollower.h"
#include "Kavo/Features/Saga/Views/SagaSceneView.h"

namespace Kavo::Features::Saga {

// Shows an island without the game: ./play --scene SagaPreview
class SagaSceneTestPreview : public Component {
public:
    // Read once, in Start(), so later changes don't show.
    std::vector<std::string> PurchasedItems;

    void Start() override;

private:
    Handle<TransformFollower> _cameraFollower;
    Handle<CameraBoundingBoxFitter> _cameraBoundingBoxFitter;
    Handle<SagaSceneView> _sagaSceneView;

    BOOST_DESCRIBE_CLASS(SagaSceneTestPreview, (Component), (PurchasedItems), (),
                         (_cameraFollower, _cameraBoundingBoxFitter, _sagaSceneView))
};

}  // namespace Kavo::Features::Saga
