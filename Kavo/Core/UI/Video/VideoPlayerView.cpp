/*
 * Shows a clip by switching the player's object on, waits for the clip's length or a click on
 * skip, and puts everything away again. The skip button comes in through a tween of its own, which
 * Hide stops. PrepareAsync has to succeed first, since PlayAsync returns at once without it.
 */
#include "Kavo/Core/UI/Video/VideoPlayerView.h"

namespace Kavo::Core {

COMPONENT(VideoPlayerView);

static const ClassLogger Log("VideoPlayerView");

void VideoPlayerView::OnCreated() {
    Component::OnCreated();
    Hide();
}

void VideoPlayerView::SetClip(Ref<const VideoClip> clip) {
    _videoPlayer->SetClip(std::move(clip));
}

Task<> VideoPlayerView::PrepareAsync(CancellationToken token) {
    auto prepared = co_await Settled(_videoPlayer->Prepare(CancellationSource(token, LifetimeToken()).Token()));
    if (prepared.IsFailed()) {
        LogTaskError(Log, prepared.Error());
    } else {
        // Only a failure is swallowed; a cancellation goes on to the caller.
        prepared.Rethrow();
    }
}

Task<> VideoPlayerView::PlayAsync(CancellationToken token, bool showSkipButton) {
    if (!_videoPlayer->IsPrepared()) {
        co_return;
    }
    _videoPlayer->Owner().SetActive(true);
    _videoPlayer->Play();
    if (showSkipButton) {
        RevealSkipButton();
    }
    // Ends the wait for the end or for the skip button, whichever is left.
    CancellationSource playing(token, LifetimeToken());
    co_await WhenAny(Quietly(Delay(_videoPlayer->Length(), playing.Token())),
                     Quietly(_skipButton->NextClick(playing.Token())));
    playing.Cancel();
    Hide();
    // Thrown only after Hide, so that a cancelled film leaves the screen too.
    token.ThrowIfCancelled();
}

void VideoPlayerView::RevealSkipButton() {
    _skipButtonGroup->Alpha = 0;
    _reveal = Sequence()
                  .Interval(_skipButtonShowDelaySeconds)
                  .Call(this, [](VideoPlayerView* self) { self->_skipButton->Owner().SetActive(true); })
                  .Append(Tween::Fade(_skipButtonGroup, 1, _skipButtonFadeDurationSeconds))
                  .LinkTo(this);
}

void VideoPlayerView::Hide() {
    // Otherwise the sequence could still switch the skip button on after the film has gone.
    _reveal.Kill();
    _videoPlayer->Stop();
    _videoPlayer->Owner().SetActive(false);
    _skipButton->Owner().SetActive(false);
}

}  // namespace Kavo::Core
