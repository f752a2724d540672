/*
 * Declares the session service that works over HTTP. Authorize() and ProlongSession() differ in
 * the request they build and share the rest of the way, Run() around Ask().
 */
#pragma once

#include "Libraries/Corbel.V6/Auth/ICorbelAuthService.h"
#include "Libraries/Corbel.V6/Http/ICorbelHttpClient.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

class CorbelAuthService : public Object, public ICorbelAuthService {
public:
    CorbelAuthService(const Ref<ICorbelLoggerFactory>& loggerFactory, Ref<ICorbelHttpClient> httpClient)
        : _log(loggerFactory->Create<CorbelAuthService>()), _httpClient(std::move(httpClient)) {}

    Task<AuthResponse> Authorize(ConnectionSettings settings, CancellationToken token) override;
    Task<AuthResponse> ProlongSession(ConnectionSettings settings, std::string sessionId,
                                      CancellationToken token) override;

private:
    // Sends a request to begin or to prolong a session. `process` is its name in logs and exceptions.
    Task<AuthResponse> Run(std::string process, HttpRequest request, std::string tenantId, CancellationToken token);
    // Sends the request and checks that the answer is complete and names this tenant. Its
    // exceptions are unwrapped; Run() wraps them. Parameters are taken by value, because a
    // coroutine may outlive its caller's variables.
    Task<AuthResponse> Ask(HttpRequest request, std::string tenantId, CancellationToken token);

    const Ref<const CorbelLogger> _log;
    const Ref<ICorbelHttpClient> _httpClient;
};

}  // namespace Corbel::V6
