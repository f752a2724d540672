#include "Kavo/Core/Login/DeletedAccountHandler.h"

#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core {

void DeletedAccountHandler::Start() {
    _subscriptions.push_back(_login->LoginFailed().Subscribe(this, &DeletedAccountHandler::OnFailed));
    _subscriptions.push_back(_login->AuthorizationFailed().Subscribe(this, &DeletedAccountHandler::OnFailed));
    _subscriptions.push_back(_login->LoggedIn().Subscribe(
        this, [](DeletedAccountHandler* self, const LoginStatus&) { self->OnLoggedIn(); }));
}

// The restart leads to a lobby that says so. Its login fails in the same way, and changes nothing more.
void DeletedAccountHandler::OnFailed(const LoginStatus& status) {
    if (!IsAccountDeleted() && As<UserService::UserIsDeletedException>(status.Exception)) {
        const auto isStored = _user->SetIsAccountDeleted(true);
        ErrorHandler::Report(Errors::Infrastructure::Login::AccountDeletedWarning, "Stored account is deleted");
        RestartIf(isStored);
    }
}

// The account was brought back. The lobby has said that it is gone, and would go on saying so.
void DeletedAccountHandler::OnLoggedIn() {
    if (IsAccountDeleted()) {
        RestartIf(_user->SetIsAccountDeleted(false));
    }
}

// What isn't stored would be news again in the next turn, and the app would restart for ever. The next lobby of this
// turn knows it.
void DeletedAccountHandler::RestartIf(bool isStored) {
    if (isStored) {
        _restart->Execute();
    }
}

}  // namespace Kavo::Core
