#pragma once

#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

namespace Kavo::Features::Lobby {

// The scope of one visit of the lobby.
class LobbyScopeController : public ScopedControllerWithResultBase<LobbyScreenNavigationArgs> {
protected:
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace Kavo::Features::Lobby
