/*
 * Changes the local run of the invite friends event and sends simulated deep links. The tier
 * actions take a copy of the active run, alter it and write it back through the feature state, so
 * the state's own bookkeeping runs as well. Added friends are staged there as waiting. The deep
 * link action parses a link's query and passes it to the dispatcher.
 */
#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsCheats.h"

#include "Base/Uri.h"
#include "Kavo/Features/InviteFriends/InviteFriendsProgressPlanner.h"

namespace Kavo::Features::InviteFriends {

static constexpr int AvatarCount = 4;
static constexpr int MostInvitedFriends = 100;  // in one call
static constexpr const char* FriendNames[] = {"Mila", "Jonas", "Aisha", "Pedro", "Yuki",
                                              "Nora", "Tariq", "Elif",  "Oskar", "Lucia"};

Ref<const OvraClientConfigurationDataModel> InviteFriendsTierCheatActions::ActiveTiers() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry && entry->Data && !entry->Data->Tiers.empty() ? entry->Data : nullptr;
}

// Without a stored run this is a fresh one, so the actions work before any progress was made.
InviteFriendsRunState InviteFriendsTierCheatActions::RunState() const {
    const auto state = _state->LocalState();
    return state ? *state : InviteFriendsRunState();
}

bool InviteFriendsTierCheatActions::AdvanceTier() {
    const auto event = ActiveTiers();
    auto run = RunState();
    // The index starts at zero: with three tiers it can rise to 2. The size is cast first, so the
    // subtraction is signed.
    if (!event || run.CurrentTierIndex >= static_cast<std::int32_t>(event->Tiers.size()) - 1) {
        return false;
    }
    run.CurrentTierIndex++;
    // Progress counts within one tier, so the next one begins at zero.
    run.CurrentTierProgress = 0;
    _state->SetLocalState(std::move(run));
    return true;
}

bool InviteFriendsTierCheatActions::AdvanceProgress() {
    const auto event = ActiveTiers();
    if (!event) {
        return false;
    }
    auto run = RunState();
    const auto* tier = InviteFriendsProgressPlanner::CurrentTier(event->Tiers, &run);
    // With 5 milestones, progress can go from 4 to 5, and the next call returns false.
    if (!tier || run.CurrentTierProgress >= InviteFriendsProgressPlanner::GetTotalMilestones(*tier)) {
        return false;
    }
    run.CurrentTierProgress++;
    _state->SetLocalState(std::move(run));
    return true;
}

int InviteFriendsTierCheatActions::AddInvitedFriends(int count) {
    if (!_configuration->GetActiveEntry()) {
        return 0;
    }
    // A count of 250 adds 100, and a negative one adds none.
    const int added = std::clamp(count, 0, MostInvitedFriends);
    const auto run = RunState();
    // Starts from a copy of the present list, because SetInvitedFriends replaces the whole list.
    auto friends = run.InvitedFriends ? *run.InvitedFriends : std::vector<InvitedFriend>();
    for (int i = 0; i < added; i++) {
        // The upper bounds are exclusive, so avatars run from 1 to 4.
        friends.push_back({.Name = FriendNames[_random.Next(0, static_cast<int>(std::size(FriendNames)))],
                           .Avatar = Text::From(_random.Next(1, AvatarCount + 1))});
    }
    _state->SetInvitedFriends(std::move(friends));
    return added;
}

// Reads the query of the link, whatever the rest of the link looks like.
static boost::json::object ParseQuery(std::string_view link) {
    boost::json::object values;
    const auto start = link.find('?');
    auto query = start == std::string_view::npos ? std::string_view() : link.substr(start + 1);
    while (!query.empty()) {
        const auto part = query.substr(0, query.find('&'));
        // Drops the part and the '&' after it. The last part has no '&', hence the cap.
        query.remove_prefix(std::min(part.size() + 1, query.size()));
        if (!part.empty()) {
            // A part without '=' gets an empty value: "a=1&b" gives "1" for a and "" for b.
            const auto equals = std::min(part.find('='), part.size());
            const auto value = part.substr(std::min(equals + 1, part.size()));
            // If a name is repeated, its last value wins.
            values[Uri::Decode(part.substr(0, equals), false)] = Uri::Decode(value, false);
        }
    }
    return values;
}

bool ReferralCheatActions::SimulateDeepLink(const std::string& link) {
    const auto query = ParseQuery(link);
    const auto* target = query.if_contains("deep_link_value");
    // ParseQuery stores only strings, so as_string fits whatever the link holds.
    if (!target || target->as_string().empty()) {
        return false;
    }
    _links->Dispatch(DeepLinkData::CreateFound(std::string(target->as_string()), query, true));
    return true;
}

}  // namespace Kavo::Features::InviteFriends
