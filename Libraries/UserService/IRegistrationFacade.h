#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

struct RegistrationResult {
    // Begins a session at the login service, if it is used soon.
    std::string LoginToken;
    bool IsFirstRegistration = false;
};

// What linking a credential would do. The services use the numbers.
enum class ConnectType : std::int32_t {
    Merge,  // the credential belongs to another player, who would be merged with this one
    Link,   // the credential belongs to nobody yet
};
BOOST_DESCRIBE_ENUM(ConnectType, Merge, Link)

struct ConnectEvaluationResult {
    bool ConnectAvailable = false;
    UserService::ConnectType ConnectType = UserService::ConnectType::Merge;
};

// Registers one kind of credential at its service.
class IRegistrationStrategy {
public:
    virtual ~IRegistrationStrategy() = default;
    virtual Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                   CancellationToken token) = 0;
};

// Links one kind of credential to the current player.
class IConnectStrategy {
public:
    virtual ~IConnectStrategy() = default;
    virtual Task<> ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) = 0;
    virtual Task<ConnectEvaluationResult> EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                               CancellationToken token) = 0;
};

class IForceLinkConnectStrategy {
public:
    virtual ~IForceLinkConnectStrategy() = default;
    virtual Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) = 0;
};

// Passes each credential to the strategy that is registered for its kind. Strategies are added while the library's
// container is built; a second one for the same kind throws. Credentials without a strategy fail with a
// NotSupportedError.
class IRegistrationFacade {
public:
    virtual ~IRegistrationFacade() = default;

    template <class TAuthenticator>
    void SetRegistrationStrategy(Ref<IRegistrationStrategy> strategy) {
        Set(TAuthenticator::Name, std::move(strategy));
    }
    template <class TAuthenticator>
    void SetConnectStrategy(Ref<IConnectStrategy> strategy) {
        Set(TAuthenticator::Name, std::move(strategy));
    }
    template <class TAuthenticator>
    void SetForceLinkConnectStrategy(Ref<IForceLinkConnectStrategy> strategy) {
        Set(TAuthenticator::Name, std::move(strategy));
    }

    virtual Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                   CancellationToken token = {}) = 0;
    // All calls but RegisterAsync() need a session. Evaluate a credential before you link it: if it belongs to another
    // player, linking merges the two.
    virtual Task<> ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;
    virtual Task<ConnectEvaluationResult> EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                               CancellationToken token = {}) = 0;
    virtual Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token = {}) = 0;

protected:
    virtual void Set(std::string_view authenticator, Ref<IRegistrationStrategy> strategy) = 0;
    virtual void Set(std::string_view authenticator, Ref<IConnectStrategy> strategy) = 0;
    virtual void Set(std::string_view authenticator, Ref<IForceLinkConnectStrategy> strategy) = 0;
};

}  // namespace UserService
