/*
 * Turns two kinds of Apple credentials, the Apple ID and the Game Center player, into requests for
 * their registration services. Each kind pairs a table that maps the service's error codes to
 * exceptions with a function that chooses the endpoints and writes the body. For the Apple ID this
 * function also decides between an identity token and an authorization code. The two pairs at the
 * end tie these parts together.
 */
#include "Base/Crypto.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/Registration/Credentials.h"

namespace UserService {

USER_SERVICE_EXCEPTION(GenericClientBadRequestException, UserServiceApiException);
USER_SERVICE_EXCEPTION(TokenMalformedException, TokenException);
USER_SERVICE_EXCEPTION(UnknownAppleApplicationException, UserServiceApiException);
USER_SERVICE_EXCEPTION(AppleApiErrorException, UserServiceApiException);
USER_SERVICE_EXCEPTION(InvalidApplePlayerSignatureException, UserServiceApiException);
USER_SERVICE_EXCEPTION(AlreadyConnectedDifferentAppleGameCenterIdException, UserServiceApiException);

namespace {

// Codes count only within their own service: 10108 is a deleted credential here, but an old
// version of the game when a session is renewed. So each kind needs its own table.
constexpr ErrorCode SignInErrors[] = {
    ErrorCode::For<GenericClientBadRequestException>("10100"),
    ErrorCode::For<TokenExpiredException>("10101"),
    ErrorCode::For<UserBlockedException>("10102"),
    ErrorCode::For<UserDoesNotExistException>("10106"),
    ErrorCode::For<UserReachedConnectLimitException>("10107"),
    ErrorCode::For<LinkingDeletedCredentialException>("10108"),
    ErrorCode::For<ConnectToItselfException>("10109"),
    ErrorCode::For<MergeDeletedCredentialException>("10110"),
    ErrorCode::For<MergeUserIsDisabledException>("10111"),
    ErrorCode::For<MultiMergeException>("10200"),
    ErrorCode::For<InternalErrorException>("10999"),
    ErrorCode::For<TokenMalformedException>("20100"),
    ErrorCode::For<TokenUntrustedClientException>("20101"),
    ErrorCode::For<TokenDoesNotContainRequiredClaimsException>("20102"),
    ErrorCode::For<UnknownApplicationException>("20103"),
};

constexpr CredentialEndpoints IdentityToken = {
    .Registration = "/appleid-user-registration-service/registration/*/identitytoken",
    .Connect = "/appleid-user-registration-service/connect/*/identitytoken",
    .Evaluation = "/appleid-user-registration-service/connect/*/evaluation/identitytoken",
    .MethodName = "*WithIdTokenAsync",
    .TraceName = "apple_user_*_with_id_token_call",
};

// There is no evaluation path, so TakesCode must not choose a code for an evaluation.
constexpr CredentialEndpoints AuthorizationCode = {
    .Registration = "/appleid-user-registration-service/registration/*/authorizationcode",
    .Connect = "/appleid-user-registration-service/connect/*/authorizationcode",
    .MethodName = "*WithAuthCodeAsync",
    .TraceName = "apple_user_*_with_auth_code_call",
};

// Whether to send an authorization code, which is preferred if there is one. An evaluation doesn't use one up.
bool TakesCode(const AppleIdToken& apple, CredentialCall call) {
    // With a provider, a registration takes the code in any case, a connection only if
    // ApplyConnect() agrees. Other calls, and those without a provider, use the identity token.
    return apple.AuthCodeProvider && (call == CredentialCall::Register ||
                                      (call == CredentialCall::Connect && apple.AuthCodeProvider->ApplyConnect()));
}

Task<Credential> WriteAppleId(Ref<const IAuthenticator> authenticator, CredentialCall call, CancellationToken token) {
    // The reference points into the authenticator, which the Ref parameter keeps alive while the
    // code is awaited. For another type of authenticator the cast throws std::bad_cast.
    const auto& apple = dynamic_cast<const AppleIdToken&>(*authenticator);
    boost::json::object body;
    // Decided once, so that the field in the body and the endpoints below belong together.
    const bool takesCode = TakesCode(apple, call);
    if (takesCode) {
        body["authorizationCode"] = co_await apple.AuthCodeProvider->GetAuthCodeAsync(std::move(token));
    } else {
        body["identityToken"] = Json::ToValue(apple.Token());
    }
    // The player's name goes along only when he registers, not when the Apple ID is connected or
    // evaluated.
    if (call == CredentialCall::Register) {
        body["firstName"] = Json::ToValue(apple.FirstName);
        body["lastName"] = Json::ToValue(apple.LastName);
    }
    co_return Credential{takesCode ? &AuthorizationCode : &IdentityToken, std::move(body)};
}

// The numbers differ from those above, but several exceptions are the same, so a caller can handle
// a blocked user or a deleted credential alike for both kinds.
constexpr ErrorCode GameCenterErrors[] = {
    ErrorCode::For<InvalidRequestParametersException>("18100"),
    ErrorCode::For<UnknownAppleApplicationException>("18101"),
    ErrorCode::For<AppleApiErrorException>("18102"),
    ErrorCode::For<InvalidApplePlayerSignatureException>("18103"),
    ErrorCode::For<OperationNotSupportedException>("18104"),
    ErrorCode::For<UserBlockedException>("18200"),
    ErrorCode::For<UserDoesNotExistException>("18201"),
    ErrorCode::For<UserReachedConnectLimitException>("18300"),
    ErrorCode::For<LinkingDeletedCredentialException>("18301"),
    ErrorCode::For<MergeUserToItselfException>("18302"),
    ErrorCode::For<MergeDeletedCredentialException>("18303"),
    ErrorCode::For<MergeUserIsDisabledException>("18304"),
    ErrorCode::For<AlreadyConnectedDifferentAppleGameCenterIdException>("18305"),
    ErrorCode::For<InternalErrorException>("18999"),
    ErrorCode::For<InvalidRequiredTenantIdHeaderException>("900001"),
    ErrorCode::For<MissingRequiredTenantIdHeaderException>("900002"),
};

constexpr CredentialEndpoints Signature = {
    .Registration = "/apple-game-center-user-registration-service/registration/*/signature",
    .Connect = "/apple-game-center-user-registration-service/connect/*/signature",
    .Evaluation = "/apple-game-center-user-registration-service/connect/*/evaluation/signature",
    .MethodName = "*WithSignatureAsync",
    .TraceName = "apple_game_center_user_*_with_signature_call",
    .EvaluationTrace = "evaluate",
};

// The body is the same for each call, and nothing has to be awaited for it.
Task<Credential> WriteSignature(Ref<const IAuthenticator> authenticator, CredentialCall, CancellationToken) {
    const auto& player = dynamic_cast<const AppleGameCenterAuthenticator&>(*authenticator).Signature;
    // &Signature means the endpoints above, player.Signature the signature itself. Signature and
    // salt are binary and go as Base64, since JSON can't hold raw bytes. Apple's signature covers
    // the timestamp, so it must be sent unchanged.
    co_return Credential{&Signature,
                         {{"publicKeyUrl", player.PublicKeyUrl},
                          {"signature", Crypto::Base64(player.Signature)},
                          {"salt", Crypto::Base64(player.Salt)},
                          {"timestamp", player.TimeStamp},
                          {"teamPlayerId", player.TeamPlayerId}}};
}

}  // namespace

// With constinit the compiler rejects an initialization at run time, so both can be used while
// other globals are still being set up.
constinit const CredentialKind AppleIdTokenCredential = {SignInErrors, &WriteAppleId};
constinit const CredentialKind AppleGameCenterCredential = {GameCenterErrors, &WriteSignature};

}  // namespace UserService
