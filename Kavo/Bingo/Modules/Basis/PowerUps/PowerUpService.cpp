/*
 * Charges the round's power-ups one at a time from the player's daubs. Start fills the queue and
 * takes the first; each daub that counts then raises the progress, and a full count raises the
 * ready event before TakeNext moves on to the next power-up or finds the queue at its end. Taking
 * a power-up also lowers its daub count by the super charge gathered so far and spends one item of
 * its kind.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpService.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo::PowerUps {

// If the queue is empty, this raises no event, and later daubs are ignored because _current stays
// null.
void PowerUpService::Start(const Round::PowerUpsDataModel& powerUps) {
    if (_cellDaubed) {
        ErrorHandler::Report(Errors::Bingo::PowerUps::ServiceAlreadyStartedWarning,
                             "PowerUpService already started, ignoring duplicate Start call");
        return;
    }
    _cellDaubed = _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &PowerUpService::OnCellDaubed);
    _all = powerUps.Queue;
    _next = 0;
    if (TakeNext()) {
        _initiated.Raise(_current);
    }
}

void PowerUpService::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    if (!_current || !ShouldCharge(event.Source)) {
        return;
    }
    // A super charge can bring the need down to the progress already made. With 3 of 5 daubs and
    // an amount of 2, the need is 3: nothing fires at once, but the next daub skips this step and
    // raises the ready event.
    if (_progress < _current->DaubsToCharge) {
        _progressUpdated.Raise(++_progress, _current->DaubsToCharge);
    }
    if (_progress < _current->DaubsToCharge) {
        return;
    }
    // Raised before TakeNext, which replaces _current and sets the progress back to zero.
    _ready.Raise(_current);
    if (TakeNext()) {
        _changed.Raise(_current);
    } else {
        _queueEmpty.Raise();
    }
}

// Lowers the number of daubs that the power-up needs, but never below one, whatever the server says.
static void MakeCheaper(Round::PowerUpDataModel& powerUp, std::int64_t amount) {
    // The difference is taken in 64 bits, so a large amount can't overflow: 5 daubs less 7 gives
    // -2, which becomes 1.
    powerUp.DaubsToCharge =
        static_cast<int>(std::clamp<std::int64_t>(powerUp.DaubsToCharge - amount, 1, std::numeric_limits<int>::max()));
}

void PowerUpService::ApplySuperCharger(int amount) {
    // The sum is kept for the power-ups still to come; the current one had the earlier sum taken
    // off in TakeNext, so it gets just the new amount.
    _superCharge += amount;
    if (_current) {
        MakeCheaper(*_current, amount);
    }
}

bool PowerUpService::TakeNext() {
    _current = nullptr;
    _progress = 0;
    if (_next >= _all.size()) {
        return false;
    }
    _current = _all[_next++];
    MakeCheaper(*_current, _superCharge);
    // If paying fails, the daub that led here is still handled to its end.
    RunReporting([&] { Pay(_current->PowerUpType); });
    return true;
}

void PowerUpService::Pay(Round::PowerUpType type) {
    auto transaction = _storage->BeginTransaction("Use", _roomProgress->CurrentRoundTransaction());
    {
        // The block ends the balance context before the transaction is committed.
        const auto& round = _roundData->RoundData();
        auto context = _balanceContext->CreateContext("Round", "Use", round ? round->RoundId : "");
        _balances->TrySpend(PowerUpsUtils::ToSkuId(type), 1);
    }
    transaction.Commit();
}

}  // namespace Kavo::Bingo::PowerUps
