/*
 * Declares the controller that lets the player leave the last chance, and the module that starts
 * it. The controller takes part as a registered activity: it is given a slot, runs until an exit
 * is accepted and then waits for the round-end tasks. Its event handlers and its waiting loop meet
 * in two fields, _hasBingo and _exit.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceActivities.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"

namespace Kavo::Bingo::EndLastChance {

// Ends the last chance when the player wants to leave. A player without a bingo is asked first, and meanwhile no
// activity can begin. While an activity plays, his wish is ignored. The exit button belongs to the round chest; in a
// room without one, this controller makes a button.
class EndLastChanceController final : public Room::ModuleControllerBase {
public:
    EndLastChanceController(Ref<RoundLastChance::IRoundLastChanceActivitiesRegistry> activities,
                            Ref<RoundLastChance::ILastChanceActivityLocksHandler> locks,
                            Ref<IShowPopupControllerCommand> popups, Ref<Room::IBingoRoomEventBus> roomEventBus,
                            Ref<Room::IRoundEndTaskAwaiter> roundEndTasks, Ref<Room::IRoomLayoutView> roomLayoutView,
                            Ref<IAssetLoader> assets, Ref<IUiAnalyticsTracker> analytics)
        : _activities(std::move(activities)),
          _locks(std::move(locks)),
          _popups(std::move(popups)),
          _roomEventBus(std::move(roomEventBus)),
          _roundEndTasks(std::move(roundEndTasks)),
          _roomLayoutView(std::move(roomLayoutView)),
          _assets(std::move(assets)),
          _analytics(std::move(analytics)) {}

private:
    // Subscribes to the events before it registers the activity, so a bingo or a request is
    // noticed from then on.
    void OnStart() override;
    // Returns only when the exit is accepted, which ends the activity's execution.
    Task<> WaitForExitAsync(CancellationToken token);
    // Called only if the layout has no origin for round chest rewards.
    Task<> MakeButtonAsync(CancellationToken token);
    void OnClicked();

    Ref<RoundLastChance::IRoundLastChanceActivitiesRegistry> _activities;
    Ref<RoundLastChance::ILastChanceActivityLocksHandler> _locks;
    Ref<IShowPopupControllerCommand> _popups;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTasks;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IAssetLoader> _assets;
    Ref<IUiAnalyticsTracker> _analytics;
    // Set when the activity is initialized, and read only by MakeButtonAsync().
    Handle<RectTransform> _slot;
    // Goes from false to true with the first bingo and is never reset, so the player isn't asked
    // from then on.
    bool _hasBingo = false;
    // Stands for one exit request at a time. WaitForExitAsync() replaces it before each wait.
    CompletionSource<> _exit;
};

class EndLastChanceModule final : public Room::ModuleBase<EndLastChanceModule> {
public:
    static constexpr auto Id = "endLastChance";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Either module is enough: a room with only WildDaub gets the exit, and a room with neither
    // doesn't.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return modules.Cannon || modules.WildDaub; }
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        // This module has no settings of its own, so a plain ModuleInfo stands in for a provider.
        Room::StartWithModule<EndLastChanceController, Room::ModuleInfo<EndLastChanceModule>>(builder);
    }
};

}  // namespace Kavo::Bingo::EndLastChance
