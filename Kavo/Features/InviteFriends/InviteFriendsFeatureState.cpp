/*
 * Keeps the local run of the event in step with the friends that the server reports page by page.
 * A page is staged as waiting friends, the game counts them, and once none waits, Confirm moves
 * the confirmed offset, which the next request sends. Changes to the run go through SetLocalState,
 * so each of them gives Confirm its chance. Update notes on a page the offset it was asked with,
 * which tells whether it follows the counted friends or has to be asked for again.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"

namespace Kavo::Features::InviteFriends {

void InviteFriendsFeatureState::Created() {
    // A change may bring a page or end the counting, so each one is followed by this check.
    _ownChanged = Changed().Subscribe(this, &InviteFriendsFeatureState::AskForMissingPage);
}

InviteFriendsRunState InviteFriendsFeatureState::RunStateOf(const std::string& eventId) const {
    const auto local = GetLocal(eventId);
    return local ? *local : InviteFriendsRunState();
}

// Null without an active event, or while nothing is stored for it.
Ref<const InviteFriendsRunState> InviteFriendsFeatureState::LocalState() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry ? GetLocal(entry->EventId) : nullptr;
}

void InviteFriendsFeatureState::SetLocalState(InviteFriendsRunState runState) {
    if (const auto entry = _configuration->GetActiveEntry()) {
        // Confirm compares the new run with the stored one, so it has to come before SetLocal
        // replaces that.
        Confirm(entry->EventId, runState);
        SetLocal(entry->EventId, std::move(runState));
    }
}

void InviteFriendsFeatureState::RecordProgressStep(InviteFriendsRunState runState, bool isTierCompleted) {
    if (!_configuration->GetActiveEntry()) {
        return;
    }
    // Worked out first, because the next line moves the run away.
    const auto hasNews = isTierCompleted && !runState.CompletedTierId.value_or("").empty();
    SetLocalState(std::move(runState));
    if (hasNews) {
        // The request reads the completed tier from the stored run, so it is made after the run
        // was set.
        _refreshRequester->RequestRefresh(Id, RefreshMode::Enforce);
    }
}

void InviteFriendsFeatureState::StoreProgressStep(IKeyValueStorage& storage, InviteFriendsRunState runState,
                                                  bool isTierCompleted, const std::function<void()>& earn) {
    const auto before = LocalState();
    try {
        auto transaction = storage.BeginTransaction();
        RecordProgressStep(std::move(runState), isTierCompleted);
        // Runs inside the transaction, so the progress and what it earns are stored together or
        // not at all.
        earn();
        transaction.Commit();
    } catch (...) {
        if (before) {
            // The transaction has ended without a commit, but the run was already changed, so it
            // is set back here. RunReporting keeps a second error from replacing the first, which
            // is thrown on.
            RunReporting([&] { SetLocalState(*before); });
        }
        throw;
    }
}

// Once the game has counted all friends that it had taken from the server, notes how far it has got: up to the last of
// these, even if the server has sent more since.
void InviteFriendsFeatureState::Confirm(const std::string& eventId, InviteFriendsRunState& runState) {
    if (runState.WaitingCount() > 0) {
        return;
    }
    // The staged offset is used up here. Say 10 is confirmed and a page up to 13 was staged: 13
    // waits in the run and is confirmed by the write that leaves no friend waiting.
    auto next = std::exchange(runState.InvitedFriendsOffset, std::nullopt);
    const auto page = GetRemote(eventId);
    if (!next && page && RunStateOf(eventId).WaitingCount() > 0) {
        // The stored run still had waiting friends but no offset of their own, so the latest
        // page's offset stands in.
        next = page->NextOffset;
    } else if (const auto rest = next ? nullptr : NextPage(eventId); rest && rest->UserJoinedEvents.empty()) {
        // An empty page has no friends to count and is confirmed at once.
        next = rest->NextOffset;
    }
    // The exchange comes first because the offset has to be stored even without a page. More is
    // requested only if the offset has moved and the server has more.
    if (next && std::exchange(runState.ConfirmedOffset, *next) != *next && page && page->HasMore) {
        _refreshRequester->RequestRefresh(Id, eventId, RefreshMode::Enforce);
    }
}

Ref<const InviteFriendsStateDataModel> InviteFriendsFeatureState::NextPage(const std::string& eventId) const {
    const auto page = GetRemote(eventId);
    const auto offset = RunStateOf(eventId).ConfirmedOffset;
    // With 10 confirmed, a page asked with 10 and ending at 13 is next. One asked with 7 isn't, as
    // it may hold friends already counted. A page without a noted offset gets the benefit of the
    // doubt.
    return page && page->NextOffset != offset && page->AskedOffset.value_or(offset) == offset ? page : nullptr;
}

bool InviteFriendsFeatureState::HasPendingInvites() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry && (RunStateOf(entry->EventId).WaitingCount() > 0 || NextPage(entry->EventId));
}

void InviteFriendsFeatureState::StagePendingInvites() {
    const auto entry = _configuration->GetActiveEntry();
    // Staging replaces the list, so friends who still wait must be counted first.
    if (!entry || RunStateOf(entry->EventId).WaitingCount() > 0) {
        return;
    }
    const auto page = NextPage(entry->EventId);
    if (!page) {
        return;
    }
    if (page->UserJoinedEvents.empty()) {
        // Writes the run back as it is, only so that Confirm moves past the empty page.
        SetLocalState(RunStateOf(entry->EventId));
        return;
    }
    std::vector<InvitedFriend> friends;
    for (const auto& joined : page->UserJoinedEvents) {
        friends.push_back({joined.Name, joined.AvatarId});
    }
    Stage(std::move(friends), page->NextOffset);
}

void InviteFriendsFeatureState::SetInvitedFriends(std::vector<InvitedFriend> friends) {
    const auto entry = _configuration->GetActiveEntry();
    const auto runState = entry ? RunStateOf(entry->EventId) : InviteFriendsRunState();
    // These friends come from no page, so they mustn't move the offset: a waiting page keeps its
    // own, otherwise the confirmed one is repeated. With none at all, Confirm would take the
    // latest page's offset and skip its friends.
    Stage(std::move(friends), runState.WaitingCount() > 0 ? runState.InvitedFriendsOffset : runState.ConfirmedOffset);
}

void InviteFriendsFeatureState::Stage(std::vector<InvitedFriend> friends, std::optional<std::int64_t> nextOffset) {
    const auto entry = _configuration->GetActiveEntry();
    if (!entry) {
        return;
    }
    auto runState = RunStateOf(entry->EventId);
    // A new list instead of a change in place, as copies of the run share the old one.
    runState.InvitedFriends = std::make_shared<std::vector<InvitedFriend>>(std::move(friends));
    runState.InvitedFriendsOffset = nextOffset;
    SetLocalState(std::move(runState));
    // Raised after the write, so listeners find the new friends in the state.
    _invitedFriendsChanged.RaiseReporting();
}

OrderedMap<std::string, JsonValue> InviteFriendsFeatureState::GetEventRequestParameters(
    const std::string& eventId) const {
    const auto runState = RunStateOf(eventId);
    // Kept for Update, which notes it on the answer.
    _askedOffsets[eventId] = runState.ConfirmedOffset;
    auto parameters =
        OvraRequestParameters::Build(runState.CompletedTierId.value_or(""), runState.CompletedMilestoneId.value_or(""));
    parameters[OffsetParameterName] = runState.ConfirmedOffset;
    return parameters;
}

void InviteFriendsFeatureState::Update(const std::string& eventId, const JsonValue& remote,
                                       std::optional<std::string> stateHash) {
    auto page = remote;
    // If nothing was asked through this object yet, the page stays without a noted offset.
    if (const auto asked = _askedOffsets.find(eventId); asked != _askedOffsets.end() && page.is_object()) {
        page.as_object()["askedOffset"] = asked->second;
    }
    RemoteFeatureState::Update(eventId, page, std::move(stateHash));
}

// Asks the server for the page that begins after the counted friends, if the latest page begins elsewhere. The game may
// have asked for the latest one before it had counted all friends, or in an earlier run of the event.
void InviteFriendsFeatureState::AskForMissingPage() {
    const auto entry = _configuration->GetActiveEntry();
    const auto page = entry ? GetRemote(entry->EventId) : nullptr;
    const auto runState = page ? RunStateOf(entry->EventId) : InviteFriendsRunState();
    // Say 13 is confirmed: a page asked with 10 and ending at 16 begins elsewhere, so the right
    // one is requested. A page that ends at 13 brings nothing new and is left alone.
    if (page && runState.WaitingCount() == 0 && page->NextOffset != runState.ConfirmedOffset &&
        page->AskedOffset.value_or(runState.ConfirmedOffset) != runState.ConfirmedOffset) {
        // Forgotten before the request, so that the old page isn't taken for the current one.
        ForgetStateHash(entry->EventId);
        _refreshRequester->RequestRefresh(Id, entry->EventId, RefreshMode::Enforce);
    }
}

}  // namespace Kavo::Features::InviteFriends
