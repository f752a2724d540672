/*
 * Draws names, looks and winning times at random for the simulated people in the room. Looks go
 * through one map from id to appearance, filled by the constructor for the main player and on
 * first request for others, so an id looks the same in each list. CreateMockWinners() takes its
 * people from CreateMockPlayers() and pairs them with sorted times.
 */
#include "Kavo/Bingo/Modules/Basis/Social/MockPlayerDataService.h"

#include "Kavo/Bingo/Modules/Basis/Social/Players.h"
#include "Kavo/Core/Utility/RandomUtils.h"
#include "Kavo/Features/UserProfile/PlayerLooks.h"

namespace Kavo::Bingo::Social {

using namespace Features::UserProfile;

MockPlayerDataService::MockPlayerDataService(Ref<Features::UserProfile::IUserProfileService> profile) {
    const auto facebookId = profile->FacebookUserId().value_or("");
    const bool hasOwnPicture = !facebookId.empty();
    _mainPlayer = {.Id = "Avatar2",  // no simulated player has this id
                   .Name = profile->Nickname(),
                   .Country = "tambo",
                   .AvatarId = hasOwnPicture ? facebookId : profile->AvatarId(),
                   .AvatarType = hasOwnPicture ? "facebook" : "embedded"};
    // Stored up front, so GetAppearance() finds the player's own picture and type instead of
    // drawing random ones.
    _appearances[_mainPlayer.Id] = {_mainPlayer.AvatarId, _mainPlayer.Country, _mainPlayer.AvatarType};
}

PlayerAppearance MockPlayerDataService::GetAppearance(const std::string& playerId) {
    auto known = _appearances.find(playerId);
    if (known == _appearances.end()) {
        PlayerAppearance drawn{.AvatarId = RandomUtils::GetRandomItem(_random, UserProfileAvatarIds::All()),
                               .Country = RandomUtils::GetRandomItem(_random, UserProfileCountryIds::All())};
        known = _appearances.emplace(playerId, std::move(drawn)).first;
    }
    return known->second;
}

std::vector<PlayerDataModel> MockPlayerDataService::CreateMockPlayers(int amount) {
    std::vector<PlayerDataModel> players;
    OrderedSet<int> usedNames;
    const int nameCount = static_cast<int>(Nicknames().size());
    for (int i = 0; i < amount; i++) {
        auto id = std::to_string(i);
        // usedNames lasts for one call: id 0 may get another name in the next call, but keeps its
        // looks.
        const auto name = static_cast<std::size_t>(RandomUtils::GetUniqueRandomIndex(_random, nameCount, usedNames));
        // Must come before id is moved away below. The result is a copy, so moving its strings out
        // leaves the map intact.
        auto appearance = GetAppearance(id);
        players.push_back({.Id = std::move(id),
                           .Name = Nicknames()[name],
                           .Country = std::move(appearance.Country),
                           .AvatarId = std::move(appearance.AvatarId)});
    }
    return players;
}

std::vector<std::string> MockPlayerDataService::CreateMockAvatars(int amount) {
    const auto& ids = UserProfileAvatarIds::All();
    const int count = static_cast<int>(ids.size());
    std::vector<std::string> avatars;
    OrderedSet<int> used;
    for (int i = 0; i < amount; i++) {
        // Unique draws would run out when more avatars are wanted than exist, so then the whole
        // list is drawn with repeats.
        const int index =
            amount <= count ? RandomUtils::GetUniqueRandomIndex(_random, count, used) : _random.Next(count);
        avatars.push_back(ids[static_cast<std::size_t>(index)]);
    }
    return avatars;
}

std::vector<Round::WinnerEventDataModel> MockPlayerDataService::CreateMockWinners(int count,
                                                                                  std::int64_t roundStartTimeServerMs,
                                                                                  float roundDurationSeconds) {
    const float span = roundDurationSeconds - MinTimeBeforeFirstWinnerSeconds;
    // A round of 25 seconds or less has no room for a winner. A NaN duration fails this test too.
    if (count < 1 || !(span > 0)) {
        return {};
    }
    auto players = CreateMockPlayers(count);
    std::vector<float> times;
    for (int i = 0; i < count; i++) {
        const float share = _random.NextFloat(0, 1);
        // Squaring pulls the times forward. With a round of 125 seconds the span is 100, and a
        // share of 0.5 gives 100 * 0.25 + 25 = 50 seconds, so about half the wins fall into the
        // first quarter of the span.
        times.push_back(span * share * share + MinTimeBeforeFirstWinnerSeconds);
    }
    // Places follow the index, so the times must ascend before they are paired with players.
    std::ranges::sort(times);
    std::vector<Round::WinnerEventDataModel> winners;
    for (std::size_t i = 0; i < players.size(); i++) {
        winners.push_back({.Place = static_cast<int>(i) + 1,
                           .TimestampMs = roundStartTimeServerMs + static_cast<std::int64_t>(times[i] * 1000),
                           .Profile = {{.Id = players[i].Id,
                                        .Name = players[i].Name,
                                        .Avatar = Round::UserProfileAvatarDataModel{players[i].AvatarId}}}});
    }
    return winners;
}

}  // namespace Kavo::Bingo::Social
