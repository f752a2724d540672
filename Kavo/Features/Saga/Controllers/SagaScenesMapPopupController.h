#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Views/SagaScenesMapPopupView.h"

namespace Kavo::Features::Saga {

enum class SagaScenesMapCloseResult : std::int32_t {
    Undefined,
    ClosePressed,
    ScenePressed,  // the player has tapped the island that he is on
};

// The map, to look at and to visit finished islands from. Whoever runs this controller hides the screen meanwhile.
class SagaScenesMapPopupController final : public ViewControllerWithResultBase<void, SagaScenesMapCloseResult> {
public:
    SagaScenesMapPopupController(Ref<UIPlaceholder> placeholder, Ref<ISagaModel> saga,
                                 Ref<ISagaProgressionModel> progression, Ref<IAnimationMediator> animations,
                                 Ref<IUiAnalyticsTracker> analytics, Ref<SagaSceneCompletionChecker> completion)
        : _placeholder(std::move(placeholder)),
          _saga(std::move(saga)),
          _progression(std::move(progression)),
          _animations(std::move(animations)),
          _analytics(std::move(analytics)),
          _completion(std::move(completion)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Returns the id of the first island that the player taps; empty if he closes the map instead.
    Task<std::string> ChooseAsync(CancellationToken token);
    // Shows the island until the player leaves it, and then the map again, whatever goes wrong. Returns his next
    // choice.
    Task<std::string> VisitAsync(std::string sceneId, CancellationToken token);
    Task<> LeaveForAsync(std::string sceneId, CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<IAnimationMediator> _animations;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<SagaSceneCompletionChecker> _completion;
    Handle<SagaScenesMapPopupView> _view;
};

// Loads the pictures of the islands, by their ids.
Task<SagaPreviews> LoadScenePreviewsAsync(SagaScenes scenes, CancellationToken token);

}  // namespace Kavo::Features::Saga
