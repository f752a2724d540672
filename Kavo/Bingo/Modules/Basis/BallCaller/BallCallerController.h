/*
 * Declares the controller of the called balls and the provider of its view's asset path. The
 * controller loads the view into the room's layout and shares it with _animator: the animator
 * moves the balls on it, while the controller sets the countdown. Its handlers are subscribed in
 * OnStart and react to the ball service, the room's events and the exit service.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallCallerView.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundExitService.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"

namespace Kavo::Bingo::BallCaller {

// Keeps the path out of the controller, so that another provider can supply a different view
// without a change there.
class IBallCallerAssetPathProvider {
public:
    virtual ~IBallCallerAssetPathProvider() = default;
    virtual std::string BallCallerView() const = 0;
};

class BallCallerAssetPathProvider final : public Object,
                                          public IBallCallerAssetPathProvider,
                                          public Room::IModulePreloadAssetPathProvider {
public:
    std::string BallCallerView() const override { return "BingoRoom/Prefabs/RoomBasis/BallCaller/BallCallerView"; }
    // Takes the path from the method the controller loads by, so that the preloaded asset and the
    // one in use stay the same.
    std::vector<std::string> GetMandatoryAssets() const override { return {BallCallerView()}; }
};

// Shows the called balls in the room's top panel, and counts down the last seconds for daubs.
class BallCallerController final : public ViewControllerWithResultBase<> {
public:
    BallCallerController(Ref<IBallCallerAssetPathProvider> assetPaths, Ref<Room::IRoomLayoutView> roomLayoutView,
                         Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IBallService> ballService,
                         Ref<IBallCallerAnimator> animator, Ref<Room::IRoundExitService> exitService, Ref<IClock> clock)
        : _assetPaths(std::move(assetPaths)),
          _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _ballService(std::move(ballService)),
          _animator(std::move(animator)),
          _exitService(std::move(exitService)),
          _clock(std::move(clock)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnBallPushed(const BallData& ball);
    // Has no check of _view, as the animator drops a resync while its updates aren't running, and
    // these start only once the view is set.
    void OnBallResynced(const BallData& ball) { _animator->ResyncBall(ball); }
    void OnGracePeriodStarted(const Room::RoundEndGracePeriodStartedEvent& event);
    void OnRoundEnded(const Room::RoundEndedEvent&) { StopEffects(); }
    // An exit request and the round's end may both come; StopEffects only sets things to their
    // resting state, so it can run twice.
    void OnExitRequested(Room::RoundExitReason) { StopEffects(); }
    Task<> CountDownAsync(float seconds, CancellationToken token);
    void StopEffects();

    Ref<IBallCallerAssetPathProvider> _assetPaths;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IBallService> _ballService;
    Ref<IBallCallerAnimator> _animator;
    Ref<Room::IRoundExitService> _exitService;
    // The countdown compares this with a fixed end time instead of adding up frames, so slow
    // frames don't lengthen it.
    Ref<IClock> _clock;
    // Empty until FlowAsync has loaded it. OnStop, OnGracePeriodStarted and StopEffects check it;
    // CountDownAsync relies on the check of its caller.
    Handle<IBallCallerView> _view;
};

}  // namespace Kavo::Bingo::BallCaller
