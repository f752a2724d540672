#pragma once

#include "Libraries/UserService/API/UserServiceApiBase.h"
#include "Libraries/UserService/IRegistrationFacade.h"

namespace UserService {

// The answer of a registration service.
struct RegistrationResponse {
    std::string loginToken;
    bool firstRegistration = false;
    std::string installationToken;  // some services don't send one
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

// The base of the clients of the registration services. There is one for each kind of credential. Registering needs no
// session, linking does.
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
    // For calls whose answer doesn't matter, as long as it is a success.
    Task<> ConnectAsync(std::string methodName, HttpRequest request, CancellationToken token);

private:
    Ref<IHttpService> _authorized;
};

}  // namespace UserService
