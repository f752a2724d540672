#pragma once

#include "Kavo/Features/Friends/FriendData.h"

namespace Kavo::Features::Friends {

// The player's friends, and how they come and go. An action counts at once, and is then sent to the server. It fails if
// the server refuses, and the next sync brings back what the server has. Cancelling a token only ends the wait.
class IFriendsService {
public:
    virtual ~IFriendsService() = default;

    // Also raised inside each action, before that returns.
    virtual Event<>& Changed() = 0;
    virtual FriendsSectionsData GetSections() const = 0;
    // None for every player before the first sync.
    virtual FriendState GetState(const std::string& playerId) const = 0;

    // Raised when no friend request can be sent to the players found so far any more, until they are searched again.
    virtual Event<>& FoundPlayersForgotten() = 0;
    // Finds one player or none. Only a cancellation makes it fail.
    virtual Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> AcceptInviteAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> RejectInviteAsync(std::string playerId, CancellationToken token) = 0;
    // Only for players who were suggested or found.
    virtual Task<> SendFriendRequestAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> CancelRequestAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> RemoveFriendAsync(std::string playerId, CancellationToken token) = 0;

    // Asks the server for news, unless it was asked within the last minute.
    virtual void RequestRefresh() = 0;
};

}  // namespace Kavo::Features::Friends
