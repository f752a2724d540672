/*
 * Marks the account as deleted when a login or a later renewal fails for that reason, takes the
 * mark back at the next successful login, and restarts the app after a change that was stored.
 * Start() makes the subscriptions that drive this, and Dispose() ends them.
 */
#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Login/IDeletedAccountHandler.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"

namespace Kavo::Core {

class DeletedAccountHandler final : public Object, public IDeletedAccountHandler {
public:
    DeletedAccountHandler(Ref<ILoginStateProvider> login, Ref<IUserDataProvider> user, Ref<IAppRestartCommand> restart)
        : _login(std::move(login)), _user(std::move(user)), _restart(std::move(restart)) {}

    // The mark lives in the user's data, not here, so that the restarted app can still find it.
    bool IsAccountDeleted() const override { return _user->IsAccountDeleted(); }
    void Start() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    void OnFailed(const LoginStatus& status);
    void OnLoggedIn();
    void RestartIf(bool isStored);

    const Ref<ILoginStateProvider> _login;
    const Ref<IUserDataProvider> _user;
    const Ref<IAppRestartCommand> _restart;
    // Filled by Start(); calling that twice would handle each event twice.
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Core
