/*
 * Shows a simple lobby from which the player can enter a room with two or four cards, or open a
 * popup that closes itself or restarts the app. LobbyScopeController runs PlainLobbyController,
 * which loads its view, connects the buttons and then shows it. Taps leave the lobby as a
 * published navigation event or as a request to show PlainPopupController. Both controllers keep
 * their subscriptions in fields, because the taps come after the flow that made them has moved on.
 */
#include "App/PlainLobby.h"

#include "Engine/UI/Button.h"
#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"
#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace App {

static const ClassLogger Log("PlainLobby");

class PlainPopupView final : public BaseView {
public:
    Event<>& CloseButtonClickedEvent() { return _closeButton->Clicked; }
    Event<>& RestartButtonClickedEvent() { return _restartButton->Clicked; }

private:
    Handle<Button> _closeButton;
    Handle<Button> _restartButton;
    // Describes the private handles, so that code working by reflection can find them by name. A
    // new handle has to be added to this list as well.
    BOOST_DESCRIBE_CLASS(PlainPopupView, (BaseView), (), (), (_closeButton, _restartButton))
};
COMPONENT(PlainPopupView);

class PlainLobbyView final : public BaseView {
public:
    Event<>& PlayButtonClickedEvent() { return _playButton->Clicked; }
    Event<>& PlayFourButtonClickedEvent() { return _playFourButton->Clicked; }
    Event<>& OptionsButtonClickedEvent() { return _optionsButton->Clicked; }

private:
    Handle<Button> _playButton;
    Handle<Button> _playFourButton;
    Handle<Button> _optionsButton;
    BOOST_DESCRIBE_CLASS(PlainLobbyView, (BaseView), (), (), (_playButton, _playFourButton, _optionsButton))
};
COMPONENT(PlainLobbyView);

namespace {

class PlainPopupController final : public SuspendableViewController<> {
public:
    PlainPopupController(Ref<UIPlaceholder> placeholder, Ref<IAppRestartCommand> restart)
        : _placeholder(std::move(placeholder)), _restart(std::move(restart)) {}

private:
    // Connects both buttons before the view is shown, so that no tap on the visible popup goes
    // unheard.
    Task<> FlowAsync(CancellationToken token) override {
        auto view = co_await LoadViewAsync<PlainPopupView>("PlainPopup", _placeholder->PopupsContainer, token);
        _closeClicked = view->CloseButtonClickedEvent().Subscribe(this, &PlainPopupController::OnClose);
        _restartClicked = view->RestartButtonClickedEvent().Subscribe(this, &PlainPopupController::OnRestart);
        co_await ShowViewUnlessSuspendedAsync(token);
    }
    void OnClose() { Close(); }
    void OnRestart() { _restart->Execute(); }

    Ref<UIPlaceholder> _placeholder;
    Ref<IAppRestartCommand> _restart;
    Subscription _closeClicked;
    Subscription _restartClicked;
};

// The pending balance service and the loading reporter are optional. The flow checks each before
// using it, so the lobby also works in a scope without them.
class PlainLobbyController final : public ViewControllerWithResultBase<> {
public:
    PlainLobbyController(Ref<UIPlaceholder> placeholder, Ref<IShowPopupControllerCommand> showPopup,
                         Ref<IEventBus> events, Ref<IAnimationMediator> animations, Ref<IBackgroundMusicService> music,
                         Optional<Kavo::Features::SkuSystem::IPendingBalanceService> pending,
                         Optional<IAppLoadingTechAnalyticsReporter> loading)
        : _placeholder(std::move(placeholder)),
          _showPopup(std::move(showPopup)),
          _events(std::move(events)),
          _animations(std::move(animations)),
          _music(std::move(music)),
          _pending(std::move(pending)),
          _loading(std::move(loading)) {}

private:
    Task<> FlowAsync(CancellationToken token) override {
        // The music starts to change before the view is loaded, so it doesn't wait for the
        // loading.
        _music->CrossFadeTo(AudioCueIds::LobbyMusic);
        auto view = co_await LoadViewAsync<PlainLobbyView>("PlainLobby", _placeholder->ScreensContainer, token);
        _playClicked = view->PlayButtonClickedEvent().Subscribe([this] { Play(2); });
        _playFourClicked = view->PlayFourButtonClickedEvent().Subscribe([this] { Play(4); });
        _optionsClicked = view->OptionsButtonClickedEvent().Subscribe(this, &PlainLobbyController::OnOptions);
        co_await view->ShowAsync(token);
        // Reported after ShowAsync() has finished, so loading counts as a success once the lobby
        // is on the screen.
        if (_loading) {
            _loading->ReportSuccess();
        }
        co_await _animations->AnimateAsync(TransitionHideAnimation{}, token);
        namespace Ids = Kavo::Features::SkuSystem::RewardIds;
        // This lobby plays no reward animations of its own, so it confirms the three kinds of
        // pending rewards in one go, after the transition has ended.
        if (_pending) {
            _pending->ConfirmAll(
                {Ids::RoundCompletionReward, Ids::RoomCompletionReward, Ids::RoomTargetCarryOverAnimation});
        }
    }
    // Publishes where to go and does nothing more: leaving the lobby is up to whoever handles the
    // event.
    void Play(int cardCount) {
        _events->Publish(ScreenNavigationEvent{RoomScreenNavigationArgs{.CardCount = cardCount}});
    }
    // A click handler can't await, so the task is let go with Forget(). The lifetime token ties
    // the popup to the lobby.
    void OnOptions() { Forget(_showPopup->ShowAsync<PlainPopupController>(LifetimeToken()), Log, LifetimeToken()); }

    Ref<UIPlaceholder> _placeholder;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IEventBus> _events;
    Ref<IAnimationMediator> _animations;
    Ref<IBackgroundMusicService> _music;
    Optional<Kavo::Features::SkuSystem::IPendingBalanceService> _pending;
    Optional<IAppLoadingTechAnalyticsReporter> _loading;
    Subscription _playClicked;
    Subscription _playFourClicked;
    Subscription _optionsClicked;
};

}  // namespace

// Not a coroutine itself: it hands on the task of the inner controller, so the scope's flow lasts
// as long as that one.
Task<> LobbyScopeController::FlowAsync(CancellationToken token) {
    return ExecuteAndWaitResultAsync<PlainLobbyController>(std::move(token));
}

}  // namespace App
