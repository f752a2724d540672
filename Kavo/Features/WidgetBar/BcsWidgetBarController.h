#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomFeature.h"
#include "Kavo/Features/WidgetBar/BcsWidgetBarView.h"

namespace Kavo::Features::WidgetBar {

// Announces the features that later rooms unlock, one at a time. Once the player has reached such a room, the bar shows
// once how the feature opens, unless the server wants it to open without a word. With nothing to announce, the bar may
// show a tip.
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
    // The first announced feature that is to be shown. Features that are open by now are removed from the stored ones.
    std::optional<Room::WidgetBarUnlockStateDto> TakeFeature();
    Task<> ShowAsync(Room::WidgetBarUnlockStateDto feature, CancellationToken token);

    Ref<Room::RoomFeatureState> _state;
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
};

}  // namespace Kavo::Features::WidgetBar
