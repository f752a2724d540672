#pragma once

#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

namespace App {

// A lobby where one can only play, until there is the real one.
class LobbyScopeController final : public ScopedControllerWithResultBase<LobbyScreenNavigationArgs> {
    void Install(ContainerBuilder&) override {}
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace App
