#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::DaubAlert {

class IDaubAlertInfoProvider : public Room::IModuleInfoProvider {
public:
    // How long a number may stay undaubed after its call.
    virtual float DelaySeconds() const = 0;
};

// Returns how much of DelaySeconds() is left, because a call may be reported late. In a room without alerts there is no
// provider, and no delay.
inline float SecondsUntilAlert(const Optional<IDaubAlertInfoProvider>& alert, const Room::BallCalledEvent& call) {
    return alert ? std::max(0.f, alert->DelaySeconds() - call.ElapsedSinceCallSeconds) : 0;
}

}  // namespace Kavo::Bingo::DaubAlert
