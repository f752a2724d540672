/*
 * Declares the service that holds the queue of power-ups, the one now charging and its progress,
 * and tells listeners about changes through events. Start subscribes to the daubs and Stop ends
 * that subscription; in between, the daub handler drives everything else. A super charge may
 * arrive at any time, even before Start, because its sum is applied whenever a power-up is taken.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/PowerUps/IPowerUpService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundDataService.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Bingo::PowerUps {

// Each power-up that begins to charge costs the player one of its kind. If he has none, it fires all the same.
class PowerUpService final : public Object, public IPowerUpService {
public:
    PowerUpService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<Features::SkuSystem::IBalanceService> balances,
                   Ref<Features::SkuSystem::IBalanceContext> balanceContext, Ref<Round::IRoundDataService> roundData,
                   Ref<IKeyValueStorage> storage, Ref<Features::Room::IRoomProgressService> progress)
        : _roomEventBus(std::move(roomEventBus)),
          _balances(std::move(balances)),
          _balanceContext(std::move(balanceContext)),
          _roundData(std::move(roundData)),
          _storage(std::move(storage)),
          _roomProgress(std::move(progress)) {}
    void Dispose() override { Stop(); }

    Event<int, int>& PowerUpProgressUpdated() override { return _progressUpdated; }
    Event<Ref<Round::PowerUpDataModel>>& PowerUpChargerInitiated() override { return _initiated; }
    Event<Ref<Round::PowerUpDataModel>>& PowerUpChanged() override { return _changed; }
    Event<Ref<Round::PowerUpDataModel>>& PowerUpReady() override { return _ready; }
    Event<>& PowerUpQueueEmpty() override { return _queueEmpty; }
    // Null before Start and once the queue is used up. While the ready event is raised, it is
    // still the power-up that has just become full.
    Ref<Round::PowerUpDataModel> CurrentPowerUp() const override { return _current; }
    // Holds the whole queue, power-ups already used included; the target resolvers read it to
    // learn which cells are spoken for.
    const std::vector<Ref<Round::PowerUpDataModel>>& PowerUpsCollection() const override { return _all; }
    void Start(const Round::PowerUpsDataModel& powerUps) override;
    // Ends the counting and nothing more: the queue and the current power-up stay readable. Start
    // can be called again afterwards.
    void Stop() override { _cellDaubed.Reset(); }
    void ApplySuperCharger(int amount) override;
    // The widget controller asks this too, so that a mark flies to the charger for the same daubs
    // that are counted here.
    bool ShouldCharge(BingoCards::DaubSource source) const override { return source == BingoCards::DaubSource::Player; }

private:
    void OnCellDaubed(const Room::CellValidDaubedEvent& event);
    bool TakeNext();
    void Pay(Round::PowerUpType type);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Features::SkuSystem::IBalanceService> _balances;
    Ref<Features::SkuSystem::IBalanceContext> _balanceContext;
    Ref<Round::IRoundDataService> _roundData;
    Ref<IKeyValueStorage> _storage;
    Ref<Features::Room::IRoomProgressService> _roomProgress;
    Event<int, int> _progressUpdated;
    Event<Ref<Round::PowerUpDataModel>> _initiated;
    Event<Ref<Round::PowerUpDataModel>> _changed;
    Event<Ref<Round::PowerUpDataModel>> _ready;
    Event<> _queueEmpty;
    std::vector<Ref<Round::PowerUpDataModel>> _all;
    // Once a power-up is taken, this is one past it.
    std::size_t _next = 0;  // index in _all
    Ref<Round::PowerUpDataModel> _current;
    int _progress = 0;
    // The sum of all super charges, taken off the daub count of each power-up as its turn comes.
    std::int64_t _superCharge = 0;
    // Also tells whether the service is started: while it is set, Start reports a warning and
    // changes nothing.
    Subscription _cellDaubed;
};

}  // namespace Kavo::Bingo::PowerUps
