/*
 * Offers two ways to a session, with a login token or with the refresh token of an earlier
 * session. The private methods are layers: RequestAsync names a declined consent,
 * RequestWithConsentsAsync repeats the call once the consents are answered, and CallAsync sends a
 * single request.
 */
#pragma once

#include "Libraries/UserService/IClientInfo.h"
#include "Libraries/UserService/Login/IUserConsentManager.h"

namespace UserService {

// Asks the login service for a session. If consents are missing, it has the player answer them and asks once more.
class SessionRequester final : public Object {
public:
    SessionRequester(Ref<LoginServiceApi> service, Ref<IUserConsentManager> consents, Ref<IClientInfo> client,
                     Ref<IClock> clock)
        : _service(std::move(service)),
          _consents(std::move(consents)),
          _client(std::move(client)),
          _clock(std::move(clock)) {}

    // isFirstRegistration travels in the request to the provider of the consent answers.
    // RefreshAsync leaves it at its default.
    Task<LoginResponse> LoginAsync(std::string loginToken, std::string clientType, bool isFirstRegistration,
                                   CancellationToken token);
    Task<LoginResponse> RefreshAsync(std::string refreshToken, std::string clientType, CancellationToken token);

private:
    ClientInformation Client(std::string clientType) const;
    Task<LoginResponse> RequestAsync(SessionRequest request, CancellationToken token);
    Task<LoginResponse> RequestWithConsentsAsync(SessionRequest request, CancellationToken token);
    Task<LoginResponse> CallAsync(const SessionRequest& request, const CancellationToken& token);

    Ref<LoginServiceApi> _service;
    Ref<IUserConsentManager> _consents;
    Ref<IClientInfo> _client;
    Ref<IClock> _clock;
};

}  // namespace UserService
