#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

enum class CredentialCall : std::uint8_t { Register, Connect, EvaluateConnect };
BOOST_DESCRIBE_ENUM(CredentialCall, Register, Connect, EvaluateConnect)

// Where one kind of credential goes. "*" is the name of the application in the paths, and the call in the names.
struct CredentialEndpoints {
    std::string_view Registration;
    std::string_view Connect;
    // One that ends in a query takes the credential there instead of a body.
    std::string_view Evaluation;
    std::string_view MethodName;
    std::string_view TraceName;
    std::string_view EvaluationTrace = "evaluate_connect";
};

// A credential as its service takes it. What is secret comes first in the body.
struct Credential {
    const CredentialEndpoints* Endpoints;
    boost::json::object Body;
};

// The client of one of the services that register credentials of other companies: they differ only in the errors and in
// what describes a credential.
class CredentialRegistrationApi final : public RegistrationApiBase {
public:
    CredentialRegistrationApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                              Ref<IHttpService> unauthorizedHttpService, std::span<const ErrorCode> errors,
                              std::string applicationName)
        : RegistrationApiBase(baseUrl, std::move(authorizedHttpService), std::move(unauthorizedHttpService), errors),
          _applicationName(std::move(applicationName)) {}

    Task<RegistrationResponse> RegisterAsync(Credential credential, CancellationToken token);
    // For the current player.
    Task<> ConnectAsync(Credential credential, CancellationToken token);
    Task<ConnectEvaluationResponse> EvaluateConnectAsync(Credential credential, CancellationToken token);

private:
    HttpRequest RequestOf(const Credential& credential, std::string_view path) const;
    TraceEvent EventOf(const Credential& credential, CredentialCall call) const;

    const std::string _applicationName;
};

}  // namespace UserService
