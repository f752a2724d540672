#pragma once

#include "Kavo/Core/UI/Cameras/CameraBoundingBoxFitter.h"

namespace Kavo::Features::Saga {

// How the camera goes to what is bought, and back.
struct SagaCameraSettings {
    float CameraMinAnimationDuration = 0.6f;
    float CameraMaxAnimationDuration = 1.2f;
    float CameraZoomSpeed = 12;     // world units a second
    float ViewportPadding = 0.08f;  // a share of the screen
    // How the main camera flies to the place of a thing's own camera, and back.
    CameraTransitionData TransitionDataIn;
    CameraTransitionData TransitionDataOut;
};
BOOST_DESCRIBE_STRUCT(SagaCameraSettings, (),
                      (CameraMinAnimationDuration, CameraMaxAnimationDuration, CameraZoomSpeed, ViewportPadding,
                       TransitionDataIn, TransitionDataOut))

}  // namespace Kavo::Features::Saga
