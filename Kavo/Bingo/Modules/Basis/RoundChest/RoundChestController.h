#pragma once

#include "Kavo/Bingo/Modules/Basis/RoundChest/RoundChestWidgetView.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/FreeBoosterFlightTracker.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Features/RoundModes/IRoundModesService.h"

namespace Kavo::Bingo::RoundChest {

// Shows how everything that the round pays flies into the chest. Free uses of the last chance fly to their buttons
// instead, if there are any. It only shows: whoever grants a reward has it counted. If an animation fails, that is
// logged, and the next one plays.
class RoundChestControllerBase : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomBasis/RoundChestContainer/RoundChestWidgetView";

    RoundChestControllerBase(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Room::IBingoRoomEventBus> roomEventBus,
                             Ref<Room::IBingoRoomAudioPlayer> audioPlayer,
                             Ref<Room::IBingoRoomAnimationMediator> animations,
                             Ref<Room::IRoundEndTaskAwaiter> roundEndTasks,
                             Ref<Room::IChestRewardsTaskAwaiter> chestRewards,
                             Ref<Room::IFreeBoosterFlightTracker> freeBoosterFlights,
                             Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> buttons,
                             Ref<Features::RoundModes::IRoundModesService> modes, Ref<IA2BPresetProvider> presets,
                             Ref<IA2BFlyingPrefabProvider> prefabs, Ref<ICameraProvider> cameras,
                             Ref<IUiAnalyticsTracker> analytics)
        : _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _audioPlayer(std::move(audioPlayer)),
          _animations(std::move(animations)),
          _roundEndTasks(std::move(roundEndTasks)),
          _chestRewards(std::move(chestRewards)),
          _freeBoosterFlights(std::move(freeBoosterFlights)),
          _buttons(std::move(buttons)),
          _modes(std::move(modes)),
          _presets(std::move(presets)),
          _prefabs(std::move(prefabs)),
          _cameras(std::move(cameras)),
          _analytics(std::move(analytics)) {}

protected:
    // Lets the chest enter the round after the delay, once it is loaded.
    Task<> EnterRoundAsync(double delaySeconds);
    virtual void PlayRewardSound() {}

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;

private:
    Task<> FlowAsync(CancellationToken token) override;
    void Play(Task<> animation);
    void OpenUntilAllHasLanded();
    Task<> ReceiveAsync();
    void RevealIfHidden();
    void RevealExitButtonsOnceLanded();

    Task<> OnRewardGranted(Room::RewardGrantedAnimation reward, CancellationToken token);
    Task<> FlyToChestAsync(Room::RewardGrantedAnimation reward, CancellationToken token);
    Task<> FlyToButtonAsync(Room::RewardGrantedAnimation reward,
                            Handle<Features::SkuSystem::IFlyingSkuTargetWidgetView> button, CancellationToken token);
    Task<> OnBingoRewardGranted(Room::BingoRewardGrantedAnimation animation, CancellationToken token);
    Task<> OnBingoStampRewardEntering(Room::BingoStampRewardEnteringAnimation animation, CancellationToken token);
    Task<> OnFreeBoostersReleased(Room::LastChanceFreeBoostersReleaseAnimation animation, CancellationToken token);

    void OnBingoReceived(const Room::BingoReceivedEvent& event);
    void OnLastChanceStarted(const Room::LastChanceStartedEvent& event);
    void OnActivityStarted(const Room::LastChanceActivityStartedEvent& event);
    void OnActivityEnded(const Room::LastChanceActivityEndedEvent& event);
    void OnExitClicked();

    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<Room::IRoundEndTaskAwaiter> _roundEndTasks;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewards;
    Ref<Room::IFreeBoosterFlightTracker> _freeBoosterFlights;
    Ref<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry> _buttons;
    Ref<Features::RoundModes::IRoundModesService> _modes;
    Ref<IA2BPresetProvider> _presets;
    Ref<IA2BFlyingPrefabProvider> _prefabs;
    Ref<ICameraProvider> _cameras;
    Ref<IUiAnalyticsTracker> _analytics;

    CompletionSource<> _loaded;
    Handle<RoundChestWidgetView> _view;
    Ref<RoundLastChance::LastChanceFreeBoosterReleaseAnimator> _release;
    bool _isHidden = false;  // for an activity of the last chance
    // The exit button comes back when the activity ends, or when no free booster flies any more.
    bool _isExitAwaitingActivity = false;
    bool _isExitAwaitingFlights = false;
};

// Lets the chest enter when the round begins.
class RegularRoundChestController final : public RoundChestControllerBase {
public:
    using RoundChestControllerBase::RoundChestControllerBase;

private:
    void OnStart() override;
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void PlayRewardSound() override { _audioPlayer->PlayInRoundGachaRewardToChestSound(); }
};

// Lets the chest enter together with the room's screen.
class WelcomeRoundChestController final : public RoundChestControllerBase {
public:
    using RoundChestControllerBase::RoundChestControllerBase;

private:
    void OnStart() override;
    void OnConstructionStarted();
};

}  // namespace Kavo::Bingo::RoundChest
