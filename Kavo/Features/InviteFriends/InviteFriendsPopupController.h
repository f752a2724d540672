#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Features/InviteFriends/IInviteShareService.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"
#include "Kavo/Features/InviteFriends/TierRewards.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsMainPopupView;

// Shows how far the player has come with his invitations. Friends who have joined since the last time are counted
// before his eyes, with a reward for each tier that they fill.
class InviteFriendsPopupController final : public SuspendableViewController<> {
public:
    static constexpr float ProgressAnimationDurationSeconds = 0.6f;

    InviteFriendsPopupController(Ref<UIPlaceholder> placeholder, Ref<IShowPopupControllerCommand> showPopup,
                                 Ref<InviteFriendsFeatureConfiguration> configuration,
                                 Ref<InviteFriendsFeatureState> state, Ref<TierRewards> rewards,
                                 Ref<IKeyValueStorage> storage, Ref<IInviteShareService> share,
                                 Ref<IUiAnalyticsTracker> analytics)
        : _placeholder(std::move(placeholder)),
          _showPopup(std::move(showPopup)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _rewards(std::move(rewards)),
          _storage(std::move(storage)),
          _share(std::move(share)),
          _analytics(std::move(analytics)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    void ShowTier();
    Task<> PlayPendingProgressAsync(CancellationToken token);
    void OnClose();
    void OnInfo();
    void OnInvite();

    const Ref<UIPlaceholder> _placeholder;
    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<InviteFriendsFeatureConfiguration> _configuration;
    const Ref<InviteFriendsFeatureState> _state;
    const Ref<TierRewards> _rewards;
    const Ref<IKeyValueStorage> _storage;
    const Ref<IInviteShareService> _share;
    const Ref<IUiAnalyticsTracker> _analytics;
    Handle<InviteFriendsMainPopupView> _view;
    // Completes when the player closes the popup, which he may do while friends are still being counted.
    CompletionSource<> _closed;
};

// Runs the popup in a scope of its own.
class InviteFriendsPopupScopedController final : public ScopedControllerWithResultBase<> {
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace Kavo::Features::InviteFriends
