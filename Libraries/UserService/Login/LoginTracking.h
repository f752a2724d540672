#pragma once

#include "Libraries/UserService/AuthorizationContextProvider.h"

namespace UserService {

// Reports a new session and the device's facts to the server.
class ITrackLoginStrategy {
public:
    virtual ~ITrackLoginStrategy() = default;
    virtual Task<> TrackLoginAsync(CancellationToken token) = 0;
};

// Reports every new session in the background, until this is disposed. Failures are only logged.
class LoginTracking final : public Object {
public:
    LoginTracking(Ref<AuthorizationContextProvider> contexts, Ref<ITrackLoginStrategy> strategy)
        : _contexts(std::move(contexts)), _strategy(std::move(strategy)) {}

    void Created() override;
    void Dispose() override;

private:
    void OnSessionChanged(SessionChange change);
    Task<> TrackAsync();

    Ref<AuthorizationContextProvider> _contexts;
    Ref<ITrackLoginStrategy> _strategy;
    Subscription _sessionChanged;
    CancellationSource _ending;
    int _running = 0;
};

}  // namespace UserService
