#pragma once

#include "Engine/Drawing/Picture.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::Social {

// How a player looks, in a circle. Pictures that lie with Facebook aren't downloaded yet: a stand-in takes their place.
inline Task<Ref<const Picture>> LoadPlayerPictureAsync(IAssetLoader& assets, const ISocialAssetPathProvider& paths,
                                                       const PlayerDataModel& player, CancellationToken token) {
    const bool isWithFacebook = player.AvatarType == "facebook" && !player.AvatarId.empty();
    return assets.LoadAssetAsync<Picture>(paths.GetAvatarPath(isWithFacebook ? "Unknown" : player.AvatarId),
                                          std::move(token));
}

}  // namespace Kavo::Bingo::Social
