/*
 * Lets callers wait until the player is logged in and messaging is connected. Those who wait share
 * one completion source, which a restored connection completes and Dispose cancels.
 */
#include "Kavo/Core/Messaging/OnlineSessionService.h"

namespace Kavo::Core {

static const ClassLogger Log("OnlineSessionService");

void OnlineSessionService::Initialize() {
    _restored = _messaging->ConnectionRestored().Subscribe(this, &OnlineSessionService::OnConnectionRestored);
}

void OnlineSessionService::Dispose() {
    _restored.Reset();
    // The field is emptied first, so that a caller who waits again while resuming gets a new
    // source, not the finished one.
    if (auto online = std::exchange(_online, nullptr)) {
        online->TryCancel();
    }
}

Task<> OnlineSessionService::WaitForOnlineSessionAsync(CancellationToken token) {
    if (IsOnline()) {
        return ReadyTask();
    }
    if (!_online) {
        _online = std::make_shared<CompletionSource<>>();
    }
    return Attached(_online->Task(), std::move(token));
}

void OnlineSessionService::OnConnectionRestored() {
    if (!IsOnline()) {
        return;
    }
    Log->Info("Online session established");
    if (auto online = std::exchange(_online, nullptr)) {
        online->TryComplete();
    }
}

}  // namespace Kavo::Core
