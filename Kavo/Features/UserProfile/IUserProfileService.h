#pragma once

namespace Kavo::Features::UserProfile {

// What other players see of the player.
class IUserProfileService {
public:
    virtual ~IUserProfileService() = default;
    virtual std::string Nickname() const = 0;
    // One of the game's own pictures.
    virtual std::string AvatarId() const = 0;
    // Set when the player shows the picture of that account instead.
    virtual std::optional<std::string> FacebookUserId() const = 0;
    // Takes over the name and the picture of a Facebook account. Does nothing when both are empty.
    virtual void ApplyFacebookProfile(const std::string& name, const std::string& facebookUserId) = 0;
};

}  // namespace Kavo::Features::UserProfile
