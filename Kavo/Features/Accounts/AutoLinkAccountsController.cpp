#include "Kavo/Features/Accounts/AutoLinkAccountsController.h"

#include "Kavo/Features/Accounts/Restore/AccountRestoreFlowController.h"

namespace Kavo::Features::Accounts {

static const ClassLogger Log("AutoLinkAccountsController");

void AutoLinkAccountsController::OnStart() {
    ControllerBase::OnStart();
    UntilStopped(_login->LoggedIn().Subscribe(
        this, [](AutoLinkAccountsController* self, const LoginStatus&) { self->RequestRun(); }));
    UntilStopped(_app->ApplicationResume().Subscribe(this, &AutoLinkAccountsController::OnResumed));
}

void AutoLinkAccountsController::OnResumed() {
    if (_login->IsLoggedIn()) {
        RequestRun();
    }
}

void AutoLinkAccountsController::RequestRun() {
    _isRerunRequested = true;
    if (!_isRunning) {
        Forget(RunAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

Task<> AutoLinkAccountsController::RunAsync(CancellationToken token) {
    _isRunning = true;
    const Subscription end([this] { _isRunning = false; });
    while (std::exchange(_isRerunRequested, false) && !token.IsCancelled()) {
        co_await LinkAllAsync(token);
    }
}

Task<> AutoLinkAccountsController::LinkAllAsync(CancellationToken token) {
    for (const auto& provider : _providers) {
        token.ThrowIfCancelled();
        if (!provider->IsAutomatic() || !provider->IsSupported() || IsLinked(*_linked, *provider)) {
            continue;
        }
        const auto link = co_await _linking->LinkAsync(provider, SignInTrigger::Automatic, token);
        if (link.Kind == LinkResultKind::BelongsToOtherUser && MayOfferRestore(provider->CredentialType())) {
            co_await ExecuteAndWaitResultAsync<AccountRestoreFlowController>(
                {provider, link.RestoreAuthenticator, RestoreTrigger::AutoLink}, token);
        }
    }
}

// For each way to sign in, the player is asked only once to go on with the other account, until the app restarts. As he
// can't decline, an account that couldn't be restored isn't offered again: that would lock him out of his present one.
bool AutoLinkAccountsController::MayOfferRestore(const std::string& credentialType) {
    return !_restores->IsPlayerChoosing() && !_skipped->IsSkipped(credentialType) &&
           !_restores->HasFailed(credentialType) && _offered.insert(credentialType).second;
}

}  // namespace Kavo::Features::Accounts
