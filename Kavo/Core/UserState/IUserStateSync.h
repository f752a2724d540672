#pragma once

namespace Kavo::Core {

// Keeps the back end's copy of what the player owns. It follows every change by itself within half a minute.
class IUserStateSync {
public:
    virtual ~IUserStateSync() = default;

    // Whether the player's state came from the server since the app scope began.
    virtual bool HasRestoredInSession() const = 0;
    // Ends when all that changed until now was sent, or could not be. The token ends this wait only.
    virtual Task<> SyncAsync(CancellationToken token) = 0;
    // Whether the last attempt to send has reached the server.
    virtual bool HasReachedServer() const = 0;
    // Whether the server now has the partition as it is at the time of the call. False when the token is cancelled.
    virtual Task<bool> TrySyncPartitionAsync(std::string partition, CancellationToken token) = 0;
};

}  // namespace Kavo::Core
