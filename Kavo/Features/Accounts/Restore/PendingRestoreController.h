#pragma once

#include "Kavo/Core/Accounts/AccountRestoreService.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"

namespace Kavo::Features::Accounts {

// Restores the account that the player chose before the app restarted. If that succeeds, the app restarts once more,
// and this never completes.
class PendingRestoreController final : public ControllerWithResultBase<> {
public:
    PendingRestoreController(Ref<IAccountRestoreService> accounts, Ref<IAppRestartCommand> restart)
        : _accounts(std::move(accounts)), _restart(std::move(restart)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    const Ref<IAccountRestoreService> _accounts;
    const Ref<IAppRestartCommand> _restart;
};

}  // namespace Kavo::Features::Accounts
