#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"

// Cheats that daub for developers.
namespace Kavo::Bingo::Round {

// The switches stay as they are from round to round. Only a game with the developers' panel has them.
struct RoundCheatSwitches {
    bool IsFreeDaub = false;
    bool IsAutoDaub = false;
};

// Lets the player daub any cell, called or not.
class CheatDaubStrategy final : public Object, public BingoCards::IDaubStrategy {
public:
    CheatDaubStrategy(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<BingoCards::IDaubApplier> daubApplier,
                      Ref<Room::IBingoRoomAudioPlayer> audioPlayer, Ref<IVibrationSystem> vibrationSystem,
                      Optional<RoundCheatSwitches> switches)
        : _roomEventBus(std::move(roomEventBus)),
          _daubApplier(std::move(daubApplier)),
          _audioPlayer(std::move(audioPlayer)),
          _vibrationSystem(std::move(vibrationSystem)),
          _switches(std::move(switches)) {}

    // Above all other strategies.
    BingoCards::DaubStrategyPriority Priority() const override {
        return static_cast<BingoCards::DaubStrategyPriority>(999);
    }
    bool IsApplicable(const BingoCards::ICardCell& cell, BingoCards::DaubSource initiator) const override;
    Task<> ApplyAsync(Ref<BingoCards::ICardCell> cell, Ref<BingoCards::IBingoCard> card, BingoCards::DaubSource source,
                      CancellationToken token) override;

private:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<BingoCards::IDaubApplier> _daubApplier;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<IVibrationSystem> _vibrationSystem;
    Optional<RoundCheatSwitches> _switches;
};

// Daubs the numbers that are called, as the player would.
class AutoDaubCheat final : public Object {
public:
    AutoDaubCheat(Ref<Room::IBingoRoomEventBus> roomEventBus, Lazy<BingoCards::IDaubStrategiesProvider> strategies,
                  Ref<RoundCheatSwitches> switches)
        : _roomEventBus(std::move(roomEventBus)), _strategies(std::move(strategies)), _switches(std::move(switches)) {}

    // When it is switched on, it first daubs all numbers that were called before.
    void SetEnabled(bool isEnabled);

    void Created() override;
    void Dispose() override;

private:
    void DaubAllCalledCells();
    Task<> DaubInNextFrameAsync(int ballNumber, CancellationToken token);
    void Daub(const Ref<BingoCards::ICardCell>& cell, const Ref<BingoCards::IBingoCard>& card);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Lazy<BingoCards::IDaubStrategiesProvider> _strategies;
    Ref<RoundCheatSwitches> _switches;
    BingoCards::BingoCardList _cards;
    CancellationSource _lifetime;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Bingo::Round
