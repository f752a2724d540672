#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Bingo::BallCaller {

// Calls the balls of the welcome round. Each stays until somebody has daubed its number, and at least for an interval,
// in which a pause counts. A ball that is on no card stays for ever.
class BallFtueService final : public Object, public IBallService {
public:
    static constexpr float MinIntervalSeconds = 1;

    BallFtueService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Round::IApplicationPauseTracker> pauseTracker,
                    Ref<IVibrationSystem> vibration)
        : _roomEventBus(std::move(roomEventBus)),
          _pauseTracker(std::move(pauseTracker)),
          _vibration(std::move(vibration)) {}

    Event<BallData>& BallPushed() override { return _ballPushed; }
    Event<BallData>& BallResynced() override { return _ballResynced; }
    int TotalBallCount() const override { return static_cast<int>(_balls.size()); }
    std::vector<int> RemainingBalls() const override { return {_balls.begin() + _nextBall, _balls.end()}; }
    // The first ball comes inside this call, whenever the round began.
    void Start(std::vector<int> ballSequence, float roundStartTimeSeconds, float intervalSeconds) override;
    void Stop() override;
    void Dispose() override { Stop(); }

private:
    Task<> CallBallsAsync(CancellationToken token);
    void CallNextBall();
    Task<> WaitForIntervalAsync(CancellationToken token);
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnResumed(float pauseDurationSeconds);
    // Returns the current ball, as it stands now.
    BallData CurrentBall() const;
    float OwedSeconds() const;

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Round::IApplicationPauseTracker> _pauseTracker;
    Ref<IVibrationSystem> _vibration;
    std::vector<int> _balls;
    int _nextBall = 0;
    float _intervalSeconds = 0;
    float _mayGoAt = 0;  // when the current ball may leave, in game time
    CompletionSource<> _daubed;
    CancellationSource _intervalWait;
    std::optional<CancellationSource> _running;
    Event<BallData> _ballPushed;
    Event<BallData> _ballResynced;
    Subscription _cellDaubed;
    Subscription _resumed;
};

}  // namespace Kavo::Bingo::BallCaller
