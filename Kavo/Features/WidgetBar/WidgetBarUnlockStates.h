#pragma once

#include "Kavo/Features/Room/RoomFeature.h"

// The features that were announced and aren't open yet, stored with the player's way through the rooms. Each change is
// saved at once.
namespace Kavo::Features::WidgetBar {

// A feature that was announced before stays as it was.
void AddUnlockState(Room::RoomFeatureState& state, Room::WidgetBarUnlockStateDto announced);
void RemoveUnlockState(Room::RoomFeatureState& state, const std::string& featureId);
// For developers, who change the room by hand.
void ClearUnlockStates(Room::RoomFeatureState& state);

}  // namespace Kavo::Features::WidgetBar
