/*
 * Turns wins into the leaderboard, the number of bingos left and the players to honour at the end.
 * SocialService gets its wins from the scheduler, which Setup() feeds with the server's winners or
 * with made-up ones. Each accepted win is appended to _placed, from which everything else is
 * derived. The welcome round has no leaderboard work here and just counts down with the player's
 * own bingos.
 */
#include "Kavo/Bingo/Modules/Basis/Social/SocialService.h"

#include "Kavo/Core/Utility/RandomUtils.h"

namespace Kavo::Bingo::Social {

static constexpr std::size_t TopPlacesCount = 3;

// Never goes below 0, and tells listeners and the room only about real changes. The value is
// stored first, so handlers see the new one.
void SocialServiceBase::SetBingosLeft(int bingosLeft) {
    bingosLeft = std::max(bingosLeft, 0);
    if (std::exchange(_bingosLeft, bingosLeft) != bingosLeft) {
        _bingosLeftChanged.Raise(bingosLeft);
        _roomEventBus->Publish(Room::BingosLeftChangedEvent{bingosLeft});
    }
}

void SocialService::Created() {
    SocialServiceBase::Created();
    _subscriptions.push_back(_scheduler->WinnerAssigned().Subscribe(this, &SocialService::OnWinnerAssigned));
    _subscriptions.push_back(_scheduler->WinnersCatchUpCompleted().Subscribe(this, &SocialService::UpdateLeaderboard));
}

void SocialService::Setup(float roundDurationSeconds, std::int64_t roundStartTimeServerMs, int bingosLeft) {
    // Set directly, so no change is announced for the new round's starting number.
    _bingosLeft = _totalBingosLeft = bingosLeft;
    _placed.clear();
    _mostBingos = _firstBingo = _mostDaubs = std::nullopt;
    const auto& answer = _serverRound->LastData();
    std::vector<Round::WinnerEventDataModel> winners;
    if (answer && answer->WinnersDelta) {
        winners = *answer->WinnersDelta;
    }
    // Also reached when the server sent an empty list. One winner is made up for each bingo.
    if (winners.empty()) {
        winners = _players->CreateMockWinners(bingosLeft, roundStartTimeServerMs, roundDurationSeconds);
    }
    _scheduler->Setup(MainPlayer(), std::move(winners), roundStartTimeServerMs);
    // Raises the now empty leaderboard, so that listeners drop the last round's winners.
    UpdateLeaderboard();
}

void SocialService::OnWinnerAssigned(PlayerDataModel player, int place, bool isCatchUp) {
    // With no bingo left, a win is neither placed nor counted.
    if (_bingosLeft == 0) {
        return;
    }
    _placed.push_back({std::move(player), place});
    SetBingosLeft(_bingosLeft - 1);
    // Missed wins come in a burst; the leaderboard is then updated once, by
    // WinnersCatchUpCompleted().
    if (!isCatchUp) {
        UpdateLeaderboard();
    }
}

void SocialService::UpdateLeaderboard() {
    // With five wins the list holds the 1st, 2nd, 3rd and 5th; with three or fewer it holds them
    // all, and none appears twice.
    _leaderboard.assign(_placed.begin(), _placed.begin() + static_cast<int>(std::min(_placed.size(), TopPlacesCount)));
    if (_placed.size() > TopPlacesCount) {
        _leaderboard.push_back(_placed.back());
    }
    _leaderboardUpdated.Raise(_leaderboard);
}

std::optional<PlayerDataModel> SocialService::PlayerWithFirstBingo() {
    if (!_firstBingo && !_placed.empty()) {
        _firstBingo = _placed.front().Player;
    }
    return _firstBingo;
}

// On a tie the player who reached the number first stays ahead: for wins by A, B, B, A it is B.
// The answer is kept until the next Setup().
std::optional<PlayerDataModel> SocialService::PlayerWithMostBingos() {
    if (!_mostBingos) {
        std::unordered_map<std::string, int> counts;
        int most = 0;
        for (const auto& entry : _placed) {
            // Players whose ids can't be read may be different ones.
            if (const int count = entry.Player.Id.empty() ? 1 : ++counts[entry.Player.Id]; count > most) {
                most = count;
                _mostBingos = entry.Player;
            }
        }
    }
    return _mostBingos;
}

std::optional<PlayerDataModel> SocialService::PlayerWithMostDaubs() {
    if (!_mostDaubs && !_placed.empty()) {
        // Daubs aren't known here, so a random win decides, and more bingos mean a better chance.
        // The draw is kept so that repeated questions get the same player.
        _mostDaubs = RandomUtils::GetRandomItem(_random, _placed).Player;
    }
    return _mostDaubs;
}

void WelcomeRoundSocialService::Start(float) {
    // The subscription doubles as the sign that the service has started. A second one would count
    // each bingo twice.
    if (_bingoReceived) {
        ErrorHandler::Report(Errors::Bingo::Social::WelcomeRoundServiceAlreadyStartedWarning,
                             "WelcomeRoundSocialService already started, ignoring duplicate Start call");
        return;
    }
    _bingoReceived = _roomEventBus->Subscribe<Room::BingoReceivedEvent>(
        this, [](WelcomeRoundSocialService* self, const Room::BingoReceivedEvent&) {
            self->SetBingosLeft(self->_bingosLeft - 1);
        });
}

}  // namespace Kavo::Bingo::Social
