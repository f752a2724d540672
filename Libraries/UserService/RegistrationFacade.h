/*
 * Keeps the strategies for registering, connecting and forced linking in separate maps, so that an
 * authenticator can support one of these and lack another. Strategies have to be set before a call
 * needs them.
 */
#pragma once

#include "Libraries/UserService/IRegistrationFacade.h"

namespace UserService {

class RegistrationFacade final : public Object, public IRegistrationFacade {
public:
    Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;
    Task<> ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;
    Task<ConnectEvaluationResult> EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                       CancellationToken token) override;
    Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

protected:
    // The map keeps the view and not a copy of the text, so the name must outlive the facade, as a
    // string literal does. A second strategy of the same kind for a name is refused with an
    // exception.
    void Set(std::string_view authenticator, Ref<IRegistrationStrategy> strategy) override;
    void Set(std::string_view authenticator, Ref<IConnectStrategy> strategy) override;
    void Set(std::string_view authenticator, Ref<IForceLinkConnectStrategy> strategy) override;

private:
    // The strategies, by the names of their authenticators.
    std::map<std::string_view, Ref<IRegistrationStrategy>> _registrations;
    std::map<std::string_view, Ref<IConnectStrategy>> _connects;
    std::map<std::string_view, Ref<IForceLinkConnectStrategy>> _forceLinks;
};

}  // namespace UserService
