#pragma once

#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

namespace Kavo::Bingo {

// A visit to the current room: one round, and all that belongs to it. It runs until another screen is shown; what keeps
// the room from opening becomes its failure.
class BingoScopeController final : public ScopedControllerWithResultBase<RoomScreenNavigationArgs> {
private:
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace Kavo::Bingo
