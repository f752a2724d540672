#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerInfoProvider.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"

namespace Kavo::Bingo::BallCaller {

// Calls balls from the start of the round to the first sign of its end, and runs the widget that shows them.
class BallCallerModuleController final : public Room::ModuleControllerBase {
public:
    BallCallerModuleController(Ref<IBallService> ballService, Ref<Room::IBingoRoomEventBus> roomEventBus,
                               Ref<Round::IRoundDataService> roundDataService,
                               Ref<IBallCallerInfoProvider> infoProvider, Ref<Room::IRoundExitService> exitService)
        : _ballService(std::move(ballService)),
          _roomEventBus(std::move(roomEventBus)),
          _roundDataService(std::move(roundDataService)),
          _infoProvider(std::move(infoProvider)),
          _exitService(std::move(exitService)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnRoundEnded(const Room::RoundEndedEvent&) { _ballService->Stop(); }
    void OnGracePeriodStarted(const Room::RoundEndGracePeriodStartedEvent&) { _ballService->Stop(); }
    void OnExitRequested(Room::RoundExitReason) { _ballService->Stop(); }

    Ref<IBallService> _ballService;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IRoundDataService> _roundDataService;
    Ref<IBallCallerInfoProvider> _infoProvider;
    Ref<Room::IRoundExitService> _exitService;
};

// The balls of every round but the welcome round.
class BallCallerModule final
    : public Room::ModuleBase<BallCallerModule, BallCallerInfoProvider, IBallCallerInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Registers what both kinds of ball callers have. Each adds its own IBallService and IBallCallerAnimator.
void LoadBallCallerCommon(ContainerBuilder& builder);

}  // namespace Kavo::Bingo::BallCaller
