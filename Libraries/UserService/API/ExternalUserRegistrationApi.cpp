#include "Libraries/UserService/API/ExternalUserRegistrationApi.h"

#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

using DataObfuscationPolicy::ObfuscateSecretString;

USER_SERVICE_EXCEPTION(UserSessionDoesNotExist, UserServiceApiException);
USER_SERVICE_EXCEPTION(MergeServiceException, UserServiceApiException);
USER_SERVICE_EXCEPTION(RegistrationServiceException, UserServiceApiException);

namespace {

constexpr ErrorCode Errors[] = {
    ErrorCode::For<InternalErrorException>("-1"),
    ErrorCode::For<UserDoesNotExistException>("-315001"),
    ErrorCode::For<MergeLimitReachedException>("-315002"),
    ErrorCode::For<UserStatusInactiveException>("-315003"),
    ErrorCode::For<MergeDeletedCredentialException>("-315004"),
    ErrorCode::For<CredentialAlreadyLinkedException>("-315005"),
    ErrorCode::For<LinkingDeletedCredentialException>("-315006"),
    ErrorCode::For<ConnectToItselfException>("-315007"),
    ErrorCode::For<UserSessionDoesNotExist>("-315008"),
    ErrorCode::For<MergeUserIsDisabledException>("-315009"),
    ErrorCode::For<MergeServiceException>("-315010"),
    ErrorCode::For<RegistrationServiceException>("-315011"),
    ErrorCode::For<LoginTokenGeneratingException>("-315012"),
    ErrorCode::For<InstallationTokenGeneratingException>("-315013"),
    ErrorCode::For<InvalidTokenException>("-315014"),
};

struct ExternalTokenBody {
    std::optional<std::string> externalToken;
};
BOOST_DESCRIBE_STRUCT(ExternalTokenBody, (), (externalToken))

struct ExternalIdBody {
    std::string externalId;
};
BOOST_DESCRIBE_STRUCT(ExternalIdBody, (), (externalId))

}  // namespace

ExternalUserRegistrationApi::ExternalUserRegistrationApi(const std::string& baseUrl,
                                                         Ref<IHttpService> authorizedHttpService,
                                                         Ref<IHttpService> unauthorizedHttpService)
    : RegistrationApiBase(baseUrl, std::move(authorizedHttpService), std::move(unauthorizedHttpService), Errors) {}

Task<RegistrationResponse> ExternalUserRegistrationApi::RegisterWithExternalTokenAsync(
    std::optional<std::string> externalToken, CancellationToken token) {
    return Traced(
        TraceEvent("external_user_register_with_external_token_call",
                   {{"external_token", ObfuscateSecretString(externalToken.value_or(""))}}),
        RegisterAsync("RegisterWithExternalTokenAsync",
                      Request("POST", "/external-user-registration-service/public/registration/external-token",
                              ExternalTokenBody{externalToken}),
                      Needs::BothTokens, std::move(token)));
}

Task<ConnectResponse> ExternalUserRegistrationApi::ConnectWithExternalTokenAsync(std::string externalToken,
                                                                                 CancellationToken token) {
    return Traced(TraceEvent("external_user_connect_call", {{"external_id", ObfuscateSecretString(externalToken)}}),
                  CallAsync<ConnectResponse>("ConnectWithExternalTokenAsync", Authorized(),
                                             Request("POST", "/external-user-registration-service/public/v2/connect",
                                                     ExternalTokenBody{externalToken}),
                                             std::move(token)));
}

Task<> ExternalUserRegistrationApi::ConnectWithExternalIdAsync(std::string externalId, CancellationToken token) {
    return Traced(
        TraceEvent("external_user_connect_call", {{"external_id", externalId}}),
        ConnectAsync("ConnectWithExternalIdAsync",
                     Request("POST", "/external-user-registration-service/public/connect", ExternalIdBody{externalId}),
                     std::move(token)));
}

}  // namespace UserService
