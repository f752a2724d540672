#pragma once

#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Features::Lobby {

struct BcsPopupArguments {
    // After a round that the player left early.
    bool IsTryAgain = false;

    bool operator==(const BcsPopupArguments&) const = default;
};

// The last stop before a round: the player sees what the room pays, chooses the mode, and plays. It charges nothing;
// the round does when it starts.
class BcsPopupController final : public SuspendableViewController<BcsPopupArguments> {
public:
    BcsPopupController(Ref<IEventBus> events, Ref<Room::IRoomConfigsService> rooms,
                       Ref<Room::IRoomProgressService> progress)
        : _events(std::move(events)), _rooms(std::move(rooms)), _progress(std::move(progress)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<IEventBus> _events;
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
};

}  // namespace Kavo::Features::Lobby
