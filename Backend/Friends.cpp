/*
 * Keeps one stored record per player and moves other players between its lists as requests are
 * sent, accepted or ended. An object loads its own player's record when it is made; Ask, Accept
 * and Part then fetch the other player's through RecordOf, change both and save both. Loading also
 * lets the made-up players act, by comparing stored times with that of the call, so no timer is
 * needed. Made-up players have no record, so for them only the own side changes.
 */
#include "Backend/Friends.h"

namespace Backend {

namespace {

constexpr std::string_view Folder = "friends-center-service";
// Accept refuses at this number, and ToJson tells it to the game.
constexpr std::size_t MostFriends = 100;
constexpr auto AnswerTime = std::chrono::minutes(1);
constexpr auto InvitationTime = std::chrono::minutes(3);
// Every new player has already sent her a request, which she never answers.
constexpr auto Silent = "7777777";
// Lets a request vanish after AnswerTime without becoming a friend. She is among the first
// suggestions, so this can be tried at once.
constexpr auto Unfriendly = "9999999";

// Requests carry a time along with the id, so they are compared by id alone; the other lists hold
// bare ids. A player who isn't in the list is no error.
template <class T>
void Drop(std::vector<T>& players, const std::string& player) {
    if constexpr (std::same_as<T, SentRequest>) {
        std::erase_if(players, [&](const SentRequest& request) { return request.Id == player; });
    } else {
        std::erase(players, player);
    }
}

bool Has(const std::vector<std::string>& players, const std::string& player) {
    return std::ranges::find(players, player) != players.end();
}

// Removing the player first keeps the list free of duplicates, and one who is already in it moves
// to the front.
void PutOnTop(std::vector<std::string>& players, const std::string& player) {
    Drop(players, player);
    players.insert(players.begin(), player);
}

bool IsMadeUp(const std::string& player) {
    return Has(MadeUpPlayers(), player);
}

}  // namespace

// A player is in at most one of these lists, because each move calls Forget before adding him
// elsewhere. The initial values are what a new player starts with.
struct Friends::Record {
    std::vector<std::string> Friends{"1111111", "2222222", "3333333", "4444444"};
    std::vector<std::string> Invites{"5555555", "6666666"};
    std::vector<std::string> Suggestions{"8888888", "9999999", "1234567", "7654321"};
    std::vector<SentRequest> Requests;
    // The made-up players who will still send the player a request, the next one first.
    std::vector<std::string> Shy{"1231231", "3213213", "1122334"};
    // When the last invitation from Shy was due, not when it was noticed. For a new record it is
    // the time of creation, so the first one comes InvitationTime later.
    UtcTime LatestInvite;

    void Forget(const std::string& player) {
        Drop(Friends, player);
        Drop(Invites, player);
        Drop(Suggestions, player);
        Drop(Requests, player);
        Drop(Shy, player);
    }
    bool HasAsked(const std::string& player) const {
        return std::ranges::find(Requests, player, &SentRequest::Id) != Requests.end();
    }

