/*
 * Declares the button that leads to the settings and the exit, and the two modules that bring it
 * into a room. For the same room data exactly one of them is active, since the condition of the
 * second is the negation of the first.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Plugins/Settings/SettingsPanelController.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"

namespace Kavo::Bingo::Settings {

// The button in the round's top panel, which opens the settings. From there the player can leave the round, after he
// has confirmed it. If the panel or the question fails, the next tap starts anew.
class SettingsButtonController final : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomPlugins/Settings/SettingsButton";

    SettingsButtonController(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<IShowPopupControllerCommand> popups,
                             Ref<Room::IRoundExitService> exitService, Ref<IUiAnalyticsTracker> analytics,
                             Ref<Room::IBingoRoomEventBus> roomEventBus)
        : _roomLayoutView(std::move(roomLayoutView)),
          _popups(std::move(popups)),
          _exitService(std::move(exitService)),
          _analytics(std::move(analytics)),
          _roomEventBus(std::move(roomEventBus)) {}

private:
    // Loops until its token is cancelled or something throws that the two steps below don't catch.
    Task<> FlowAsync(CancellationToken token) override;
    void OnRoundEnded(const Room::RoundEndedEvent& event);
    // True if the player asked for the exit; false if the panel was just closed, or failed.
    Task<bool> OpenPanelAsync(CancellationToken token);
    // Returns no answer: a confirmed exit goes to the exit service, and one after the round's end
    // is published as an event.
    Task<> ConfirmExitAsync(CancellationToken token);

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<IShowPopupControllerCommand> _popups;
    Ref<Room::IRoundExitService> _exitService;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    // Belongs to the latest question. It is a member so that OnRoundEnded can reach it while
    // ConfirmExitAsync waits.
    CancellationSource _question;
    // Nothing sets it back, so a controller serves a single round.
    bool _hasRoundEnded = false;
};

class SettingsModule final : public Room::ModuleBase<SettingsModule> {
public:
    static constexpr auto Id = "settings";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return !modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Takes the place of SettingsModule in the welcome round.
class WelcomeRoundSettingsModule final : public Room::ModuleBase<WelcomeRoundSettingsModule> {
public:
    // Differs from the id of SettingsModule, so that the two can be told apart.
    static constexpr auto Id = "settingsWelcomeRound";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // Kept as a plain negation: with a condition of its own, a room could end up with two settings
    // buttons, or with none.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return !SettingsModule::IsActiveIn(modules); }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Settings
