/*
 * Runs the panel with the room's other players. The flow loads the view, fills it with the current
 * count and leaderboard, and only then subscribes to changes, so the handlers can rely on the view
 * being there. Joining avatars and winners' pictures load in tasks of their own, bound to the
 * controller's lifetime, and may finish in a different order than they were started.
 */
#include "Kavo/Bingo/Modules/Plugins/Players/PlayersModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Bingo/Modules/Basis/Social/PlayerPictures.h"

namespace Kavo::Bingo::Players {

static const ClassLogger Log("PlayersController");

Task<> PlayersController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<PlayersView>(ViewKey, &_roomLayoutView->BottomPanelPlaceholder()->Owner(), token);
    _roomLayoutView->ToggleBottomPanelVisibility(true);
    // The events report only later changes, so the state reached before the view was loaded has to
    // be shown by hand.
    OnPlayersCountChanged(_joining->PlayersCount());
    OnLeaderboardUpdated(_social->Leaderboard());
    using Self = PlayersController;
    UntilStopped(_joining->PlayersCountChanged().Subscribe(this, &Self::OnPlayersCountChanged));
    UntilStopped(_joining->PlayerJoining().Subscribe(this, &Self::OnPlayerJoining));
    UntilStopped(_social->LeaderboardUpdated().Subscribe(this, &Self::OnLeaderboardUpdated));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundStartedEvent>(this, &Self::OnRoundStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::LastChanceStartedEvent>(this, &Self::OnLastChanceStarted));
}

void PlayersController::OnPlayerJoining(const std::string& avatarId) {
    Forget(JoinAsync(avatarId, LifetimeToken()), Log, LifetimeToken());
}

// Takes the id by value because the event's string may be gone before the avatar is loaded.
Task<> PlayersController::JoinAsync(std::string avatarId, CancellationToken token) {
    auto avatar = co_await Assets().LoadAssetAsync<Picture>(_assetPaths->GetAvatarPath(avatarId), token);
    // A player without a picture is not animated but still counted.
    if (avatar) {
        co_await _view->Counter()->AnimateJoiningPlayer(std::move(avatar), token);
    }
    // The animation ends quietly when cancelled, so without this check the player would be counted
    // after the room was left.
    token.ThrowIfCancelled();
    _joining->PlayerJoined();
}

void PlayersController::OnLeaderboardUpdated(const std::vector<Social::LeaderboardEntry>& leaderboard) {
    for (const auto& entry : leaderboard) {
        // Place 2 goes to index 1, while places 4, 7 and 8 all go to index 3. Places that are
        // absent from the list keep their player.
        auto& shown = _places.at(static_cast<std::size_t>(std::clamp(entry.Place, 1, 4) - 1));
        if (shown.Place != entry.Place || shown.Player.Id != entry.Player.Id) {
            // Stored before loading starts, so that the same entry arriving again doesn't load
            // twice and SetPlaceAsync can tell whether its entry is still wanted.
            shown = entry;
            Forget(SetPlaceAsync(entry, LifetimeToken()), Log, LifetimeToken());
        }
    }
}

Task<> PlayersController::SetPlaceAsync(Social::LeaderboardEntry entry, CancellationToken token) {
    auto avatar =
        co_await Social::LoadPlayerPictureAsync(Assets(), *_assetPaths, *_facebookPictures, entry.Player, token);
    // While the picture was loading, another winner may have taken this place.
    if (std::ranges::find(_places, entry) != _places.end()) {
        _view->PlaceFor(entry.Place)->SetPlayer(entry, std::move(avatar));
    }
}

void PlayersController::OnRoundStarted(const Room::RoundStartedEvent&) {
    Forget(_view->Counter()->HideAsync(LifetimeToken()), Log, LifetimeToken());
}

void PlayersController::OnLastChanceStarted(const Room::LastChanceStartedEvent&) {
    Forget(_view->HideAsync(LifetimeToken()), Log, LifetimeToken());
}

void PlayersModule::LoadAtBootstrap(ContainerBuilder& builder) {
    // The key is the one that FlowAsync loads.
    PowerUps::Preload(builder, {PlayersController::ViewKey});
    Room::StartWithModule<PlayersController, Room::ModuleInfo<PlayersModule>>(builder);
}

}  // namespace Kavo::Bingo::Players
