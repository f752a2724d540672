#pragma once

#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Features/Saga/Views/BuySceneItemPopupView.h"

namespace Kavo::Features::Saga {

// Points at the first thing that the player can ever buy, until he has chosen any.
class BuySceneItemFtuePopupController final
    : public Veltrano::Controllers::ControllerWithResultBase<Handle<BuySceneItemPopupView>> {
public:
    explicit BuySceneItemFtuePopupController(Ref<IPointingFinger> finger) : _finger(std::move(finger)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<IPointingFinger> _finger;
};

}  // namespace Kavo::Features::Saga
