#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/StateAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"

namespace Kavo::Bingo::Round {

// The scene of the film, far from everything else, with a camera that sees nothing but it. Its clips move the scene,
// and call the functions below for what else has to happen.
class FtueCinematicView : public Component {
public:
    void SetAudio(Ref<Room::IAudioPlaybackService> audio) { _audio = std::move(audio); }
    const Handle<ClipPlayer>& Film() const { return _film; }
    void BindGreetingAnimator(Handle<StateAnimator> animator) { _greeting = std::move(animator); }
    // WaitForOpenPopupAsync() and WaitForStartRoundAsync() end at once if the film has come that far already.
    Task<> WaitForOpenPopupAsync(CancellationToken token) const {
        return Attached(_popupOpened.Task(), std::move(token));
    }
    Task<> WaitForStartRoundAsync(CancellationToken token) const {
        return Attached(_roundStarted.Task(), std::move(token));
    }

    // The film's clips call these functions. The round waits until the popup may open, and until it may start itself.
    void OpenPopupAnimationEvent() { _popupOpened.TryComplete(); }
    void StartRoundAnimationEvent() { _roundStarted.TryComplete(); }
    void MoveGreeting(const std::string& trigger);
    void PlayCue(const std::string& cueId) { _audio->Play(cueId); }
    void FadeOutFtueAmbientEvent();

private:
    Handle<ClipPlayer> _film;

    Handle<StateAnimator> _greeting;
    Ref<Room::IAudioPlaybackService> _audio;
    CompletionSource<> _popupOpened;
    CompletionSource<> _roundStarted;

    BOOST_DESCRIBE_CLASS(FtueCinematicView, (Component),
                         (OpenPopupAnimationEvent, StartRoundAnimationEvent, MoveGreeting, PlayCue,
                          FadeOutFtueAmbientEvent),
                         (), (_film))
};

}  // namespace Kavo::Bingo::Round
