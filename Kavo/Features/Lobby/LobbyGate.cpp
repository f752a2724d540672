#include "Kavo/Features/Lobby/LobbyGate.h"

namespace Kavo::Features::Lobby {

Subscription LobbyGate::Lock() {
    _heldCount++;
    return Subscription([weak = Weak<LobbyGate>(Self(this))] {
        if (auto self = weak.lock()) {
            self->Release();
        }
    });
}

void LobbyGate::Release() {
    if (--_heldCount == 0) {
        _unlocked.RaiseReporting();
    }
}

Task<> LobbyGate::WaitForUnlockAsync(CancellationToken token) {
    while (IsLocked()) {
        co_await WaitForNext(_unlocked, {}, token);
    }
}

}  // namespace Kavo::Features::Lobby
