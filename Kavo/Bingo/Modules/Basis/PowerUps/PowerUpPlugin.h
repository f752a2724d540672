#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubStrategies.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpApplierBase.h"
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpTargets.h"

// What the plug-ins of power-ups are made of. Each is a module of every room, with an applier for its power-up and,
// where that daubs, daubs of its own kind. The one to copy is DaubPowerUpModule.
namespace Kavo::Bingo::PowerUps {

// Makes a TApplier for each power-up of these types. Its constructor takes the power-up, the round's cards, and
// services of the room.
template <class TApplier, Round::PowerUpType... types>
class PowerUpApplierFactory final : public Object, public IPowerUpApplierFactory {
public:
    explicit PowerUpApplierFactory(Ref<Resolver> scope) : _scope(std::move(scope)) {}
    bool IsApplicable(Round::PowerUpType powerUpType) const override { return ((powerUpType == types) || ...); }
    Ref<IPowerUpApplier> Create(Ref<Round::PowerUpDataModel> powerUpData,
                                const BingoCards::BingoCardList& cards) override {
        return _scope->Create<TApplier>(std::move(powerUpData), cards);
    }

private:
    Ref<Resolver> _scope;
};

template <class TApplier, Round::PowerUpType... types>
void ApplyPowerUpsBy(ContainerBuilder& builder) {
    builder.Register<PowerUpApplierFactory<TApplier, types...>>(Lifetime::Scoped).template As<IPowerUpApplierFactory>();
}

// Returns the power-up's targets: the round's own list, to be changed in place. Null for a power-up without targets.
Targets* TargetsOf(const Round::PowerUpDataModel& powerUp);

// Describes the daubs of one source. They are always valid, whether or not the number was called.
struct PowerUpDaubs {
    BingoCards::DaubSource Source = BingoCards::DaubSource::None;
    BingoCards::DaubStrategyPriority Priority = {};
    bool HasSound = true;
};

class PowerUpDaubStrategy final : public Object, public BingoCards::IDaubStrategy {
public:
    PowerUpDaubStrategy(PowerUpDaubs daubs, Ref<Room::IBingoRoomEventBus> roomEventBus,
                        Ref<BingoCards::IDaubApplier> daubApplier, Ref<IVibrationSystem> vibration,
                        Ref<Room::IBingoRoomAudioPlayer> audioPlayer)
        : _daubs(daubs),
          _roomEventBus(std::move(roomEventBus)),
          _daubApplier(std::move(daubApplier)),
          _vibration(std::move(vibration)),
          _audioPlayer(std::move(audioPlayer)) {}

    BingoCards::DaubStrategyPriority Priority() const override { return _daubs.Priority; }
    bool IsApplicable(const BingoCards::ICardCell& cell, BingoCards::DaubSource initiator) const override {
        return initiator == _daubs.Source && !cell.IsPredaubed();
    }
    Task<> ApplyAsync(Ref<BingoCards::ICardCell> cell, Ref<BingoCards::IBingoCard> card, BingoCards::DaubSource source,
                      CancellationToken token) override;

private:
    const PowerUpDaubs _daubs;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<BingoCards::IDaubApplier> _daubApplier;
    Ref<IVibrationSystem> _vibration;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
};

void DaubWith(ContainerBuilder& builder, PowerUpDaubs daubs);

// Has the room load these templates before its modules start.
void Preload(ContainerBuilder& builder, std::vector<std::string> keys);

}  // namespace Kavo::Bingo::PowerUps
