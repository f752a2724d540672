#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Registration/Credentials.h"

namespace UserService {

USER_SERVICE_EXCEPTION(ConnectedWithDifferentGoogleAccountException, UserServiceApiException);
USER_SERVICE_EXCEPTION(AlreadyConnectedDifferentGooglePlayGamesIdException, UserServiceApiException);
USER_SERVICE_EXCEPTION(TenantIdMissingException, UserServiceApiException);
USER_SERVICE_EXCEPTION(ApplicationConfigNotFoundException, UserServiceApiException);
USER_SERVICE_EXCEPTION(GoogleInvalidGrantException, UserServiceApiException);

namespace {

constexpr ErrorCode SignInErrors[] = {
    ErrorCode::For<InvalidRequestParametersException>("10100"),
    ErrorCode::For<TokenExpiredException>("10101"),
    ErrorCode::For<UserBlockedException>("10102"),
    ErrorCode::For<UserDoesNotExistException>("10106"),
    ErrorCode::For<MergeLimitReachedException>("10107"),
    ErrorCode::For<LinkingDeletedCredentialException>("10108"),
    ErrorCode::For<ConnectToItselfException>("10109"),
    ErrorCode::For<MergeDeletedCredentialException>("10110"),
    ErrorCode::For<MergeUserIsDisabledException>("10111"),
    ErrorCode::For<ConnectedWithDifferentGoogleAccountException>("10200"),
    ErrorCode::For<InternalErrorException>("10999"),
    ErrorCode::For<InvalidTokenException>("20100"),
    ErrorCode::For<TokenUntrustedClientException>("20101"),
    ErrorCode::For<TokenDoesNotContainRequiredClaimsException>("20102"),
    ErrorCode::For<UnknownApplicationException>("20103"),
};

constexpr CredentialEndpoints IdToken = {
    .Registration = "/google-user-registration-service/registration/*/idtoken",
    .Connect = "/google-user-registration-service/connect/*/idtoken",
    .Evaluation = "/google-user-registration-service/connect/*/evaluation/idtoken",
    .MethodName = "*WithIdTokenAsync",
    .TraceName = "google_user_*_with_id_token_call",
};

Task<Credential> WriteIdToken(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    co_return Credential{&IdToken, {{"idToken", Json::ToValue(authenticator->Token())}}};
}

constexpr ErrorCode PlayGamesErrors[] = {
    ErrorCode::For<InvalidRequestParametersException>("18100"),
    ErrorCode::For<TokenExpiredException>("18101"),
    ErrorCode::For<InvalidTokenException>("18102"),
    ErrorCode::For<TokenDoesNotContainRequiredClaimsException>("18103"),
    ErrorCode::For<TokenUntrustedClientException>("18104"),
    ErrorCode::For<UserBlockedException>("18200"),
    ErrorCode::For<UserDoesNotExistException>("18201"),
    ErrorCode::For<UserReachedConnectLimitException>("18300"),
    ErrorCode::For<LinkingDeletedCredentialException>("18301"),
    ErrorCode::For<MergeUserToItselfException>("18302"),
    ErrorCode::For<MergeDeletedCredentialException>("18303"),
    ErrorCode::For<MergeUserIsDisabledException>("18304"),
    ErrorCode::For<AlreadyConnectedDifferentGooglePlayGamesIdException>("18305"),
    ErrorCode::For<TenantIdMissingException>("18500"),
    ErrorCode::For<InternalErrorException>("18999"),
    ErrorCode::For<UnknownApplicationException>("20105"),
    ErrorCode::For<ApplicationConfigNotFoundException>("20106"),
    ErrorCode::For<OperationNotSupportedException>("20107"),
    ErrorCode::For<GoogleInvalidGrantException>("20110"),
};

constexpr CredentialEndpoints AuthCode = {
    .Registration = "/google-play-games-user-registration-service/registration/*/authCode",
    .Connect = "/google-play-games-user-registration-service/connect/*/authCode",
    .Evaluation = "/google-play-games-user-registration-service/connect/*/evaluation/authCode?googleAuthCode=",
    .MethodName = "*WithGoogleAuthCodeAsync",
    .TraceName = "google_play_games_user_*_with_google_auth_code_call",
    .EvaluationTrace = "evaluate",
};

// Asks for a new code at each call, because a code works only once.
Task<Credential> WriteAuthCode(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken token) {
    const auto& games = dynamic_cast<const GooglePlayGamesAuthenticator&>(*authenticator);
    auto code = co_await games.AuthCodeProvider->GetAuthCodeAsync(std::move(token));
    co_return Credential{&AuthCode, {{"googleAuthCode", code}}};
}

bool IsGrantRefused(const std::exception_ptr& error, CredentialCall) {
    return As<GoogleInvalidGrantException>(error);
}

}  // namespace

constinit const CredentialKind GoogleIdTokenCredential = {SignInErrors, &WriteIdToken};
constinit const CredentialKind GooglePlayGamesCredential = {PlayGamesErrors, &WriteAuthCode, &IsGrantRefused};

}  // namespace UserService
