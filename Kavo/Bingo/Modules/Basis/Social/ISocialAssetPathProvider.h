#pragma once

namespace Kavo::Bingo::Social {

// Finds the pictures of players.
class ISocialAssetPathProvider {
public:
    virtual ~ISocialAssetPathProvider() = default;
    virtual std::string GetAvatarPath(const std::string& avatarId) const = 0;
    virtual std::string GetFlagPath(const std::string& flagId) const = 0;
};

}  // namespace Kavo::Bingo::Social
