/*
 * Passes each call on to the strategy that was set for the type name of the authenticator. Set
 * fills one map for each kind of strategy through Add, and the asynchronous methods look their
 * strategy up through Find. Both helpers are templates, so all kinds follow the same rules: a name
 * is taken once, and a missing strategy is an error.
 */
#include "Libraries/UserService/RegistrationFacade.h"

namespace UserService {

template <class TStrategy>
static void Add(std::map<std::string_view, Ref<TStrategy>>& strategies, std::string_view authenticator,
                Ref<TStrategy> strategy) {
    // If the name is taken, emplace leaves the earlier strategy in place, so the exception changes
    // nothing in the map. The same name may still be used for another kind of strategy.
    if (!strategies.emplace(authenticator, std::move(strategy)).second) {
        throw InvalidOperationError(TypeNameOf<TStrategy>() + " for " + std::string(authenticator) +
                                    " has been already registered");
    }
}

template <class TStrategy>
static TStrategy& Find(const std::map<std::string_view, Ref<TStrategy>>& strategies,
                       const IAuthenticator& authenticator) {
    // The type name must equal the name given to Set exactly. The result is a reference into the
    // map's strategy and never null-checked by callers, because a failed search throws.
    const auto found = strategies.find(authenticator.TypeName());
    if (found == strategies.end()) {
        throw NotSupportedError(TypeNameOf<TStrategy>() + " for " + std::string(authenticator.TypeName()) +
                                " not found");
    }
    return *found->second;
}

Task<RegistrationResult> RegistrationFacade::RegisterAsync(Ref<const IAuthenticator> authenticator,
                                                           CancellationToken token) {
    // As this is a coroutine, a missing strategy is reported through the task. The methods below
    // are plain functions, so there Find throws before a task exists.
    co_return co_await Find(_registrations, *authenticator).RegisterAsync(authenticator, std::move(token));
}

Task<> RegistrationFacade::ConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    return Find(_connects, *authenticator).ConnectAsync(authenticator, std::move(token));
}

Task<ConnectEvaluationResult> RegistrationFacade::EvaluateConnectAsync(Ref<const IAuthenticator> authenticator,
                                                                       CancellationToken token) {
    return Find(_connects, *authenticator).EvaluateConnectAsync(authenticator, std::move(token));
}

Task<> RegistrationFacade::ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    return Find(_forceLinks, *authenticator).ForceLinkConnectAsync(authenticator, std::move(token));
}

void RegistrationFacade::Set(std::string_view authenticator, Ref<IRegistrationStrategy> strategy) {
    Add(_registrations, authenticator, std::move(strategy));
}

void RegistrationFacade::Set(std::string_view authenticator, Ref<IConnectStrategy> strategy) {
    Add(_connects, authenticator, std::move(strategy));
}

void RegistrationFacade::Set(std::string_view authenticator, Ref<IForceLinkConnectStrategy> strategy) {
    Add(_forceLinks, authenticator, std::move(strategy));
}

}  // namespace UserService
