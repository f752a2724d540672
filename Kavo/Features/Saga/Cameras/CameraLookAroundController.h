/*
 * Ties looking around to the life of a controller: starting it hands over the main camera and
 * switches the input on, stopping it switches the input off. With CameraLookAround at the other
 * end, switching off also puts a turned camera back at once.
 */
#pragma once

#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Features/Saga/ICameraLookAround.h"

namespace Kavo::Features::Saga {

// As long as it runs, the player can look around on the island.
class CameraLookAroundController final : public Veltrano::Controllers::ControllerWithResultBase<> {
public:
    CameraLookAroundController(Ref<ICameraLookAround> lookAround, Ref<ICameraProvider> cameras)
        : _lookAround(std::move(lookAround)), _cameras(std::move(cameras)) {}

private:
    void OnStart() override {
        ControllerWithResultBase::OnStart();
        // The camera goes first, since CameraLookAround ignores a touch as long as it has none.
        _lookAround->SetCamera(_cameras->Main());
        _lookAround->SetActive(true);
    }
    void OnStop() override {
        _lookAround->SetActive(false);
        ControllerWithResultBase::OnStop();
    }

    Ref<ICameraLookAround> _lookAround;
    Ref<ICameraProvider> _cameras;
};

}  // namespace Kavo::Features::Saga
