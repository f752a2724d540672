/*
 * Turns the configured modes of a room into RoundModeData, and keeps the player's choice by
 * looking it up in the modes of the round's room.
 */
#include "Kavo/Features/RoundModes/RoundModesService.h"

#include "Base/ParseNumber.h"

namespace Kavo::Features::RoundModes {

static const ClassLogger Log("RoundModesService");

RoundModeData ToRoundModeData(const RoomProgression::BcsModeDataModel& mode) {
    RoundModeData data{.Id = mode.Id.value_or(0),
                       .Locked = mode.Locked.value_or(false),
                       .UnlockedFrom = mode.UnlockedFrom.value_or(0),
                       .RoundCost = mode.RoundCost.value_or(0)};
    if (mode.RewardsMultipliers) {
        for (const auto& [key, multiplier] : *mode.RewardsMultipliers) {
            const auto skuId = ParseNumber<int>(key);
            // A key that isn't a whole number is skipped, and the rest still counts.
            if (!skuId) {
                continue;
            }
            // Multipliers are rounded: 1.8 becomes 2. A second key for the same SKU throws instead
            // of being dropped silently.
            if (!data.RewardsMultipliers.emplace(static_cast<SkuId>(*skuId), RoundToInt<int>(multiplier)).second) {
                throw ArgumentError("mode", "The mode multiplies " + key + " twice");
            }
        }
    }
    return data;
}

void RoundModesService::ApplySelectedMode(int modeIndex) {
    auto modes = Modes();
    if (modeIndex < 0 || modeIndex >= static_cast<int>(modes.size())) {
        Log->Warn(Text::Format("ApplySelectedMode: index {0} out of range", modeIndex));
        return;
    }
    // Keeps the id, not the index, so a reordered list doesn't change the choice.
    _selectedModeId = modes[static_cast<std::size_t>(modeIndex)].Id;
}

std::optional<RoundModeData> RoundModesService::GetSelectedMode() const {
    auto modes = Modes();
    auto found = std::ranges::find(modes, _selectedModeId, &RoundModeData::Id);
    // The list is a local copy, so its element can be moved out.
    return found == modes.end() ? std::nullopt : std::optional(std::move(*found));
}

}  // namespace Kavo::Features::RoundModes
