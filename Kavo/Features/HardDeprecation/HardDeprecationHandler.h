#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/DataProvider/StoredValue.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"

namespace Kavo::Features::HardDeprecation {

class IHardDeprecationHandler {
public:
    virtual ~IHardDeprecationHandler() = default;
    // Holds up the start while the server refuses this version of the game.
    virtual Task<> BlockIfRequiredAsync(CancellationToken token) = 0;
};

// Stores the version that the server refuses at login, so that the next start knows it without the server. An update of
// the game, or any login that succeeds, lets the player go on.
class HardDeprecationHandler final : public Object, public IHardDeprecationHandler {
public:
    HardDeprecationHandler(const Ref<IDataProviderFactory>& data, Ref<ILoginStateProvider> login,
                           Ref<IAppRestartCommand> restart, Ref<IShowPopupControllerCommand> showPopup)
        : _refusedVersion(data->GetDataProvider("local/HardDeprecation"), "unsupportedClientVersion"),
          _login(std::move(login)),
          _restart(std::move(restart)),
          _showPopup(std::move(showPopup)) {}

    // Has to be called before the first login.
    void Start();
    void Dispose() override {
        _subscriptions.clear();
        _end.Cancel();
    }
    Task<> BlockIfRequiredAsync(CancellationToken token) override;
    // The version counts as supported until the server refuses it again.
    void Release();

private:
    bool IsRefused() const;
    void OnLoginFailed(const LoginStatus& status);

    // Empty for none.
    StoredValue<std::string> _refusedVersion;
    const Ref<ILoginStateProvider> _login;
    const Ref<IAppRestartCommand> _restart;
    const Ref<IShowPopupControllerCommand> _showPopup;
    CancellationSource _block;
    CancellationSource _end;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::HardDeprecation
