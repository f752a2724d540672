#include "Backend/Feature.h"

// Offers that come and go. The player finds them beside the lobby, and now and then after a round.
namespace Backend {

namespace {

constexpr std::int64_t hour = 60 * 60;
constexpr std::int64_t day = 24 * hour;

// A gift, something for coins and a chest for money, each of which can be had without the others.
constexpr auto treasure = R"({"manifestId": "treasure", "tiers": [{"tierId": "treasure", "milestones": [
    {
        "id": "gift", "costOptions": [{"type": "FREE"}],
        "rewards": {"skus": [{"skuId": 15431012, "skuData": {"amount": 20}}]}
    },
    {
        "id": "sweets",
        "costOptions": [{"type": "SKU", "skuCostObject": [{"skuId": 15430001, "skuData": {"amount": 2500}}]}],
        "rewards": {"boostPercent": 50, "skus": [
            {"skuId": 15431015, "skuData": {"amount": 40}}, {"skuId": 15431016, "skuData": {"amount": 20}}
        ]}
    },
    {
        "id": "chest",
        "costOptions": [{"type": "REAL_MONEY", "realMoneyCostObject": {
            "mobileProductName": "kavo.treasure_chest.299", "externalPageId": "treasure",
            "referencePrice": {"amount": 2.99, "currencyIso": "USD"}
        }}],
        "rewards": {"boostPercent": 100, "skus": [
            {"skuId": 15430001, "skuData": {"amount": 40000}}, {"skuId": 15431014, "skuData": {"amount": 30}}
        ]}
    }
]}]})";

// Players who buy the first item get the other three free.
constexpr auto onePlusThree = R"({"manifestId": "one-plus-three", "tiers": [{"tierId": "one-plus-three", "milestones": [
    {
        "id": "main",
        "costOptions": [{"type": "REAL_MONEY", "realMoneyCostObject": {
            "mobileProductName": "kavo.one_plus_three.499", "externalPageId": "one-plus-three",
            "referencePrice": {"amount": 4.99, "currencyIso": "USD"}
        }}],
        "rewards": {"boostPercent": 80, "skus": [{"skuId": 15430001, "skuData": {"amount": 60000}}]}
    },
    {
        "id": "second", "costOptions": [{"type": "FREE"}],
        "rewards": {"skus": [{"skuId": 15430001, "skuData": {"amount": 10000}}]}
    },
    {
        "id": "third", "costOptions": [{"type": "FREE"}],
        "rewards": {"skus": [{"skuId": 15431016, "skuData": {"amount": 30}}]}
    },
    {
        "id": "fourth", "costOptions": [{"type": "FREE"}],
        "rewards": {"skus": [{"skuId": 15431014, "skuData": {"amount": 30}}]}
    }
]}]})";

constexpr auto gift = R"({"manifestId": "gift", "tiers": [{"tierId": "gift", "milestones": [
    {
        "id": "gift", "costOptions": [{"type": "FREE"}],
        "rewards": {"skus": [
            {"skuId": 15430001, "skuData": {"amount": 2000}}, {"skuId": 15431013, "skuData": {"amount": 20}}
        ]}
    }
]}]})";

// Few offers run at once: two alternate day by day and open after rounds, the gift only has a button in the lobby.
const Feature offers("ovra_offer", {{.Id = "treasure",
                                     .Configuration = treasure,
                                     .MinLevel = 4,
                                     .Period = 2 * day,
                                     .Lasts = day,
                                     .Placements = {{"nav-button"}},
                                     .Triggers = {{"back-to-lobby"}},
                                     .Cooldown = 3},
                                    {.Id = "one-plus-three",
                                     .Configuration = onePlusThree,
                                     .MinLevel = 4,
                                     .Period = 2 * day,
                                     .Begins = day,
                                     .Lasts = day,
                                     .Placements = {{"nav-button"}},
                                     .Triggers = {{"back-to-lobby"}},
                                     .Cooldown = 3},
                                    {.Id = "gift",
                                     .Configuration = gift,
                                     .MinLevel = 4,
                                     .Period = day,
                                     .Lasts = 12 * hour,
                                     .Placements = {{"nav-button"}}}});

}  // namespace

}  // namespace Backend
