#pragma once

namespace Kavo::Features::InviteFriends {

class IInviteShareService {
public:
    virtual ~IInviteShareService() = default;
    // Lets the player send his invitation to whom he likes.
    virtual void Share() = 0;
};

}  // namespace Kavo::Features::InviteFriends
