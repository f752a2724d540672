#include "Libraries/UserService/Registration/CredentialStrategy.h"

namespace UserService {

Task<RegistrationResult> CredentialStrategy::RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                           CancellationToken token) {
    auto response = co_await CallAsync(CredentialCall::Register, &CredentialRegistrationApi::RegisterAsync,
                                       std::move(authenticator), std::move(token));
    co_return RegistrationResult{std::move(response.loginToken), response.firstRegistration};
}

Task<> CredentialStrategy::ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    return CallAsync(CredentialCall::Connect, &CredentialRegistrationApi::ConnectAsync, std::move(authenticator),
                     std::move(token));
}

Task<ConnectEvaluationResult> CredentialStrategy::EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                                       CancellationToken token) {
    const auto response =
        co_await CallAsync(CredentialCall::EvaluateConnect, &CredentialRegistrationApi::EvaluateConnectAsync,
                           std::move(authenticator), std::move(token));
    co_return ConnectEvaluationResult{response.connectAvailable, response.connectType};
}

template <class T>
Task<T> CredentialStrategy::CallAsync(CredentialCall call, Send<T> send, Ref<const IAuthenticator> authenticator,
                                      CancellationToken token) {
    auto outcome = co_await Settled(TryAsync(call, send, authenticator, token));
    if (outcome.IsFailed() && _kind.CanRepeat && _kind.CanRepeat(outcome.Error(), call)) {
        token.ThrowIfCancelled();
        co_return co_await TryAsync(call, send, std::move(authenticator), std::move(token));
    }
    co_return outcome.Value();
}

template <class T>
Task<T> CredentialStrategy::TryAsync(CredentialCall call, Send<T> send, Ref<const IAuthenticator> authenticator,
                                     CancellationToken token) {
    auto credential = co_await _kind.Write(std::move(authenticator), call, token);
    co_return co_await (_service.get()->*send)(std::move(credential), std::move(token));
}

}  // namespace UserService
