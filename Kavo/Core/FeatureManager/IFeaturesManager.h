#pragma once

namespace Kavo::Core {

// Loads the features' configurations and states at the start, and keeps them in line with the store and the server.
class IFeaturesManager {
public:
    virtual ~IFeaturesManager() = default;
    // Call this once in an app scope, before anybody looks at a feature. It doesn't wait for the server.
    virtual Task<> InitializeAsync(CancellationToken token) = 0;
    // Waits until the server was asked for everything once, however that went.
    virtual Task<> WaitForFirstSyncAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Core
