#include "Libraries/UserService/API/LoginServiceApi.h"

#include "Base/ParseNumber.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

using DataObfuscationPolicy::ObfuscateSecretString;

namespace {

constexpr ErrorCode Errors[] = {
    ErrorCode::For<InvalidClientInputException>("10100"),
    {"10101",
     [](std::string methodName, UserServiceErrorResponse error, HttpResponse response) {
         if (methodName == "LoginAsync") {
             throw LoginTokenExpiredException(std::move(methodName), std::move(error), std::move(response));
         }
         throw TokenExpiredException(std::move(methodName), std::move(error), std::move(response));
     }},
    ErrorCode::For<UserIsBannedException>("10102"),
    ErrorCode::For<RestrictedLoginException>("10103"),
    ErrorCode::For<InvalidTokenException>("10104"),
    ErrorCode::For<DataCenterMismatchException>("10105"),
    ErrorCode::For<LastLoginDataNotFoundException>("10106"),
    ErrorCode::For<UnknownClientTypeException>("10107"),
    ErrorCode::For<UnsupportedClientVersionException>("10108"),
    ErrorCode::For<InvalidTimeZoneFormatException>("10109"),
    ErrorCode::For<InvalidLanguageFormatException>("10110"),
    ErrorCode::For<UnknownPlatformTypeNameException>("10111"),
    ErrorCode::For<UnknownContainerTypeNameException>("10112"),
    ErrorCode::For<UnknownMarketTypeNameException>("10113"),
    ErrorCode::For<UserIsDeletedException>("10114"),
    ErrorCode::For<UserIsSelfExcludedException>("10115"),
    ErrorCode::For<ConsentRequiredException>("10116"),
    ErrorCode::For<ConsentDeclinedException>("10117"),
    ErrorCode::For<UserIsSuspendedException>("10118"),
    ErrorCode::For<UserIsInMaintenanceException>("10119"),
    ErrorCode::For<UnhandledException>("10999"),
};

struct LoginRequestBody : ClientInformation {
    std::string loginToken;
};
BOOST_DESCRIBE_STRUCT(LoginRequestBody, (ClientInformation), (loginToken))

struct RefreshRequestBody : ClientInformation {
    std::string refreshToken;
};
BOOST_DESCRIBE_STRUCT(RefreshRequestBody, (ClientInformation), (refreshToken))

struct ResponseBody {
    std::string sessionToken;
    std::string refreshToken;
    std::string userReferenceId;
};
BOOST_DESCRIBE_STRUCT(ResponseBody, (), (sessionToken, refreshToken, userReferenceId))

// A token without a lifetime never runs out.
Token TokenOf(std::string value, const std::optional<std::string>& lifetime, UtcTime now) {
    const auto seconds = ParseNumber<double>(lifetime.value_or(""));
    if (!seconds) {
        return {std::move(value)};
    }
    return {std::move(value), std::min(now + Seconds(*seconds), LargestTime)};
}

void CheckIsComplete(const ClientInformation& client) {
    const std::pair<const char*, const std::string&> members[] = {
        {"clientType", client.clientType},         {"clientVersion", client.clientVersion},
        {"clientLanguage", client.clientLanguage}, {"timeZone", client.timeZone},
        {"platformType", client.platformType},     {"containerType", client.containerType},
        {"marketType", client.marketType},
    };
    for (const auto& [name, value] : members) {
        if (value.empty()) {
            throw ArgumentError("clientInformation",
                                "Missing required field '" + std::string(name) + "' in parameters.");
        }
    }
}

}  // namespace

LoginServiceApi::LoginServiceApi(const std::string& baseUrl, Ref<IHttpService> httpService, Ref<IClock> clock)
    : UserServiceApiBase(baseUrl, std::move(httpService), Errors), _clock(std::move(clock)) {}

Task<LoginResponse> LoginServiceApi::LoginAsync(std::string loginToken, ClientInformation client,
                                                CancellationToken token) {
    auto request = Request("POST", "/login-service/v2/login/mobile", LoginRequestBody{client, loginToken});
    return Traced(TraceEvent("login_call", {{"login_token", ObfuscateSecretString(loginToken)}}),
                  BeginSessionAsync("LoginAsync", std::move(request), std::move(client), std::move(token)));
}

Task<LoginResponse> LoginServiceApi::RefreshAsync(std::string refreshToken, ClientInformation client,
                                                  CancellationToken token) {
    auto request = Request("POST", "/login-service/v2/refresh/mobile", RefreshRequestBody{client, refreshToken});
    return Traced(TraceEvent("refresh_call", {{"refresh_token", ObfuscateSecretString(refreshToken)}}),
                  BeginSessionAsync("RefreshAsync", std::move(request), std::move(client), std::move(token)));
}

Task<LoginResponse> LoginServiceApi::BeginSessionAsync(std::string methodName, HttpRequest request,
                                                       ClientInformation client, CancellationToken token) {
    CheckIsComplete(client);
    const auto response = co_await SendAsync(std::move(methodName), HttpService(), std::move(request), token);
    auto body = Parse<ResponseBody>(response);
    // Without this check, an empty session would replace a good one.
    Require(body.sessionToken, "sessionToken");
    Require(body.refreshToken, "refreshToken");
    const auto now = _clock->UtcNow();
    co_return LoginResponse{TokenOf(std::move(body.sessionToken), response.Headers.Get("X-SessionToken-Ttl"), now),
                            TokenOf(std::move(body.refreshToken), response.Headers.Get("X-RefreshToken-Ttl"), now),
                            std::move(body.userReferenceId)};
}

UserInfoServiceApi::UserInfoServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService)
    : UserServiceApiBase(baseUrl, std::move(authorizedHttpService), {}) {}

Task<UserResponse> UserInfoServiceApi::GetUserInfoAsync(CancellationToken token) {
    auto user = co_await CallAsync<UserResponse>("GetUserInfoAsync", HttpService(), Request("GET", "/login-service/me"),
                                                 std::move(token));
    Require(user.userId, "userId");
    co_return user;
}

}  // namespace UserService
