/*
 * Assigns the round's winners when their time comes, from one queue that the player's own bingos
 * draw on too. Start() runs a loop that waits for the front entry, and each event that changes the
 * queue or the clock cancels that wait, so that the loop looks at both afresh. Overdue winners
 * come without a wait and are marked as catch-up, until the loop meets one that is still to come
 * or the queue is empty.
 */
#include "Kavo/Bingo/Modules/Basis/Social/WinnerScheduler.h"

namespace Kavo::Bingo::Social {

static const ClassLogger Log("WinnerScheduler");

void WinnerScheduler::Setup(PlayerDataModel mainPlayer, std::vector<Round::WinnerEventDataModel> winners,
                            std::int64_t roundStartTimeServerMs) {
    _mainPlayer = std::move(mainPlayer);
    _roundStartTimeServerMs = roundStartTimeServerMs;
    std::ranges::stable_sort(winners, {}, &Round::WinnerEventDataModel::TimestampMs);
    // The winners are added behind what is queued already; the sort covers only the new ones. It
    // is stable, so winners with equal timestamps keep the order they were given in.
    std::ranges::move(winners, std::back_inserter(_queue));
}

void WinnerScheduler::Start(float roundStartTimeSeconds) {
    if (_lifetime) {
        ErrorHandler::Report(Errors::Bingo::Social::WinnerSchedulerAlreadyStartedWarning,
                             "WinnerScheduler already started, ignoring duplicate Start call");
        return;
    }
    _lifetime.emplace();
    _subscriptions.push_back(
        _roomEventBus->Subscribe<Room::BingoReceivedEvent>(this, &WinnerScheduler::OnBingoReceived));
    _subscriptions.push_back(_pauseTracker->Resumed().Subscribe(this, &WinnerScheduler::OnResumed));
    _roundStartTimeSeconds = roundStartTimeSeconds;
    // If the round has begun already, during a pause, its first winners may have been missed.
    _isCatchingUp = static_cast<float>(FrameClockOfProcess().Scaled()) > roundStartTimeSeconds;
    Forget(RunAsync(_lifetime->Token()), Log, _lifetime->Token());
}

void WinnerScheduler::Stop() {
    _subscriptions.clear();
    // _lifetime is emptied before the cancellation, so a second Stop() does nothing and Start() is
    // accepted again. The queue keeps its remaining winners.
    if (auto lifetime = std::exchange(_lifetime, std::nullopt)) {
        lifetime->Cancel();
    }
}

Task<> WinnerScheduler::RunAsync(CancellationToken token) {
    while (!_queue.empty()) {
        if (co_await WaitForNextAsync(token)) {
            auto winner = std::move(_queue.front());
            _queue.pop_front();
            // The winner's profile supplies the id and name; the looks are found by the id.
            auto appearance = _players->GetAppearance(winner.Profile.Id);
            _winnerAssigned.Raise({.Id = winner.Profile.Id,
                                   .Name = winner.Profile.Name,
                                   .Country = appearance.Country,
                                   .AvatarId = appearance.AvatarId,
                                   .AvatarType = appearance.AvatarType},
                                  winner.Place, _isCatchingUp);
        }
        // Stop() also ends the wait with false, and this check tells it apart from a mere change.
        // Without it the loop would go on after Stop().
        token.ThrowIfCancelled();
    }
    CompleteCatchUp();
}

Task<bool> WinnerScheduler::WaitForNextAsync(CancellationToken token) {
    // While frozen, the wait has no end of its own: only a cancellation leads out of it.
    double delay = std::numeric_limits<double>::infinity();
    if (!_isFrozen) {
        const auto sinceStart =
            (static_cast<double>(_queue.front().TimestampMs) - static_cast<double>(_roundStartTimeServerMs)) / 1000;
        // For example, a winner 8 s after the server's start, in a round that began at game time
        // 50, is due at 58. At 55 the delay is 3 s; at 60 it is -2, and the winner comes at once.
        delay = _roundStartTimeSeconds + sinceStart - FrameClockOfProcess().Scaled();
        if (delay <= 0) {
            co_return true;
        }
        CompleteCatchUp();
    }
    // Linked to the loop's token, so Stop() ends this wait as well.
    _waiting = CancellationSource(token);
    co_return co_await Quietly(Delay(delay, _waiting.Token()));
}

void WinnerScheduler::CompleteCatchUp() {
    if (std::exchange(_isCatchingUp, false)) {
        _winnersCatchUpCompleted.Raise();
    }
}

void WinnerScheduler::Freeze() {
    _isFrozen = true;
    _waiting.Cancel();
}

void WinnerScheduler::Unfreeze() {
    // Both flags are set before the cancellation, because the loop may go on within Cancel() and
    // has to find them changed.
    _isCatchingUp = true;
    _isFrozen = false;
    _waiting.Cancel();
}

void WinnerScheduler::OnBingoReceived(const Room::BingoReceivedEvent&) {
    if (_queue.empty()) {
        ErrorHandler::Report(Errors::Bingo::Social::NoWinnersQueuedWarning,
                             "Player bingo received but no winners queued; ignoring");
        return;
    }
    const int place = _queue.front().Place;
    // The entry goes before the loop is woken, or the loop could assign the same place to its
    // simulated or server-named winner.
    _queue.pop_front();
    _waiting.Cancel();
    _winnerAssigned.Raise(_mainPlayer, place, false);
}

void WinnerScheduler::OnResumed(float pauseSeconds) {
    _isCatchingUp = true;
    // Game time stood still during the pause, so in game time the round began that much earlier.
    _roundStartTimeSeconds -= pauseSeconds;
    // The round's timer has to find out first whether the round's time is over: the last winner would end the round as
    // if it weren't.
    Forget(CatchUpInNextFrameAsync(_lifetime->Token()), Log, _lifetime->Token());
}

Task<> WinnerScheduler::CatchUpInNextFrameAsync(CancellationToken token) {
    co_await NextFrame(std::move(token));
    _waiting.Cancel();
}

}  // namespace Kavo::Bingo::Social
