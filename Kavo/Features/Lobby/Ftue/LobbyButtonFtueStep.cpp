/*
 * Guides the player to one tap and starts over whenever something covers the lobby first. Each
 * attempt races the tap against a new presentation, then takes the finger, tooltip and spotlight
 * away before it reports who won. The outer loop waits until the lobby is clear and tries again
 * until the tap has come.
 */
#include "Kavo/Features/Lobby/Ftue/LobbyButtonFtueStep.h"

namespace Kavo::Features::Lobby {

Task<> LobbyButtonFtueStep::ExecuteAsync(Handle<ILobbyScreenView> lobby, Handle<IFtueButtonView> button,
                                         bool shouldShowTooltip, CancellationToken token) {
    bool isTapped = false;
    while (!isTapped) {
        if (_chain->HasPresentations()) {
            co_await WaitUntil([chain = _chain] { return !chain->HasPresentations(); }, token);
            // The spotlight takes the button from where it is, so the lobby has to be back in place first.
            co_await lobby->ShowAsync(token);
        } else {
            isTapped = co_await TryExecuteAsync(button, shouldShowTooltip, token);
        }
        token.ThrowIfCancelled();
    }
}

Task<bool> LobbyButtonFtueStep::TryExecuteAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip,
                                                CancellationToken token) {
    // Linked to the caller's token, but can be cancelled alone, to end whichever of the two waits
    // has lost.
    CancellationSource seen(token);
    const auto pointing = PointAtAsync(button, shouldShowTooltip, seen.Token());
    auto first = co_await Settled(
        WhenAny(pointing, WaitUntil([chain = _chain] { return chain->HasPresentations(); }, seen.Token())));
    // Index 0 is the tap, 1 the presentation. A failure or cancellation is neither and is rethrown
    // below.
    const bool isCovered = first.IsCompleted() && first.Value() == 1;
    seen.Cancel();
    // Pointing has to be over before the hiding starts, or it could still show something
    // afterwards.
    const auto outcome = co_await Settled(pointing);
    std::vector<Task<>> hiding;
    // If hiding the finger were cancelled, it would stay.
    hiding.push_back(_finger->HideAsync({}));
    if (shouldShowTooltip && button) {
        hiding.push_back(button->Tooltip()->HideAsync(token));
    }
    hiding.push_back(_spotlight->HideAsync(token));
    co_await Quietly(WhenAll(std::move(hiding)));
    // If covered, pointing was cancelled from here, which is no error for the caller.
    if (!isCovered) {
        outcome.Rethrow();
    }
    co_return !isCovered;
}

Task<> LobbyButtonFtueStep::PointAtAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip,
                                         CancellationToken token) {
    const auto tapped = std::make_shared<CompletionSource<>>();
    // Subscribed before anything is shown, so that a tap during the animations isn't lost;
    // TryComplete allows for repeated taps.
    const auto tap = button->ClickedEvent().Subscribe([tapped] { tapped->TryComplete(); });
    co_await _spotlight->ShowAsync({.Targets = {button->ButtonTransform()},
                                    .IsUiMovedToSpotlightLayer = true,
                                    .IsInteractionLimitedToSpotlight = true},
                                   token);
    if (shouldShowTooltip) {
        co_await button->Tooltip()->ShowAsync(token);
    }
    co_await _finger->ShowAsync(button->PointerTransform(), token);
    co_await Attached(tapped->Task(), token);
}

}  // namespace Kavo::Features::Lobby
