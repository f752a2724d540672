/*
 * Keeps the counting of charges apart from showing them. The service counts a charge at once,
 * while the bar may follow only a second later, so counted charges wait in a queue in between. A
 * mark that lands takes one change from that queue, whereas a power-up takes them all. The round's
 * data sets up the bar, and a change that completes a cycle leads on to the payment of that cycle.
 */
#pragma once

#include <deque>

#include "Kavo/Bingo/Common/Utils/DaubChargeFlyAnimator.h"
#include "Kavo/Bingo/Modules/Basis/Character/CharacterProgressBarView.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndTaskAwaiter.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Bingo::Character {

// A type of its own, so that the container can register and inject an animator with this key
// beside others that share the base class.
class CharacterDaubChargeFlyAnimator final : public DaubChargeFlyAnimator {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomBasis/Character/DaubChargeFlyingView";

    CharacterDaubChargeFlyAnimator(Ref<IAssetLoader> assetLoader, Ref<ICameraProvider> cameras)
        : DaubChargeFlyAnimator(std::move(assetLoader), std::move(cameras), ViewKey) {}
};

// The bar below the character. It shows a charge whenever the mark of a daub lands, in the order in which the charges
// were counted. A full cycle then pays its reward into the round chest. The end of the round waits for all of that.
class CharacterChargerController final : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomBasis/Character/CharacterProgressBar";

    CharacterChargerController(Ref<ICharacterChargeService> chargeService, Ref<Room::IRoomLayoutView> roomLayoutView,
                               Ref<Room::IBingoRoomEventBus> roomEventBus,
                               Ref<Room::IBingoRoomAnimationMediator> animations,
                               Ref<CharacterDaubChargeFlyAnimator> flyAnimator, Ref<IVibrationSystem> vibration,
                               Ref<Room::IAudioPlaybackService> audio, Ref<Room::IChestRewardsTaskAwaiter> chestRewards,
                               Ref<Room::IRoundEndTaskAwaiter> roundEnd)
        : _chargeService(std::move(chargeService)),
          _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _animations(std::move(animations)),
          _flyAnimator(std::move(flyAnimator)),
          _vibration(std::move(vibration)),
          _audio(std::move(audio)),
          _chestRewards(std::move(chestRewards)),
          _roundEnd(std::move(roundEnd)) {}

private:
    struct Change {
        int Step = 0;
        // Empty while the cycle is still being filled. It is optional rather than a plain number
        // because 0 is a real cycle, the first one.
        std::optional<int> CompletedCycle;
    };

    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnRoundDataLoaded(const Room::RoundDataLoadedEvent&) { ShowRound(); }
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    void OnCharged(const CharacterCharge& charge);
    // The animation stays unfinished until the charger has released the power-up and the charge
    // has flown to the bar. Whoever awaits it can then count the charge at the right moment.
    Task<> ChargeFromPowerUpAsync(CharacterChargeFromPowerUpAnimation, CancellationToken token);

    void ShowRound();
    void ShowReward(int cycle);
    Task<> FlyAsync(Vector3 start, CancellationToken token);
    // Shows all changes, even those that still wait for a mark to land.
    void ApplyAll();
    void ApplyNext();
    // Takes the cycle as an argument because the service may be further on by now. With cycles of
    // 3 and 4 steps, six daubs at step 2 complete cycles 0 and 1 in one frame, and each must pay
    // its own reward.
    Task<> PayAsync(int cycle, CancellationToken token);

    Ref<ICharacterChargeService> _chargeService;
    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Room::IBingoRoomAnimationMediator> _animations;
    Ref<CharacterDaubChargeFlyAnimator> _flyAnimator;
    Ref<IVibrationSystem> _vibration;
    Ref<Room::IAudioPlaybackService> _audio;
    Ref<Room::IChestRewardsTaskAwaiter> _chestRewards;
    Ref<Room::IRoundEndTaskAwaiter> _roundEnd;
    Handle<CharacterProgressBarView> _bar;
    // Must stay in the order of counting, since a landing mark takes the next change and not one
    // of its own.
    std::deque<Change> _changes;
    int _flights = 0;
};

}  // namespace Kavo::Bingo::Character
