/*
 * Turns a login token or a refresh token into a session. Both public methods pack their token and
 * the client's facts into one request, which then takes the same way: a first call, the player's
 * answers if consents are missing, and one more call. A declined consent is caught at the
 * outermost step, wherever it came up, and thrown again with the consent's name.
 */
#include "Libraries/UserService/Login/SessionRequester.h"

#include "Libraries/ClientLibraries.Common/TimeZone.h"

namespace UserService {

ClientInformation SessionRequester::Client(std::string clientType) const {
    return {.clientType = std::move(clientType),
            .clientVersion = _client->ClientVersion(),
            .clientLanguage = _client->ClientLanguage(),
            .timeZone = ClientLibraries::Common::GetTimeZone(_clock->UtcNow()),
            .platformType = _client->PlatformType(),
            .containerType = _client->ContainerType(),
            .marketType = _client->MarketType()};
}

Task<LoginResponse> SessionRequester::LoginAsync(std::string loginToken, std::string clientType,
                                                 bool isFirstRegistration, CancellationToken token) {
    return RequestAsync({.LoginToken = std::move(loginToken),
                         .Client = Client(std::move(clientType)),
                         .IsFirstRegistration = isFirstRegistration},
                        std::move(token));
}

Task<LoginResponse> SessionRequester::RefreshAsync(std::string refreshToken, std::string clientType,
                                                   CancellationToken token) {
    return RequestAsync({.RefreshToken = std::move(refreshToken), .Client = Client(std::move(clientType))},
                        std::move(token));
}

Task<LoginResponse> SessionRequester::RequestAsync(SessionRequest request, CancellationToken token) {
    // The request is copied here, because it's needed again if a consent was declined. Settled
    // keeps the failure as a value, since C++ forbids co_await in a catch block.
    auto session = co_await Settled(RequestWithConsentsAsync(request, token));
    if (const auto error = session.Error(); const auto* declined = As<ConsentDeclinedException>(error)) {
        throw co_await _consents->WithDeclinedConsentAsync(std::move(request), *declined, std::move(token));
    }
    co_return session.Value();
}

Task<LoginResponse> SessionRequester::RequestWithConsentsAsync(SessionRequest request, CancellationToken token) {
    auto session = co_await Settled(CallAsync(request, token));
    if (!As<ConsentRequiredException>(session.Error())) {
        // Reached after a success and after any other failure, which leaves through Value().
        co_return session.Value();
    }
    co_await _consents->ProcessRequiredUserConsentsAsync(request, token);
    // A second ConsentRequiredException isn't handled here, so the player is asked once at most.
    co_return co_await CallAsync(request, token);
}

Task<LoginResponse> SessionRequester::CallAsync(const SessionRequest& request, const CancellationToken& token) {
    // The login token decides: LoginAsync sets it, RefreshAsync leaves it out.
    return request.LoginToken ? _service->LoginAsync(*request.LoginToken, request.Client, token)
                              : _service->RefreshAsync(request.RefreshToken.value_or(""), request.Client, token);
}

}  // namespace UserService
