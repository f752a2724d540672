/*
 * Makes up friend lists for the mock scenarios, searches them, and gives the friends service the
 * backend that fits the chosen scenario. The states build on one another: Empty() sets the limit,
 * NoFriends() adds the other lists to it and Full() adds the friends. A chosen state travels as
 * the scenario's data into OnOverlayChanged(), which makes a MockFriendsBackend from it.
 */
#include "Kavo/Features/Friends/Cheats/FriendsMocks.h"

namespace Kavo::Features::Friends {

using Page = FriendsCenterUsersPageDataModel;

static FriendsCenterUserDataModel Player(const char* id, const char* name, int room, const char* country,
                                         const char* avatarId) {
    return {.UserId = id,
            .Profile = FriendsCenterUserProfileDataModel{
                .Name = name, .AvatarId = avatarId, .AvatarType = "embedded", .RoomNumber = room, .Country = country}};
}

// Describes a list that is complete: three players give a PageSize and a TotalCount of 3. The size
// is read first, because the move into Content empties the vector.
static Page PageOf(std::vector<FriendsCenterUserDataModel> players) {
    const auto count = players.size();
    return {.Content = std::move(players),
            .PageSize = static_cast<int>(count),
            .TotalCount = static_cast<std::int64_t>(count)};
}

FriendsCenterStateDataModel FriendsMockStates::Full() {
    auto friends = NoFriends();
    friends.Friends =
        PageOf({Player("friend-1", "Captain Crumbs", 52, "PL", "7"), Player("friend-2", "Lola Lagoon", 36, "IL", "8"),
                Player("friend-3", "Otto Bubbles", 24, "tambo", "9")});
    return friends;
}

FriendsCenterStateDataModel FriendsMockStates::NoFriends() {
    auto friends = Empty();
    // A player who invites and one who is suggested have the same name, as can happen.
    friends.Invites =
        PageOf({Player("invite-1", "Coco Breeze", 33, "PL", "10"), Player("invite-2", "Finn Puddle", 12, "IL", "4")});
    friends.SuggestedUsers = PageOf({Player("recommended-1", "Coco Breeze", 33, "IL", "11"),
                                     Player("recommended-2", "Mabel Mango", 41, "tambo", "2"),
                                     Player("recommended-3", "Percy Pickle", 27, "PL", "3"),
                                     Player("recommended-4", "Tilly Tide", 8, "IL", "5"),
                                     Player("recommended-5", "Gus Galley", 19, "tambo", "6"),
                                     Player("recommended-6", "Ruby Reef", 33, "PL", "16")});
    friends.Requests = PageOf({Player("pending-1", "Kit Coral", 22, "IL", "15")});
    return friends;
}

FriendsCenterStateDataModel FriendsMockStates::Empty() {
    return {.MaxFriendsCount = MaxFriendsCount};
}

// Feeds the model in as JSON, as if a server had sent it. Without this first update the state
// would have no record, and accepting or removing somebody would change nothing.
MockFriendsBackend::MockFriendsBackend(const FriendsCenterStateDataModel& friends) {
    _state->Update(FeatureEventIds::Default, Json::ToValue(friends), std::nullopt);
}

Task<std::vector<FriendData>> MockFriendsBackend::SearchAsync(std::string playerId, CancellationToken token) {
    token.ThrowIfCancelled();
    const auto friends = _state->GetRemote();
    // Takes the first exact match, so "friend-2" finds Lola Lagoon. ToFriends() returns new
    // objects, so moving a player out of them leaves the record as it was.
    for (const auto* page : {&friends->Friends, &friends->Invites, &friends->Requests, &friends->SuggestedUsers}) {
        for (auto& player : ToFriends(*page)) {
            if (player.Id == playerId) {
                co_return {std::move(player)};
            }
        }
    }
    // His id is in none of the mock lists, so a player without any relation can be tried out too.
    static const FriendData stranger{
        .Id = "11111111", .Name = "Hugo Hideaway", .Level = 17, .Country = "IL", .AvatarId = "12", .IsOnline = true};
    co_return playerId == stranger.Id ? std::vector{stranger} : std::vector<FriendData>();
}

std::vector<FriendsOverlayCheat::Builder> FriendsOverlayCheat::CreateScenarios() {
    return {Permanent("Mock: full").WithData(FriendsMockStates::Full()),
            Permanent("Mock: no friends").WithData(FriendsMockStates::NoFriends()),
            Permanent("Mock: empty").WithData(FriendsMockStates::Empty()),
            Permanent(RealServerScenarioName).WithData(FriendsMockStates::Empty())};
}

void FriendsOverlayCheat::OnOverlayChanged(const Scenario& applied) {
    const auto entry = applied ? _configuration->GetEntry() : nullptr;
    // Comes before the look at the name, as there may be no scenario whose name could be read.
    if (!entry || !entry->Data) {
        _service->ClearBackendOverride();
    } else if (applied->Name == RealServerScenarioName) {
        _service->OverrideBackend(_realBackend);
    } else {
        // A new backend starts from the scenario's own lists, so what was done under an earlier
        // one is gone.
        _service->OverrideBackend(Make<MockFriendsBackend>(*entry->Data));
    }
}

}  // namespace Kavo::Features::Friends
