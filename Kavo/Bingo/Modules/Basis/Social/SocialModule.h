/*
 * Declares the controller that drives joining and winning, and two modules of which exactly one is
 * active in a room. The controller knows the services only through their interfaces, so the same
 * code serves the normal and the welcome round. Events of the room set up, start and stop the
 * winners, while the joins run as a task before the round.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/IPlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/IBingoRoundInfoProvider.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/IPreRoundTask.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"

namespace Kavo::Bingo::Social {

// Lets the other players join before the round, and win while it runs.
class SocialModuleController final : public Room::ModuleControllerBase, public Round::IPreRoundTask {
public:
    SocialModuleController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<ISocialService> social,
                           Ref<IPlayerJoinSimulator> joining, Ref<Round::IBingoRoundInfoProvider> roundInfo,
                           Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Round::RoundStartFlowContext> startFlow)
        : _roomEventBus(std::move(roomEventBus)),
          _social(std::move(social)),
          _joining(std::move(joining)),
          _roundInfo(std::move(roundInfo)),
          _roomLayoutView(std::move(roomLayoutView)),
          _startFlow(std::move(startFlow)) {}

    // Finishes when the last player has been announced, or earlier if the app was paused or the
    // token is cancelled.
    Task<> RunPreRoundAsync(Round::PreRoundTaskContext context, CancellationToken token) override;

private:
    void OnStart() override;
    void OnStop() override;
    // Used for Setup() and again for the simulation, so both work with the same window as long as
    // the start flow stays the same.
    PlayerJoinSimulationOptions JoinOptions() const;
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event);
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    // OnStop() stops the service as well, so Stop() can come twice, or without a Start() if the
    // room closes early.
    void OnRoundEnded(const Room::RoundEndedEvent&) { _social->Stop(); }

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<ISocialService> _social;
    Ref<IPlayerJoinSimulator> _joining;
    // Its model may be absent when the round data arrives, which OnRoundDataLoaded() checks.
    Ref<Round::IBingoRoundInfoProvider> _roundInfo;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    // Tells whether this is a fast start, which shortens the joining window.
    Ref<Round::RoundStartFlowContext> _startFlow;
};

// The other players of the room.
class SocialModule final : public Room::ModuleBase<SocialModule> {
public:
    static constexpr auto Id = "social";
    static constexpr auto Type = Room::ModuleType::Basis;
    // Active unless the room has the welcome tutorial.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return !modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Takes the place of SocialModule in the welcome round, where the player is alone.
class WelcomeRoundSocialModule final : public Room::ModuleBase<WelcomeRoundSocialModule> {
public:
    static constexpr auto Id = "socialWelcomeRound";
    static constexpr auto Type = Room::ModuleType::Basis;
    // Defined as the opposite of SocialModule, so the two can't both register an ISocialService,
    // nor can both be left out. A new condition belongs in SocialModule::IsActiveIn().
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return !SocialModule::IsActiveIn(modules); }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Social
