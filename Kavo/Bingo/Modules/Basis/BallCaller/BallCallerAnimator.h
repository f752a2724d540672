#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallCallerView.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"

namespace Kavo::Bingo::BallCaller {

// A ball comes in, is named, and leaves just before the next one; the last one stays. A new ball cuts short the
// animation of the one before.
class BallCallerAnimator final : public Object, public IBallCallerAnimator {
public:
    static constexpr float ShowDurationSeconds = 0.2f;
    static constexpr float HideDurationSeconds = 0.2f;
    static constexpr float VoiceDelaySeconds = 0.2f;

    BallCallerAnimator(Ref<IBallService> ballService, Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _ballService(std::move(ballService)), _audioPlayer(std::move(audioPlayer)) {}

    void Initialize(Handle<IBallCallerView> view) override { _view = std::move(view); }
    Task<> PushBallAsync(BallData ball, CancellationToken token) override;
    void ResyncBall(BallData ball) override;
    Task<> HideBallAsync(CancellationToken token) override;
    void StartBallProgressUpdate() override;
    void StopBallProgressUpdate() override;

private:
    void Play(const BallData& ball, bool isResync);
    Task<> AnimateAsync(BallData ball, bool isResync, CancellationToken token);
    Task<> ShowAsync(BallData ball, CancellationToken token);
    Task<> NameAsync(int number, CancellationToken token);
    Task<> UpdateTimerAsync(CancellationToken token);
    float Progress() const;

    Ref<IBallService> _ballService;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Handle<IBallCallerView> _view;
    std::optional<BallData> _pushed;  // a ball that came before the progress updates ran
    std::optional<CancellationSource> _updates;
    CancellationSource _animation;
    int _visibleBallIndex = -1;
    double _timerStart = 0;
    float _timerDuration = 0;  // 0 for no timer
    float _timerInitialProgress = 0;
};

}  // namespace Kavo::Bingo::BallCaller
