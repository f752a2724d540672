#pragma once

#include "Kavo/Features/Room/RoomFeature.h"

// The features that were announced and aren't open yet, stored with the player's way through the rooms. Each change is
// saved at once.
namespace Kavo::Features::WidgetBar {

// Each feature once: what was announced first counts.
void AddUnlockState(Room::RoomFeatureState& state, Room::WidgetBarUnlockStateDto announced);
void RemoveUnlockState(Room::RoomFeatureState& state, const std::string& featureId);
// For developers, who change the room by hand.
void ClearUnlockStates(Room::RoomFeatureState& state);

}  // namespace Kavo::Features::WidgetBar
