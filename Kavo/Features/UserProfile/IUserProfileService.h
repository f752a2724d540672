#pragma once

namespace Kavo::Features::UserProfile {

// What other players see of the player. A change counts at once, and is then sent to the server; what the server
// refuses is taken back.
class IUserProfileService {
public:
    virtual ~IUserProfileService() = default;
    // The id of one of the game's own pictures.
    virtual std::string AvatarId() const = 0;
    // "You" for a player who has chosen none.
    virtual std::string Nickname() const = 0;
    // A country's two letters, or "tambo".
    virtual std::string Country() const = 0;
    // Set when the player shows the picture of his Facebook account instead.
    virtual std::optional<std::string> FacebookUserId() const = 0;
    virtual Event<>& OnProfileUpdated() = 0;

    // What is empty stays as it is. A player who shows his Facebook picture keeps that and the name. The name has to be
    // valid.
    virtual void UpdateProfile(std::optional<std::string> nickname, std::optional<std::string> avatarId,
                               std::optional<std::string> countryId) = 0;
    // Takes over the name and the picture of a Facebook account. Does nothing when both are empty.
    virtual void ApplyFacebookProfile(const std::string& name, const std::string& facebookUserId) = 0;
};

}  // namespace Kavo::Features::UserProfile
