#include "Kavo/Features/Lobby/Ftue/LobbyButtonFtueStep.h"

namespace Kavo::Features::Lobby {

Task<> LobbyButtonFtueStep::ExecuteAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip,
                                         CancellationToken token) {
    const auto outcome = co_await Settled(PointAtAsync(button, shouldShowTooltip, token));
    std::vector<Task<>> hiding;
    // Cancelled, it would stay.
    hiding.push_back(_finger->HideAsync({}));
    if (shouldShowTooltip && button) {
        hiding.push_back(button->Tooltip()->HideAsync(token));
    }
    hiding.push_back(_spotlight->HideAsync(token));
    co_await Quietly(WhenAll(std::move(hiding)));
    outcome.Rethrow();
}

Task<> LobbyButtonFtueStep::PointAtAsync(Handle<IFtueButtonView> button, bool shouldShowTooltip,
                                         CancellationToken token) {
    const auto tapped = std::make_shared<CompletionSource<>>();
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
