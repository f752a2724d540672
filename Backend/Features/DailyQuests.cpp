#include "Backend/Feature.h"

// Goals for the next rounds, one after the other. A player who has reached them all gets new ones, all day long.
namespace Backend {

namespace {

enum class Goal : std::uint8_t { Bingo = 1, Daub = 2, PowerUp = 3, Round = 5, Character = 6 };

struct Quest {
    Backend::Goal Goal;
    int Times;
    int Coins;
    int Stars;
};

// An action earns the same points in every quest, because points that one quest has left over count for the next.
int PointsOf(Goal goal) {
    switch (goal) {
        case Goal::Daub:
            return 1;
        case Goal::PowerUp:
            return 5;
        default:
            return 10;
    }
}

// Players get these chains in turn. The first suits players who have no power-ups and no character to charge yet.
const std::vector<std::vector<Quest>> chains = {
    {{Goal::Daub, 15, 1000, 0}, {Goal::Bingo, 2, 1500, 1}, {Goal::Daub, 40, 2500, 1}},
    {{Goal::Round, 2, 1000, 0}, {Goal::PowerUp, 6, 1500, 1}, {Goal::Bingo, 4, 2500, 1}, {Goal::Daub, 80, 4000, 2}},
    {{Goal::Daub, 50, 1500, 0}, {Goal::Character, 4, 2000, 1}, {Goal::PowerUp, 12, 3000, 1}, {Goal::Bingo, 6, 5000, 2}},
};

std::string MakeChain(const EventCall& call) {
    const auto done = std::max(call.Parameter("recompletionIndex", 0), 0);
    boost::json::array quests;
    for (const auto& quest : chains[static_cast<std::size_t>(done) % chains.size()]) {
        const int points = PointsOf(quest.Goal);
        boost::json::array rewards{{{"skuId", 15430001}, {"skuData", {{"amount", quest.Coins}}}}};
        if (quest.Stars > 0) {
            rewards.push_back({{"skuId", 15430003}, {"skuData", {{"amount", quest.Stars}}}});
        }
        quests.push_back({{"order", quests.size() + 1},
                          {"targets",
                           {{{"targetType", static_cast<int>(quest.Goal)},
                             {"pointPerAction", points},
                             {"targetPoints", points * quest.Times}}}},
                          {"rewards", rewards}});
    }
    return Json::Write(JsonValue{{"quests", quests}});
}

constexpr std::int64_t day = 24 * 60 * 60;
const Feature dailyQuests("daily_quests",
                          {{.Id = "island", .Configuration = &MakeChain, .MinLevel = 2, .Period = day, .Lasts = day}});

}  // namespace

}  // namespace Backend
