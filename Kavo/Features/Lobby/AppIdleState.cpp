#include "Kavo/Features/Lobby/AppIdleState.h"

namespace Kavo::Features::Lobby {

void AppIdleState::Created() {
    _changed = _chain->Changed().Subscribe(this, &AppIdleState::Refresh);
    _unlocked = _gate->Unlocked().Subscribe(this, &AppIdleState::OnUnlocked);
}

void AppIdleState::Dispose() {
    _changed.Reset();
    _unlocked.Reset();
}

bool AppIdleState::IsIdle() const {
    return _isLobbyReady && _screens->CurrentScreen() == Core::Screen::Lobby && !_chain->HasPresentations() &&
           !_gate->IsLocked();
}

void AppIdleState::SetLobbyReady(bool isReady) {
    _isLobbyReady = isReady;
    Refresh();
}

void AppIdleState::Refresh() {
    const bool wasIdle = std::exchange(_isAlreadyIdle, IsIdle());
    if (_isAlreadyIdle && !wasIdle) {
        _idled.RaiseReporting();
    }
}

// Locking the gate raises no event, so only now this notes that the app wasn't idle meanwhile. Refresh() then raises
// Idled() again.
void AppIdleState::OnUnlocked() {
    _isAlreadyIdle = false;
    Refresh();
}

}  // namespace Kavo::Features::Lobby
