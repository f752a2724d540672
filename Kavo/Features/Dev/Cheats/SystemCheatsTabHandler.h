/*
 * Declares the tab with which a developer inspects, resets and crashes the running app.
 * BuildContent runs one Add method for each group of rows, and these read the services below or
 * hand them to the callbacks of their buttons. Edits of the proxy take a single path, through
 * ChangeProxy, into the stored settings.
 */
#pragma once

#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"
#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Network/HttpServiceFactory.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Accounts/Facebook/FacebookAccountProvider.h"
#include "Kavo/Features/Dev/Cheats/SwitchServerEnvironmentCommand.h"

namespace Kavo::Features::Dev {

// Shows who the player is and which server he plays on. Its buttons restart and crash the app, delete its data and set
// its proxy.
class SystemCheatsTabHandler final : public BaseCheatsTabHandler {
public:
    // Only stores the services; their first use is in BuildContent or in the callback of a button.
    // The registry goes straight to the base class.
    SystemCheatsTabHandler(Ref<ICheatsTabRegistry> registry, Lazy<IUserDataProvider> user,
                           Lazy<Accounts::FacebookAccountProvider> facebook, Lazy<IServerConfig> server,
                           Lazy<SwitchServerEnvironmentCommand> environment, Lazy<IAppRestartCommand> restart,
                           Lazy<IKeyValueStorage> storage, Lazy<IDataProvider> device)
        : BaseCheatsTabHandler(std::move(registry)),
          _user(std::move(user)),
          _facebook(std::move(facebook)),
          _server(std::move(server)),
          _environment(std::move(environment)),
          _restart(std::move(restart)),
          _storage(std::move(storage)),
          _device(std::move(device)) {}

private:
    std::string TabId() const override { return "System"; }
    int TabPriority() const override { return 1; }
    void BuildContent() override;
    void AddIdentity();
    void AddServer();
    void AddPerformance();
    void AddApp();
    void AddCrashes();
    void AddProxy();
    // Calls the change once, on settings just read, and stores the result before it returns.
    void ChangeProxy(const std::function<void(HttpProxySettings&)>& change);

    Lazy<IUserDataProvider> _user;
    Lazy<Accounts::FacebookAccountProvider> _facebook;
    Lazy<IServerConfig> _server;
    // Restarts the app itself, so its buttons don't use _restart as well.
    Lazy<SwitchServerEnvironmentCommand> _environment;
    Lazy<IAppRestartCommand> _restart;
    // Has to be closed before the app's data is deleted.
    Lazy<IKeyValueStorage> _storage;
    // Holds the proxy settings, under HttpProxySettings::Key.
    Lazy<IDataProvider> _device;
};

}  // namespace Kavo::Features::Dev
