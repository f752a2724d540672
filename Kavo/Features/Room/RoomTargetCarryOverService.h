#pragma once

#include "Kavo/Core/FeatureManager/FeatureState.h"
#include "Kavo/Features/Room/IRoomTargetCarryOverService.h"

namespace Kavo::Features::Room {

struct RoomTargetCarryOverDto {
    int RoomNumber = 0;
    // By how much the room's target is raised. If pending, the points that are left over, until the room's own target
    // is known.
    int CarryOver = 0;
    bool IsPending = false;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomTargetCarryOverDto, (), (RoomNumber, CarryOver, IsPending))

// Never leaves the device.
class RoomTargetCarryOverFeatureState final : public FeatureState<RoomTargetCarryOverDto> {
public:
    std::string Key() const override { return "local/room_target_carry_over"; }
};

// Knows of one room at a time: the one after the last that was completed.
class RoomTargetCarryOverService final : public Object, public IRoomTargetCarryOverService {
public:
    explicit RoomTargetCarryOverService(Ref<RoomTargetCarryOverFeatureState> state) : _state(std::move(state)) {}

    int GetCarryOverAmount(int roomNumber, int baseTargetValue) const override;
    void UpdateCarryOverAmount(int roomNumber, int leftoverAmount, int baseTargetValue) override;
    void SetPendingCarryOver(int roomNumber, int leftoverAmount) override;
    void ResolvePendingCarryOver(int roomNumber, int baseTargetValue) override;

private:
    // Replaces the stored carry-over. An amount below 1 clears it.
    void Store(RoomTargetCarryOverDto data);

    Ref<RoomTargetCarryOverFeatureState> _state;
};

}  // namespace Kavo::Features::Room
