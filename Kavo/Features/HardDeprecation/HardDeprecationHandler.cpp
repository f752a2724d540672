#include "Kavo/Features/HardDeprecation/HardDeprecationHandler.h"

#include "Engine/Host/Device.h"
#include "Kavo/Core/Utility/AppVersion.h"
#include "Kavo/Features/HardDeprecation/ForceUpdatePopupController.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Features::HardDeprecation {

static const ClassLogger Log("HardDeprecationHandler");

void HardDeprecationHandler::Start() {
    if (!IsRefused()) {
        _refusedVersion.Set("");
    }
    _subscriptions.push_back(_login->LoginFailed().Subscribe(this, &HardDeprecationHandler::OnLoginFailed));
    _subscriptions.push_back(_login->AuthorizationFailed().Subscribe(this, &HardDeprecationHandler::OnLoginFailed));
    _subscriptions.push_back(
        _login->LoggedIn().Subscribe(this, [](HardDeprecationHandler* self, const LoginStatus&) { self->Release(); }));
}

// Versions older than the refused one are refused as well.
bool HardDeprecationHandler::IsRefused() const {
    return !_refusedVersion.Get().empty() && CompareAppVersions(Device().Version(), _refusedVersion.Get()) <= 0;
}

void HardDeprecationHandler::OnLoginFailed(const LoginStatus& status) {
    // The login is repeated behind the popup, and refused each time. Only the first refusal restarts the app.
    if (As<UserService::UnsupportedClientVersionException>(status.Exception) &&
        _refusedVersion.Get() != Device().Version()) {
        Log->Warn("Unsupported client version");
        if (_refusedVersion.Set(Device().Version())) {
            _restart->Execute();
        } else {
            // The disk is full. A restarted app wouldn't know of the refusal and would restart for ever, so the popup
            // is shown here.
            Forget(BlockIfRequiredAsync(_end.Token()), Log, _end.Token());
        }
    }
}

void HardDeprecationHandler::Release() {
    if (!_refusedVersion.Get().empty()) {
        _refusedVersion.Set("");
    }
    _block.Cancel();
}

Task<> HardDeprecationHandler::BlockIfRequiredAsync(CancellationToken token) {
    if (!IsRefused()) {
        co_return;
    }
    Log->Warn("Hard deprecation enforced: unsupported client version");
    const auto released = _block.Token();
    while (true) {
        const auto popup = co_await Settled(
            _showPopup->ShowAsync<ForceUpdatePopupController>(CancellationSource(token, released).Token()));
        if (released.IsCancelled()) {
            co_return;
        }
        token.ThrowIfCancelled();
        if (popup.IsFailed()) {
            popup.Rethrow();
        }
        // A new screen takes all popups away, so the one that asks for an update is shown again.
        co_await NextFrame(token);
    }
}

}  // namespace Kavo::Features::HardDeprecation
