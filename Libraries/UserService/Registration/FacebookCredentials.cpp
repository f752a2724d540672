#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Registration/Credentials.h"

namespace UserService {

USER_SERVICE_EXCEPTION(FailedToParseTokenException, UserServiceApiException);
USER_SERVICE_EXCEPTION(FacebookApiErrorException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ConnectedWithDifferentFacebookAccountException, UserServiceApiException);
USER_SERVICE_EXCEPTION(UserDataInconsistencyException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ApplicationNotFoundException, UserServiceApiException);
USER_SERVICE_EXCEPTION(RetryableFacebookErrorException, UserServiceApiException);
USER_SERVICE_EXCEPTION(FacebookInvalidAuthenticationException, UserServiceApiException);
USER_SERVICE_EXCEPTION(MissingFacebookPermissionException, UserServiceApiException);

namespace {

constexpr ErrorCode Errors[] = {
    ErrorCode::For<FailedToParseTokenException>("10100"),
    ErrorCode::For<TokenExpiredException>("10101"),
    ErrorCode::For<UserBlockedException>("10102"),
    ErrorCode::For<FacebookApiErrorException>("10103"),
    ErrorCode::For<ConnectedWithDifferentFacebookAccountException>("10104"),
    ErrorCode::For<UserDataInconsistencyException>("10105"),
    ErrorCode::For<UserDoesNotExistException>("10106"),
    ErrorCode::For<UserReachedConnectLimitException>("10107"),
    ErrorCode::For<InvalidTokenException>("10108"),
    ErrorCode::For<ApplicationNotFoundException>("10109"),
    ErrorCode::For<LinkingDeletedCredentialException>("10110"),
    ErrorCode::For<ConnectToItselfException>("10111"),
    ErrorCode::For<MergeDeletedCredentialException>("10112"),
    ErrorCode::For<MergeUserIsDisabledException>("10113"),
    ErrorCode::For<RetryableFacebookErrorException>("20100"),
    ErrorCode::For<FacebookInvalidAuthenticationException>("20101"),
    ErrorCode::For<MissingFacebookPermissionException>("20102"),
    ErrorCode::For<CredentialAlreadyLinkedException>("20103"),
};

constexpr CredentialEndpoints AccessToken = {
    .Registration = "/facebook-user-registration-service/registration/*/accesstoken",
    .Connect = "/facebook-user-registration-service/v2/connect/*/accesstoken",
    .Evaluation = "/facebook-user-registration-service/v2/connect/*/evaluation/accesstoken",
    .MethodName = "Facebook *WithAccessTokenAsync",
    .TraceName = "facebook_user_*_with_access_token_call",
};

constexpr CredentialEndpoints LimitedLoginToken = {
    .Registration = "/facebook-user-registration-service/registration/*/openid",
    .Connect = "/facebook-user-registration-service/v2/connect/*/openid",
    .Evaluation = "/facebook-user-registration-service/v2/connect/*/evaluation/openid",
    .MethodName = "Facebook *WithLimitedLoginTokenAsync",
    .TraceName = "facebook_user_*_with_limited_login_token_call",
};

constexpr CredentialEndpoints SignedRequest = {
    .Registration = "/facebook-user-registration-service/registration/*/signedrequest",
    .Connect = "/facebook-user-registration-service/v2/connect/*/signedrequest",
    .Evaluation = "/facebook-user-registration-service/v2/connect/*/evaluation/signedrequest",
    .MethodName = "Facebook *WithSignedRequestAsync",
    .TraceName = "facebook_user_*_with_signed_request_call",
};

// These paths have no "v2".
constexpr CredentialEndpoints InstantGames = {
    .Registration = "/facebook-user-registration-service/registration/*/instant-games/signedrequest",
    .Connect = "/facebook-user-registration-service/connect/*/instant-games/signedrequest",
    .Evaluation = "/facebook-user-registration-service/connect/*/evaluation/instant-games/signedrequest",
    .MethodName = "Facebook *WithInstantGamesSignedRequestAsync",
    .TraceName = "facebook_user_*_with_instant_games_call",
};

Task<Credential> WriteAccessToken(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    co_return Credential{&AccessToken, {{"facebookAccessToken", Json::ToValue(authenticator->Token())}}};
}

Task<Credential> WriteLimitedLoginToken(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    co_return Credential{&LimitedLoginToken, {{"facebookOpenIdToken", Json::ToValue(authenticator->Token())}}};
}

Task<Credential> WriteSignedRequest(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    co_return Credential{&SignedRequest, {{"facebookSignedRequest", Json::ToValue(authenticator->Token())}}};
}

Task<Credential> WriteInstantGames(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    const auto& player = dynamic_cast<const FacebookInstantGamesSignedRequest&>(*authenticator);
    boost::json::array apps;
    for (const auto& app : player.SignedAssociatedAppsAsid) {
        apps.push_back({{"appId", app.AppId}, {"signature", app.Signature}});
    }
    co_return Credential{&InstantGames,
                         {{"facebookSignedPlayerInfo", Json::ToValue(player.Token())},
                          {"facebookSignedAsid", player.SignedAsid},
                          {"facebookSignedAssociatedAppsAsid", std::move(apps)}}};
}

// Repeats the registration if Facebook itself has failed for a moment.
bool IsRegistrationRepeated(const std::exception_ptr& error, CredentialCall call) {
    return call == CredentialCall::Register &&
           (As<FacebookApiErrorException>(error) || As<RetryableFacebookErrorException>(error));
}

}  // namespace

constinit const CredentialKind FacebookAccessTokenCredential = {Errors, &WriteAccessToken, &IsRegistrationRepeated};
constinit const CredentialKind FacebookLimitedLoginTokenCredential = {Errors, &WriteLimitedLoginToken};
constinit const CredentialKind FacebookSignedRequestCredential = {Errors, &WriteSignedRequest};
constinit const CredentialKind FacebookInstantGamesSignedRequestCredential = {Errors, &WriteInstantGames};

}  // namespace UserService
