#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

Task<RegistrationResponse> RegistrationApiBase::RegisterAsync(std::string methodName, HttpRequest request, Needs needs,
                                                              CancellationToken token) {
    auto response =
        co_await CallAsync<RegistrationResponse>(std::move(methodName), Unauthorized(), std::move(request), token);
    if (needs == Needs::BothTokens) {
        Require(response.installationToken, "installationToken in RegistrationResponse");
    }
    Require(response.loginToken, "loginToken in RegistrationResponse");
    co_return response;
}

Task<> RegistrationApiBase::ConnectAsync(std::string methodName, HttpRequest request, CancellationToken token) {
    co_await SendAsync(std::move(methodName), Authorized(), std::move(request), token);
}

}  // namespace UserService
