#pragma once

#include "Kavo/Core/Accounts/AccountLinkingService.h"
#include "Kavo/Core/Accounts/PendingRestoreAccount.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Features/Accounts/Restore/AutoRestoreSkipStore.h"

namespace Kavo::Features::Accounts {

// Links the player's account with the platforms that he is signed in with on this device, such as Game Center, without
// asking him: at each login, and when the app comes back from the background. If a platform belongs to another account,
// the player is asked to go on with that account.
class AutoLinkAccountsController final : public ControllerBase {
public:
    AutoLinkAccountsController(Ref<ILoginStateProvider> login, Ref<IAsyncApplicationStateMonitor> app,
                               std::vector<Ref<IAccountProvider>> providers, Ref<ILinkedCredentialTypes> linked,
                               Lazy<IAccountLinkingService> linking, Ref<AutoRestoreSkipStore> skipped,
                               Ref<PendingRestoreAccount> restores)
        : _login(std::move(login)),
          _app(std::move(app)),
          _providers(std::move(providers)),
          _linked(std::move(linked)),
          _linking(std::move(linking)),
          _skipped(std::move(skipped)),
          _restores(std::move(restores)) {}

private:
    void OnStart() override;
    void OnResumed();
    void RequestRun();
    Task<> RunAsync(CancellationToken token);
    Task<> LinkAllAsync(CancellationToken token);
    bool MayOfferRestore(const std::string& credentialType);

    const Ref<ILoginStateProvider> _login;
    const Ref<IAsyncApplicationStateMonitor> _app;
    const std::vector<Ref<IAccountProvider>> _providers;
    const Ref<ILinkedCredentialTypes> _linked;
    const Lazy<IAccountLinkingService> _linking;
    const Ref<AutoRestoreSkipStore> _skipped;
    const Ref<PendingRestoreAccount> _restores;

    std::set<std::string> _offered;
    bool _isRunning = false;
    bool _isRerunRequested = false;
};

}  // namespace Kavo::Features::Accounts
