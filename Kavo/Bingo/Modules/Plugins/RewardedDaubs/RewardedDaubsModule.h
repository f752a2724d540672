/*
 * Turns the daubs of a room into reward events and short-lived views. The module starts the
 * controller together with the settings provider, the controller reads the reward from that
 * provider at each daub, and the views come from a pool that exists only between loading and
 * stopping.
 */
#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/RewardedDaubs/DaubRewardView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Bingo::RewardedDaubs {

// Declared ahead, because the settings type below takes the module as a template argument, and the
// module in turn names that settings type as its base's argument.
class RewardedDaubsModule;
using RewardedDaubsInfoProvider = Room::ModuleSettings<RewardedDaubsModule, &Room::RoomModulesDataModel::RewardedDaubs>;

// Gives a small reward for every daub of the round, whoever made it. The reward counts among the round's rewards at
// once, and is paid with them.
class RewardedDaubsController final : public ViewControllerWithResultBase<> {
public:
    RewardedDaubsController(Ref<RewardedDaubsInfoProvider> infoProvider, Ref<Room::IBingoRoomEventBus> roomEventBus,
                            Ref<ICameraProvider> cameras, Ref<Room::IRoomLayoutView> roomLayoutView)
        : _infoProvider(std::move(infoProvider)),
          _roomEventBus(std::move(roomEventBus)),
          _cameras(std::move(cameras)),
          _roomLayoutView(std::move(roomLayoutView)) {}

private:
    // Limits the views that are kept for later, not those shown at the same time: a burst of daubs
    // may show more, and the surplus isn't kept.
    static constexpr std::size_t MaxIdleViews = 16;

    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    // Draws evenly at most from the minimum to the maximum, both included, and never returns less
    // than 0.
    int RollAmount(const Features::RoomProgression::RewardedDaubRewardDataModel& reward);
    Task<> ShowAsync(SkuItemDataModel reward, Vector3 place, CancellationToken token);

    Ref<RewardedDaubsInfoProvider> _infoProvider;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<ICameraProvider> _cameras;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Random _random;
    Handle<SceneObject> _container;  // holds all views, so that those still shown go when the room closes
    // Empty until the template is loaded and again after the stop. OnCellDaubed takes that as the
    // sign to grant nothing.
    std::optional<ObjectPool<Handle<DaubRewardView>>> _views;
};

class RewardedDaubsModule final : public Room::ModuleBase<RewardedDaubsModule, RewardedDaubsInfoProvider> {
public:
    static constexpr auto Id = "rewardedDaubs";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RewardedDaubs
