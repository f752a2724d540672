#pragma once

#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeature.h"

namespace Kavo::Features::InviteFriends {

// Somebody who has joined the game. Avatars are the server's.
struct InvitedFriend {
    std::string Name;
    std::string Avatar;
};
BOOST_DESCRIBE_STRUCT(InvitedFriend, (), (Name, Avatar))

// How far the player has come in one event.
struct InviteFriendsRunState {
    std::int32_t CurrentTierIndex = 0;
    std::int32_t CurrentTierProgress = 0;
    // Who has joined and isn't counted yet. Each count makes a new list: by that one knows whether it has changed.
    Ref<std::vector<InvitedFriend>> InvitedFriends;
    // The server's friends up to there are counted.
    std::int64_t ConfirmedOffset = 0;
    std::optional<std::string> CompletedTierId;
    std::optional<std::string> CompletedMilestoneId;
    // Where those go on who follow the list above. Without one the server's latest page tells it.
    std::optional<std::int64_t> InvitedFriendsOffset;

    std::size_t WaitingCount() const { return InvitedFriends ? InvitedFriends->size() : 0; }

    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&InviteFriendsRunState::InvitedFriendsOffset, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(InviteFriendsRunState, (),
                      (CurrentTierIndex, CurrentTierProgress, InvitedFriends, ConfirmedOffset, CompletedTierId,
                       CompletedMilestoneId, InvitedFriendsOffset))

// Who has joined through the player's invitations. The server tells it page by page; each page is staged as a list of
// friends, and confirmed when they are all counted. Everything here is about the active event.
class InviteFriendsFeatureState final : public RemoteFeatureState<InviteFriendsRunState, InviteFriendsStateDataModel>,
                                        public IFeatureEventRequestParametersProvider {
public:
    static constexpr auto Id = InviteFriendsFeatureConfiguration::ConfigKey;
    static constexpr auto OffsetParameterName = "offset";

    InviteFriendsFeatureState(Ref<InviteFriendsFeatureConfiguration> configuration,
                              Ref<IFeatureRefreshRequester> refreshRequester)
        : _configuration(std::move(configuration)), _refreshRequester(std::move(refreshRequester)) {}

    std::string FeatureKey() const override { return Id; }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    void Update(const std::string& eventId, const JsonValue& remote, std::optional<std::string> stateHash) override;

    // As it is now: read it anew after each wait. Empty without an event, or before the first change.
    Ref<const InviteFriendsRunState> LocalState() const;
    void SetLocalState(InviteFriendsRunState runState);
    // The same, and tells the server of a completed tier.
    void RecordProgressStep(InviteFriendsRunState runState, bool isTierCompleted);
    // The same in one transaction with what the step earns. If that can't be stored, the step is still to come.
    void StoreProgressStep(IKeyValueStorage& storage, InviteFriendsRunState runState, bool isTierCompleted,
                           const std::function<void()>& earn);

    // Whether somebody has joined who isn't counted.
    bool HasPendingInvites() const;
    // Once the friends are counted that are staged already, the next page.
    void StagePendingInvites();
    // Others in place of those, from wherever: it leaves the server's pages alone.
    void SetInvitedFriends(std::vector<InvitedFriend> friends);
    Event<>& InvitedFriendsChanged() { return _invitedFriendsChanged; }

    void Created() override;
    void Dispose() override { _ownChanged.Reset(); }

private:
    InviteFriendsRunState RunStateOf(const std::string& eventId) const;
    // Null if there is none, if it is used up, or if it doesn't go on where the player is.
    Ref<const InviteFriendsStateDataModel> NextPage(const std::string& eventId) const;
    void Stage(std::vector<InvitedFriend> friends, std::optional<std::int64_t> nextOffset);
    void Confirm(const std::string& eventId, InviteFriendsRunState& runState);
    void AskForMissingPage();

    const Ref<InviteFriendsFeatureConfiguration> _configuration;
    const Ref<IFeatureRefreshRequester> _refreshRequester;
    // By event, of the latest question to the server.
    mutable std::map<std::string, std::int64_t> _askedOffsets;
    Event<> _invitedFriendsChanged;
    Subscription _ownChanged;
};

}  // namespace Kavo::Features::InviteFriends
