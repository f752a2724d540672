#pragma once

#include "Engine/Drawing/Picture.h"

namespace Kavo::Features::UserProfile {

enum class FacebookAvatarMask : std::int32_t { Circle, RoundedSquare };
BOOST_DESCRIBE_ENUM(FacebookAvatarMask, Circle, RoundedSquare)

// The pictures of players' Facebook accounts, by the user's id there.
class IFacebookProfilePictureLoader {
public:
    virtual ~IFacebookProfilePictureLoader() = default;
    // Fails if the picture isn't on the device and can't be downloaded.
    virtual Task<Ref<const Picture>> LoadAsync(std::string userId, FacebookAvatarMask mask,
                                               CancellationToken token) = 0;
    // Downloads the player's own picture after he has connected his account, and keeps it on the device.
    virtual Task<> UpdateAsync(std::string userId, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::UserProfile
