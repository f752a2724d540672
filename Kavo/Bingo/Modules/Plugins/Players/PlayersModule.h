/*
 * Declares the plug-in that shows a room's other players, and the controller behind it. The module
 * decides from the room's data whether it is active and starts the controller, which passes on
 * joining players, leaderboard changes and room events to a single view. The wanted winners are
 * remembered apart from the view, because their pictures arrive later.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/Social/IPlayerJoinSimulator.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialAssetPathProvider.h"
#include "Kavo/Bingo/Modules/Basis/Social/ISocialService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomLayoutView.h"
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersView.h"
#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Features/UserProfile/IFacebookProfilePictureLoader.h"

namespace Kavo::Bingo::Players {

// Shows the players who join, then the first three winners and the latest one. Hides when the last chance starts.
class PlayersController final : public ViewControllerWithResultBase<> {
public:
    static constexpr auto ViewKey = "BingoRoom/Prefabs/RoomPlugins/Players/PlayersView";

    PlayersController(Ref<Room::IRoomLayoutView> roomLayoutView, Ref<Room::IBingoRoomEventBus> roomEventBus,
                      Ref<Social::ISocialService> social, Ref<Social::IPlayerJoinSimulator> joining,
                      Ref<Social::ISocialAssetPathProvider> assetPaths,
                      Ref<Features::UserProfile::IFacebookProfilePictureLoader> facebookPictures)
        : _roomLayoutView(std::move(roomLayoutView)),
          _roomEventBus(std::move(roomEventBus)),
          _social(std::move(social)),
          _joining(std::move(joining)),
          _assetPaths(std::move(assetPaths)),
          _facebookPictures(std::move(facebookPictures)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    // Called once by FlowAsync for the starting count and then on each change.
    void OnPlayersCountChanged(int count) { _view->Counter()->SetPlayerCount(count); }
    void OnPlayerJoining(const std::string& avatarId);
    // Compares the list with _places and starts loading only for entries whose place or player
    // differs.
    void OnLeaderboardUpdated(const std::vector<Social::LeaderboardEntry>& leaderboard);
    void OnRoundStarted(const Room::RoundStartedEvent& event);
    void OnLastChanceStarted(const Room::LastChanceStartedEvent& event);
    // Both tasks take their arguments by value, since they outlive the event call that starts
    // them.
    Task<> JoinAsync(std::string avatarId, CancellationToken token);
    // Shows the entry only if it is still in _places once its picture has been loaded.
    Task<> SetPlaceAsync(Social::LeaderboardEntry entry, CancellationToken token);

    Ref<Room::IRoomLayoutView> _roomLayoutView;
    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<Social::ISocialService> _social;
    Ref<Social::IPlayerJoinSimulator> _joining;
    Ref<Social::ISocialAssetPathProvider> _assetPaths;
    Ref<Features::UserProfile::IFacebookProfilePictureLoader> _facebookPictures;
    // Empty until FlowAsync has loaded it. The handlers use it unchecked, so they must not be
    // subscribed earlier.
    Handle<PlayersView> _view;
    // The player to show at each place. His picture may still be loading.
    std::array<Social::LeaderboardEntry, 4> _places;
};

// Only static members, so the module itself holds no state for a room.
class PlayersModule final : public Room::ModuleBase<PlayersModule> {
public:
    static constexpr auto Id = "players";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    // The presence of the players section is enough. Its contents are not looked at.
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) { return modules.Players.has_value(); }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Players
