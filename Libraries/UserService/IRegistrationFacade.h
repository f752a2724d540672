#pragma once

#include "Libraries/UserService/IAuthenticator.h"

namespace UserService {

struct RegistrationResult {
    // Exchanged for a session at the login service, soon.
    std::string LoginToken;
    bool IsFirstRegistration = false;
};

// What connecting a credential would do. Travels as its number.
enum class ConnectType : std::int32_t {
    Merge,  // it has another player, who would become one with this one
    Link,   // it is free
};
BOOST_DESCRIBE_ENUM(ConnectType, Merge, Link)

struct ConnectEvaluationResult {
    bool ConnectAvailable = false;
    UserService::ConnectType ConnectType = UserService::ConnectType::Merge;
};

// How one kind of credential is registered at its service.
class IRegistrationStrategy {
public:
    virtual ~IRegistrationStrategy() = default;
    virtual Task<RegistrationResult> RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                   CancellationToken token) = 0;
};

// How one kind of credential is added to the current player.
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

// Hands each credential to the strategy registered for its kind. The strategies are set while the library's container
// is built, each once: a second one throws. A kind without a strategy fails with a NotSupportedError.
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
    // These need a session. Evaluate first: connecting a credential of another player merges the two.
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
