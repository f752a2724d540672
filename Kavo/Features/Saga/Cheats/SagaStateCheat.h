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

    // Builds all that is missing on the current island, and leaves its reward to be claimed. Throws if the player is on
    // no island of the map.
    void CompleteCurrentSceneUnclaimed();
    // Moves the player to the beginning of the island: those before it are finished, those after it not begun. Returns
    // false, and changes nothing, if the island is not on the map.
    bool TryMoveToScene(const std::string& sceneId);
    // Builds all that is missing on the island, without storing it.
    void CompleteScene(const SagaSceneData& scene);
    // Shows the player's island as it is now. `shownSceneId` is the island that the lobby shows so far.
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
