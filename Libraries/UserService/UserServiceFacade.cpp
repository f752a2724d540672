/*
 * Carries out the facade's operations by joining the context provider, the two login strategies,
 * the registrations and the user info service. A login first tries to refresh the last session and
 * goes on to the login strategy if that refresh fails with a LoginFailedException. User info and
 * force linking need a logged-in user and check for one before anything else. Login and linking
 * also publish a trace event.
 */
#include "Libraries/UserService/UserServiceFacade.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("UserServiceFacade");

// The authenticator is described by its persistent hash and its type name. Its other contents
// don't go into the event.
static void Trace(const std::string& operation, const IAuthenticator& authenticator) {
    Publish(TraceEvent("user_service_facade_authenticator_event",
                       {{"operation_name", operation},
                        {"authenticator_cache", std::to_string(authenticator.GetPersistentHash())},
                        {"authenticator_type", std::string(authenticator.TypeName())}}));
}

Task<bool> UserServiceFacade::LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    Trace("Login", *authenticator);
    if (_contexts->IsLoggedIn(*authenticator, true)) {
        co_return false;
    }
    // Settled() turns a failure into an outcome that can be examined. The authenticator and the
    // token are passed as copies, because the new login below may still need both.
    const auto refreshed = co_await Settled(_refresh->RefreshAsync(authenticator, token));
    const auto* failure = As<LoginFailedException>(refreshed.Error());
    if (!failure) {
        // Only a LoginFailedException leads to a new login: a player who is shut out must not get a new account.
        refreshed.Rethrow();
        co_return false;
    }
    Log->Info("Logging in anew: " + failure->Message());
    co_return co_await _login->LoginAsync(std::move(authenticator), std::move(token));
}

Task<> UserServiceFacade::LogoutAsync(CancellationToken token) {
    return _contexts->RemoveContextAsync(std::move(token));
}

Task<UserResponse> UserServiceFacade::GetUserInfoAsync(CancellationToken token) {
    EnsureUserIsLoggedIn();
    co_return co_await _userInfo->GetUserInfoAsync(std::move(token));
}

Task<> UserServiceFacade::ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    EnsureUserIsLoggedIn();
    Trace("ForceLinkConnectAsync", *authenticator);
    // Copied before the authenticator is moved into the call, since both handlers need it for
    // their messages.
    const auto type = std::string(authenticator->TypeName());
    try {
        co_await _registrations->ForceLinkConnectAsync(std::move(authenticator), std::move(token));
    } catch (const NotSupportedError&) {
        throw InvalidOperationError("ForceLink connect is not available for authenticator " + type,
                                    std::current_exception());
    } catch (const UserServiceApiException&) {
        throw AccountConnectUnavailableException("Connect unavailable for specified accounts pair. Target user " + type,
                                                 std::current_exception());
    }
}

void UserServiceFacade::EnsureUserIsLoggedIn() const {
    if (!_contexts->IsLoggedIn(false)) {
        throw InvalidOperationError("You should be logged in to perform this operation");
    }
}

}  // namespace UserService
