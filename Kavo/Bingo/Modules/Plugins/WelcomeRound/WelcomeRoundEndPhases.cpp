/*
 * Plays what follows a welcome round: the board is taken away, and once the summary closes, the
 * last part of the cinematic and the intro video lead to the lobby. Black covers the change from
 * the cinematic to the video. Each step is reported to analytics after it has finished.
 */
#include "Kavo/Bingo/Modules/Plugins/WelcomeRound/WelcomeRoundEndPhases.h"

#include "Kavo/Core/Navigation/TransitionAnimations.h"

namespace Kavo::Bingo::WelcomeRound {

using Round::WelcomeRoundStep;

static const ClassLogger Log("WelcomeRoundSummaryEndPhase");
static constexpr auto introVideo = "Video/WelcomScene/intro_short_25s.mp4";

Task<bool> WelcomeRoundDeconstructEndPhase::ExecuteAsync(CancellationToken token) {
    _audioPlayer->PlayInRoundBingoBoardExitSound();
    co_await _deconstruction->PlayAsync(std::move(token));
    co_return true;
}

Task<> WelcomeRoundSummaryEndPhase::HandleCloseAsync(CancellationToken token) {
    _analytics->ReportStep(WelcomeRoundStep::RoundSummaryCompleted);
    co_await _cinematic->PlayStep4Async(token);
    token.ThrowIfCancelled();
    _analytics->ReportStep(WelcomeRoundStep::SecondCinematicCompleted);
    // If the video can't be loaded, LoadAssetAsync() reports that, and the player goes on without it.
    auto clip = co_await _assets->LoadAssetAsync<VideoClip>(introVideo, token);
    if (clip) {
        _videoPlayer->SetClip(clip);
        // Prepared while the cinematic is still on screen, so that this wait isn't spent on a
        // black one.
        co_await _videoPlayer->PrepareAsync(token);
    }
    co_await _animations->AnimateAsync(TransitionShowAnimation{TransitionType::IrisBlack, Screen::Lobby}, token);
    // Only after the transition has covered the screen, or else the player would see the scene
    // vanish.
    _cinematic->Hide();
    // Without a clip the method ends here, with the transition still shown.
    if (clip) {
        co_await PlayVideoAsync(token);
    }
}

Task<> WelcomeRoundSummaryEndPhase::PlayVideoAsync(CancellationToken token) {
    constexpr int musicFadeMs = 1500;
    constexpr double blackSeconds = 2;
    // Runs beside the delay. The fade takes 1.5 of the 2 black seconds, which leaves half a second
    // of silence before the video.
    Forget(_music->FadeOutAsync(musicFadeMs, token), Log, token);
    co_await Delay(blackSeconds, token);
    // Not awaited, so the video already starts while the black clears.
    Forget(_animations->AnimateAsync(TransitionHideAnimation{}, token), Log, token);
    co_await _videoPlayer->PlayAsync(token, true);
    _analytics->ReportStep(WelcomeRoundStep::VideoCompleted);
    // The transition covers the screen at once, because what is left of the room lies behind the video.
    co_await _animations->AnimateAsync(TransitionShowAnimation{TransitionType::WhiteSplashLegacy, Screen::Lobby, true},
                                       token);
}

}  // namespace Kavo::Bingo::WelcomeRound
