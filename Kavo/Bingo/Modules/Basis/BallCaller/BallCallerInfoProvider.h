/*
 * Tells whether a room calls its balls by the clock, and at which interval. Collect fills the
 * model from the room data, and the presence of the model is also what makes the module active.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"

namespace Kavo::Bingo::BallCaller {

struct BallCallerInfoModel {
    float IntervalSeconds = 0;
};

class IBallCallerInfoProvider : public Room::IModuleInfoProvider {
public:
    // Empty in rooms without balls.
    virtual const std::optional<BallCallerInfoModel>& InfoModel() const = 0;
};

inline BallCallerInfoModel ToInfoModel(const Features::RoomProgression::BallsDataModel& balls) {
    // The cast comes before the division, so 2500 ms give 2.5 seconds and not 2. Without an
    // interval the result is 0.
    return {static_cast<float>(balls.IntervalMs.value_or(0)) / 1000};
}

// The usual balls, which come by the clock. The welcome round has others.
class BallCallerInfoProvider final : public Object, public IBallCallerInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<BallCallerInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "balls"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Basis; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource) override {
        // Rooms with the welcome tutorial are left to the other provider, so that two ball callers
        // do not start together.
        if (modules.Balls && !modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome)) {
            _infoModel = ToInfoModel(*modules.Balls);
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::optional<BallCallerInfoModel> _infoModel;
};

}  // namespace Kavo::Bingo::BallCaller
