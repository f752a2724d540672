/*
 * Keeps the character's progress bar in step with the charge service, but lets it lag until the
 * marks have landed. A daub sends a mark flying to the bar, and the charge it causes is queued
 * meanwhile. Landing marks take changes off the queue, and the last one empties it. A change that
 * completes a cycle also pays that cycle's reward, in a task the round's end waits for.
 */
#include "Kavo/Bingo/Modules/Basis/Character/CharacterChargerController.h"

#include "Kavo/Bingo/Common/BingoUtils.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoosters.h"
#include "Kavo/Core/Audio/AudioCueIds.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::Character {

static const ClassLogger Log("CharacterChargerController");

void CharacterChargerController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = CharacterChargerController;
    UntilStopped(_animations->AddHandler(this, &Self::ChargeFromPowerUpAsync));
    UntilStopped(_chargeService->Charged().Subscribe(this, &Self::OnCharged));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundDataLoadedEvent>(this, &Self::OnRoundDataLoaded));
    UntilStopped(_roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &Self::OnCellDaubed));
}

Task<> CharacterChargerController::FlowAsync(CancellationToken token) {
    _bar = co_await LoadViewAsync<CharacterProgressBarView>(
        ViewKey, &_roomLayoutView->TopPanel()->CharacterProgressBarPlaceholder()->Owner(), token);
    ShowRound();
}

void CharacterChargerController::ShowRound() {
    // The bar is loaded asynchronously, so it can still be missing here; FlowAsync calls this once
    // it is there.
    if (_bar) {
        _bar->Initialize(_chargeService->StepsToFill(), _chargeService->BingoLetter());
        ShowReward(_chargeService->CurrentCycleIndex());
    }
}

void CharacterChargerController::ShowReward(int cycle) {
    if (_bar) {
        auto rewards = _chargeService->GetRewards(cycle);
        // The bar shows the first reward of a cycle, or none if the cycle has no rewards.
        _bar->SetReward(rewards.empty() ? std::nullopt : std::optional(rewards.front()));
    }
}

void CharacterChargerController::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    if (_bar && _chargeService->IsChargedBy(event.Cell->Number())) {
        Forget(_roundEnd->AddTask(FlyAsync(event.Cell->View()->TileTransform()->Position(), LifetimeToken())), Log,
               LifetimeToken());
    }
}

Task<> CharacterChargerController::FlyAsync(Vector3 start, CancellationToken token) {
    // Counted before the first wait. The service commits daubs a frame later, so OnCharged already
    // finds the flight and queues the change.
    _flights++;
    // Settled, so that a failed flight still lowers the count; otherwise the queue would wait for
    // a mark that never lands.
    auto flight = co_await Settled(
        _flyAnimator->AnimateAsync(&_roomLayoutView->TopPanel()->Panel()->Owner(), start, _bar->LetterTransform(),
                                   BingoUtils::GetLetterColour(_chargeService->BingoLetter()), token));
    token.ThrowIfCancelled();
    _bar->ReactToHit();
    // If the flight of a mark failed, its daub has charged all the same.
    if (--_flights == 0) {
        ApplyAll();
    } else if (!_changes.empty()) {
        ApplyNext();
    }
    // Thrown on only after the count and the queue are up to date.
    flight.Rethrow();
}

void CharacterChargerController::OnCharged(const CharacterCharge& charge) {
    // The service has already moved to the next cycle, so the completed one is the index before.
    // It is stored now because the index may move again before the change is shown.
    _changes.push_back(
        {charge.Step, charge.IsCompleted ? std::optional(_chargeService->CurrentCycleIndex() - 1) : std::nullopt});
    // A power-up has no mark to wait for. Older changes are shown along with it, so the bar keeps
    // their order.
    if (charge.Source == CharacterChargeSource::PowerUp || _flights == 0) {
        ApplyAll();
    }
}

void CharacterChargerController::ApplyAll() {
    while (!_changes.empty()) {
        ApplyNext();
    }
}

void CharacterChargerController::ApplyNext() {
    // Copied, since the pop destroys the queue's element.
    const auto change = _changes.front();
    _changes.pop_front();
    if (_bar) {
        _bar->SetProgress(change.Step, change.CompletedCycle.has_value(), LifetimeToken());
    }
    if (!change.CompletedCycle) {
        _audio->Play(AudioCueIds::InRoundCharacterBarCharge);
        return;
    }
    _vibration->Vibrate(VibrationRequest::Hard());
    _audio->Play(AudioCueIds::InRoundCharacterBarFull);
    Forget(_roundEnd->AddTask(PayAsync(*change.CompletedCycle, LifetimeToken())), Log, LifetimeToken());
}

Task<> CharacterChargerController::PayAsync(int cycle, CancellationToken token) {
    // The bar moves on to the next cycle's reward at once, so the release below is given the
    // completed one explicitly.
    ShowReward(cycle + 1);
    const auto rewards = _chargeService->GetRewards(cycle);
    if (rewards.empty()) {
        co_return;
    }
    const auto skuId = SkuExtensions::GetSkuId(rewards.front());
    const int amount = SkuExtensions::GetAmount(rewards.front());
    // Free boosters for the last chance skip the release from the bar.
    if (_bar && !RoundLastChance::IsLastChanceFreeBooster(skuId)) {
        auto release = co_await Settled(_bar->PlayRewardReleaseAsync(rewards.front(), token));
        // Cancellation stops the payment before it is published. A failed release is just logged,
        // and the reward is still granted.
        token.ThrowIfCancelled();
        if (release.IsFailed()) {
            LogTaskError(Log, release.Error());
        }
    }
    _roomEventBus->Publish(Room::InRoundRewardGrantedEvent{amount, skuId, Room::InRoundRewardSource::Character, cycle});
    // Both the round's end and the chest rewards wait for this animation. Without a bar it has no
    // origin.
    co_await _chestRewards->AddTask(_animations->AnimateAsync(
        Room::RewardGrantedAnimation{amount, _bar ? _bar->RewardOrigin() : nullptr, skuId}, token));
}

// Plays visuals only and adds no steps. The bar reacts once the charger has released a power-up of
// this type.
Task<> CharacterChargerController::ChargeFromPowerUpAsync(CharacterChargeFromPowerUpAnimation,
                                                          CancellationToken token) {
    (void)co_await WaitForNext<Room::PowerUpReleasedFromChargerEvent>(
        *_roomEventBus, [](const auto& event) { return event.PowerUpType == Round::PowerUpType::CharacterCharge; },
        token);
    if (_bar) {
        co_await _bar->PlayPowerUpChargeAsync(token);
        _bar->ReactToHit();
    }
}

}  // namespace Kavo::Bingo::Character
