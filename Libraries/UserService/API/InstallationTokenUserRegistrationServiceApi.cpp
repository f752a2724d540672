#include "Libraries/UserService/API/InstallationTokenUserRegistrationServiceApi.h"

#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

using DataObfuscationPolicy::ObfuscateSecretString;

namespace {

constexpr ErrorCode Errors[] = {
    ErrorCode::For<InvalidClientInputException>("invalid_request"),
    ErrorCode::For<InternalErrorException>("unhandled_error"),
    ErrorCode::For<InstallationTokenGeneratingException>("id_generation_failed"),
    ErrorCode::For<UserDoesNotExistException>("user_does_not_exist"),
    ErrorCode::For<MergeUserIsDisabledException>("merge_disabled"),
    ErrorCode::For<MissingRequiredClaimsInstallationTokenException>("missing_installation_token_claims"),
    ErrorCode::For<MergeDeletedCredentialException>("merge_deleted_credential"),
    ErrorCode::For<MergeLimitReachedException>("connect_limit_reached"),
    ErrorCode::For<UserBlockedException>("user_blocked"),
    ErrorCode::For<InvalidTokenException>("invalid_installation_token"),
};

constexpr std::string_view Path = "/installation-id-user-registration-service/public/v1";

struct InstallationTokenRequestBody {
    std::string installationToken;
};
BOOST_DESCRIBE_STRUCT(InstallationTokenRequestBody, (), (installationToken))

std::string PathOf(std::string_view call) {
    return std::string(Path) + std::string(call);
}

}  // namespace

InstallationTokenUserRegistrationServiceApi::InstallationTokenUserRegistrationServiceApi(
    const std::string& baseUrl, Ref<IHttpService> authorizedHttpService, Ref<IHttpService> unauthorizedHttpService)
    : RegistrationApiBase(baseUrl, std::move(authorizedHttpService), std::move(unauthorizedHttpService), Errors) {}

Task<RegistrationResponse> InstallationTokenUserRegistrationServiceApi::RegisterAsync(CancellationToken token) {
    auto response =
        co_await Traced(TraceEvent("installation_token_user_register_call"),
                        RegistrationApiBase::RegisterAsync("RegisterAsync", Request("POST", PathOf("/registration")),
                                                           Needs::BothTokens, token));
    // A player who came without a token is new, whatever the service says.
    response.firstRegistration = true;
    co_return response;
}

Task<RegistrationResponse> InstallationTokenUserRegistrationServiceApi::RefreshInstallationTokenAsync(
    std::string installationToken, CancellationToken token) {
    return Traced(TraceEvent("installation_token_user_refresh_installation_token_call",
                             {{"installation_token", ObfuscateSecretString(installationToken)}}),
                  RegistrationApiBase::RegisterAsync(
                      "RefreshInstallationTokenAsync",
                      Request("POST", PathOf("/registration/refresh"), InstallationTokenRequestBody{installationToken}),
                      Needs::BothTokens, std::move(token)));
}

Task<> InstallationTokenUserRegistrationServiceApi::ForceLinkConnectAsync(std::string installationToken,
                                                                          CancellationToken token) {
    return Traced(
        TraceEvent("installation_token_force_link_connect_call",
                   {{"installation_token", ObfuscateSecretString(installationToken)}}),
        ConnectAsync("ForceLinkConnectAsync",
                     Request("POST", PathOf("/connect/force"), InstallationTokenRequestBody{installationToken}),
                     std::move(token)));
}

Task<RecoverResponse> InstallationTokenUserRegistrationServiceApi::RecoverInstallationTokenAsync(
    CancellationToken token) {
    const auto recovery = RecoverAsync(std::move(token));
    // A cancelled recovery isn't traced. It runs beside the game, so a cancellation is nothing unusual.
    const bool isGivenUp = (co_await Settled(recovery)).IsCancelled();
    co_return co_await (
        isGivenUp ? recovery : Traced(TraceEvent("installation_token_user_recover_installation_token_call"), recovery));
}

Task<RecoverResponse> InstallationTokenUserRegistrationServiceApi::RecoverAsync(CancellationToken token) {
    auto response = co_await CallAsync<RecoverResponse>("RecoverInstallationTokenAsync", Authorized(),
                                                        Request("GET", PathOf("/recover")), std::move(token));
    Require(response.installationToken, "installationToken in RecoverResponse");
    co_return response;
}

}  // namespace UserService
