#pragma once

#include "Base/AsyncLock.h"
#include "Kavo/Core/Analytics/AppLoadingTechAnalyticsReporter.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Login/IDeletedAccountHandler.h"
#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Lobby/Ftue/DueLobbyTutorial.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Kavo/Features/Lobby/Screen/LobbyRewards.h"
#include "Kavo/Features/Lobby/Screen/LobbyScreenView.h"
#include "Kavo/Features/RateUs/IRateUsService.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::Lobby {

// One visit of the lobby. It first shows what has happened meanwhile, one thing after the other: news of the account,
// rewards to claim and to see arrive, what follows a round. Then the player can tap, and the app is idle.
class LobbyScreenController final : public ViewControllerWithResultBase<LobbyScreenNavigationArgs> {
public:
    LobbyScreenController(Ref<UIPlaceholder> placeholder, Ref<IAnimationMediator> animations,
                          Ref<IPresentationChain> chain, Ref<IBackgroundMusicService> music, Ref<IEventBus> events,
                          Ref<ScreenStateHolder> screens, Ref<IShowPopupControllerCommand> showPopup,
                          Ref<IShowPageCommand> pages, Ref<IAsyncProcessingQueue> queue, Ref<ILobbyGate> gate,
                          Ref<AppIdleState> idleState, Ref<LobbyRewardingAnimateCommand> rewards,
                          Ref<LobbyRoundPlayback> roundPlayback, Ref<SkuSystem::IPendingBalanceService> pendingBalance,
                          Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> targets,
                          Ref<LobbyPostRoundFlowTrigger> postRoundTrigger, Ref<LobbyRewardClaimsTrigger> claimsTrigger,
                          Ref<RewardClaimPopup::IRewardClaimPendingRequests> claimRequests,
                          Ref<RateUs::IRateUsService> rateUs, Ref<IDeletedAccountHandler> deletedAccount,
                          Ref<IAppLoadingTechAnalyticsReporter> loading, Ref<IUiAnalyticsTracker> analytics,
                          Ref<DueLobbyTutorial> tutorial, Ref<Saga::ICameraLookAround> lookAround);

private:
    void OnStart() override;
    void OnStopping() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;

    Task<> PrepareAsync(CancellationToken token);
    void RegisterTargets();
    void StartChildren();
    Task<> HandleStateAsync(CancellationToken token);
    Task<> HandleAfterFinishRoundState(bool showBcs, CancellationToken token);
    // Whether there was a tutorial.
    Task<bool> TryShowFtueAsync(CancellationToken token);
    // Hands out the gifts. While a page is shown, they wait until the player is back.
    Task<> RunPendingClaimRequestsAsync(CancellationToken token);
    // Waits until the claim popups that are open now have closed, and those that a flow has kept back. Some open
    // because another popup has closed, and no other flow waits for those.
    Task<> WaitForPopupsAsync(CancellationToken token);
    // The same, but also waits until nobody holds the gate and the player is back from the pages. The next popup would
    // otherwise cover what still flies to the counters. On a page, purchases may arrive meanwhile, and the player can
    // spend at once what the last round has brought.
    Task<> WaitForPlayerAsync(CancellationToken token);

    // The presentation chain calls these when something covers the lobby, and when it has gone.
    Task<> OnScreenSuspendAsync(CancellationToken token);
    Task<> OnScreenResumeAsync(CancellationToken token);
    Task<> OnScreenResumedAsync(CancellationToken token);
    void OnPageLeft();
    // `seen` lasts until the lobby is covered again.
    Task<> ComeBackAsync(Task<> claims, CancellationToken seen);
    // Shows the lobby's own popups once nobody holds the gate any more. `shown` is the lobby's return, which comes
    // first.
    Task<> ShowPopupsLaterAsync(Task<> shown, CancellationToken seen);
    Task<> ShowWhatArrivesAsync(CancellationToken seen);
    Task<> FinishComingBackAsync(CancellationToken seen);

    Task<> ShowBscAsync(bool isTryAgain);
    void OnPlay();
    void OnSettings();
    void OnSaga();
    Task<> ShowSagaAsync(CancellationToken token);
    void OnStars();
    Task<> ShowNeedStarsAsync(CancellationToken token);
    void OnCoins();
    Task<> ShowStoreAsync(CancellationToken token);

    Ref<UIPlaceholder> _placeholder;
    Ref<IAnimationMediator> _animations;
    Ref<IPresentationChain> _chain;
    Ref<IBackgroundMusicService> _music;
    Ref<IEventBus> _events;
    Ref<ScreenStateHolder> _screens;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<IShowPageCommand> _pages;
    Ref<IAsyncProcessingQueue> _queue;
    Ref<ILobbyGate> _gate;
    Ref<AppIdleState> _idleState;
    Ref<LobbyRewardingAnimateCommand> _rewards;
    Ref<LobbyRoundPlayback> _roundPlayback;
    Ref<SkuSystem::IPendingBalanceService> _pendingBalance;
    Ref<SkuSystem::FlyingSkuTargetWidgetsRegistry> _targets;
    Ref<LobbyPostRoundFlowTrigger> _postRoundTrigger;
    Ref<LobbyRewardClaimsTrigger> _claimsTrigger;
    Ref<RewardClaimPopup::IRewardClaimPendingRequests> _claimRequests;
    Ref<RateUs::IRateUsService> _rateUs;
    Ref<IDeletedAccountHandler> _deletedAccount;
    Ref<IAppLoadingTechAnalyticsReporter> _loading;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<DueLobbyTutorial> _tutorial;
    Ref<Saga::ICameraLookAround> _lookAround;

    Ref<SuspendToken> _screenToken = Make<SuspendToken>();
    Handle<ILobbyScreenView> _view;
    CancellationSource _hiding;
    CancellationSource _seen;  // until something covers the lobby
    Subscription _pageLeft;
    AsyncLock _claiming;
    AsyncLock _keptBack;  // held while the lobby's own popups wait for the gate, and until they are closed
    bool _hasRevealedView = false;
    bool _hasFinishedInitialFlow = false;
    bool _isStoreOpen = false;
    bool _isSagaOpen = false;
};

}  // namespace Kavo::Features::Lobby
