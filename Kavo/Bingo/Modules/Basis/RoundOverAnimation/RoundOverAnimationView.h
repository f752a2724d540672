#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"

namespace Kavo::Bingo::RoundOverAnimation {

// A banner that slides across the room. Its clip calls OnSlideEnter and OnSlideExit.
class RoundOverAnimationView : public Component {
public:
    void SetBingoRoomAudioPlayer(Ref<Room::IBingoRoomAudioPlayer> audioPlayer) {
        _audioPlayer = std::move(audioPlayer);
    }
    // Ends a little before the banner is gone.
    Task<> ShowAsync(CancellationToken token);
    void OnSlideEnter() { _audioPlayer->PlayInRoundRoundOverEnterSound(); }
    void OnSlideExit() { _audioPlayer->PlayInRoundRoundOverExitSound(); }

    void OnCreated() override;

private:
    Handle<SceneObject> _roundOverImage;
    Handle<SceneObject> _overlay;
    Handle<ClipPlayer> _animation;
    float _completeLeadSeconds = 0;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;

    BOOST_DESCRIBE_CLASS(RoundOverAnimationView, (Component), (OnSlideEnter, OnSlideExit), (),
                         (_roundOverImage, _overlay, _animation, _completeLeadSeconds))
};

}  // namespace Kavo::Bingo::RoundOverAnimation
