/*
 * Turns navigation events into calls on the screen host, after the transition if the event asks
 * for one. Stop() first unsubscribes, so that no navigation begins, and then cancels those still
 * waiting. The cancelled source is never renewed, so a service can't be started again.
 */
#include "App/ScreenNavigationService.h"

#include "Kavo/Core/Navigation/TransitionAnimations.h"

namespace App {

static const ClassLogger Log("ScreenNavigationService");

void ScreenNavigationService::Start(IScreenHost* host) {
    _host = host;
    _navigation = _events->Subscribe<ScreenNavigationEvent>(this, &ScreenNavigationService::OnNavigation);
}

void ScreenNavigationService::Stop() {
    _navigation.Reset();
    _lifetime.Cancel();
}

void ScreenNavigationService::OnNavigation(const ScreenNavigationEvent& event) {
    Forget(NavigateAsync(event, _lifetime.Token()), Log, _lifetime.Token());
}

// Takes the event by value, because the coroutine may outlive the publisher's reference.
Task<> ScreenNavigationService::NavigateAsync(ScreenNavigationEvent event, CancellationToken token) {
    if (event.ShouldShowTransitionAnimation) {
        // A failed transition is only logged. Otherwise it would keep the player in a round that is over.
        auto shown = co_await Settled(_animations->AnimateAsync(TransitionShowAnimation::AnyTo(event.Screen()), token));
        if (shown.IsFailed()) {
            LogTaskError(Log, shown.Error());
        }
    }
    // Settled() swallows a cancellation too, so this check keeps a stopped host from being called.
    token.ThrowIfCancelled();
    if (const auto* room = std::get_if<RoomScreenNavigationArgs>(&event.Args)) {
        _host->ShowRoom(*room);
    } else {
        _host->ShowLobby(std::get<LobbyScreenNavigationArgs>(event.Args));
    }
}

}  // namespace App
