#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::RoundOverAnimation {

// Finds the banner's template. The welcome round has a banner of its own.
class IRoundOverAnimationAssetPathProvider {
public:
    virtual ~IRoundOverAnimationAssetPathProvider() = default;
    virtual std::string RoundOverAnimationView() const = 0;
};

class RoundOverAnimationAssetPathProvider final : public Object, public IRoundOverAnimationAssetPathProvider {
public:
    std::string RoundOverAnimationView() const override {
        return "BingoRoom/Prefabs/RoomBasis/RoundOver/RoundOverAnimationView.prefab";
    }
};

class RoundOverAnimator final : public Object {
public:
    RoundOverAnimator(Ref<IAssetLoader> assets, Ref<Room::IRoomLayoutView> roomLayoutView,
                      Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _assets(std::move(assets)),
          _roomLayoutView(std::move(roomLayoutView)),
          _audioPlayer(std::move(audioPlayer)) {}

    // Ends a little before the banner has slid away. Whoever keeps the returned banner lets it finish, and its shade
    // then still lies over the round.
    Task<InstanceResource> ShowAsync(std::string assetPath, CancellationToken token);

private:
    Ref<IAssetLoader> _assets;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
};

}  // namespace Kavo::Bingo::RoundOverAnimation
