#pragma once

#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/FeatureManager/RemoteFeatureState.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/InviteFriends/InviteFriendsFeature.h"

namespace Kavo::Features::InviteFriends {

// An invited friend who has joined the game. The avatar's id is the server's.
struct InvitedFriend {
    std::string Name;
    std::string Avatar;
};
BOOST_DESCRIBE_STRUCT(InvitedFriend, (), (Name, Avatar))

// How far the player has come in one event.
struct InviteFriendsRunState {
    std::int32_t CurrentTierIndex = 0;
    std::int32_t CurrentTierProgress = 0;
    // The friends who have joined and aren't counted yet. Each count makes a new list, so a changed pointer tells that
    // they have changed.
    Ref<std::vector<InvitedFriend>> InvitedFriends;
    // The server's friends up to this offset are counted.
    std::int64_t ConfirmedOffset = 0;
    std::optional<std::string> CompletedTierId;
    std::optional<std::string> CompletedMilestoneId;
    // The server's offset after InvitedFriends. If it is empty, the server's latest page has it.
    std::optional<std::int64_t> InvitedFriendsOffset;

    std::size_t WaitingCount() const { return InvitedFriends ? InvitedFriends->size() : 0; }

    static constexpr auto JsonRules =
        Json::Stored(Json::Member(&InviteFriendsRunState::InvitedFriendsOffset, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(InviteFriendsRunState, (),
                      (CurrentTierIndex, CurrentTierProgress, InvitedFriends, ConfirmedOffset, CompletedTierId,
                       CompletedMilestoneId, InvitedFriendsOffset))

// The friends who have joined through the player's invitations. The server sends them page by page; each page is staged
// as a list of friends, and confirmed when they are all counted. Everything here is about the active event.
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

    // The player's progress as it is now: read it anew after each await. Null without an event, or before the first
    // change.
    Ref<const InviteFriendsRunState> LocalState() const;
    void SetLocalState(InviteFriendsRunState runState);
    // Sets the progress, and tells the server if a tier is completed.
    void RecordProgressStep(InviteFriendsRunState runState, bool isTierCompleted);
    // Records the step, and has `earn` store what the step earns, in one transaction. Throws if that can't be stored;
    // then the step is still to come.
    void StoreProgressStep(IKeyValueStorage& storage, InviteFriendsRunState runState, bool isTierCompleted,
                           const std::function<void()>& earn);

    // Whether friends have joined who aren't counted yet.
    bool HasPendingInvites() const;
    // Stages the friends of the next page, once those that are staged already are counted.
    void StagePendingInvites();
    // Replaces the staged friends by any others. The server's pages stay as they are.
    void SetInvitedFriends(std::vector<InvitedFriend> friends);
    Event<>& InvitedFriendsChanged() { return _invitedFriendsChanged; }

    void Created() override;
    void Dispose() override { _ownChanged.Reset(); }

private:
    InviteFriendsRunState RunStateOf(const std::string& eventId) const;
    // The server's page that follows the counted friends. Null if there is none, if it is used up, or if it begins
    // elsewhere.
    Ref<const InviteFriendsStateDataModel> NextPage(const std::string& eventId) const;
    void Stage(std::vector<InvitedFriend> friends, std::optional<std::int64_t> nextOffset);
    void Confirm(const std::string& eventId, InviteFriendsRunState& runState);
    void AskForMissingPage();

    const Ref<InviteFriendsFeatureConfiguration> _configuration;
    const Ref<IFeatureRefreshRequester> _refreshRequester;
    // The offset last asked for, by event id.
    mutable std::map<std::string, std::int64_t> _askedOffsets;
    Event<> _invitedFriendsChanged;
    Subscription _ownChanged;
};

}  // namespace Kavo::Features::InviteFriends
