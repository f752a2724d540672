/*
 * Begins or prolongs a session by posting JSON to the auth address, and returns the session id
 * with the transports that the server offers. Both public calls only build a request and hand it
 * to Run(), which logs the outcome and wraps failures, while Ask() sends the request and checks
 * the answer. Because the checks are inside Ask(), an incomplete answer reaches the caller in the
 * same form as a failed request.
 */
#include "Libraries/Corbel.V6/Auth/CorbelAuthService.h"

#include "Libraries/Corbel.V6/Utils/CorbelAddress.h"
#include "Libraries/Corbel.V6/Utils/Validation.h"

namespace Corbel::V6 {

namespace {

struct ProlongBody {
    OrderedMap<std::string, std::optional<std::string>> client;
    OrderedMap<std::string, std::string> extraParams;
};
BOOST_DESCRIBE_STRUCT(ProlongBody, (), (client, extraParams))

struct AuthorizeBody : ProlongBody {
    std::string accessToken;
};
// The base is listed too, because its members would otherwise not be described as part of this
// body.
BOOST_DESCRIBE_STRUCT(AuthorizeBody, (ProlongBody), (accessToken))

struct AuthAnswer {
    // Optional, so that a field absent from the answer can be told apart and rejected in Ask().
    std::optional<std::string> socketSession;
    std::string tenantId;
    std::optional<std::vector<OfferedTransport>> transports;
};
BOOST_DESCRIBE_STRUCT(AuthAnswer, (), (socketSession, tenantId, transports))

template <class TBody>
HttpRequest Post(const Uri& address, const TBody& body) {
    return {.Method = "POST",
            .Url = address.Text(),
            .Body = HttpBody{.Content = Json::Write(body), .ContentType = "application/json"}};
}

Uri AddressOf(const ConnectionSettings& settings) {
    auto address = settings.Uri;
    // The separator is added whether or not the path ends in a slash: "/ws" becomes "/ws//auth",
    // and NormalizePath tidies the result.
    address.Path = NormalizePath(address.Path + "//auth");
    return address;
}

}  // namespace

Task<AuthResponse> CorbelAuthService::Authorize(ConnectionSettings settings, CancellationToken token) {
    if (settings.SessionId) {
        return ProlongSession(settings, *settings.SessionId, std::move(token));
    }
    AuthorizeBody body{{settings.ClientInfo, settings.ExtraParams}, settings.AccessToken};
    return Run("Authorization", Post(AddressOf(settings), body), settings.TenantId, std::move(token));
}

Task<AuthResponse> CorbelAuthService::ProlongSession(ConnectionSettings settings, std::string sessionId,
                                                     CancellationToken token) {
    auto address = AddressOf(settings);
    // Replaces any query that the settings' address had. The session id takes the place of the
    // access token, which this request doesn't send.
    address.Query = {{"socket_session", std::move(sessionId)}};
    ProlongBody body{settings.ClientInfo, settings.ExtraParams};
    return Run("Session prolonging", Post(address, body), settings.TenantId, std::move(token));
}

Task<AuthResponse> CorbelAuthService::Run(std::string process, HttpRequest request, std::string tenantId,
                                          CancellationToken token) {
    _log->Info(process + " started");
    // Settled() turns an exception into a value, so that it can be logged and wrapped below.
    auto outcome = co_await Settled(Ask(std::move(request), std::move(tenantId), std::move(token)));
    if (outcome.IsCompleted()) {
        _log->Info(process + " successfully complete.");
        co_return outcome.Value();
    }
    _log->Debug(process + " failed", outcome.Error());
    if (outcome.IsCancelled()) {
        throw AuthCancelledException(process, outcome.Error());
    }
    throw AuthServiceException(process, outcome.Error());
}

Task<AuthResponse> CorbelAuthService::Ask(HttpRequest request, std::string tenantId, CancellationToken token) {
    auto answer = (co_await _httpClient->SendAsync<AuthAnswer>(std::move(request), std::move(token))).Content;
    // These checks come before the optionals are dereferenced in the return statement.
    NotBlank(answer.socketSession, "socketSession");
    NotNull(answer.transports, "transports");
    TenantIdEquals(tenantId, answer.tenantId);
    co_return AuthResponse{std::move(*answer.socketSession), std::move(*answer.transports)};
}

}  // namespace Corbel::V6
