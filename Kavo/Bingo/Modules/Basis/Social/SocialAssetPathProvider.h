#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"

namespace Kavo::Bingo::Social {

class SocialAssetPathProvider final : public Object, public ISocialAssetPathProvider {
public:
    std::string GetAvatarPath(const std::string& avatarId) const override { return "Art/Social/Avatars/" + avatarId; }
    std::string GetFlagPath(const std::string& flagId) const override;
};

}  // namespace Kavo::Bingo::Social
