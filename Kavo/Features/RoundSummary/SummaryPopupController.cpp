/*
 * Runs the summary popup from loading to closing. FlowAsync loads the view and its parts, fills
 * the view in, fades it in, plays the rewards, waits for the player's click and then closes. One
 * cancellation token goes through the steps, so a cancelled flow ends at the step it is in.
 */
#include "Kavo/Features/RoundSummary/SummaryPopupController.h"

#include "Engine/Localization/Localization.h"
#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Chest/Chest3DAssetPathProvider.h"
#include "Kavo/Features/RoundSummary/SummaryPopupView.h"

namespace Kavo::Features::RoundSummary {

static const ClassLogger Log("SummaryPopupController");

static constexpr auto viewKey = "Kavo/Features/UI/Popups/SummaryPopup/SummaryPopup.prefab";
static constexpr auto daughterKey = "Kavo/Features/Daughter/daughter-task-completion-view.prefab";

Task<> SummaryPopupController::FlowAsync(CancellationToken token) {
    const auto& args = Args();
    auto view = co_await LoadViewAsync<SummaryPopupView>(viewKey, _placeholder->FullScreenPopupsContainer, token);
    // The main view had to come first, as the chest is loaded into its container. The other four
    // don't depend on each other and load together.
    auto [daughter, chest, backgroundColors, multiplierColors] =
        co_await WhenAll(LoadDaughterAsync(token),
                         LoadViewAsync<Chest::SummaryChest3DView>(
                             Chest::Chest3DAssetPathProvider::GetSummaryChest3DModelPath(args.SelectedModeId),
                             &view->ChestContainer()->Owner(), token),
                         _backgroundColors->GetBackgroundColorsDataAsync(args.SelectedModeId, token),
                         _multiplierColors->GetMultiplierColorsDataAsync(args.SelectedModeId, token));
    // Null when the options leave the daughter out.
    view->SetDaughterTaskCompletionView(daughter);
    view->SetBackground(std::move(backgroundColors), args.Options.ShouldShowBackground);
    view->SetModeId(args.SelectedModeId);
    view->SetTitle(Title());
    _music->CrossFadeTo("SummaryMusic");
    view->Initialize(args.StartRoomTargetProgress, args.StartRoomTarget, chest);
    _analytics->TrackImpression(UiScreens::RoundSummary);
    // Not awaited: the flow itself waits for the length of the fade below, so the rewards begin
    // 0.2 seconds later.
    Forget(ShowViewUnlessSuspendedAsync(token), Log, token);
    co_await Delay(FadeInDurationSeconds, token);
    {
        _animationSkip->StartAutoSkip();
        // Ends the auto skip when the block is left, also by an exception or a cancellation, so it
        // doesn't run on into the wait for the click. It captures its own reference to the
        // service.
        Subscription stop([skip = _animationSkip] { skip->StopAutoSkip(); });
        // The bar shows the room's points, so they aren't among the rewards.
        auto rewards = args.Rewards.Skus;
        // Erased from a copy; the arguments stay as they were.
        std::erase_if(rewards, [](const auto& sku) { return SkuExtensions::GetSkuId(sku) == SkuId::RoomTarget; });
        co_await view->ShowRewardsFlowAsync({.StartRoomTargetProgress = args.StartRoomTargetProgress,
                                             .RoomsCompletionResult = args.RoomsCompletionResult,
                                             .BingosInRound = args.BingosInRound,
                                             .Rewards = std::move(rewards),
                                             .Multipliers = args.RewardsMultipliers,
                                             .MultiplierColors = multiplierColors},
                                            token);
    }
    co_await view->WaitForClickAsync(token);
    // A wait that ended through cancellation must not be recorded as a tap on Collect.
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::RoundSummary, UiButtons::Collect);
    // With a transition, the popup stays until the animation has run and then goes at once;
    // otherwise it closes in its usual way.
    if (args.Options.ShouldShowTransitionOnClose) {
        co_await _animations->AnimateAsync(TransitionShowAnimation::AnyTo(Screen::Lobby), token);
        CloseAtOnce();
    } else {
        Close();
    }
}

Task<Handle<Daughter::IDaughterTaskCompletionView>> SummaryPopupController::LoadDaughterAsync(CancellationToken token) {
    // Checked before loading, so the prefab isn't loaded for nothing.
    if (!Args().Options.ShouldShowDaughter) {
        co_return nullptr;
    }
    auto daughter = co_await LoadViewAsync<Daughter::IDaughterTaskCompletionView>(
        daughterKey, _placeholder->FullScreenPopupsContainer, token);
    daughter->SetAspectRatioConstrain(_aspectRatioConstrain);
    co_return daughter;
}

std::string SummaryPopupController::Title() const {
    // A completed room takes precedence over the mode: mode 2 with a completed target gets the
    // level title. Otherwise mode 2 is mega, 3 is super, and any other id, 0 included, gets the
    // nice title.
    if (!Args().RoomsCompletionResult.CompletedRoomsTargets.empty()) {
        return Localization::Text("Common", "common.level-completed-title", Args().CompletedRoomNumber);
    }
    return Localization::Text("Common", Args().SelectedModeId == 2   ? "common.mega-mode-progress"
                                        : Args().SelectedModeId == 3 ? "common.super-mode-progress"
                                                                     : "common.nice-mode-progress");
}

}  // namespace Kavo::Features::RoundSummary
