/*
 * Answers path requests for avatars and flags by passing the id on unchanged to the shared user
 * profile paths, so room code depends on the interface alone.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Bingo::Social {

class SocialAssetPathProvider final : public Object, public ISocialAssetPathProvider {
public:
    std::string GetAvatarPath(const std::string& avatarId) const override {
        return Features::UserProfile::UserProfileAssetPaths::Avatar(avatarId);
    }
    std::string GetFlagPath(const std::string& flagId) const override {
        return Features::UserProfile::UserProfileAssetPaths::Flag(flagId);
    }
};

}  // namespace Kavo::Bingo::Social
