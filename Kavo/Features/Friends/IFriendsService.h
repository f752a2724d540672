#pragma once

#include "Kavo/Features/Friends/FriendData.h"

namespace Kavo::Features::Friends {

// The player's friends, and how they come and go. An action counts at once and is then told to the server; it fails if
// the server refuses, and the next sync brings back what holds there. Cancelling only ends the wait for that.
class IFriendsService {
public:
    virtual ~IFriendsService() = default;

    // Also inside of each action, before it returns.
    virtual Event<>& Changed() = 0;
    virtual FriendsSectionsData GetSections() const = 0;
    // None for everybody before the first sync.
    virtual FriendState GetState(const std::string& playerId) const = 0;

    // Whoever was found before is a stranger now.
    virtual Event<>& FoundPlayersForgotten() = 0;
    // Nobody or one. Only a cancellation fails.
    virtual Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> AcceptInviteAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> RejectInviteAsync(std::string playerId, CancellationToken token) = 0;
    // To somebody who was suggested or found.
    virtual Task<> SendFriendRequestAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> CancelRequestAsync(std::string playerId, CancellationToken token) = 0;
    virtual Task<> RemoveFriendAsync(std::string playerId, CancellationToken token) = 0;

    // Asks the server for news, unless it has just told them.
    virtual void RequestRefresh() = 0;
};

}  // namespace Kavo::Features::Friends
