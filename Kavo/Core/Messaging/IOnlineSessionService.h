#pragma once

namespace Kavo::Core {

// Whether the player is online: logged in, and in reach of the servers' messages. Main thread only.
class IOnlineSessionService {
public:
    virtual ~IOnlineSessionService() = default;
    virtual bool IsOnline() const = 0;
    // Ends at once if the player is online.
    virtual Task<> WaitForOnlineSessionAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Core
