/*
 * Replaces the simulated players of a room with objects that a test controls. The test sets public
 * fields such as Total, Board or Count, and the code under test reads them through the usual
 * interfaces. Place and PlayerJoined also raise an event, while writing to a field is silent.
 * Nothing happens by itself over time, as the methods that would set up or run a simulation do
 * nothing.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/IPlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/SocialService.h"
#include "Kavo/Features/UserProfile/Testing/TestUserProfile.h"

// The room's players, who come and win as the test says.
namespace Kavo::Bingo::Social {

class TestSocialService final : public SocialServiceBase {
public:
    using SocialServiceBase::SocialServiceBase;

    int TotalBingosLeft() const override { return Total; }
    const std::vector<LeaderboardEntry>& Leaderboard() const override { return Board; }
    // The main player is a blank model, so tests can't rely on a name or an id here.
    PlayerDataModel MainPlayer() const override { return {}; }
    std::optional<PlayerDataModel> PlayerWithMostBingos() override { return MostBingos; }
    std::optional<PlayerDataModel> PlayerWithFirstBingo() override { return FirstBingo; }
    std::optional<PlayerDataModel> PlayerWithMostDaubs() override { return MostDaubs; }
    void Setup(float, std::int64_t, int) override {}
    void Start(float) override {}
    void Stop() override {}
    // The board is stored before the event is raised, so a listener that calls Leaderboard gets
    // the new entries as well.
    void Place(std::vector<LeaderboardEntry> board) {
        Board = std::move(board);
        _leaderboardUpdated.Raise(Board);
    }

    int Total = 0;
    std::vector<LeaderboardEntry> Board;
    std::optional<PlayerDataModel> MostBingos;
    std::optional<PlayerDataModel> FirstBingo;
    std::optional<PlayerDataModel> MostDaubs;
};

class TestPlayerJoining final : public Object, public IPlayerJoinSimulator {
public:
    Event<std::string>& PlayerJoining() override { return _playerJoining; }
    Event<int>& PlayersCountChanged() override { return _playersCountChanged; }
    Event<int>& BingosLeftChanged() override { return _bingosLeftChanged; }
    int PlayersCount() const override { return Count; }
    int BingosLeft() const override { return Bingos; }
    void Setup(int, int, PlayerJoinSimulationOptions) override {}
    // Ends at once and lets no one join; players come only through PlayerJoined or a change of
    // Count.
    Task<> SimulateAsync(PlayerJoinSimulationOptions, float, CancellationToken) override { return ReadyTask(); }
    void Complete() override {}
    // Counts up first and reports the new number: starting from 0, the first call raises 1.
    void PlayerJoined() override { _playersCountChanged.Raise(++Count); }

    int Count = 0;
    int Bingos = 0;

private:
    Event<std::string> _playerJoining;
    Event<int> _playersCountChanged;
    Event<int> _bingosLeftChanged;
};

// All are singletons, so the object a test resolves and changes is the one the room uses.
inline void RegisterTestPlayers(ContainerBuilder& builder) {
    builder.Register<TestSocialService>(Lifetime::Singleton).As<ISocialService>();
    builder.Register<TestPlayerJoining>(Lifetime::Singleton).As<IPlayerJoinSimulator>();
    builder.Register<SocialAssetPathProvider>(Lifetime::Singleton).As<ISocialAssetPathProvider>();
    // Registered under its own type too, so a test can get at the members that the interface
    // doesn't offer.
    builder.Register<Features::UserProfile::TestFacebookPictures>(Lifetime::Singleton)
        .As<Features::UserProfile::TestFacebookPictures, Features::UserProfile::IFacebookProfilePictureLoader>();
}

}  // namespace Kavo::Bingo::Social
