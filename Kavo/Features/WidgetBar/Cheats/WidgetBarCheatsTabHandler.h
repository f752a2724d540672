/*
 * Brings the stored unlock states and the current room's announcement together in one developer
 * tab. Both reach the rows as JSON through two reactive strings, which BuildContent hands to the
 * rows and RefreshInfo fills.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/RoomFeature.h"

namespace Kavo::Features::WidgetBar {

// Shows what the bar below the popup before a round has to announce, and puts each of its icons there.
class WidgetBarCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    WidgetBarCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Ref<Room::RoomFeatureState> state,
                              Ref<Room::IRoomConfigsService> rooms, Ref<Room::IRoomProgressService> progress)
        : BaseCheatsTabHandler(std::move(registry)),
          _state(std::move(state)),
          _rooms(std::move(rooms)),
          _progress(std::move(progress)) {}

private:
    std::string TabId() const override { return "WidgetBar"; }
    void BuildContent() override;
    void RefreshInfo();

    Ref<Room::RoomFeatureState> _state;
    Ref<Room::IRoomConfigsService> _rooms;
    Ref<Room::IRoomProgressService> _progress;
    // Both properties are made with the handler and are never replaced, as the rows are given
    // these very objects: RefreshInfo has to set their values, and a new object would leave the
    // rows with the old one.
    const Ref<ReactiveProperty<std::string>> _unlockStatesJson = std::make_shared<ReactiveProperty<std::string>>();
    const Ref<ReactiveProperty<std::string>> _announcementJson = std::make_shared<ReactiveProperty<std::string>>();
};

}  // namespace Kavo::Features::WidgetBar
