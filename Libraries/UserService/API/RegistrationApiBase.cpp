#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

Task<RegistrationResponse> RegistrationApiBase::RegisterAsync(std::string methodName, HttpRequest request, Needs needs,
                                                              CancellationToken token) {
    const auto answer = co_await SendAsync(std::move(methodName), Unauthorized(), std::move(request), token);
    auto response = Parse<RegistrationResponse>(answer);
    if (needs == Needs::BothTokens) {
        Require(response.installationToken, "installationToken in RegistrationResponse");
        // Reading the response turns a number into a text. Such a token would replace the one that leads to the player.
        const auto body = Json::Parse(answer.Content);
        const auto* installationToken = body.as_object().if_contains("installationToken");
        if (installationToken && !installationToken->is_string()) {
            throw InvalidServerResponseException("The installationToken in RegistrationResponse is no text");
        }
    }
    Require(response.loginToken, "loginToken in RegistrationResponse");
    co_return response;
}

Task<> RegistrationApiBase::ConnectAsync(std::string methodName, HttpRequest request, CancellationToken token) {
    co_await SendAsync(std::move(methodName), Authorized(), std::move(request), token);
}

}  // namespace UserService
