/*
 * Fills the room in two stages: Setup() sets a first number of players, then SimulateAsync()
 * announces the missing ones at random times within the joining window. An announcement carries
 * just an avatar id; the count grows when PlayerJoined() is called. Complete() and CatchUp() jump
 * straight to the totals.
 */
#include "Kavo/Bingo/Modules/Basis/Social/PlayerJoinSimulator.h"

#include "Base/Numbers.h"

namespace Kavo::Bingo::Social {

void PlayerJoinSimulator::Setup(int playersCount, int totalBingosLeft, PlayerJoinSimulationOptions options) {
    _totalPlayersCount = playersCount;
    _totalBingosLeft = totalBingosLeft;
    // With the whole window ahead at most a quarter of the players are there, with none of it ahead all are.
    const float ratio =
        std::clamp(options.JoiningWindowDurationSeconds / options.MaxJoiningWindowDurationSeconds, 0.0f, 1.0f);
    // Example with 40 players and 20 bingos: few is drawn from 0 to 10. With few = 4 and a ratio
    // of 0.5 the room starts with 40 + (4 - 40) * 0.5 = 22 players, and so with 22 * 20 / 40 = 11
    // bingos.
    const int few = _random.Next(std::max(playersCount, 0) / 4 + 1);
    const auto total = static_cast<float>(playersCount);
    SetPlayersCount(
        std::clamp(RoundToInt(total + (static_cast<float>(few) - total) * ratio), 0, std::max(playersCount, 0)));
    SetBingosLeft(BingosLeftFor(_playersCount));
}

int PlayerJoinSimulator::BingosLeftFor(int playersCount) const {
    return _totalPlayersCount < 1 ? 0
                                  : RoundToInt(static_cast<float>(playersCount) * static_cast<float>(_totalBingosLeft) /
                                               static_cast<float>(_totalPlayersCount));
}

Task<> PlayerJoinSimulator::SimulateAsync(PlayerJoinSimulationOptions options, float preRoundAppPauseSeconds,
                                          CancellationToken token) {
    if (preRoundAppPauseSeconds > 0) {
        CatchUp();
        co_return;
    }
    const int missing = _totalPlayersCount - _playersCount;
    if (missing <= 0) {
        co_return;
    }
    // Kept in a member so that CatchUp() can end the loop below from outside.
    _joining = CancellationSource(token);
    const auto joining = _joining.Token();
    auto resumed = _pauseTracker->Resumed().Subscribe(this, [](PlayerJoinSimulator* self, float) { self->CatchUp(); });
    const auto avatars = _players->CreateMockAvatars(missing);
    std::vector<float> times;
    for (int i = 0; i < missing; i++) {
        times.push_back(_random.NextFloat(0, 1) * options.JoiningWindowDurationSeconds);
    }
    std::ranges::sort(times);
    const double start = FrameClockOfProcess().Scaled();
    for (std::size_t i = 0; i < avatars.size(); i++) {
        // Measured from the common start, not from the previous join, so delays don't add up.
        // After a long frame the overdue players are announced without a wait.
        const double delay = start + times[i] - FrameClockOfProcess().Scaled();
        if (delay > 0) {
            co_await Quietly(Delay(delay, joining));
        }
        // A cancelled wait also ends up here, and must not announce its player.
        if (joining.IsCancelled()) {
            co_return;
        }
        _playerJoining.Raise(avatars[i]);
    }
}

void PlayerJoinSimulator::CatchUp() {
    // The totals are set first, so whatever the cancellation wakes already finds the room full.
    Complete();
    _joining.Cancel();
}

void PlayerJoinSimulator::Complete() {
    SetPlayersCount(_totalPlayersCount);
    SetBingosLeft(_totalBingosLeft);
}

void PlayerJoinSimulator::PlayerJoined() {
    // Joins reported after Complete() would otherwise push the count past the total.
    if (_playersCount < _totalPlayersCount) {
        SetPlayersCount(_playersCount + 1);
        SetBingosLeft(BingosLeftFor(_playersCount));
    }
}

void PlayerJoinSimulator::SetPlayersCount(int count) {
    // Stored before the event, so a handler that asks PlayersCount() gets the new number. Unlike
    // the bingos, an unchanged count is raised too.
    _playersCount = count;
    _playersCountChanged.Raise(count);
}

void PlayerJoinSimulator::SetBingosLeft(int bingosLeft) {
    if (std::exchange(_bingosLeft, bingosLeft) != bingosLeft) {
        _bingosLeftChanged.Raise(bingosLeft);
    }
}

}  // namespace Kavo::Bingo::Social
