#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Daubs/DaubApplier.h"
#include "Kavo/Bingo/Modules/Core/Room/Audio/IBingoRoomAudioPlayer.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Core/Vibration/IVibrationSystem.h"

namespace Kavo::Bingo::BingoCards {

enum class DaubStrategyPriority : std::int32_t {
    Normal,
    DaubPowerUp,
    ClusterPowerUp,
    CandyPowerUp,
    BombPowerUp,
    LastChanceWildDaubs,
    LastChanceCannon,
    GachaPowerUp,
};

// A rule of daubing. It daubs the cell, announces that on the room's bus, and has the daub shown.
class IDaubStrategy {
public:
    virtual ~IDaubStrategy() = default;
    virtual DaubStrategyPriority Priority() const = 0;
    virtual bool IsApplicable(const ICardCell& cell, DaubSource initiator) const = 0;
    // If a handler on the bus throws, the call itself throws; its task doesn't fail.
    virtual Task<> ApplyAsync(Ref<ICardCell> cell, Ref<IBingoCard> card, DaubSource source,
                              CancellationToken token) = 0;
};

class IDaubStrategiesProvider {
public:
    virtual ~IDaubStrategiesProvider() = default;
    // Returns the applicable strategy with the highest priority, the first registered one among equals. If none
    // applies, returns one that does nothing.
    virtual Ref<IDaubStrategy> GetTopPriority(const ICardCell& cell, DaubSource source) const = 0;
};

class DaubStrategiesProvider final : public Object, public IDaubStrategiesProvider {
public:
    explicit DaubStrategiesProvider(std::vector<Ref<IDaubStrategy>> strategies);
    Ref<IDaubStrategy> GetTopPriority(const ICardCell& cell, DaubSource source) const override;

private:
    std::vector<Ref<IDaubStrategy>> _strategies;  // the highest priority first
};

// The player's daub: valid on a called cell that is not daubed yet.
class NormalDaubStrategy final : public Object, public IDaubStrategy {
public:
    NormalDaubStrategy(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IDaubApplier> daubApplier,
                       Ref<Room::IBingoRoomAudioPlayer> audioPlayer, Ref<IVibrationSystem> vibrationSystem)
        : _roomEventBus(std::move(roomEventBus)),
          _daubApplier(std::move(daubApplier)),
          _audioPlayer(std::move(audioPlayer)),
          _vibrationSystem(std::move(vibrationSystem)) {}

    DaubStrategyPriority Priority() const override { return DaubStrategyPriority::Normal; }
    bool IsApplicable(const ICardCell& cell, DaubSource) const override { return !cell.IsPredaubed(); }
    Task<> ApplyAsync(Ref<ICardCell> cell, Ref<IBingoCard> card, DaubSource source, CancellationToken token) override;

private:
    void TryVibrate();

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IDaubApplier> _daubApplier;
    Ref<Room::IBingoRoomAudioPlayer> _audioPlayer;
    Ref<IVibrationSystem> _vibrationSystem;
    std::optional<double> _lastVibrateTime;
};

// All cell views of a card, for its shock waves.
CardCellViews ViewsOf(const IBingoCard& card);

}  // namespace Kavo::Bingo::BingoCards
