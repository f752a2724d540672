#pragma once

#include "Libraries/UserService/API/RegistrationApiBase.h"

namespace UserService {

enum class CredentialCall : std::uint8_t { Register, Connect, EvaluateConnect };
BOOST_DESCRIBE_ENUM(CredentialCall, Register, Connect, EvaluateConnect)

// The addresses of the service for one kind of credential. In paths "*" stands for the application's name, in names for
// the call.
struct CredentialEndpoints {
    std::string_view Registration;
    std::string_view Connect;
    // If this ends with a query, the credential is added there and not sent as a body.
    std::string_view Evaluation;
    std::string_view MethodName;
    std::string_view TraceName;
    std::string_view EvaluationTrace = "evaluate_connect";
};

// A credential in the form that its service takes. The secret has to be the first field of the body.
struct Credential {
    const CredentialEndpoints* Endpoints;
    boost::json::object Body;
};

// The client of a service that registers credentials of another company. These services differ only in their errors and
// in the fields of the credential.
class CredentialRegistrationApi final : public RegistrationApiBase {
public:
    CredentialRegistrationApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService,
                              Ref<IHttpService> unauthorizedHttpService, std::span<const ErrorCode> errors,
                              std::string applicationName)
        : RegistrationApiBase(baseUrl, std::move(authorizedHttpService), std::move(unauthorizedHttpService), errors),
          _applicationName(std::move(applicationName)) {}

    Task<RegistrationResponse> RegisterAsync(Credential credential, CancellationToken token);
    // ConnectAsync() and EvaluateConnectAsync() are called for the current player.
    Task<> ConnectAsync(Credential credential, CancellationToken token);
    Task<ConnectEvaluationResponse> EvaluateConnectAsync(Credential credential, CancellationToken token);

private:
    HttpRequest RequestOf(const Credential& credential, std::string_view path) const;
    TraceEvent EventOf(const Credential& credential, CredentialCall call) const;

    const std::string _applicationName;
};

}  // namespace UserService
