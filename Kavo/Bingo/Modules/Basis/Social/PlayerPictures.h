/*
 * Chooses where a player's picture comes from and covers for a Facebook picture that fails to
 * load. The choice is made from the player's AvatarType; only the Facebook branch has a second
 * picture to fall back on.
 */
#pragma once

#include "Engine/Drawing/Picture.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerDataModel.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Bingo::Social {

// A failed or cancelled load and a load that ends with a null picture all lead to standIn. Its own
// failure isn't caught, and reaches the caller.
inline Task<Ref<const Picture>> PictureOr(Task<Ref<const Picture>> picture, Task<Ref<const Picture>> standIn) {
    auto loaded = co_await Settled(std::move(picture));
    if (loaded.IsCompleted() && loaded.Value()) {
        co_return loaded.Value();
    }
    co_return co_await std::move(standIn);
}

// Loads a player's picture. If the one of Facebook can't be had, the player gets the avatar for unknown players.
inline Task<Ref<const Picture>> LoadPlayerPictureAsync(IAssetLoader& assets, const ISocialAssetPathProvider& paths,
                                                       Features::UserProfile::IFacebookProfilePictureLoader& facebook,
                                                       const PlayerDataModel& player, const CancellationToken& token) {
    using namespace Features::UserProfile;
    // Captures by reference, which holds because it is called only before this function returns.
    const auto load = [&](const std::string& avatarId) {
        return assets.LoadAssetAsync<Picture>(paths.GetAvatarPath(avatarId), token);
    };
    return player.AvatarType == UserProfileAvatarIds::FacebookType && !player.AvatarId.empty()
               ? PictureOr(facebook.LoadAsync(player.AvatarId, FacebookAvatarMask::Circle, token),
                           load(UserProfileAvatarIds::Unknown))
               : load(player.AvatarId);
}

}  // namespace Kavo::Bingo::Social
