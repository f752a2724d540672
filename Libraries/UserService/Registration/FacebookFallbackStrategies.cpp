#include "Libraries/UserService/Registration/FacebookFallbackStrategies.h"

#include "Libraries/Annalo/Annalo.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

static const Annalo::ClassLogger Log("FacebookFallback");

Task<RegistrationResult> FacebookFallbackTokenRegistrationStrategy::RegisterAsync(
    Ref<const IAuthenticator> authenticator, CancellationToken token) {
    const auto facebook = std::dynamic_pointer_cast<const FacebookAuthenticator>(authenticator);
    if (facebook && facebook->FallbackRequired) {
        // A token that can't be read counts as missing. Its provider logs the error.
        const auto stored = co_await Settled(_tokens->GetInstallationToken());
        if (const auto fallback = stored.IsCompleted() ? Outcome(stored).Value() : std::nullopt) {
            Publish(TraceEvent("facebook_fallback_flow_applied_event",
                               {{"authenticator_type", std::string(authenticator->TypeName())},
                                {"fallback_token", DataObfuscationPolicy::ObfuscateSecretString(*fallback)}}));
            co_await _contexts->StoreGuestAsync(facebook, token);
            co_return co_await _guests->RegisterAsync(std::move(authenticator), std::move(token));
        }
    }
    co_return co_await _facebook->RegisterAsync(std::move(authenticator), std::move(token));
}

Task<> FacebookFallbackTokenRecoveryStrategy::RecoverAsync(Ref<const IAuthenticator> authenticator,
                                                           CancellationToken token) {
    const auto* facebook = dynamic_cast<const FacebookAuthenticator*>(authenticator.get());
    if (facebook && !facebook->FallbackTokenRecoveryRequired) {
        co_return;
    }
    auto recovered = co_await Settled(_service->RecoverInstallationTokenAsync(token));
    if (recovered.IsCompleted()) {
        co_await _tokens->StoreInstallationToken(std::move(recovered.Value().installationToken));
        Log->Info("The fallback token is recovered");
    } else if (recovered.IsFailed()) {
        Log->Warn("The fallback token can't be recovered", recovered.Error());
    }
}

}  // namespace UserService
