#pragma once

#include "Libraries/UserService/IRegistrationFacade.h"
#include "Libraries/UserService/Login/SessionRequester.h"

namespace UserService {

// After a login, fetches a token that one kind of credential needs for later.
class IFallbackTokenRecoveryStrategy {
public:
    virtual ~IFallbackTokenRecoveryStrategy() = default;
    virtual Task<> RecoverAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) = 0;
};

// Logs in from the beginning: registers the credential, and begins a session with the token of the registration.
class LoginOverRegistrationStrategy final : public Object {
public:
    LoginOverRegistrationStrategy(Ref<IRegistrationFacade> registrations, Ref<SessionRequester> requester,
                                  Ref<AuthorizationContextProvider> contexts)
        : _registrations(std::move(registrations)), _requester(std::move(requester)), _contexts(std::move(contexts)) {}

    template <class TAuthenticator>
    void SetRecoveryStrategy(Ref<IFallbackTokenRecoveryStrategy> strategy) {
        _recoveries[TAuthenticator::Name] = std::move(strategy);
    }

    // True for a new player. Tokens for later are fetched in the background, until this is disposed.
    Task<bool> LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token);
    void Dispose() override { _ending.Cancel(); }

private:
    Task<bool> RegisterAndLoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token);
    void OnRecoveryFailed(std::exception_ptr error);

    Ref<IRegistrationFacade> _registrations;
    Ref<SessionRequester> _requester;
    Ref<AuthorizationContextProvider> _contexts;
    std::map<std::string_view, Ref<IFallbackTokenRecoveryStrategy>> _recoveries;  // by the authenticators' names
    CancellationSource _ending;
};

}  // namespace UserService
