#pragma once

#include "Engine/UI/Button.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosterReleaseAnimator.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Features/Chest/Chest3DViews.h"

namespace Kavo::Bingo::RoundChest {

// The chest at the side of the cards, and the way out of the last chance beside it.
class RoundChestWidgetView : public Component, public RoundLastChance::IFreeBoosterChestView {
public:
    Event<>& ExitButtonClicked() { return _exitButton->Clicked; }
    Handle<SceneObject> ChestContainer() const { return &_chestContainer->Owner(); }
    // The chest stays hidden until PlayEnterRoundAnimationAsync().
    void Initialize(Handle<Features::Chest::InRoundChest3DView> chest, Ref<Room::IChestRewardsTaskAwaiter> rewards,
                    Ref<Room::IBingoRoomAudioPlayer> audioPlayer);

    Handle<RectTransform> RewardsOrigin() const override { return _chest->RewardsOrigin(); }
    Task<> PlayEnterRoundAnimationAsync(CancellationToken token);
    // Opens the chest until all rewards have landed. While that goes on, a further call ends at once.
    Task<> PlayRewardAnimationAsync(CancellationToken token);
    Task<> PlayRewardEnteringAnimationAsync(CancellationToken token) override {
        return _chest->PlayRewardEnteringAnimationAsync(std::move(token));
    }
    Task<> CloseAfterReleaseAsync(CancellationToken token) override;
    void PlayLastChanceBoosterRewardEffect() { _chest->PlayLastChanceBoosterRewardEffect(); }
    // If boosters are about to leave the chest, it moves without a delay, and the caller has to show the exit button.
    Task<> PlayLastChanceTransitionAnimationAsync(bool hasPendingRelease, CancellationToken token);
    // HideAsync() moves the chest below the screen, and ShowAsync() brings it back.
    Task<> HideAsync(CancellationToken token);
    Task<> ShowAsync(CancellationToken token);

    Task<> PlayExitButtonAppearAnimationAsync(CancellationToken token);
    void HideExitButtons() { _exitButtonsContainer->Owner().SetActive(false); }
    // Sets what the exit button says: with a bingo the player quits, without one he gives up.
    void SetBingoAchieved(bool isAchieved);

    void OnCreated() override;

private:
    Vector2 LeftOfScreen() const;
    Vector2 BelowScreen() const { return {_place.X, _place.Y - _offscreenOffset}; }

    Handle<RectTransform> _chestContent;
    Handle<RectTransform> _chestContainer;
    Handle<Button> _exitButton;
    Handle<RectTransform> _exitButtonsContainer;
    Handle<SceneObject> _quitButtonContent;
    Handle<SceneObject> _giveUpButtonContent;
    float _offscreenOffset = 400;
    float _slideDurationSeconds = 0.35f;

    Handle<Features::Chest::InRoundChest3DView> _chest;
    Ref<Room::IChestRewardsTaskAwaiter> _rewards;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Vector2 _place;
    bool _isCollecting = false;
    bool _isTamboTime = false;

    BOOST_DESCRIBE_CLASS(RoundChestWidgetView, (Component), (), (),
                         (_chestContent, _chestContainer, _exitButton, _exitButtonsContainer, _quitButtonContent,
                          _giveUpButtonContent, _offscreenOffset, _slideDurationSeconds))
};

}  // namespace Kavo::Bingo::RoundChest
