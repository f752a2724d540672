/*
 * Runs a league contest in which no scores are stored, just a Membership for each player.
 * MakeConfiguration announces the leagues and prizes of the current cycle. MakeState first moves
 * the player on from the cycle of his last visit, with MakeBucket giving the final table and
 * NextLevel his new league, then builds the tables to show. As tables are worked out again from
 * the played rounds and the clock, the same cycle must give the same result on a later call. Times
 * are in seconds here, but in milliseconds in the JSON and in the rounds' starts.
 */
#include "Backend/Feature.h"
#include "Backend/PlayedRounds.h"

// Players compete in cycles of ten minutes. The others' points grow with time; the player earns his in rounds.
namespace Backend {

namespace {

// Also the event's Period and Lasts, so cycles follow each other without a gap. MakeBucket relies
// on this to find when an earlier cycle began.
constexpr std::int64_t Cycle = 10 * 60;
constexpr std::int64_t Finalizing = 60;  // at its end, when rounds no longer count
// Levels run from 1 to this number; 0 is free to mean "none".
constexpr int LeagueCount = 4;
constexpr int PointsPerDaub = 10;
constexpr int PromotedPlaces = 3;
constexpr int DemotedPlaces = 2;

struct Sku {
    std::int64_t skuId = 0;
    OrderedMap<std::string, int> skuData;
};
// The macro lists the members for reflection, so a member added to one of these structs must be
// added to its list too.
BOOST_DESCRIBE_STRUCT(Sku, (), (skuId, skuData))

struct PlacementReward {
    int place = 0;
    std::vector<Sku> rewards;
};
BOOST_DESCRIBE_STRUCT(PlacementReward, (), (place, rewards))

struct League {
    std::string leagueId;
    int leagueLevel = 0;
    // Ten percent per place holds because a table has ten entries: 3 places are 30 percent. With
    // another number of players, this and demotionPct need a new factor.
    int promotionPct = PromotedPlaces * 10;
    int demotionPct = DemotedPlaces * 10;
    int winnerPlaces = 3;
    std::vector<PlacementReward> placementRewards;
};
BOOST_DESCRIBE_STRUCT(League, (), (leagueId, leagueLevel, promotionPct, demotionPct, winnerPlaces, placementRewards))

struct Scoring {
    int pointsPerDaub = PointsPerDaub;
    int pointsPerBingo = 0;
    // Keys are round modes as text. A mode that isn't listed brings no points in MakeBucket.
    OrderedMap<std::string, int> modeMultipliers{{"0", 1}, {"1", 1}, {"2", 3}, {"3", 10}};
    std::vector<std::string> excludedRoomIds;
};
BOOST_DESCRIBE_STRUCT(Scoring, (), (pointsPerDaub, pointsPerBingo, modeMultipliers, excludedRoomIds))

struct Configuration {
    std::int64_t eventStartTs = 0;
    std::int64_t eventEndTs = 0;
    std::int64_t finalizingDuration = Finalizing * 1000;
    int bucketCapacity = 10;
    bool hidden = false;
    Backend::Scoring scoring;
    std::vector<League> leagues;
};
BOOST_DESCRIBE_STRUCT(Configuration, (),
                      (eventStartTs, eventEndTs, finalizingDuration, bucketCapacity, hidden, scoring, leagues))

struct Entry {
    std::string userId;
    std::int64_t points = 0;
    std::int64_t lastUpdateTs = 0;
    std::string name;
    std::string avatarId;
    std::string avatarType = "DEFAULT";
};
BOOST_DESCRIBE_STRUCT(Entry, (), (userId, points, lastUpdateTs, name, avatarId, avatarType))

struct Me {
    std::int64_t points = 0;
    // Stays empty until a round has brought points.
    std::optional<std::string> lastRoundId;
};
BOOST_DESCRIBE_STRUCT(Me, (), (points, lastRoundId))

struct Bucket {
    std::string leagueId;
    std::string bucketId;
    int leagueLevel = 0;
    std::vector<Entry> entries;
    Backend::Me me;
};
BOOST_DESCRIBE_STRUCT(Bucket, (), (leagueId, bucketId, leagueLevel, entries, me))

struct State {
    int leagueLevel = 1;
    std::optional<Bucket> current;
    std::optional<Bucket> previous;
};
BOOST_DESCRIBE_STRUCT(State, (), (leagueLevel, current, previous))

// Where a player was in the cycle of his last visit, and in the one that he played before.
struct Membership {
    std::int64_t run = 0;
    int level = 1;
    // Has a meaning only while previousLevel is above 0.
    std::int64_t previousRun = 0;
    int previousLevel = 0;  // 0 if he hasn't played yet
};
BOOST_DESCRIBE_STRUCT(Membership, (), (run, level, previousRun, previousLevel))

// The game stores rewards and results under this id, so each cycle and level has its own.
std::string LeagueIdOf(std::int64_t run, int level) {
    return Text::Format("league-{0}-{1}", run, level);
}

// The announced end lies a minute before the cycle's real end, which leaves time for finalizing.
std::string MakeConfiguration(const EventCall& call) {
    Configuration configuration{.eventStartTs = call.Begins * 1000, .eventEndTs = (call.Ends - Finalizing) * 1000};
    for (int level = 1; level <= LeagueCount; level++) {
        League league{.leagueId = LeagueIdOf(call.Run, level), .leagueLevel = level};
        for (int place = 1; place <= league.winnerPlaces; place++) {
            // In league 2 the first three places get 1000 * 2 * 3 = 6000, 4000 and 2000 coins. The
            // 4 is one more than winnerPlaces; with a fourth winner, his prize would be 0.
            league.placementRewards.push_back({place, {{15430001, {{"amount", 1000 * level * (4 - place)}}}}});
        }
        configuration.leagues.push_back(std::move(league));
    }
    return Json::Write(configuration);
}

// Builds the table of the current cycle or an earlier one, with the player as its first entry. The
// entries aren't sorted by points.
Bucket MakeBucket(const EventCall& call, std::int64_t run, int level) {
    // Counts back from the current cycle: for run 5 during run 7, the start is 2 * 600 = 1200
    // seconds before call.Begins.
    const auto begins = call.Begins + (run - call.Run) * Cycle;
    const auto ends = begins + Cycle - Finalizing;
    const auto now = std::chrono::floor<std::chrono::seconds>(call.Now).time_since_epoch().count();
    Bucket bucket{LeagueIdOf(run, level), LeagueIdOf(run, level) + "-bucket", level, {}, {}};

    const Scoring scoring;
    std::int64_t lastUpdate = begins;
    for (const auto& round : PlayedRounds::Of(call.Records, call.Player).Rounds) {
        // The start of a round decides, not its end. One begun in the last second before
        // finalizing still counts, as soon as it has ended.
        if (!round.HasEnded || round.Start < begins * 1000 || round.Start >= ends * 1000) {
            continue;
        }
        const auto& report = round.Report.as_object();
        // A value that is missing or no integer counts as 0.
        const auto count = [&](const char* name) {
            const auto* value = report.if_contains(name);
            return value && value->is_int64() ? value->as_int64() : 0;
        };
        const auto multiplier = scoring.modeMultipliers.find(std::to_string(round.Mode));
        // A round without a bingo brings nothing. With one, 12 daubs in mode 2 bring 12 * 10 * 3 =
        // 360 points.
        const auto points = multiplier == scoring.modeMultipliers.end() || count("numberOfBingos") < 1
                                ? 0
                                : count("numberOfDaubs") * PointsPerDaub * multiplier->second;
        // Rounds without points leave the last round and the update time as they were.
        if (points > 0) {
            bucket.me.points += points;
            bucket.me.lastRoundId = round.Id;
            lastUpdate = round.Start / 1000;
        }
    }
    bucket.entries.push_back({call.Player, bucket.me.points, lastUpdate * 1000, "", "1"});

    static constexpr const char* names[] = {"Maya", "Leo", "Ana", "Kai", "Noa", "Tom", "Ida", "Sam", "Lin"};
    // Each of the made-up players plays a round every two minutes; the later in the list, the more points it brings.
    const auto rounds = std::clamp<std::int64_t>((std::min(now, ends) - begins) / 120, 0, Cycle / 120);
    for (int i = 0; i < static_cast<int>(std::size(names)); i++) {
        // After five minutes, 300 / 120 gives 2 rounds, so in league 1 Maya has 2 * 60 = 120
        // points and Lin 2 * 420 = 840. Once rounds no longer count it stays at 540 / 120 = 4, so
        // a finished table doesn't change any more. Avatars start at 2, as the player has 1.
        bucket.entries.push_back({Text::Format("player-{0}", names[i]), rounds * (60 + 45 * i) * level,
                                  (begins + rounds * 120 + i) * 1000, names[i], std::to_string(i + 2)});
    }
    return bucket;
}

// The player's league in the next cycle, by his place in the finished one.
int NextLevel(const Bucket& finished) {
    // Only those with strictly more points are ahead, so a tie is decided in the player's favour.
    const auto better =
        std::ranges::count_if(finished.entries, [&](const Entry& entry) { return entry.points > finished.me.points; });
    if (better < PromotedPlaces) {
        return std::min(finished.leagueLevel + 1, LeagueCount);
    }
    // Of ten entries, 8 or 9 players ahead mean place 9 or 10 and a step down, but never below
    // league 1.
    return better >= std::ssize(finished.entries) - DemotedPlaces ? std::max(finished.leagueLevel - 1, 1)
                                                                  : finished.leagueLevel;
}

std::string MakeState(const EventCall& call) {
    constexpr auto service = "leagues";
    // A new player starts in league 1 in the current cycle, so there is no finished one to judge.
    auto member = call.Records.Read<Membership>(service, call.Player).value_or(Membership{.run = call.Run});
    // However many cycles have passed, just the one of his last visit is judged, so he moves by
    // one league at most.
    if (member.run < call.Run) {
        // A player without points stays in his league.
        if (const auto finished = MakeBucket(call, member.run, member.level); finished.me.points > 0) {
            member.previousRun = member.run;
            member.previousLevel = member.level;
            member.level = NextLevel(finished);
        }
        // Set even if he had no points. Together with the write below, it keeps the next call from
        // judging the same cycle twice.
        member.run = call.Run;
    }
    call.Records.Write(service, call.Player, member);

    State state{.leagueLevel = member.level, .current = MakeBucket(call, call.Run, member.level)};
    if (member.previousLevel > 0) {
        // Uses the league he was in then, not his present one, so the id matches the table he saw.
        state.previous = MakeBucket(call, member.previousRun, member.previousLevel);
    }
    return Json::Write(state);
}

// Earlier rooms are played without the server, so their rounds would bring no points.
const Feature leagues("leagues", {{.Id = "cycle",
                                   .Configuration = &MakeConfiguration,
                                   .MinLevel = 8,
                                   .Period = Cycle,
                                   .Lasts = Cycle,
                                   .State = &MakeState}});

}  // namespace

}  // namespace Backend
