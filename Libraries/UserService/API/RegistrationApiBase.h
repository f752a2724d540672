#pragma once

#include "Libraries/UserService/API/UserServiceApiBase.h"
#include "Libraries/UserService/IRegistrationFacade.h"

namespace UserService {

// What the registration services answer.
struct RegistrationResponse {
    std::string loginToken;
    bool firstRegistration = false;
    std::string installationToken;  // some services give none
};
BOOST_DESCRIBE_STRUCT(RegistrationResponse, (), (loginToken, firstRegistration, installationToken))

struct ConnectEvaluationResponse {
    bool connectAvailable = false;
    ConnectType connectType = ConnectType::Merge;
};
BOOST_DESCRIBE_STRUCT(ConnectEvaluationResponse, (), (connectAvailable, connectType))

struct RecoverResponse {
    std::string installationToken;
};
BOOST_DESCRIBE_STRUCT(RecoverResponse, (), (installationToken))

// The base of the clients of the registration services, one for each kind of credential. Players register without a
// session, and link with one.
class RegistrationApiBase : public UserServiceApiBase {
public:
    RegistrationApiBase(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                        Ref<IHttpService> unauthorizedHttpService, std::span<const ErrorCode> errors)
        : UserServiceApiBase(baseUrl, std::move(unauthorizedHttpService), errors),
          _authorized(std::move(authorizedHttpService)) {}

protected:
    const Ref<IHttpService>& Authorized() const { return _authorized; }
    const Ref<IHttpService>& Unauthorized() const { return HttpService(); }

    enum class Needs { LoginToken, BothTokens };
    Task<RegistrationResponse> RegisterAsync(std::string methodName, HttpRequest request, Needs needs,
                                             CancellationToken token);
    // Calls of which only the success counts.
    Task<> ConnectAsync(std::string methodName, HttpRequest request, CancellationToken token);

private:
    Ref<IHttpService> _authorized;
};

}  // namespace UserService
