/*
 * Holds a subscription to the login event between Start() and Dispose(), and takes the user id
 * from the provider whenever the event comes.
 */
#pragma once

#include "Kavo/Core/CrashReporting/ICrashReportClient.h"
#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"

namespace Kavo::Core {

// Tells the crash-reporting client who plays, at each login. Call Start() before the first one.
class CrashReportUserScopeHandler : public Object {
public:
    CrashReportUserScopeHandler(Ref<ILoginStateProvider> loginStateProvider, Ref<IUserDataProvider> userDataProvider,
                                Ref<ICrashReportClient> client)
        : _loginStateProvider(std::move(loginStateProvider)),
          _userDataProvider(std::move(userDataProvider)),
          _client(std::move(client)) {}

    void Start();
    // Later logins no longer reach the client, which keeps the last id.
    void Dispose() override { _loggedIn.Reset(); }

private:
    // Leaves a disabled client alone.
    void OnLoggedIn();

    Ref<ILoginStateProvider> _loginStateProvider;
    Ref<IUserDataProvider> _userDataProvider;
    Ref<ICrashReportClient> _client;
    Subscription _loggedIn;
};

}  // namespace Kavo::Core
