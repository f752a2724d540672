#pragma once

#include "Libraries/UserService/API/CredentialRegistrationApi.h"

namespace UserService {

// What distinguishes one kind of credential from the others.
struct CredentialKind {
    std::span<const ErrorCode> Errors;
    // Writes the credential for its service. `authenticator` is always of the class that this kind is registered for.
    Task<Credential> (*Write)(Ref<const IAuthenticator> authenticator, CredentialCall call, CancellationToken token);
    // Whether to write and send the credential once more after this error. Null: never.
    bool (*CanRepeat)(const std::exception_ptr& error, CredentialCall call) = nullptr;
};

// Registers and links credentials of one kind.
class CredentialStrategy final : public Object, public IRegistrationStrategy, public IConnectStrategy {
public:
    CredentialStrategy(const CredentialKind& kind, Ref<CredentialRegistrationApi> service)
        : _kind(kind), _service(std::move(service)) {}

    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;
    Task<> ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;
    Task<ConnectEvaluationResult> EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                       CancellationToken token) override;

private:
    template <class T>
    using Send = Task<T> (CredentialRegistrationApi::*)(Credential credential, CancellationToken token);
    template <class T>
    Task<T> CallAsync(CredentialCall call, Send<T> send, Ref<const IAuthenticator> authenticator,
                      CancellationToken token);
    template <class T>
    Task<T> TryAsync(CredentialCall call, Send<T> send, Ref<const IAuthenticator> authenticator,
                     CancellationToken token);

    const CredentialKind _kind;
    Ref<CredentialRegistrationApi> _service;
};

}  // namespace UserService
