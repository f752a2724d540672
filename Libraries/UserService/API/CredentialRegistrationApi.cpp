#include "Libraries/UserService/API/CredentialRegistrationApi.h"

#include "Base/Uri.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

static std::string Fill(std::string_view pattern, std::string_view text) {
    std::string filled(pattern);
    if (const auto at = filled.find('*'); at != std::string::npos) {
        filled.replace(at, 1, text);
    }
    return filled;
}

static std::string MethodOf(const Credential& credential, CredentialCall call) {
    return Fill(credential.Endpoints->MethodName, Enums::Name(call));
}

static std::string SecretOf(const Credential& credential) {
    const auto& secret = credential.Body.begin()->value();
    return secret.is_string() ? std::string(secret.get_string()) : "";
}

Task<RegistrationResponse> CredentialRegistrationApi::RegisterAsync(Credential credential, CancellationToken token) {
    return Traced(EventOf(credential, CredentialCall::Register),
                  RegistrationApiBase::RegisterAsync(MethodOf(credential, CredentialCall::Register),
                                                     RequestOf(credential, credential.Endpoints->Registration),
                                                     Needs::LoginToken, std::move(token)));
}

Task<> CredentialRegistrationApi::ConnectAsync(Credential credential, CancellationToken token) {
    return Traced(
        EventOf(credential, CredentialCall::Connect),
        RegistrationApiBase::ConnectAsync(MethodOf(credential, CredentialCall::Connect),
                                          RequestOf(credential, credential.Endpoints->Connect), std::move(token)));
}

Task<ConnectEvaluationResponse> CredentialRegistrationApi::EvaluateConnectAsync(Credential credential,
                                                                                CancellationToken token) {
    return Traced(EventOf(credential, CredentialCall::EvaluateConnect),
                  CallAsync<ConnectEvaluationResponse>(
                      MethodOf(credential, CredentialCall::EvaluateConnect), Authorized(),
                      RequestOf(credential, credential.Endpoints->Evaluation), std::move(token)));
}

HttpRequest CredentialRegistrationApi::RequestOf(const Credential& credential, std::string_view path) const {
    const auto filled = Fill(path, _applicationName);
    return path.ends_with('=') ? Request("GET", filled + Uri::Encode(SecretOf(credential)))
                               : Request("POST", filled, JsonValue(credential.Body));
}

TraceEvent CredentialRegistrationApi::EventOf(const Credential& credential, CredentialCall call) const {
    const std::string_view names[] = {"register", "connect", credential.Endpoints->EvaluationTrace};
    return TraceEvent(Fill(credential.Endpoints->TraceName, names[static_cast<std::size_t>(call)]),
                      {{"application_name", _applicationName},
                       {std::string(credential.Body.begin()->key()),
                        DataObfuscationPolicy::ObfuscateSecretString(SecretOf(credential))}});
}

}  // namespace UserService
