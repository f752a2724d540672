/*
 * Declares the animator for the life of a stamp: load, drop, pay out and hide. The three public
 * methods are called in that order for each bingo, and the map of shown stamps links the last two.
 * Subclasses can change how the look of a stamp is chosen, but the course of the animation is
 * fixed here. Sound, vibration, camera, chest and layout come from services passed to the
 * constructor.
 */
#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Common/BingoCardsAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Layout/IBingoCardsLayoutView.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoShowAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Presentation/IBingoStampView.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/ShuffleBag.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Bingo::BingoCards {

// Drops the stamp on a card, with a thud, and sends coins from it into the round chest.
class BingoStampAnimator : public Object, public IBingoStampAnimator {
public:
    BingoStampAnimator(Ref<IBingoCardsAssetPathProvider> assetPathProvider, Ref<IAssetLoader> assetLoader,
                       Ref<Room::IBingoRoomAudioPlayer> audioPlayer, Ref<IVibrationSystem> vibrationSystem,
                       Ref<ICameraProvider> cameraProvider, Ref<Room::IBingoRoomAnimationMediator> animationMediator,
                       Ref<Room::IChestRewardsTaskAwaiter> chestRewards, Ref<Room::IRoomLayoutView> roomLayoutView)
        : _assetPathProvider(std::move(assetPathProvider)),
          _assetLoader(std::move(assetLoader)),
          _audioPlayer(std::move(audioPlayer)),
          _vibrationSystem(std::move(vibrationSystem)),
          _cameraProvider(std::move(cameraProvider)),
          _animationMediator(std::move(animationMediator)),
          _chestRewards(std::move(chestRewards)),
          _roomLayoutView(std::move(roomLayoutView)) {}

    // Loads the stamp and sets its look, but neither places nor activates it. Returns null if the
    // load fails or the token is cancelled.
    Task<Handle<IBingoStampView>> InitializeBingoStamp(Ref<IBingoCard> card, int bingoCount,
                                                       CancellationToken token) override;
    // Starts the coins without waiting for them and ends shortly after the stamp appears.
    Task<> ShowBingoAsync(Ref<IBingoCard> card, Handle<IBingoStampView> stamp, int bingoCount,
                          CancellationToken token) override;
    // Plays the hide animation of the item that ShowBingoAsync recorded for the same card and
    // count.
    Task<> HideBingoAsync(Ref<IBingoCard> card, int bingoCount, CancellationToken token) override;

protected:
    // Picks one of five looks for the stamp of a first bingo, never the same one twice in a row.
    virtual void SetStampVisual(const Handle<IBingoStampView>& stamp, const IBingoCard& card, int bingoCount);
    // Returns the stamp if it has several looks, else null.
    static Handle<IBingoStampItemView> GetStampForVisual(const Handle<IBingoStampView>& stamp, const IBingoCard& card,
                                                         int bingoCount);

private:
    // Expects the stamp to be in its place on the card already, because it converts that position.
    void MoveToShadows(IBingoStampView& stamp);
    // Lets the background and the card react when the stamp hits. ShowBingoAsync makes sure that
    // this happens once per stamp.
    Task<> PlayBingoReactAnimationsAsync(Ref<IBingoCard> card, CancellationToken token);
    // Sends the coins to the chest and then puts the stamp back into the card's container, in its
    // normal layer.
    Task<> PlayRewardsGrantedAnimationAsync(Ref<IBingoCard> card, Handle<IBingoStampView> stamp,
                                            CancellationToken token);

    Ref<IBingoCardsAssetPathProvider> _assetPathProvider;
    Ref<IAssetLoader> _assetLoader;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<IVibrationSystem> _vibrationSystem;
    Ref<ICameraProvider> _cameraProvider;
    Ref<Room::IBingoRoomAnimationMediator> _animationMediator;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewards;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    // The numbers are indexes into the visuals of the stamp item, so an item that has visuals
    // needs at least five. The bag is shared by all cards, so the looks alternate across the room
    // and not per card.
    ShuffleBag<int> _visuals{{0, 1, 2, 3, 4}};
    // Picks the number of coins.
    Random _random;
    struct ShownStamp {
        // Kept so that the item can be hidden without searching the scene for it.
        Handle<IBingoStampItemView> Item;
        // Lives as long as the record, and so goes when HideBingoAsync erases it.
        Subscription Bouncing;
    };
    std::map<std::pair<int, int>, ShownStamp> _shownStamps;  // by card and bingo count
};

}  // namespace Kavo::Bingo::BingoCards
