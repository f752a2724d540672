/*
 * Edits the list of announced features within the room state, and saves only if the list has
 * changed. While the state has no data, the functions do nothing.
 */
#include "Kavo/Features/WidgetBar/WidgetBarUnlockStates.h"

namespace Kavo::Features::WidgetBar {

using Room::RoomFeatureState;
using Room::WidgetBarUnlockStateDto;

void AddUnlockState(RoomFeatureState& state, WidgetBarUnlockStateDto announced) {
    if (!state.Data() || announced.FeatureId.empty()) {
        return;
    }
    auto& states = state.Data()->WidgetBarUnlockStates;
    if (std::ranges::find(states, announced.FeatureId, &WidgetBarUnlockStateDto::FeatureId) == states.end()) {
        states.push_back(std::move(announced));
        state.Save();
    }
}

void RemoveUnlockState(RoomFeatureState& state, const std::string& featureId) {
    // The number of erased entries decides whether to save, so an unknown id causes no save.
    if (state.Data() && std::erase_if(state.Data()->WidgetBarUnlockStates,
                                      [&](const auto& stored) { return stored.FeatureId == featureId; }) > 0) {
        state.Save();
    }
}

void ClearUnlockStates(RoomFeatureState& state) {
    // The exchange empties the list and returns the old one, whose content tells whether there was
    // anything to clear.
    if (state.Data() && !std::exchange(state.Data()->WidgetBarUnlockStates, {}).empty()) {
        state.Save();
    }
}

}  // namespace Kavo::Features::WidgetBar
