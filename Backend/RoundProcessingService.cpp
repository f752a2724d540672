/*
 * Serves a round's three calls: StartRound deals it under a fresh id, SyncRound tells how it goes,
 * EndRound closes it. The player's record keeps what Deal needs to deal the same round again, with
 * the start time, the mode and the report; balls and winners aren't stored. Nothing runs between
 * calls: the other players' wins follow from the start time and the clock. A start has to come
 * first, because Find refuses an id that isn't in the record.
 */
#include "Backend/PlayedRounds.h"
#include "Backend/Rooms.h"
#include "Backend/Service.h"
#include "Base/Guid.h"

// Deals rounds, plays the other players, and takes the game's report of each round's end.
namespace Backend {

namespace {

struct StartRequest {
    std::string RoomId;
    int CardCount = 0;
    int Mode = 1;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(StartRequest, (), (RoomId, CardCount, Mode))

struct Cursor {
    // -1 and 0 mean that the game has nothing yet: balls count from 0, places from 1.
    int LastBallIndex = -1;
    std::int64_t LastWinnerPlace = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Cursor, (), (LastBallIndex, LastWinnerPlace))

struct SyncRequest {
    Backend::Cursor Cursor;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncRequest, (), (Cursor))

struct Profile {
    std::string Id;
    std::string Name;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Profile, (), (Id, Name))

struct Winner {
    int Place = 0;
    std::int64_t TimestampMs = 0;
    Backend::Profile Profile;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Winner, (), (Place, TimestampMs, Profile))

struct BallsDelta {
    std::vector<int> Balls;
    int StartIndex = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BallsDelta, (), (Balls, StartIndex))

struct SyncAnswer {
    std::string RoundStatus;
    int BingosLeft = 0;
    Backend::BallsDelta BallsDelta;
    std::vector<Winner> WinnersDelta;
    Backend::Cursor Cursor;
    std::int64_t ServerTimeMs = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncAnswer, (), (RoundStatus, BingosLeft, BallsDelta, WinnersDelta, Cursor, ServerTimeMs))

constexpr std::int64_t BallInterval = 2500;

std::int64_t NowOf(const Call& call) {
    return std::chrono::duration_cast<std::chrono::milliseconds>(call.Now.time_since_epoch()).count();
}

// Has to give the same round for the same arguments, because SyncRound calls it again instead of
// loading what StartRound dealt.
DealtRound Deal(const std::string& roomId, int cardCount, const std::string& id) {
    const auto number = Rooms::NumberOf(roomId);
    if (!number || *number < 1) {
        throw Refusal(404, "room_not_found");
    }
    auto wishes = Rooms::WishesOf(*number);
    wishes.CardCount = cardCount;
    return DealRound(wishes, id);
}

Answer StartRound(const Call& call) {
    const auto request = call.Body<StartRequest>();
    if (request.CardCount < 1 || request.CardCount > 4) {
        throw Refusal(400, "invalid_request", "A round has 1 to 4 cards.");
    }
    const auto id = Guid::New().Text();
    auto round = Deal(request.RoomId, request.CardCount, id);
    round.UserRoundId = id + "." + call.Player;
    round.Timestamp = NowOf(call);
    auto played = call.Load<PlayedRounds>();
    // Every fourth time, the player joins a round whose countdown is nearly over.
    round.StartRoundTs = round.Timestamp + (played.Rounds.size() % 4 == 3 ? 1500 : 4500);
    played.Rounds.push_back({.Id = id,
                             .RoomId = request.RoomId,
                             .CardCount = request.CardCount,
                             .Mode = request.Mode,
                             .Start = round.StartRoundTs});
    // The oldest round makes way; a later sync or end for it gets a 404.
    if (played.Rounds.size() > PlayedRounds::Maximum) {
        played.Rounds.erase(played.Rounds.begin());
    }
    call.Save(played);
    return round;
}

// The reference points into `played`, which must outlive it and keep its rounds in place.
PlayedRound& Find(PlayedRounds& played, const std::string& id) {
    const auto round = std::ranges::find(played.Rounds, id, &PlayedRound::Id);
    if (round == played.Rounds.end()) {
        throw Refusal(404, "round_not_found");
    }
    return *round;
}

// Names a winner for each bingo, from the fifth ball to the last. In every third round they are quicker, and the last
// balls find no bingo left.
std::vector<Winner> WinnersOf(const PlayedRound& round, int bingos, int balls) {
    if (round.Start % 3 == 0) {
        // 40 balls become 32, so the last winner comes with ball 32 instead of 40.
        balls -= balls / 5;
    }
    static constexpr const char* names[] = {"Maya", "Leo",  "Ana",  "Kai",   "Noa",  "Tom", "Ida",  "Sam",
                                            "Lin",  "Max",  "Eva",  "Ben",   "Zoe",  "Jon", "Mia",  "Rui",
                                            "Amy",  "Otto", "Lola", "Felix", "Nina", "Ali", "Rosa", "Finn"};
    std::vector<Winner> winners;
    for (int place = 1; place <= bingos; place++) {
        // Spreads the wins evenly. With 40 balls and 10 bingos, place 1 wins 12500 + 8750 = 21250
        // ms after the start and place 10 after 12500 + 87500 = 100000 ms, just when 40 intervals
        // are over.
        const auto share = (balls - 5) * BallInterval * place / std::max(bingos, 1);
        // 7 and 24 have no common factor, so 24 places in a row get 24 different names. Nothing is
        // random: each sync must name the same winners.
        const auto who = static_cast<std::size_t>(place * 7 + round.Start % 24) % std::size(names);
        winners.push_back({place,
                           round.Start + 5 * BallInterval + share,
                           {"player-" + std::to_string(place) + "-" + names[who], names[who]}});
    }
    return winners;
}

Answer SyncRound(const Call& call) {
    const auto cursor = call.Body<SyncRequest>().Cursor;
    auto played = call.Load<PlayedRounds>();
    const auto& round = Find(played, call.PathParts.at(0));
    const auto dealt = Deal(round.RoomId, round.CardCount, round.Id);
    const auto& balls = dealt.Balls.Sequence;
    const auto count = static_cast<int>(balls.size());

    SyncAnswer answer{.ServerTimeMs = NowOf(call)};
    answer.RoundStatus =
        round.HasEnded || answer.ServerTimeMs > round.Start + count * BallInterval ? "ENDED" : "ACTIVE";
    // A cursor of -1 starts at ball 0. One at the last of 40 balls gives 40, and so an empty list.
    const int first = std::clamp(cursor.LastBallIndex + 1, 0, count);
    answer.BallsDelta = {{balls.begin() + first, balls.end()}, first};
    answer.BingosLeft = dealt.BingosLeft;
    for (auto& winner : WinnersOf(round, dealt.BingosLeft, count)) {
        // Only wins whose time has come lower the count, but the game gets the later ones as well,
        // with their times.
        answer.BingosLeft -= winner.TimestampMs <= answer.ServerTimeMs;
        if (winner.Place > cursor.LastWinnerPlace) {
            answer.WinnersDelta.push_back(std::move(winner));
        }
    }
    // Points to the end, as all balls and winners have gone out. The next sync sends no new ones,
    // while the status and BingosLeft still move on.
    answer.Cursor = {count - 1, dealt.BingosLeft};
    return answer;
}

// Stores the game's report. A repeated one changes nothing: the game repeats it when it has lost the first answer.
Answer EndRound(const Call& call) {
    auto played = call.Load<PlayedRounds>();
    auto& round = Find(played, call.PathParts.at(0));
    // The flag is set only in the loaded copy until Save. If the body can't be read, nothing is
    // stored and the next report still counts.
    if (!std::exchange(round.HasEnded, true)) {
        round.Report = call.Body<JsonValue>();
        call.Save(played);
    }
    return {};
}

const Service service({
    {"POST", "/kavo-round-processing/public/round/v1/rounds/start", Access::Player, &StartRound},
    {"POST", "/kavo-round-processing/public/round/v1/rounds/*/sync", Access::Player, &SyncRound},
    {"POST", "/kavo-round-processing/public/round/v1/rounds/*/end", Access::Player, &EndRound},
});

}  // namespace

}  // namespace Backend
