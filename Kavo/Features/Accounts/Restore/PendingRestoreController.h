#pragma once

#include "Kavo/Core/Accounts/AccountRestoreService.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"

namespace Kavo::Features::Accounts {

// Brings the account that the player has chosen before the app restarted. Then it restarts once more, and doesn't end.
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
