/*
 * Remembers the chosen mode as a mere id and resolves it against the configuration of the round's
 * room whenever the mode is asked for. So the choice can outlive a change of room, and then finds
 * no mode.
 */
#pragma once

#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"

namespace Kavo::Features::RoundModes {

// Converts a mode of the room's configuration. Throws if that multiplies a SKU twice.
RoundModeData ToRoundModeData(const RoomProgression::BcsModeDataModel& mode);

class RoundModesService final : public Object, public IRoundModesService {
public:
    static constexpr int DefaultMode = 1;

    RoundModesService(Ref<Room::IRoomProgressService> progress, Ref<Room::IRoomConfigsService> configs)
        : _progress(std::move(progress)), _configs(std::move(configs)) {}

    int SelectedModeId() const override { return _selectedModeId; }
    void ApplySelectedMode(int modeIndex) override;
    void ResetSelectedMode() override { _selectedModeId = DefaultMode; }
    std::optional<RoundModeData> GetSelectedMode() const override;

private:
    // Read anew on each call, as the round's room number may have changed.
    std::vector<RoundModeData> Modes() const {
        return _configs->GetRoomTargetConfig(_progress->RoundRoomNumber()).RoundModes;
    }

    Ref<Room::IRoomProgressService> _progress;
    Ref<Room::IRoomConfigsService> _configs;
    // Starts at 0, while a reset gives 1.
    int _selectedModeId = 0;
};

}  // namespace Kavo::Features::RoundModes
