#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"

namespace Kavo::Features::Saga {

struct SagaShowCompletedSceneArguments {
    std::string SceneId;
};

// Lets the player visit a finished island. The screen is covered when this begins, and when it ends. However it ends,
// his own island is shown again then.
class SagaShowCompletedSceneController final : public ViewControllerWithResultBase<SagaShowCompletedSceneArguments> {
public:
    SagaShowCompletedSceneController(Ref<ISagaProgressionModel> progression, Ref<UIPlaceholder> placeholder,
                                     Ref<IEventBus> events, Ref<IUiAnalyticsTracker> analytics,
                                     Ref<IAnimationMediator> animations)
        : _progression(std::move(progression)),
          _placeholder(std::move(placeholder)),
          _events(std::move(events)),
          _analytics(std::move(analytics)),
          _animations(std::move(animations)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> VisitAsync(CancellationToken token);

    Ref<ISagaProgressionModel> _progression;
    Ref<UIPlaceholder> _placeholder;
    Ref<IEventBus> _events;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<IAnimationMediator> _animations;
    bool _isUncovered = false;
};

}  // namespace Kavo::Features::Saga
