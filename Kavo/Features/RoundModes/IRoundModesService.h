#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

namespace Kavo::Features::RoundModes {

// A way to play a room: dearer ones multiply its rewards.
struct RoundModeData {
    int Id = 0;
    bool Locked = false;
    int UnlockedFrom = 0;  // a room number
    int RoundCost = 0;     // coins
    OrderedMap<SkuId, int> RewardsMultipliers;

    int GetMultiplier(SkuId skuId) const {
        auto found = RewardsMultipliers.find(skuId);
        return found == RewardsMultipliers.end() ? 1 : found->second;
    }
};

// The mode that the player chose for the round, until its results are collected.
class IRoundModesService {
public:
    virtual ~IRoundModesService() = default;
    // 0 before the first choice.
    virtual int SelectedModeId() const = 0;
    // `modeIndex` is the mode's place among the modes of the round's room. Another index changes nothing.
    virtual void ApplySelectedMode(int modeIndex) = 0;
    // Selects mode 1.
    virtual void ResetSelectedMode() = 0;
    // Empty if the round's room doesn't have the selected mode.
    virtual std::optional<RoundModeData> GetSelectedMode() const = 0;
};

}  // namespace Kavo::Features::RoundModes
