#pragma once

namespace Kavo::Features::InviteFriends {

class IInviteShareService {
public:
    virtual ~IInviteShareService() = default;
    // Lets the player send his invitation link to others.
    virtual void Share() = 0;
};

}  // namespace Kavo::Features::InviteFriends
