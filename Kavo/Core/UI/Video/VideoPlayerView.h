#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/Video/VideoPlayer.h"

namespace Kavo::Core {

// Plays one film at a time over the whole screen, with a button to skip it that comes after a while.
//
//     view->SetClip(clip);
//     co_await view->PrepareAsync(token);
//     co_await view->PlayAsync(token, true);
class VideoPlayerView : public Component {
public:
    void SetClip(Ref<const VideoClip> clip);
    // Ends normally for a film that can't be played, too.
    Task<> PrepareAsync(CancellationToken token = {});
    // Plays the film until its end, or until the player taps on skip; nothing is left on the screen then. Ends at once
    // if the film isn't prepared.
    Task<> PlayAsync(CancellationToken token = {}, bool showSkipButton = false);

    void OnCreated() override;

private:
    void RevealSkipButton();
    void Hide();

    Handle<VideoPlayer> _videoPlayer;
    Handle<Button> _skipButton;
    Handle<CanvasGroup> _skipButtonGroup;
    float _skipButtonShowDelaySeconds = 5;
    float _skipButtonFadeDurationSeconds = 0.3f;
    Tween _reveal;

    BOOST_DESCRIBE_CLASS(VideoPlayerView, (Component), (), (),
                         (_videoPlayer, _skipButton, _skipButtonGroup, _skipButtonShowDelaySeconds,
                          _skipButtonFadeDurationSeconds))
};

}  // namespace Kavo::Core
