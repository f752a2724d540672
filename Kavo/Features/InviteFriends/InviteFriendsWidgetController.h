#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/Presentation/PopupOverlayManager.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"
#include "Kavo/Features/InviteFriends/Views/InviteFriendsWidgetView.h"
#include "Kavo/Features/Lobby/LobbyGate.h"

namespace Kavo::Features::InviteFriends {

// Shows the button while the event runs. When it is this button's turn in the lobby, friends who have joined since the
// last time are counted beside it, and a tier that they fill is celebrated in the popup.
class InviteFriendsWidgetController final : public ViewController<InviteFriendsWidgetView>,
                                            public IInitializable,
                                            public IAsyncProcessable {
public:
    InviteFriendsWidgetController(Ref<InviteFriendsFeatureConfiguration> configuration,
                                  Ref<InviteFriendsEligibilityTracker> eligibility,
                                  Ref<IShowPopupControllerCommand> showPopup, Ref<InviteFriendsFeatureState> state,
                                  Ref<IPopupOverlayManager> overlays, Ref<IAsyncProcessingQueue> queue,
                                  Ref<IUiAnalyticsTracker> analytics, Ref<Lobby::ILobbyGate> gate)
        : _configuration(std::move(configuration)),
          _eligibility(std::move(eligibility)),
          _showPopup(std::move(showPopup)),
          _state(std::move(state)),
          _overlays(std::move(overlays)),
          _queue(std::move(queue)),
          _analytics(std::move(analytics)),
          _gate(std::move(gate)) {}

    void Initialize() override;
    void Dispose() override;

    int Priority() const override { return PresentationPriority::Normal; }
    bool HasPending() const override;
    Task<> ProcessAsync(CancellationToken token) override;

private:
    using FriendList = Ref<std::vector<InvitedFriend>>;

    void Refresh();
    void OnWidgetClicked();
    Task<> OpenPopupThenDrainAsync(CancellationToken token);
    Task<> ShowPopupAsync(CancellationToken token);
    // Runs `present`, and notes that it runs, so that nothing else is presented meanwhile.
    Task<> PresentAsync(Task<> (InviteFriendsWidgetController::*present)(CancellationToken token));
    Task<> DrainPendingInvitesAsync(CancellationToken token);
    Task<> ShowPendingInvitesAsync(CancellationToken token);
    Task<> ShowTooltipAsync(InviteFriendsRunState runState, int total, CancellationToken token);

    // Whether the lobby has nothing else to show.
    bool IsLobbyFree() const;
    // The friends who wait to be counted; null if there are none.
    FriendList Waiting() const;
    // How many friends the player's present tier needs.
    int TierSize() const;

    const Ref<InviteFriendsFeatureConfiguration> _configuration;
    const Ref<InviteFriendsEligibilityTracker> _eligibility;
    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<InviteFriendsFeatureState> _state;
    const Ref<IPopupOverlayManager> _overlays;
    const Ref<IAsyncProcessingQueue> _queue;
    const Ref<IUiAnalyticsTracker> _analytics;
    const Ref<Lobby::ILobbyGate> _gate;
    CancellationSource _lifetime;
    bool _isPresenting = false;
    // Friends for whom their tier has no room. They were shown in this visit of the lobby, and wait for the next one.
    FriendList _stuck;
};

}  // namespace Kavo::Features::InviteFriends