    BOOST_DESCRIBE_CLASS(Record, (), (Friends, Invites, Suggestions, Requests, Shy, LatestInvite), (), ())
};

Ref<Friends::Record> Friends::Load(const std::string& player) const {
    auto stored = _call.Records.Read<Record>(Folder, player);
    if (!stored) {
        // A new record is saved at once, since its times are what later calls measure from. If it
        // weren't, the waiting would start afresh with each call until the player did something.
        stored = Record{.Requests = {{Silent, _call.Now}}, .LatestInvite = _call.Now};
        Save(player, *stored);
    }
    LetTimePass(*stored);
    return std::make_shared<Record>(std::move(*stored));
}

void Friends::Save(const std::string& player, const Record& record) const {
    _call.Records.Write(Folder, player, record);
}

// Lets the made-up players answer and send requests, as far as it is time. The result is stored only when the player
// does something; until then each call works it out again.
void Friends::LetTimePass(Record& record) const {
    // Goes through a copy, because Forget erases from Requests during the loop. A request sent at
    // 12:00 is answered in the first call from 12:01 on.
    for (const auto& [player, since] : std::vector(record.Requests)) {
        if (IsMadeUp(player) && player != Silent && since + AnswerTime <= _call.Now) {
            record.Forget(player);
            if (player != Unfriendly) {
                PutOnTop(record.Friends, player);
            }
        }
    }
    while (!record.Shy.empty() && record.LatestInvite + InvitationTime <= _call.Now) {
        // This has to be a copy: Forget removes the entry from Shy, and a reference to it would no
        // longer be valid.
        const auto player = record.Shy.front();
        record.Forget(player);
        PutOnTop(record.Invites, player);
        // Moves on by one interval instead of to the present, so that a long absence is made up
        // for. Seven minutes after the start, the loop adds the invitations of minutes 3 and 6,
        // and the next is due at minute 9.
        record.LatestInvite += InvitationTime;
    }
}

// Called first in Ask, Accept and Part, so that a refusal comes before anything has changed.
// Players can't name themselves either.
Ref<Friends::Record> Friends::RecordOf(const std::string& player) const {
    if (player == _call.Player || !ProfileOf(_call, player)) {
        throw Refusal(404, "user_not_found", "There is no such player.");
    }
    return IsMadeUp(player) ? nullptr : Load(player);
}

void Friends::Ask(const std::string& player) {
    const auto other = RecordOf(player);
    if (Has(_own->Friends, player) || _own->HasAsked(player)) {
        return;
    }
    // Both want to be friends, so asking back counts as accepting, with the same limit on friends.
    if (Has(_own->Invites, player)) {
        Accept(player);
        return;
    }
    _own->Forget(player);
    // The own request and the other's invitation are two sides of the same thing and must be
    // changed together.
    _own->Requests.insert(_own->Requests.begin(), {player, _call.Now});
    Save(_call.Player, *_own);
    if (other) {
        other->Forget(_call.Player);
        PutOnTop(other->Invites, _call.Player);
        Save(player, *other);
    }
}

void Friends::Accept(const std::string& player) {
    const auto other = RecordOf(player);
    // Comes before the check for an invitation, which is gone after the first time; accepting
    // twice would otherwise be refused.
    if (Has(_own->Friends, player)) {
        return;
    }
    if (!Has(_own->Invites, player)) {
        throw Refusal(404, "request_not_found", "That player has not asked.");
    }
    if (_own->Friends.size() >= MostFriends) {
        throw Refusal(409, "too_many_friends", "One has to go first.");
    }
    _own->Forget(player);
    PutOnTop(_own->Friends, player);
    Save(_call.Player, *_own);
    if (other) {
        other->Forget(_call.Player);
        PutOnTop(other->Friends, _call.Player);
        Save(player, *other);
    }
}

void Friends::Part(const std::string& player) {
    const auto other = RecordOf(player);
    _own->Forget(player);
    Save(_call.Player, *_own);
    if (other) {
        other->Forget(_call.Player);
        Save(player, *other);
    }
}

JsonValue Friends::Describe(const std::string& player) const {
    const auto profile = ProfileOf(_call, player);
    return profile ? boost::json::object{{"userId", player}, {"profile", Json::Parse(Json::Write(*profile))}}
                   : JsonValue();
}

JsonValue Friends::PageOf(const std::vector<std::string>& players) const {
    boost::json::array content;
    for (const auto& player : players) {
        // The player's file may have been deleted.
        if (auto description = Describe(player); !description.is_null()) {
            content.push_back(std::move(description));
        }
    }
    // Counted after the deleted players were left out, and before the array is moved away below.
    // Everything is on a single page, so its size is also the total.
    const auto count = content.size();
    return boost::json::object{
        {"content", std::move(content)}, {"pageOffset", 0}, {"pageSize", count}, {"totalCount", count}};
}

std::string Friends::ToJson() const {
    std::vector<std::string> asked;
    for (const auto& request : _own->Requests) {
        asked.push_back(request.Id);
    }
    return Json::Write(JsonValue(boost::json::object{{"friends", PageOf(_own->Friends)},
                                                     {"invites", PageOf(_own->Invites)},
                                                     {"requests", PageOf(asked)},
                                                     {"suggestedUsers", PageOf(_own->Suggestions)},
                                                     {"maxFriendsCount", MostFriends}}));
}

}  // namespace Backend
