/*
 * Declares the two phases that replace the usual end of a round in the welcome round. One removes
 * the board, and the other adds its own ending to the shared summary phase by overriding how the
 * summary looks and what happens when it closes. Both get their services through the constructor
 * and keep no other state, so nothing is carried over from one run to the next.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IFtueCinematicService.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/IWelcomeRoundAnalyticsService.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundEnd/RoundEndPhases.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/Video/VideoPlayerView.h"

namespace Kavo::Bingo::WelcomeRound {

// Clears the screen, because the summary is shown in front of the cinematic's scene.
class WelcomeRoundDeconstructEndPhase final : public Object, public Room::IRoundEndPhase {
public:
    WelcomeRoundDeconstructEndPhase(Ref<Room::IBingoRoomAudioPlayer> audioPlayer,
                                    Ref<Room::IRoundDeconstructAnimator> deconstruction)
        : _audioPlayer(std::move(audioPlayer)), _deconstruction(std::move(deconstruction)) {}
    // Takes the place that the order of phases has for removing the board.
    int Order() const override { return Room::RoundEndPhaseOrder::RoundDeconstruct; }
    // Starts the exit sound, and returns true once the board's animation has ended.
    Task<bool> ExecuteAsync(CancellationToken token) override;

private:
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<Room::IRoundDeconstructAnimator> _deconstruction;
};

// After the summary, plays the end of the intro's cinematic, and a video that tells the story. If one of them couldn't
// be loaded, the player gets to the lobby without it.
class WelcomeRoundSummaryEndPhase final : public Round::RoundSummaryEndPhaseBase {
public:
    WelcomeRoundSummaryEndPhase(Ref<Features::Room::IRoundResultsService> results,
                                Ref<Round::IFtueCinematicService> cinematic, Ref<IAnimationMediator> animations,
                                Ref<VideoPlayerView> videoPlayer, Ref<IBackgroundMusicService> music,
                                Ref<IAssetLoader> assets, Ref<Round::IWelcomeRoundAnalyticsService> analytics)
        : RoundSummaryEndPhaseBase(std::move(results)),
          _cinematic(std::move(cinematic)),
          _animations(std::move(animations)),
          _videoPlayer(std::move(videoPlayer)),
          _music(std::move(music)),
          _assets(std::move(assets)),
          _analytics(std::move(analytics)) {}

private:
    // The background stays off, because it would hide the cinematic's scene. The transition on
    // closing is off as well, since HandleCloseAsync() goes on with the cinematic and brings its
    // own transition later.
    Features::Room::RoundSummaryPresentationOptions CreatePresentationOptions() const override {
        return {.ShouldShowBackground = false, .ShouldShowTransitionOnClose = false, .ShouldShowDaughter = false};
    }
    // Continues the cinematic, then covers the screen, and plays the video if there is one.
    Task<> HandleCloseAsync(CancellationToken token) override;
    // Expects that the clip is set and prepared, and that the screen is covered. Leaves it covered
    // again, in white.
    Task<> PlayVideoAsync(CancellationToken token);

    // Must stay visible until the transition has covered it.
    Ref<Round::IFtueCinematicService> _cinematic;
    // Both covers and uncovers the screen, so each show before the video needs its hide.
    Ref<IAnimationMediator> _animations;
    Ref<VideoPlayerView> _videoPlayer;
    // Faded out before the video, which would otherwise play over the music.
    Ref<IBackgroundMusicService> _music;
    Ref<IAssetLoader> _assets;
    // Gets the steps in the order in which they end. The last one, for the video, is left out if
    // there was no clip.
    Ref<Round::IWelcomeRoundAnalyticsService> _analytics;
};

}  // namespace Kavo::Bingo::WelcomeRound
