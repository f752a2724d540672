#include "App/ScreenHostController.h"

#include "Kavo/Bingo/BingoScopeController.h"

namespace App {

static const ClassLogger Log("ScreenHostController");

void ScreenHostController::OnStart() {
    ControllerWithResultBase::OnStart();
    _navigation->Start(this);
}

// Ends the navigation before the screen is stopped, so that a screen that fails while stopping leads nowhere.
void ScreenHostController::OnStopping() {
    _navigation->Stop();
    Leave();
    ControllerWithResultBase::OnStopping();
}

void ScreenHostController::ShowLobby(LobbyScreenNavigationArgs args) {
    auto self = Self(this);  // leaving the previous screen may end the app, and this controller with it
    auto token = Enter(Core::Screen::Lobby);
    Forget(WatchAsync(ExecuteAndWaitResultAsync<Kavo::Features::Lobby::LobbyScopeController>(args, token),
                      Core::Screen::Lobby, token));
}

void ScreenHostController::ShowRoom(RoomScreenNavigationArgs args) {
    auto self = Self(this);
    auto token = Enter(Core::Screen::Room);
    Forget(WatchAsync(ExecuteAndWaitResultAsync<Kavo::Bingo::BingoScopeController>(args, token), Core::Screen::Room,
                      token));
}

CancellationToken ScreenHostController::Enter(Core::Screen screen) {
    Leave();
    _current = CancellationSource(LifetimeToken());
    _analytics->TrackImpression(Enums::Name(screen));
    _screens->SetCurrentScreen(screen);
    _chain->Clear();
    return _current.Token();
}

void ScreenHostController::Leave() {
    try {
        _current.Cancel();
    } catch (...) {
        LogTaskError(Log, std::current_exception());
    }
}

Task<> ScreenHostController::WatchAsync(Task<> run, Core::Screen screen, CancellationToken token) {
    auto outcome = co_await Settled(std::move(run));
    auto error = outcome.Error();
    if (outcome.IsCancelled() && !token.IsCancelled()) {
        // The screen ended as cancelled, though nobody cancelled it: it lost something that it needs.
        error = std::make_exception_ptr(
            InvalidOperationError(std::string(Enums::Name(screen)) + " ended as cancelled.", error));
    }
    if (!error) {
        co_return;
    }
    LogTaskError(Log, error);
    if (token.IsCancelled()) {
        co_return;
    }
    if (screen == Core::Screen::Room) {
        _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterRoundError}});
    } else {
        Fail(error);
    }
}

}  // namespace App
