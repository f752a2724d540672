/*
 * Registers two events with token tiers and two recurring gifts. The token events describe their
 * tiers as short tables of costs and rewards, which Tiers turns into JSON with the help of SkusOf.
 * This happens once, when the features are initialized, so the tiers can't depend on the player.
 * The gifts are simple enough to be written as JSON directly.
 */
#include "Backend/Feature.h"

// Events whose tiers are filled with tokens from rounds, and gifts that come again and again.
namespace Backend {

namespace {

struct Amount {
    std::int64_t Sku = 0;
    int Count = 0;
};

// The gifts below repeat the ids of coins and cannon shots as digits inside their JSON, so a
// change here must be made there too.
constexpr std::int64_t Coins = 15430001;
constexpr std::int64_t Stars = 15430003;
constexpr std::int64_t MomentumTokens = 15430007;
constexpr std::int64_t PuzzleTokens = 15430008;
constexpr std::int64_t CannonShots = 15430009;
constexpr std::int64_t Bombs = 15431016;

// Coins and 500 become [{"skuId": 15430001, "skuData": {"amount": 500}}]. An empty list gives an
// empty array.
JsonValue SkusOf(const std::vector<Amount>& amounts) {
    boost::json::array skus;
    for (const auto& amount : amounts) {
        skus.push_back({{"skuId", amount.Sku}, {"skuData", {{"amount", amount.Count}}}});
    }
    return skus;
}

// A tier: how many tokens each of its milestones costs, and what the player gets for all of them.
struct Tier {
    // Their sum is the price of the tier. The first puzzle costs 1 + 1 + 2 + 2 = 6 tokens, and all
    // three cost 6 + 18 + 54 = 78, or 13 rounds with a bingo.
    std::vector<int> Costs;
    std::vector<Amount> Rewards;
};

std::string Tiers(const std::string& name, std::int64_t token, const std::vector<Tier>& tiers) {
    boost::json::array all;
    for (const auto& tier : tiers) {
        // Ids come from the position, counted from 1: the second tier of "tier" is "tier_2" and
        // its first milestone "tier_2_1". Moving or inserting a tier therefore changes the ids of
        // those after it.
        const auto id = name + "_" + std::to_string(all.size() + 1);
        boost::json::array milestones;
        for (const int cost : tier.Costs) {
            const auto milestone = id + "_" + std::to_string(milestones.size() + 1);
            // Each milestone has a single way to pay, in the event's own token.
            const boost::json::array costs{{{"type", "SKU"}, {"skuCostObject", SkusOf({{token, cost}})}}};
            milestones.push_back({{"id", milestone}, {"costOptions", costs}});
        }
        all.push_back({{"tierId", id}, {"milestones", milestones}, {"rewards", {{"skus", SkusOf(tier.Rewards)}}}});
    }
    return Json::Write(JsonValue{{"tiers", all}});
}

// In seconds, the unit of Period and Lasts: 20 * Minutes is 1200.
constexpr std::int64_t Minutes = 60;

// A round with a bingo brings 10 of its tokens. The event ends after 19 minutes, so that developers can see its end.
const Feature momentum("ovra_momentum", {{.Id = "rocket",
                                          .Configuration = Tiers("tier", MomentumTokens,
                                                                 {{{10}, {{Coins, 500}}},
                                                                  {{20}, {{Stars, 2}}},
                                                                  {{30}, {{Coins, 1500}}},
                                                                  {{40}, {{Bombs, 3}}},
                                                                  {{60}, {{Coins, 6000}}}}),
                                          .MinLevel = 2,
                                          .Period = 20 * Minutes,
                                          .Lasts = 19 * Minutes}});

// A round with a bingo brings 6 of its tokens.
const Feature puzzles("ovra_puzzle",
                      {{.Id = "beach",
                        .Configuration = Tiers("puzzle", PuzzleTokens,
                                               {{{1, 1, 2, 2}, {{Coins, 2000}}},
                                                {{2, 2, 3, 3, 4, 4}, {{Stars, 5}}},
                                                {{2, 3, 4, 5, 6, 7, 8, 9, 10}, {{Coins, 10000}, {CannonShots, 3}}}}),
                        .MinLevel = 2,
                        .Period = 120 * Minutes,
                        .Lasts = 115 * Minutes}});

// The pause between gifts is the 90 seconds in the JSON; no Period is set. The room stands both in
// the JSON and in MinLevel, so change them together.
const Feature hourly("hourly_reward", {{.Configuration = R"({
    "unlock_room_number": 2, "seconds_interval": 90,
    "reward": {"skus": [{"skuId": 15430001, "skuData": {"amount": 250}}]}})",
                                        .MinLevel = 2}});

// Lasts as long as its period, so the next day's gift follows without a gap.
const Feature daily("daily_reward", {{.Id = "gift",
                                      .Configuration = R"({"rewards": [
    {"skuId": 15430001, "skuData": {"amount": 1000}}, {"skuId": 15430009, "skuData": {"amount": 1}}]})",
                                      .MinLevel = 3,
                                      .Period = 24 * 60 * Minutes,
                                      .Lasts = 24 * 60 * Minutes}});

}  // namespace

}  // namespace Backend
