#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomFeature.h"
#include "Kavo/Features/WidgetBar/BcsWidgetBarView.h"

namespace Kavo::Features::WidgetBar {

// Announces what later rooms bring, one thing at a time, until the player is there: then the feature is seen to open,
// once. With nothing to announce there may be a tip.
class BcsWidgetBarController final : public ViewController<BcsWidgetBarView>, public IInitializable {
public:
    static constexpr double UnlockDelaySeconds = 1;

    BcsWidgetBarController(Ref<Room::RoomFeatureState> state, Ref<Room::IRoomConfigsService> rooms,
                           Ref<Room::IRoomProgressService> progress)
        : _state(std::move(state)), _rooms(std::move(rooms)), _progress(std::move(progress)) {}

    void Initialize() override;

private:
    bool IsUnlocked(const Room::WidgetBarUnlockStateDto& feature) const {
        return _progress->CurrentRoomNumber() >= feature.UnlockRoomNumber;
    }
    // The first one to be shown. Those that open are forgotten.
    std::optional<Room::WidgetBarUnlockStateDto> TakeFeature();
    Task<> ShowAsync(Room::WidgetBarUnlockStateDto feature, CancellationToken token);

    Ref<Room::RoomFeatureState> _state;
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
};

}  // namespace Kavo::Features::WidgetBar
