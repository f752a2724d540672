#pragma once

#include "Kavo/Core/Controllers/IAppIdleState.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Lobby/LobbyGate.h"

namespace Kavo::Features::Lobby {

// The app is idle while the lobby is ready, nobody holds the gate, and nothing covers the lobby but a page.
class AppIdleState final : public Object, public IAppIdleState {
public:
    AppIdleState(Ref<IPresentationChain> chain, Ref<ILobbyGate> gate, Ref<ScreenStateHolder> screens)
        : _chain(std::move(chain)), _gate(std::move(gate)), _screens(std::move(screens)) {}

    bool IsIdle() const override;
    // Raised each time the app becomes idle, and each time the gate is released if the app is idle then.
    Event<>& Idled() override { return _idled; }
    bool IsPageShown() const override { return _gate->IsPageShown(); }
    // For the lobby's screen: true once it has shown everything that it had to show by itself.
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
