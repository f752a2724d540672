#include "Kavo/Features/Lobby/LobbyGate.h"

namespace Kavo::Features::Lobby {

Subscription LobbyGate::Lock() {
    return Count(&LobbyGate::_heldCount, &LobbyGate::_unlocked);
}

Subscription LobbyGate::NotePage() {
    return Count(&LobbyGate::_pageCount, &LobbyGate::_pageLeft);
}

// Adds one to the count until the subscription ends. The last one that ends raises the event.
Subscription LobbyGate::Count(int LobbyGate::* count, Event<> LobbyGate::* ended) {
    (this->*count)++;
    return Subscription([weak = Weak<LobbyGate>(Self(this)), count, ended] {
        if (auto self = weak.lock(); self && --(self.get()->*count) == 0) {
            (self.get()->*ended).RaiseReporting();
        }
    });
}

Task<> LobbyGate::WaitForUnlockAsync(CancellationToken token) {
    while (IsLocked()) {
        co_await WaitForNext(_unlocked, {}, token);
    }
}

}  // namespace Kavo::Features::Lobby
