#pragma once

#include "Libraries/UserService/IAuthorizationFacade.h"
#include "Libraries/UserService/Login/RefreshLastSessionStrategy.h"

namespace UserService {

class AuthorizationFacade final : public Object, public IAuthorizationFacade {
public:
    AuthorizationFacade(Ref<AuthorizationContextProvider> contexts, Ref<RefreshLastSessionStrategy> refresh)
        : _contexts(std::move(contexts)), _refresh(std::move(refresh)) {}

    Event<std::string>& SessionTokenUpdated() override { return _sessionTokenUpdated; }
    Task<std::string> GetSessionTokenAsync() override;
    Task<std::string> RefreshSessionTokenAsync() override;
    void Dispose() override { _ending.Cancel(); }

private:
    void RequireSession() const;
    Task<std::string> RenewAsync();

    Ref<AuthorizationContextProvider> _contexts;
    Ref<RefreshLastSessionStrategy> _refresh;
    Event<std::string> _sessionTokenUpdated;
    // The renewal that is going on. All who ask meanwhile wait for it.
    Ref<CompletionSource<std::string>> _renewal;
    CancellationSource _ending;
};

}  // namespace UserService
