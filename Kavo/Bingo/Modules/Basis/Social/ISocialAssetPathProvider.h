#pragma once

namespace Kavo::Bingo::Social {

// The pictures of players.
class ISocialAssetPathProvider {
public:
    virtual ~ISocialAssetPathProvider() = default;
    virtual std::string GetAvatarPath(const std::string& avatarId) const = 0;
    virtual std::string GetFlagPath(const std::string& flagId) const = 0;
};

}  // namespace Kavo::Bingo::Social
