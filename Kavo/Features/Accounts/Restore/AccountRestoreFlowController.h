#pragma once

#include "Kavo/Core/Accounts/AccountRestoreService.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Login/ILinkedCredentialTypes.h"
#include "Kavo/Core/UserState/IUserStateSync.h"
#include "Kavo/Features/Accounts/Restore/AutoRestoreSkipStore.h"

namespace Kavo::Features::Accounts {

struct AccountRestoreFlowArguments {
    Ref<IAccountProvider> Provider;
    // Signs in to the account that the player is asked to go on with.
    Ref<UserService::IAuthenticator> Authenticator;
    RestoreTrigger Trigger = RestoreTrigger::AutoLink;
};

// Asks a player who has signed in with something that belongs to another account to go on with that account. Once he
// has agreed, the app restarts, and this never completes; PendingRestoreController does the rest.
class AccountRestoreFlowController final : public ControllerWithResultBase<AccountRestoreFlowArguments> {
public:
    AccountRestoreFlowController(Ref<IShowPopupControllerCommand> showPopup, Ref<IAccountRestoreService> restore,
                                 Ref<IAppRestartCommand> restart, std::vector<Ref<IAccountProvider>> providers,
                                 Ref<ILinkedCredentialTypes> linked, Ref<AutoRestoreSkipStore> skipped,
                                 Ref<IUserStateSync> progress)
        : _showPopup(std::move(showPopup)),
          _restore(std::move(restore)),
          _restart(std::move(restart)),
          _providers(std::move(providers)),
          _linked(std::move(linked)),
          _skipped(std::move(skipped)),
          _progress(std::move(progress)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<bool> ConfirmAsync(CancellationToken token);
    Task<> SaveProgressAsync(CancellationToken token);
    void SkipOtherAutomaticCredentials();

    const Ref<IShowPopupControllerCommand> _showPopup;
    const Ref<IAccountRestoreService> _restore;
    const Ref<IAppRestartCommand> _restart;
    const std::vector<Ref<IAccountProvider>> _providers;
    const Ref<ILinkedCredentialTypes> _linked;
    const Ref<AutoRestoreSkipStore> _skipped;
    const Ref<IUserStateSync> _progress;
};

}  // namespace Kavo::Features::Accounts
