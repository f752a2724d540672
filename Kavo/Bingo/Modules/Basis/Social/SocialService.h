/*
 * Tells the room who has won, who stands on the board and how many bingos are left, in one form
 * for normal rounds and one for the welcome round; both share the count and its events. In a
 * normal round Setup() has to come before Start(), which only hands the start time to the
 * scheduler; the scheduler then assigns the winners one after the other. The welcome round has no
 * scheduler and follows the bingos that the room receives.
 */
#pragma once

#include "Base/Random.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Basis/Social/IWinnerScheduler.h"
#include "Kavo/Bingo/Modules/Basis/Social/MockPlayerDataService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"

namespace Kavo::Bingo::Social {

// Keeps how many bingos the room still has, and announces each change.
class SocialServiceBase : public Object, public ISocialService {
public:
    explicit SocialServiceBase(Ref<Room::IBingoRoomEventBus> roomEventBus) : _roomEventBus(std::move(roomEventBus)) {}

    Event<std::vector<LeaderboardEntry>>& LeaderboardUpdated() override { return _leaderboardUpdated; }
    Event<int>& BingosLeftChanged() override { return _bingosLeftChanged; }
    void SetBingosLeft(int bingosLeft) override;

protected:
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Event<std::vector<LeaderboardEntry>> _leaderboardUpdated;
    int _bingosLeft = 0;

private:
    // Writing _bingosLeft alone raises nothing, as in the welcome round's Setup(). A change that
    // listeners must hear of goes through SetBingosLeft().
    Event<int> _bingosLeftChanged;
};

// The server names the winners. If it names none, the round gets simulated ones.
class SocialService final : public SocialServiceBase {
public:
    SocialService(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IMockPlayerDataService> players,
                  Ref<Round::ISyncRoundDataService> serverRound, Ref<IWinnerScheduler> scheduler)
        : SocialServiceBase(std::move(roomEventBus)),
          _players(std::move(players)),
          _serverRound(std::move(serverRound)),
          _scheduler(std::move(scheduler)) {}

    void Created() override;
    // This ends only the service's own subscriptions; WinnerScheduler stops in its own Dispose().
    void Dispose() override { _subscriptions.clear(); }
    int TotalBingosLeft() const override { return _totalBingosLeft; }
    const std::vector<LeaderboardEntry>& Leaderboard() const override { return _leaderboard; }
    PlayerDataModel MainPlayer() const override { return _players->MainPlayer(); }
    // Not const, because an answer given for the first time is kept in its field.
    std::optional<PlayerDataModel> PlayerWithMostBingos() override;
    std::optional<PlayerDataModel> PlayerWithFirstBingo() override;
    std::optional<PlayerDataModel> PlayerWithMostDaubs() override;
    // The start time is in the server's milliseconds here, but in the game's seconds in Start(). A
    // winner stamped 8,000 ms after the first is due 8 s after the second.
    void Setup(float roundDurationSeconds, std::int64_t roundStartTimeServerMs, int bingosLeft) override;
    void Start(float roundStartTimeSeconds) override { _scheduler->Start(roundStartTimeSeconds); }
    void Stop() override { _scheduler->Stop(); }

private:
    void OnWinnerAssigned(PlayerDataModel player, int place, bool isCatchUp);
    void UpdateLeaderboard();

    Ref<IMockPlayerDataService> _players;
    Ref<Round::ISyncRoundDataService> _serverRound;
    Ref<IWinnerScheduler> _scheduler;
    Random _random;
    int _totalBingosLeft = 0;
    std::vector<LeaderboardEntry> _placed;
    std::vector<LeaderboardEntry> _leaderboard;
    // The answers that were given already: they stay the same for the rest of the round.
    std::optional<PlayerDataModel> _mostBingos;
    std::optional<PlayerDataModel> _firstBingo;
    std::optional<PlayerDataModel> _mostDaubs;
    std::vector<Subscription> _subscriptions;
};

// In the welcome round only the player wins; it ends with the second bingo.
class WelcomeRoundSocialService final : public SocialServiceBase {
public:
    using SocialServiceBase::SocialServiceBase;

    int TotalBingosLeft() const override { return 2; }
    const std::vector<LeaderboardEntry>& Leaderboard() const override { return _nobody; }
    PlayerDataModel MainPlayer() const override { return {}; }
    // The optional holds an empty player, so a caller that asks whether there is one gets true.
    std::optional<PlayerDataModel> PlayerWithMostBingos() override { return PlayerDataModel(); }
    std::optional<PlayerDataModel> PlayerWithFirstBingo() override { return PlayerDataModel(); }
    std::optional<PlayerDataModel> PlayerWithMostDaubs() override { return PlayerDataModel(); }
    // The given count is ignored: with 50 passed in, the round still starts with 2. No change is
    // announced.
    void Setup(float, std::int64_t, int) override { _bingosLeft = TotalBingosLeft(); }
    void Start(float roundStartTimeSeconds) override;
    // Without the subscription no later bingo reaches this service, so the next round needs
    // Start() again.
    void Stop() override { _bingoReceived.Reset(); }
    void Dispose() override { Stop(); }

private:
    std::vector<LeaderboardEntry> _nobody;
    Subscription _bingoReceived;
};

}  // namespace Kavo::Bingo::Social
