/*
 * Runs the invite popup from loading its view to closing it. The flow first stages the friends who
 * have joined, shows the tier as it was before they count, and then counts them in steps. Each
 * step goes from the planner through the feature state into storage, and only then to the view. A
 * completed tier opens the reward popup on top and then shows the next tier. The buttons work
 * alongside, and closing merely completes a source that the flow waits for at its end.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Features/InviteFriends/InviteFriendsProgressPlanner.h"
#include "Kavo/Features/InviteFriends/InviteFriendsRewardController.h"
#include "Kavo/Features/InviteFriends/InviteFriendsTimerController.h"
#include "Kavo/Features/InviteFriends/Views/InviteFriendsMainPopupView.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

namespace Kavo::Features::InviteFriends {

COMPONENT(InviteFriendsMainPopupView);

static const ClassLogger Log("InviteFriendsPopupController");
static constexpr auto viewKey = "Art/popups/kavo-ui-popup-invite/kavo-ui-popup-invite";
static constexpr auto rulesKey = "Kavo/Features/InviteFriends/Content/Rules/RulesPopupDefinition";

Task<> InviteFriendsPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<InviteFriendsMainPopupView>(viewKey, _placeholder->PopupsContainer, token);
    UntilStopped(_view->CloseButtonClicked().Subscribe(this, &InviteFriendsPopupController::OnClose));
    UntilStopped(_view->InfoButtonClicked().Subscribe(this, &InviteFriendsPopupController::OnInfo));
    UntilStopped(_view->InviteButtonClicked().Subscribe(this, &InviteFriendsPopupController::OnInvite));
    // PlayPendingProgressAsync counts only what LocalState() holds, so the page must be staged
    // before it runs.
    _state->StagePendingInvites();
    const auto entry = _configuration->GetActiveEntry();
    // Both the threshold and its value are optional; if either is missing, the view gets no unlock
    // level. The conditional makes a temporary, which the const reference keeps alive.
    const auto& threshold = entry && entry->Data->InviteFriends ? entry->Data->InviteFriends->Threshold : std::nullopt;
    if (threshold && threshold->Value) {
        _view->SetUnlockLevel(*threshold->Value);
    }
    // Comes before the counting, so that the animation starts from the progress that the player
    // saw last.
    ShowTier();
    co_await ShowViewUnlessSuspendedAsync(token);
    co_await PlayPendingProgressAsync(token);
    // If the player has pressed close during the counting, the source is complete already and this
    // wait ends at once.
    co_await Attached(_closed.Task(), token);
    Close();
}

// Leaves the view as it is without an active event or without tiers. Before the first change it
// shows the first tier at 0.
void InviteFriendsPopupController::ShowTier() {
    const auto entry = _configuration->GetActiveEntry();
    const auto runState = _state->LocalState();
    if (const auto* tier =
            entry ? InviteFriendsProgressPlanner::CurrentTier(entry->Data->Tiers, runState.get()) : nullptr) {
        _view->SetProgress(runState ? runState->CurrentTierProgress : 0,
                           InviteFriendsProgressPlanner::GetTotalMilestones(*tier));
        _view->SetupReward(tier->Rewards ? tier->Rewards->Skus : std::vector<SkuItemDataModel>());
    }
}

// Counts the waiting friends step by step. Each step is stored, together with what it earns, before the player sees it.
Task<> InviteFriendsPopupController::PlayPendingProgressAsync(CancellationToken token) {
    // With tiers of 3 and 5, progress 2 and four friends waiting, the first round goes from 2 to 3
    // and completes the tier, the second goes from 0 to 3 in the next tier, and the third finds
    // nobody and returns.
    while (true) {
        const auto entry = _configuration->GetActiveEntry();
        const auto stored = _state->LocalState();
        if (!entry || !stored) {
            co_return;
        }
        // The planner changes this copy. If storing it throws, the state still has the friends
        // waiting.
        auto runState = *stored;
        const auto step = InviteFriendsProgressPlanner::TryConsumeStep(runState, entry->Data->Tiers);
        if (!step) {
            co_return;
        }
        // Takes the index from the step, because runState already points to the next tier once
        // this one is complete.
        const auto reward = entry->Data->Tiers.at(static_cast<std::size_t>(step->TierIndex)).Rewards;
        _state->StoreProgressStep(*_storage, std::move(runState), step->IsTierCompleted, [&] {
            if (step->IsTierCompleted && reward) {
                _rewards->Add(step->TierIndex, reward->Skus);
            }
        });
        co_await _view->AnimateProgressAsync(step->FromProgress, step->ToProgress, step->TotalMilestones,
                                             ProgressAnimationDurationSeconds, token);
        // The step and its reward are stored by now, so stopping here neither loses the reward nor
        // counts a friend twice.
        token.ThrowIfCancelled();
        if (!step->IsTierCompleted) {
            continue;
        }
        // Opens for every completed tier, with an empty reward if the tier has none.
        co_await _showPopup->ShowAsync<InviteFriendsRewardController>(
            {reward.value_or(OvraRewardsDataModel()), step->TierIndex, entry->EventId}, token);
        // Waits until nothing covers the popup: a tooltip in a covered view would never go.
        co_await WaitUntil([this] { return !IsSuspended(); }, token);
        // Only now does the view change to the next tier; until here it shows the completed one at
        // its full count.
        ShowTier();
        co_await _view->ShowNextRewardTooltipAsync(token);
    }
}

void InviteFriendsPopupController::OnClose() {
    _analytics->TrackAction(UiScreens::InviteFriendsPopup, UiButtons::Close);
    // A second click finds the source complete and changes nothing.
    _closed.TryComplete();
}

void InviteFriendsPopupController::OnInfo() {
    _analytics->TrackAction(UiScreens::InviteFriendsPopup, UiButtons::Info);
    Forget(_showPopup->ShowAsync<RulesPopup::RulesPopupController>({.DefinitionPath = rulesKey}, LifetimeToken(),
                                                                   ShowingBehaviour::Child()),
           Log, LifetimeToken());
}

void InviteFriendsPopupController::OnInvite() {
    _analytics->TrackAction(UiScreens::InviteFriendsPopup, UiButtons::Invite);
    _share->Share();
}

void InviteFriendsPopupScopedController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "invite_friends_popup");
    RegisterViewController<InviteFriendsTimerController, Monetization::TimerView>(builder);
}

Task<> InviteFriendsPopupScopedController::FlowAsync(CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<InviteFriendsPopupController>(std::move(token));
    // Reached only when the popup's own flow is over, so the scope lasts as long as the popup.
    Complete();
}

}  // namespace Kavo::Features::InviteFriends
