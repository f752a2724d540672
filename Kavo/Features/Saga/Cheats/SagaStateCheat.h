#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Saga/Commands/SagaRefreshConfigCommand.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"

namespace Kavo::Features::Saga {

// Puts the player anywhere on the map, without stars or rewards.
class SagaStateCheat final : public Object {
public:
    SagaStateCheat(Ref<ISagaProgressionModel> progression, Ref<ISagaModel> saga, Ref<SagaSaveCommand> save,
                   Ref<SagaRefreshConfigCommand> refresh, Ref<IEventBus> events, Ref<IAnimationMediator> animations)
        : _progression(std::move(progression)),
          _saga(std::move(saga)),
          _save(std::move(save)),
          _refresh(std::move(refresh)),
          _events(std::move(events)),
          _animations(std::move(animations)) {}

    // All stands, and the reward waits. Throws before the saga is there.
    void CompleteCurrentSceneUnclaimed();
    // To the beginning of that island: those before are finished, those after it not begun. False, and nothing changed,
    // for one that is not on the map.
    bool TryMoveToScene(const std::string& sceneId);
    // All stands there. Nothing is stored yet.
    void CompleteScene(const SagaSceneData& scene);
    // As it is now, in place of the one that is shown or was before.
    void ShowCurrentScene(const std::string& shownSceneId);

private:
    Ref<ISagaProgressionModel> _progression;
    Ref<ISagaModel> _saga;
    Ref<SagaSaveCommand> _save;
    Ref<SagaRefreshConfigCommand> _refresh;
    Ref<IEventBus> _events;
    Ref<IAnimationMediator> _animations;
};

}  // namespace Kavo::Features::Saga
