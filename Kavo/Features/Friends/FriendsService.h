/*
 * Puts a replaceable backend behind one lasting service. The lists live in the backend's state;
 * the service keeps only the players found by searches, and passes the state's changes on through
 * its own event, so that subscribers needn't care which backend is in use. Created() starts this
 * forwarding and Dispose() ends it.
 */
#pragma once

#include "Kavo/Features/Friends/FriendsBackend.h"
#include "Kavo/Features/Friends/IFriendsService.h"

namespace Kavo::Features::Friends {

class FriendsService final : public Object, public IFriendsService {
public:
    explicit FriendsService(Ref<IFriendsBackend> defaultBackend)
        : _defaultBackend(std::move(defaultBackend)), _backend(_defaultBackend) {}

    Event<>& Changed() override { return _changed; }
    Event<>& FoundPlayersForgotten() override { return _foundPlayersForgotten; }
    FriendsSectionsData GetSections() const override;
    FriendState GetState(const std::string& playerId) const override;

    Task<std::vector<FriendData>> SearchAsync(std::string playerId, CancellationToken token) override;
    Task<> AcceptInviteAsync(std::string playerId, CancellationToken token) override;
    Task<> RejectInviteAsync(std::string playerId, CancellationToken token) override;
    Task<> SendFriendRequestAsync(std::string playerId, CancellationToken token) override;
    Task<> CancelRequestAsync(std::string playerId, CancellationToken token) override;
    Task<> RemoveFriendAsync(std::string playerId, CancellationToken token) override;
    void RequestRefresh() override { _backend->RequestRefresh(); }

    // For developers. Actions that are running go on with the backend that they began with.
    Ref<FriendsCenterState> State() const { return _backend->State(); }
    void OverrideBackend(Ref<IFriendsBackend> backend);
    // Takes the same path as any override: found players are forgotten and both events are raised,
    // even if the default backend was already in use.
    void ClearBackendOverride() { OverrideBackend(_defaultBackend); }

    void Created() override { Follow(); }
    void Dispose() override {
        // Unsubscribing comes first, so whatever the cancelled calls still do to the state isn't
        // passed on.
        _stateChanged.Reset();
        _lifetime.Cancel();
    }

private:
    void Follow();
    void OnStateChanged() { _changed.RaiseReporting(); }
    std::optional<FriendsCenterUserDataModel> SuggestedPlayer(const std::string& playerId) const;
    // Throws for a player whom no search has found.
    FriendsCenterUserDataModel FoundPlayer(const std::string& playerId) const;

    // Has to be declared before _backend, which the constructor initialises from it.
    const Ref<IFriendsBackend> _defaultBackend;
    Ref<IFriendsBackend> _backend;
    // By player id. A later search replaces the player's entry; only a change of backend empties
    // the map.
    std::unordered_map<std::string, FriendData> _foundPlayers;
    Event<> _changed;
    Event<> _foundPlayersForgotten;
    Subscription _stateChanged;
    CancellationSource _lifetime;
};

}  // namespace Kavo::Features::Friends
