#include "Kavo/Core/Login/DeletedAccountHandler.h"

#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core {

void DeletedAccountHandler::Start() {
    _subscriptions.push_back(_login->LoginFailed().Subscribe(this, &DeletedAccountHandler::OnFailed));
    _subscriptions.push_back(_login->AuthorizationFailed().Subscribe(this, &DeletedAccountHandler::OnFailed));
    _subscriptions.push_back(_login->LoggedIn().Subscribe(
        this, [](DeletedAccountHandler* self, const LoginStatus&) { self->OnLoggedIn(); }));
}

// Restarts the app, whose lobby then says that the account is deleted. The next login fails in the same way, and
// changes nothing more.
void DeletedAccountHandler::OnFailed(const LoginStatus& status) {
    if (!IsAccountDeleted() && As<UserService::UserIsDeletedException>(status.Exception)) {
        const auto isStored = _user->SetIsAccountDeleted(true);
        ErrorHandler::Report(Errors::Infrastructure::Login::AccountDeletedWarning, "Stored account is deleted");
        RestartIf(isStored);
    }
}

// Restarts the app when the account was brought back, because the lobby would go on saying that it is deleted.
void DeletedAccountHandler::OnLoggedIn() {
    if (IsAccountDeleted()) {
        RestartIf(_user->SetIsAccountDeleted(false));
    }
}

// Restarts only if the change is stored. Otherwise the restarted app would take it for news again, and restart for
// ever. Without a restart, the lobby shows the change when it next opens.
void DeletedAccountHandler::RestartIf(bool isStored) {
    if (isStored) {
        _restart->Execute();
    }
}

}  // namespace Kavo::Core
