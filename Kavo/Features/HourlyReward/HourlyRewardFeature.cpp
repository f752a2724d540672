#include "Kavo/Features/HourlyReward/HourlyRewardFeature.h"

namespace Kavo::Features::HourlyReward {

void HourlyRewardFeatureRunChecker::Created() {
    auto follow = [this](Event<>& event) {
        _subscriptions.push_back(event.Subscribe(this, [](auto* self) { self->_changed.RaiseReporting(); }));
    };
    follow(_rooms->RoomChanged());
    // A new player is already playing when the server sends the configuration, which names the room that unlocks it.
    follow(_configuration->Changed());
}

bool HourlyRewardFeatureRunChecker::CanRun() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry && entry->Data && _rooms->CurrentRoomNumber() >= entry->Data->UnlockRoomNumber;
}

}  // namespace Kavo::Features::HourlyReward
