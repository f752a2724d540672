#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Saga/Commands/SagaInitCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"

namespace Kavo::Features::Saga {

// Runs the saga in the lobby: fills the models, shows the player's island or another one on request, and completes what
// was left undone at the end of an island. It runs as long as the lobby; the models live on.
class SagaRootController final : public Veltrano::Controllers::ControllerWithResultBase<> {
public:
    SagaRootController(Ref<ISagaProgressionModel> progression, Ref<IEventBus> events, Ref<SagaInitCommand> init,
                       Ref<Lobby::ILobbyGate> gate, Ref<IAppIdleState> idle, Ref<ISagaModel> saga,
                       Ref<SagaSceneCompletionChecker> completion, Ref<SagaFeatureState> state,
                       Ref<IAnimationMediator> animations)
        : _progression(std::move(progression)),
          _events(std::move(events)),
          _init(std::move(init)),
          _gate(std::move(gate)),
          _idle(std::move(idle)),
          _saga(std::move(saga)),
          _completion(std::move(completion)),
          _state(std::move(state)),
          _animations(std::move(animations)) {}

private:
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;

    void OnSagaNavigationEvent(const SagaNavigationEvent& event);
    // Called when another copy of the progress has replaced the stored one.
    void OnStateChanged();
    // Takes over the stored progress, and shows the island where the player is now.
    void FollowState();
    // The map may have a new island for a player who has finished all others.
    void OnModelChanged() { StartRecovery(); }

    // Whether the player's own island isn't on the map, so that he is on another one until it is back.
    bool IsCurrentSceneFallback() const;
    // Whether a new map lacks the island that the player is on.
    bool IsOffMap() const;
    bool IsRecoveryDue() const;
    void StartRecovery();
    Task<> RecoverAsync(bool isLobbyWaiting, CancellationToken token);
    Task<> WaitForLobbyReadyAsync(CancellationToken token);

    Ref<ISagaProgressionModel> _progression;
    Ref<IEventBus> _events;
    Ref<SagaInitCommand> _init;
    Ref<Lobby::ILobbyGate> _gate;
    Ref<IAppIdleState> _idle;
    Ref<ISagaModel> _saga;
    Ref<SagaSceneCompletionChecker> _completion;
    Ref<SagaFeatureState> _state;
    Ref<IAnimationMediator> _animations;
    CancellationSource _screen;  // ends the island that is shown
    std::string _shownSceneId;
    bool _isRecovering = false;
};

}  // namespace Kavo::Features::Saga
