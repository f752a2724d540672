#include "Kavo/Core/Navigation/TransitionScreenController.h"

#include "Kavo/Core/UI/Transitions/TransitionView.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Core {

void TransitionScreenController::OnStart() {
    ControllerWithResultBase::OnStart();
    TearDown();
    UntilStopped(_animations->AddHandler(this, &TransitionScreenController::ShowAsync));
    UntilStopped(_animations->AddHandler(this, &TransitionScreenController::HideAsync));
}

void TransitionScreenController::OnStop() {
    End(_transition);
    TearDown();
    ControllerWithResultBase::OnStop();
}

Task<> TransitionScreenController::ShowAsync(TransitionShowAnimation animation, CancellationToken token) {
    if (_active) {
        co_return;
    }
    auto handler = std::ranges::find_if(_handlers, [&](const auto& each) { return each->CanHandle(animation); });
    if (handler == _handlers.end()) {
        co_return;
    }
    _active = *handler;
    auto transition = ++_transition;
    _inputBlock->Lock(InputBlockSource);
    try {
        co_await _active->ShowAsync(animation, std::move(token));
    } catch (...) {
        Abandon(transition);
        throw;
    }
}

Task<> TransitionScreenController::HideAsync(TransitionHideAnimation, CancellationToken token) {
    if (!_active) {
        co_return;
    }
    auto transition = _transition;
    try {
        co_await _active->HideAsync(std::move(token));
    } catch (...) {
        Abandon(transition);
        throw;
    }
    End(transition);
}

// Uncovers the screen after a transition that failed or was cancelled, as nobody else would.
void TransitionScreenController::Abandon(int transition) {
    auto handler = _active;
    if (End(transition)) {
        Forget(handler->HideAsync({}));
    }
}

bool TransitionScreenController::End(int transition) {
    if (transition != _transition || !std::exchange(_active, nullptr)) {
        return false;
    }
    _inputBlock->Unlock(InputBlockSource);
    return true;
}

// Destroys all transition views, also those that are left from before a restart of the app.
void TransitionScreenController::TearDown() {
    for (const auto& handler : _handlers) {
        handler->Reset();
    }
    // At the end of the game the scene may be gone already.
    if (!_placeholder->IsDestroyed()) {
        DestroyAllChildren(_placeholder->Owner());
    }
}

}  // namespace Kavo::Core
