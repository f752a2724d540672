/*
 * Decides when a round is over and publishes that at most once per Start. The timer's expiry and a
 * room without bingos go through OnTimeOver, which may insert a grace period; a bingo that leaves
 * no card with more to win goes straight to EndRound. The two flags settle which signal counts,
 * and _lifetime marks the service as started and cancels a pending grace period on Stop.
 */
#include "Kavo/Bingo/Modules/Core/Round/RoundCompletionService.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::Round {

static const ClassLogger Log("RoundCompletionService");

void RoundCompletionService::Start(std::vector<Ref<BingoCards::IBingoCard>> cards) {
    if (_lifetime) {
        ErrorHandler::Report(Errors::Bingo::Round::CompletionServiceAlreadyStartedWarning,
                             "RoundCompletionService already started, ignoring duplicate Start call");
        return;
    }
    _cards = std::move(cards);
    _hasEnded = false;
    _hasGracePeriodStarted = false;
    _lifetime.emplace();
    using Self = RoundCompletionService;
    _subscriptions.push_back(_timer->Expired().Subscribe(this, &Self::OnTimeOver));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BingosLeftChangedEvent>(this, &Self::OnBingosLeftChanged));
    _subscriptions.push_back(_roomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &Self::OnBingoReceived));
}

void RoundCompletionService::Stop() {
    _subscriptions.clear();
    _cards.clear();
    // Emptied before Cancel, so code that Cancel wakes already finds the service stopped.
    if (auto lifetime = std::exchange(_lifetime, std::nullopt)) {
        lifetime->Cancel();
    }
}

void RoundCompletionService::OnBingosLeftChanged(const Room::BingosLeftChangedEvent& event) {
    if (event.BingosLeft == 0) {
        OnTimeOver();
    }
}

void RoundCompletionService::OnBingoReceived(const Room::BingoReceivedEvent&) {
    // With no cards this is true, so any bingo would end the round.
    if (std::ranges::all_of(_cards, [](const auto& card) { return card->RemainingBingoCount() <= 0; })) {
        EndRound();
    }
}

void RoundCompletionService::OnTimeOver() {
    if (_hasEnded || _hasGracePeriodStarted) {
        return;
    }
    if (_timer->OverdueSeconds() > 0) {
        _exitService->RequestExit(Room::RoundExitReason::RoundTimeOver);
        return;
    }
    // Set before the grace period is announced, so a second signal during it cannot start another.
    _hasGracePeriodStarted = true;
    const auto& info = _infoProvider->InfoModel();
    if (info && info->GracePeriodSeconds > 0) {
        Forget(RunGracePeriodAsync(info->GracePeriodSeconds, _lifetime->Token()), Log, _lifetime->Token());
    } else {
        EndRound();
    }
}

Task<> RoundCompletionService::RunGracePeriodAsync(float seconds, CancellationToken token) {
    _roomEventBus->Publish(Room::RoundEndGracePeriodStartedEvent{seconds});
    co_await _delay->WaitForSecondsAsync(seconds, token);
    if (!token.IsCancelled()) {
        EndRound();
    }
}

void RoundCompletionService::EndRound() {
    // The last bingo may end the round during the grace period; the end of the wait then publishes
    // nothing.
    if (!std::exchange(_hasEnded, true)) {
        _roomEventBus->Publish(Room::RoundEndedEvent{});
    }
}

}  // namespace Kavo::Bingo::Round
