#pragma once

#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Lobby/LobbyGate.h"

namespace Kavo::Features::Lobby {

// The app is idle in a lobby that is ready, with nothing over it and nobody who holds it.
class AppIdleState final : public Object, public IAppIdleState {
public:
    AppIdleState(Ref<IPresentationChain> chain, Ref<ILobbyGate> gate, Ref<ScreenStateHolder> screens)
        : _chain(std::move(chain)), _gate(std::move(gate)), _screens(std::move(screens)) {}

    bool IsIdle() const override;
    // Once each time it becomes idle, and after each release of the gate.
    Event<>& Idled() override { return _idled; }
    // From the lobby's screen: it has said all that it had to say.
    void SetLobbyReady(bool isReady);

    void Created() override;
    void Dispose() override;

private:
    void Refresh();
    void OnUnlocked();

    Ref<IPresentationChain> _chain;
    Ref<ILobbyGate> _gate;
    Ref<ScreenStateHolder> _screens;
    bool _isLobbyReady = false;
    bool _isAlreadyIdle = false;
    Event<> _idled;
    Subscription _changed;
    Subscription _unlocked;
};

}  // namespace Kavo::Features::Lobby
