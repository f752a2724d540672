/*
 * Turns daubs and power-ups into steps of a repeating list of charge cycles. Loading a round
 * supplies the plan if the character can be charged; without it no step counts. Matching daubs are
 * gathered for a frame and then committed together, while a power-up commits at once. A commit
 * moves the step and cycle first and then announces them, so listeners read the new state from the
 * service.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterChargeService.h"

#include "Kavo/Bingo/Common/BingoUtils.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::Character {

static const ClassLogger Log("CharacterChargeService");

bool ICharacterChargeService::IsChargedBy(int ballNumber) const {
    return StepsToFill() > 0 && BingoUtils::GetBallLetter(ballNumber) == BingoLetter();
}

void CharacterChargeService::Created() {
    using Self = CharacterChargeService;
    _roundDataLoaded = _roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &Self::OnRoundDataLoaded);
    _cellDaubed = _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed);
}

void CharacterChargeService::Dispose() {
    _roundDataLoaded.Reset();
    _cellDaubed.Reset();
    // Ends a count that still waits for its frame.
    _lifetime.Cancel();
}

std::string CharacterChargeService::BingoLetter() const {
    return _plan ? BingoUtils::GetColumnLetter(_plan->TargetColumn) : "";
}

const Round::CharacterCycleDataModel* CharacterChargeService::CycleAt(int index) const {
    // Cycles repeat: with three of them, index 4 gives the second. A negative index gives null.
    return !_plan || _plan->Cycles.empty() || index < 0
               ? nullptr
               : &_plan->Cycles[static_cast<std::size_t>(index) % _plan->Cycles.size()];
}

int CharacterChargeService::GetStepsToCharge(int cycleIndex) const {
    const auto* cycle = CycleAt(cycleIndex);
    return cycle ? cycle->StepsToCharge : 0;
}

std::vector<SkuItemDataModel> CharacterChargeService::GetRewards(int cycleIndex) const {
    const auto* cycle = CycleAt(cycleIndex);
    return cycle ? cycle->Rewards.value_or(std::vector<SkuItemDataModel>()) : std::vector<SkuItemDataModel>();
}

void CharacterChargeService::OnRoundDataLoaded(const Room::RoundDataLoadedEvent& event) {
    if (_infoProvider->InfoModel() && _infoProvider->InfoModel()->ShouldCharge) {
        _plan = event.RoundData->Character;
    }
}

void CharacterChargeService::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    // Only the first daub of a batch starts the count. With three in a frame the counter goes from
    // 0 to 3, one task is started, and it commits 3 steps.
    if (IsChargedBy(event.Cell->Number()) && _pendingDaubs++ == 0) {
        Forget(CountDaubsAsync(_lifetime.Token()), Log, _lifetime.Token());
    }
}

Task<> CharacterChargeService::CountDaubsAsync(CancellationToken token) {
    co_await NextFrame(std::move(token));
    // The counter is reset before Commit runs, so a daub made by a listener starts a new batch.
    Commit(std::exchange(_pendingDaubs, 0), CharacterChargeSource::Daub);
}

void CharacterChargeService::Commit(int steps, CharacterChargeSource source) {
    if (steps < 1 || StepsToFill() < 1) {
        return;
    }
    _currentStep += steps;
    bool isCompleted = false;
    // One commit can finish several cycles, so the size is read anew after each. At step 3 of 5, a
    // commit of 4 gives 7: the cycle completes and 2 steps carry over. A size of 0 ends the loop.
    for (int full = StepsToFill(); full > 0 && _currentStep >= full; full = StepsToFill()) {
        _currentStep -= full;
        _cycleIndex++;
        isCompleted = true;
        // Passes the size of the cycle just completed, as StepsToFill already refers to the next.
        Announce({_currentStep, true, source}, full);
    }
    // A completed cycle has already announced the steps that were left over.
    if (!isCompleted) {
        Announce({_currentStep, false, source}, StepsToFill());
    }
}

void CharacterChargeService::Announce(CharacterCharge charge, int stepsToFill) {
    _charged.Raise(charge);
    _roomEventBus->Publish(Room::CharacterChargedEvent{charge.Step, charge.IsCompleted, stepsToFill});
}

}  // namespace Kavo::Bingo::Character
