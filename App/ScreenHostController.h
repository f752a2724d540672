#pragma once

#include "App/ScreenNavigationService.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Lobby/Screen/LobbyScopeController.h"

namespace App {

// Runs the scope of the current screen until the next screen replaces it. If a room fails, the player returns to the
// lobby. If the lobby fails, this controller fails, because there is no game without a lobby.
class ScreenHostController final : public ControllerWithResultBase<>, public IScreenHost {
public:
    ScreenHostController(Ref<ScreenNavigationService> navigation, Ref<IUiAnalyticsTracker> analytics,
                         Ref<ScreenStateHolder> screens, Ref<IPresentationChain> chain, Ref<IEventBus> events)
        : _navigation(std::move(navigation)),
          _analytics(std::move(analytics)),
          _screens(std::move(screens)),
          _chain(std::move(chain)),
          _events(std::move(events)) {}

    void ShowLobby(LobbyScreenNavigationArgs args) override;
    void ShowRoom(RoomScreenNavigationArgs args) override;

private:
    void OnStart() override;
    void OnStopping() override;

    // Ends the previous screen. The token is cancelled when the new one has to end.
    CancellationToken Enter(Core::Screen screen);
    void Leave();
    Task<> WatchAsync(Task<> run, Core::Screen screen, CancellationToken token);

    Ref<ScreenNavigationService> _navigation;
    Ref<IUiAnalyticsTracker> _analytics;
    Ref<ScreenStateHolder> _screens;
    Ref<IPresentationChain> _chain;
    Ref<IEventBus> _events;
    CancellationSource _current;
};

}  // namespace App
