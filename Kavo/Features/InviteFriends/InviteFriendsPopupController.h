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

// How far the player has come with his invitations. What has happened since the last time is counted before his eyes,
// with a reward for each tier that it fills.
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
    // The player may close it while it still counts.
    CompletionSource<> _closed;
};

// The same with a scope of its own.
class InviteFriendsPopupScopedController final : public ScopedControllerWithResultBase<> {
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace Kavo::Features::InviteFriends
