/*
 * Declares the ball service of the usual rounds, which is also the buffer that limits how many
 * balls may be called. The schedule holds the sequence and the times, and this class adds the
 * waiting, the events and the handling of pauses. Start begins the calls, and Extend lets them go
 * on after the buffer has run out.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallSchedule.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"

namespace Kavo::Bingo::BallCaller {

// Calls one ball an interval. Balls that were missed in a pause are caught up.
class BallService final : public Object, public IBallService, public IBallBuffer {
public:
    BallService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Round::IApplicationPauseTracker> pauseTracker)
        : _roomEventBus(std::move(roomEventBus)), _pauseTracker(std::move(pauseTracker)) {}

    // Raised for a ball that the loop calls. BallResynced instead means that the shown ball or its
    // times must be corrected at once.
    Event<BallData>& BallPushed() override { return _ballPushed; }
    Event<BallData>& BallResynced() override { return _ballResynced; }
    int TotalBallCount() const override { return _schedule.TotalBallCount(); }
    std::vector<int> RemainingBalls() const override { return _schedule.RemainingBalls(); }
    void Start(std::vector<int> ballSequence, float roundStartTimeSeconds, float intervalSeconds) override;
    void Stop() override;
    void Dispose() override { Stop(); }
    bool IsRunning() const { return _running.has_value(); }

    Event<>& Emptied() override { return _emptied; }
    // Empty either while the next ball waits for Extend, or when the schedule finds the buffer
    // expired.
    bool IsEmpty() const override { return _bufferExtension != nullptr || _schedule.IsBallsBufferExpired(); }
    std::optional<int> RemainingBufferBallsCount() const override { return _schedule.RemainingCallableCount(); }
    std::optional<float> RemainingBufferSeconds() const override;
    void Extend(int ballCount) override;
    void SetCatchUpInterval(float intervalSeconds) override { _schedule.SetCatchUpInterval(intervalSeconds); }

private:
    Task<> CallBallsAsync(CancellationToken token);
    Task<> WaitForCallAsync(CancellationToken token);
    Task<> WaitForBufferAsync(CancellationToken token);
    void Publish(const BallData& ball);
    void SyncBalls();
    void OnResumed(float pauseDurationSeconds);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IApplicationPauseTracker> _pauseTracker;
    BallCallSchedule _schedule;
    // Holds a value from Start to Stop, even after the last ball, so a new Start needs a Stop
    // first.
    std::optional<CancellationSource> _running;
    // Ends only the current wait, while cancelling _running ends the whole loop.
    CancellationSource _callWait;
    Ref<CompletionSource<>> _bufferExtension;  // set while the next ball waits for the buffer
    Event<BallData> _ballPushed;
    Event<BallData> _ballResynced;
    Event<> _emptied;
    Subscription _resumed;
};

}  // namespace Kavo::Bingo::BallCaller
