#include "Kavo/Features/WidgetBar/WidgetBarUnlockStates.h"

namespace Kavo::Features::WidgetBar {

using Room::RoomFeatureState;
using Room::WidgetBarUnlockStateDto;

void AddUnlockState(RoomFeatureState& state, WidgetBarUnlockStateDto announced) {
    auto& states = state.Data()->WidgetBarUnlockStates;
    if (!announced.FeatureId.empty() &&
        std::ranges::find(states, announced.FeatureId, &WidgetBarUnlockStateDto::FeatureId) == states.end()) {
        states.push_back(std::move(announced));
        state.Save();
    }
}

void RemoveUnlockState(RoomFeatureState& state, const std::string& featureId) {
    if (std::erase_if(state.Data()->WidgetBarUnlockStates,
                      [&](const auto& stored) { return stored.FeatureId == featureId; }) > 0) {
        state.Save();
    }
}

void ClearUnlockStates(RoomFeatureState& state) {
    if (!std::exchange(state.Data()->WidgetBarUnlockStates, {}).empty()) {
        state.Save();
    }
}

}  // namespace Kavo::Features::WidgetBar
