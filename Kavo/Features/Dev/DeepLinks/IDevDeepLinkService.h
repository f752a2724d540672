#pragma once

namespace Kavo::Features::Dev {

// Takes up the links that name commands for developers, each command once the start of the app is far enough for it.
class IDevDeepLinkService {
public:
    virtual ~IDevDeepLinkService() = default;
    // Takes the links that the program was opened with.
    virtual Task<> ExecuteBeforeAppStartAsync(CancellationToken token) = 0;
    // From now on links are taken as they come.
    virtual void StartListening() = 0;
    // Each start of the app calls the three methods below once, in this order. When a token that it gave is cancelled,
    // the app counts as starting anew.
    virtual void OnAppScopeCreated() = 0;
    virtual Task<> OnAppScopeInitializedAsync(CancellationToken token) = 0;
    virtual Task<> OnAppDataInitializedAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Dev
