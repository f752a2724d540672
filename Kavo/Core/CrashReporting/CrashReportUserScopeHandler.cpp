/*
 * Subscribes to the login event and, each time it is raised, reads the user id afresh for an
 * enabled client.
 */
#include "Kavo/Core/CrashReporting/CrashReportUserScopeHandler.h"

namespace Kavo::Core {

void CrashReportUserScopeHandler::Start() {
    _loggedIn = _loginStateProvider->LoggedIn().Subscribe(
        this, [](CrashReportUserScopeHandler* self, const LoginStatus&) { self->OnLoggedIn(); });
}

void CrashReportUserScopeHandler::OnLoggedIn() {
    if (_client->IsEnabled()) {
        _client->SetUserId(_userDataProvider->UserId());
    }
}

}  // namespace Kavo::Core
