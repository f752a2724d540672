#pragma once

#include "Engine/Animation/StateAnimator.h"
#include "Engine/UI/CameraImage.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterPresenter.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"

namespace Kavo::Bingo::Round {

class FtueGreetingView : public Component {
public:
    const Handle<CameraImage>& Picture() const { return _picture; }
    const Handle<StateAnimator>& Animator() const { return _animator; }
    const Handle<ClickOrTimeoutPrompt>& Prompt() const { return _prompt; }
    float ShowCharacterDelaySeconds() const { return _showCharacterDelaySeconds; }

    void OnCreated() override;

private:
    Handle<CameraImage> _picture;
    Handle<StateAnimator> _animator;
    Handle<ClickOrTimeoutPrompt> _prompt;
    float _showCharacterDelaySeconds = 0.12f;

    BOOST_DESCRIBE_CLASS(FtueGreetingView, (Component), (), (),
                         (_picture, _animator, _prompt, _showCharacterDelaySeconds))
};

// The father welcomes a new player to the first round. PrepareAsync() loads the greeting while the screen is covered.
class FtueGreeting final : public Object {
public:
    FtueGreeting(Ref<IAssetLoader> assets, Ref<Character::CharacterPresenter> presenter,
                 Ref<Room::IAudioPlaybackService> audio, Ref<Room::IRoomLayoutView> roomLayoutView)
        : _assets(std::move(assets)),
          _presenter(std::move(presenter)),
          _audio(std::move(audio)),
          _roomLayoutView(std::move(roomLayoutView)) {}
    // Removes the greeting. May be called at any time.
    void Dispose() override;

    Task<> PrepareAsync(CancellationToken token);
    const Handle<StateAnimator>& Animator() const { return _view->Animator(); }
    Task<> ShowAsync(CancellationToken token);
    // Waits for the player's tap, or until the prompt's time is over.
    Task<> WaitForPlayerClickAsync(CancellationToken token);

private:
    Ref<IAssetLoader> _assets;
    Ref<Character::CharacterPresenter> _presenter;
    Ref<Room::IAudioPlaybackService> _audio;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    InstanceResource _popup;
    Handle<FtueGreetingView> _view;
    Handle<Character::CharacterFigure> _father;
};

}  // namespace Kavo::Bingo::Round
