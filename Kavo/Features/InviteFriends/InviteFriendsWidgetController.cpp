/*
 * Presents joined friends at the lobby button, and is started either by the lobby's queue through
 * ProcessAsync or by a tap, which opens the popup first. Both ways pass through PresentAsync,
 * whose flag keeps a second presentation from starting, and end in DrainPendingInvitesAsync. The
 * drain stages the friends and shows them batch by batch for as long as the lobby stays free. Each
 * batch gets a tooltip, and then either a step of progress is stored or the popup takes over.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsWidgetController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/InviteFriends/InviteFriendsPopupController.h"
#include "Kavo/Features/InviteFriends/InviteFriendsProgressPlanner.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Features::InviteFriends {

static const ClassLogger Log("InviteFriendsWidgetController");

void InviteFriendsWidgetController::Initialize() {
    AddDisposable(_eligibility->Changed().Subscribe(this, &InviteFriendsWidgetController::Refresh));
    AddDisposable(View()->Clicked().Subscribe(this, &InviteFriendsWidgetController::OnWidgetClicked));
    _queue->Register(Self(this));
    Refresh();
}

void InviteFriendsWidgetController::Dispose() {
    _queue->Unregister(Self(this));
    // A running presentation checks this token after its awaits, so it doesn't go on to change the
    // state once the controller is disposed.
    _lifetime.Cancel();
    ViewController::Dispose();
}

void InviteFriendsWidgetController::Refresh() {
    View()->SetVisible(_eligibility->CanRun());
}

InviteFriendsWidgetController::FriendList InviteFriendsWidgetController::Waiting() const {
    const auto runState = _state->LocalState();
    // Callers compare the returned reference, not the names in it: the same list means that nobody
    // has been counted since.
    return runState && runState->WaitingCount() > 0 ? runState->InvitedFriends : nullptr;
}

int InviteFriendsWidgetController::TierSize() const {
    const auto entry = _configuration->GetActiveEntry();
    const auto* tier =
        entry ? InviteFriendsProgressPlanner::CurrentTier(entry->Data->Tiers, _state->LocalState().get()) : nullptr;
    // Zero stands for no active entry or no present tier. HasPending and the drain both take it as
    // nothing to show.
    return tier ? InviteFriendsProgressPlanner::GetTotalMilestones(*tier) : 0;
}

// An offer that came up by itself closes before its reward is collected, and the queue then goes on. The gate is locked
// until the reward is collected, so the friends don't lie over it. While the lobby hands out gifts, its buttons are
// hidden.
bool InviteFriendsWidgetController::IsLobbyFree() const {
    return !_gate->IsLocked() && !_gate->IsPageShown() && View()->IsInSight();
}

bool InviteFriendsWidgetController::HasPending() const {
    // The last condition holds back friends who were shown but couldn't be counted, until another
    // list takes their place. _stuck must be tested for null first: otherwise two nulls would be
    // equal, and pending invites would be held back while Waiting() is still null.
    return IsLobbyFree() && _eligibility->CanRun() && _state->HasPendingInvites() && TierSize() > 0 &&
           !(_stuck && Waiting() == _stuck);
}

// Doesn't use the lobby's token: the presentation ends with the button.
Task<> InviteFriendsWidgetController::ProcessAsync(CancellationToken) {
    // If a tap has already started a presentation, the queue gets a finished task and moves on,
    // since that presentation drains the same friends after its popup.
    return _isPresenting ? ReadyTask() : PresentAsync(&InviteFriendsWidgetController::DrainPendingInvitesAsync);
}

Task<> InviteFriendsWidgetController::PresentAsync(
    Task<> (InviteFriendsWidgetController::*present)(CancellationToken token)) {
    _isPresenting = true;
    // Clears the flag when the coroutine ends in whatever way, also by an exception or a
    // cancellation. Otherwise the button would stay dead.
    const Subscription end([this] { _isPresenting = false; });
    co_await (this->*present)(_lifetime.Token());
}

void InviteFriendsWidgetController::OnWidgetClicked() {
    if (!_isPresenting) {
        _analytics->TrackAction(UiScreens::Lobby, UiButtons::InviteFriends);
        Forget(PresentAsync(&InviteFriendsWidgetController::OpenPopupThenDrainAsync), Log, _lifetime.Token());
    }
}

Task<> InviteFriendsWidgetController::ShowPopupAsync(CancellationToken token) {
    return _showPopup->ShowAsync<InviteFriendsPopupScopedController>(std::move(token));
}

Task<> InviteFriendsWidgetController::OpenPopupThenDrainAsync(CancellationToken token) {
    co_await ShowPopupAsync(token);
    token.ThrowIfCancelled();
    co_await DrainPendingInvitesAsync(token);
}

Task<> InviteFriendsWidgetController::DrainPendingInvitesAsync(CancellationToken token) {
    while (IsLobbyFree()) {
        _state->StagePendingInvites();
        const auto shown = Waiting();
        // HasPending has already tested for stuck friends, but a tap doesn't go through it, so the
        // test is needed here too.
        if (!shown || shown == _stuck || TierSize() < 1) {
            co_return;
        }
        co_await ShowPendingInvitesAsync(token);
        token.ThrowIfCancelled();
        // The same list after a showing means that neither the step nor the popup has consumed it.
        // Without this exit the loop would show the same friends again and again.
        if (Waiting() == shown) {
            _stuck = shown;
            ErrorHandler::Report(Errors::InviteFriends::PendingInvitesStuckWarning,
                                 "Pending invites stuck: tier progress exceeds its milestone count");
            co_return;
        }
    }
}

Task<> InviteFriendsWidgetController::ShowPendingInvitesAsync(CancellationToken token) {
    const auto total = TierSize();
    // The copy shares the list of friends and so keeps it alive. The comparison after the tooltip
    // can therefore rely on the list's identity.
    const auto before = *_state->LocalState();
    co_await ShowTooltipAsync(before, total, token);
    token.ThrowIfCancelled();
    // Another device may have counted the friends meanwhile, or the event may be over.
    const auto now = _state->LocalState();
    const auto entry = _configuration->GetActiveEntry();
    if (!now || !entry || now->InvitedFriends != before.InvitedFriends) {
        co_return;
    }
    // The step is tried on a copy. If it completes the tier or can't be taken, the stored state
    // stays untouched, and the popup starts from there.
    auto runState = *now;
    const auto step = InviteFriendsProgressPlanner::TryConsumeStep(runState, entry->Data->Tiers);
    if (step && !step->IsTierCompleted) {
        _state->SetLocalState(std::move(runState));
    } else {
        co_await ShowPopupAsync(token);
    }
}

Task<> InviteFriendsWidgetController::ShowTooltipAsync(InviteFriendsRunState runState, int total,
                                                       CancellationToken token) {
    Forget(_overlays->ShowOverlay(Backdrop::Transparent, token), Log, token);
    // The overlay goes away even if a picture fails to load. The lambda holds its own reference to
    // the overlays, so it doesn't need the controller.
    const Subscription end([overlays = _overlays] { overlays->HideOverlay(); });
    std::vector<FriendData> friends;
    for (const auto& joined : *runState.InvitedFriends) {
        using namespace UserProfile;
        // A friend who shows a picture of his own has none of the game's avatars.
        const auto avatarId = UserProfileAvatarIds::ToLocalId(joined.Avatar);
        const auto key = UserProfileAssetPaths::Avatar(
            UserProfileAvatarIds::IsKnown(avatarId) ? avatarId : UserProfileAvatarIds::Unknown);
        // Pictures load one after the other, in the order of the list, and the tooltip waits for
        // the last. As runState is passed by value, the list survives these awaits.
        friends.push_back({joined.Name, co_await Assets().LoadAssetAsync<Picture>(key, token)});
    }
    co_await View()->ShowTooltipAsync(runState.CurrentTierProgress, total, std::move(friends), token);
}

}  // namespace Kavo::Features::InviteFriends
