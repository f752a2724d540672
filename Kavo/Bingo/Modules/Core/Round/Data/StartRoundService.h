#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Core/Login/IUserDataProvider.h"
#include "Kavo/Core/Utility/ShuffleBag.h"
#include "Kavo/Features/Room/LocalRoomsResolver.h"

namespace Kavo::Bingo::Round {

// What the player chose for the round. The room's screen sets it.
class RoundStartDataService final : public Object {
public:
    int CardCount = 0;
    int ModeIndex = 0;
    bool ShouldBePaid = false;
};

// Chooses the next shipped round. All rounds of one set come before any comes again; another set is chosen only after a
// visit to another room. The current set and the rounds that are left in each are remembered across visits.
class LocalRoundSelector final : public Object {
public:
    struct Selection {
        std::string SetFolder;
        std::string RoundFileName;
    };
    // Throws an InvalidOperationError if the room has no rounds.
    Selection SelectNext(const std::string& roomId, const std::vector<Features::Room::LocalRoundSetConfig>& sets);

private:
    std::string _roomId;
    std::optional<ShuffleBag<std::string>> _sets;
    std::optional<std::string> _activeSet;
    std::map<std::string, ShuffleBag<std::string>> _rounds;
};

// Loads rounds that the server deals.
class IRemoteRoundDataService {
public:
    virtual ~IRemoteRoundDataService() = default;
    virtual Task<Ref<StartRoundDataModel>> LoadAsync(std::string roomId, int cardCount, int mode,
                                                     CancellationToken token) = 0;
};

// Loads rounds that the game ships. They begin within a few seconds.
class LocalRoundDataService final : public Object {
public:
    LocalRoundDataService(Ref<Features::Room::ILocalRoomsResolver> localRooms, Ref<LocalRoundSelector> selector,
                          Ref<IClock> clock, Optional<IUserDataProvider> user)
        : _localRooms(std::move(localRooms)),
          _selector(std::move(selector)),
          _clock(std::move(clock)),
          _user(std::move(user)) {}
    Task<Ref<StartRoundDataModel>> LoadAsync(std::string roomFileName, int cardCount, CancellationToken token);

private:
    Ref<Features::Room::ILocalRoomsResolver> _localRooms;
    Ref<LocalRoundSelector> _selector;
    Ref<IClock> _clock;
    Optional<IUserDataProvider> _user;
    Random _random;
};

class IStartRoundService {
public:
    virtual ~IStartRoundService() = default;
    // `mode` is the mode's id. Fails if there is no round that can be played.
    virtual Task<Ref<StartRoundDataModel>> StartAsync(int roomNumber, std::string roomId, int cardCount, int mode,
                                                      CancellationToken token) = 0;
};

class StartRoundService final : public Object, public IStartRoundService {
public:
    StartRoundService(Ref<Features::Room::ILocalRoomsResolver> localRooms, Ref<LocalRoundDataService> local,
                      Ref<IRemoteRoundDataService> remote)
        : _localRooms(std::move(localRooms)), _local(std::move(local)), _remote(std::move(remote)) {}
    Task<Ref<StartRoundDataModel>> StartAsync(int roomNumber, std::string roomId, int cardCount, int mode,
                                              CancellationToken token) override;

private:
    // Loads a shipped round if the room has any, else one from the server. The server also deals rounds that should be
    // shipped but are missing here.
    Task<Ref<StartRoundDataModel>> LoadAsync(int roomNumber, std::string roomId, int cardCount, int mode,
                                             CancellationToken token);

    Ref<Features::Room::ILocalRoomsResolver> _localRooms;
    Ref<LocalRoundDataService> _local;
    Ref<IRemoteRoundDataService> _remote;
};

}  // namespace Kavo::Bingo::Round
