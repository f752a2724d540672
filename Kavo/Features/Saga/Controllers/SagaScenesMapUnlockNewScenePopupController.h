/*
 * Declares a popup that gets two scene ids and animates the step from one to the other on the map
 * view. The ids only shape the picture: the navigation event carries the current scene of
 * _progression, so that has to be moved before this runs.
 */
#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Views/SagaScenesMapPopupView.h"

namespace Kavo::Features::Saga {

// SagaNewAreaUnlockFlowController fills these by position, and both are strings, so a swap would
// compile unnoticed.
struct SagaScenesMapUnlockNewSceneArguments {
    std::string FinishedSceneId;
    std::string NextSceneId;
};

// Shows on the map how the island after a finished one is unlocked. Behind the map, the lobby changes to that island.
class SagaScenesMapUnlockNewScenePopupController final
    : public ViewControllerWithResultBase<SagaScenesMapUnlockNewSceneArguments> {
public:
    SagaScenesMapUnlockNewScenePopupController(Ref<UIPlaceholder> placeholder, Ref<ISagaModel> saga,
                                               Ref<ISagaProgressionModel> progression, Ref<IEventBus> events)
        : _placeholder(std::move(placeholder)),
          _saga(std::move(saga)),
          _progression(std::move(progression)),
          _events(std::move(events)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> UnlockAsync(CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<IEventBus> _events;
    // Set by UnlockAsync and used again by FlowAsync to hide the map.
    Handle<SagaScenesMapPopupView> _view;
};

}  // namespace Kavo::Features::Saga
