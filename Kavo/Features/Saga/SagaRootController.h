#pragma once

#include "Base/EventBus.h"
#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Saga/Commands/SagaInitCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Events/SagaNavigationEvent.h"

namespace Kavo::Features::Saga {

// The saga in the lobby: fills the models, shows the player's island or the one that is asked for, and ends what was
// left undone there. It runs as long as the lobby; the models live on.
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
    // Another copy of the player's way has taken the place of this one.
    void OnStateChanged();
    // Takes the player to where his stored way leads on the present map.
    void FollowState();
    // There may be another island now.
    void OnModelChanged() { StartRecovery(); }

    // The player's own island isn't on the map, and he is shown another one until it is back.
    bool IsCurrentSceneFallback() const;
    // The map has changed around him.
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
    CancellationSource _screen;  // of the island that is shown
    std::string _shownSceneId;
    bool _isRecovering = false;
};

}  // namespace Kavo::Features::Saga
