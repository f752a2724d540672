/*
 * Builds the store's configuration as JSON text each time MakeStore runs. The offers are written
 * out in full, while the coin piles and power-ups come from two tables whose rows Fill puts into
 * card templates. MakeStore joins the three parts and works out the one value that depends on the
 * time. All of it is put together as plain text, so commas and quotes have to be right in the
 * templates themselves.
 */
#include <boost/algorithm/string/replace.hpp>

#include "Backend/Feature.h"

// What the store sells. It is one endless event: with a new run, the game would forget what players have bought.
namespace Backend {

namespace {

// The {midnight} is no JSON: MakeStore puts a number of seconds there, hence no quotes around it.
// Since Fill inserts this text first and then looks for the later placeholders in the whole, it
// must not contain $2 or $3 itself.
constexpr auto offers = R"([
    {
        "id": "starter-pack", "titleKey": "store.starter-pack",
        "rewards": [
            {"skuId": 15430001, "skuData": {"amount": 100000}},
            {"skuId": 15431014, "skuData": {"amount": 50}},
            {"skuId": 15431016, "skuData": {"amount": 50}}
        ],
        "cost": {
            "type": "REAL_MONEY", "productName": "kavo.starter_pack.499", "pageAttributeId": "2001",
            "priceValue": 4.99, "oldPriceValue": 19.99, "discountPercentage": 75
        },
        "primeCurrency": 15430001, "badgeType": "BEST_VALUE", "maxPurchaseAmount": 1, "layoutType": "CAROUSEL"
    },
    {
        "id": "coin-rush", "titleKey": "store.coin-rush",
        "rewards": [
            {"skuId": 15430001, "skuData": {"amount": 60000}}, {"skuId": 15431015, "skuData": {"amount": 30}}
        ],
        "cost": {
            "type": "REAL_MONEY", "productName": "kavo.coin_rush.599", "pageAttributeId": "2002", "priceValue": 5.99
        },
        "primeCurrency": 15430001, "moreRewardPercentage": 100, "oldRewardValue": 30000, "layoutType": "CAROUSEL",
        "endTimeSec": {midnight}
    },
    {
        "id": "power-pack", "titleKey": "store.power-pack",
        "rewards": [
            {"skuId": 15431020, "skuData": {"amount": 30}},
            {"skuId": 15431012, "skuData": {"amount": 50}},
            {"skuId": 15431013, "skuData": {"amount": 50}}
        ],
        "cost": {"type": "COINS", "priceValue": 5000, "oldPriceValue": 7500, "discountPercentage": 33},
        "primeCurrency": 15431020, "maxPurchaseAmount": 3
    }
])";

struct CoinPile {
    int Coins;
    // Goes into the product name as it is and into the price divided by 100, so 499 gives
    // "kavo.coins_28000.499" and 4.99.
    int Cents;
    const char* Badge = "NONE";
};
// The order matters, as a pile's position becomes part of its ids: the first is "coins-1" with
// page "1001". A pile inserted further up would renumber all those after it.
constexpr CoinPile coinPiles[] = {
    {10000, 199},   {28000, 499},   {60000, 999, "MOST_POPULAR"},
    {130000, 1999}, {350000, 4999}, {750000, 9999, "BEST_VALUE"},
};

struct PowerUp {
    const char* Name;
    int SkuId;
    int Amount;
    int Coins;
};
// A name serves as both id and title key: "bomb" becomes "power-up-bomb" and "store.bomb".
constexpr PowerUp powerUps[] = {
    {"single-daub", 15431012, 50, 1500},   {"double-daub", 15431013, 50, 2500},
    {"instant-bingo", 15431014, 20, 4000}, {"candy", 15431015, 30, 2500},
    {"bomb", 15431016, 30, 3000},          {"gacha", 15431017, 50, 2000},
    {"cluster", 15431018, 30, 3000},       {"character-charge", 15431019, 50, 2000},
    {"super-charger", 15431020, 30, 3500},
};

// Replaces "$1", "$2" and so on by the arguments. The texts are JSON, where braces as placeholders would be confusing.
std::string Fill(std::string text, std::initializer_list<std::string> arguments) {
    int number = 0;
    for (const auto& argument : arguments) {
        // The arguments go in one after the other, so what replaces $1 is itself searched for $2.
        // With ten or more arguments, $1 would also match the beginning of $10.
        boost::replace_all(text, "$" + std::to_string(++number), argument);
    }
    return text;
}

std::string MakeCoinPiles() {
    std::string cards;
    int number = 0;
    for (const auto& pile : coinPiles) {
        cards += Fill(R"(,{"id": "coins-$1", "rewards": [{"skuId": 15430001, "skuData": {"amount": $2}}],
            "cost": {"type": "REAL_MONEY", "productName": "kavo.coins_$2.$3", "pageAttributeId": "100$1",
            "priceValue": $4}, "badgeType": "$5"})",
                      {std::to_string(++number), std::to_string(pile.Coins), std::to_string(pile.Cents),
                       Text::Fixed(pile.Cents / 100.0, 2), pile.Badge});
    }
    // Every card starts with a comma, and the first one is cut off here. If the table were empty,
    // substr would throw.
    return cards.substr(1);
}

std::string MakePowerUps() {
    std::string cards;
    for (const auto& powerUp : powerUps) {
        cards += Fill(R"(,{"id": "power-up-$1", "titleKey": "store.$1",
            "rewards": [{"skuId": $2, "skuData": {"amount": $3}}], "cost": {"type": "COINS", "priceValue": $4}})",
                      {powerUp.Name, std::to_string(powerUp.SkuId), std::to_string(powerUp.Amount),
                       std::to_string(powerUp.Coins)});
    }
    return cards.substr(1);
}

// One of the offers ends at midnight (UTC) and begins anew.
std::string MakeStore(const EventCall& call) {
    // Rounding down before adding a day gives a time that is always still to come: at 15:30, and
    // at 0:00 sharp too, it is 0:00 of the next day.
    const auto midnight = std::chrono::floor<std::chrono::days>(call.Now) + std::chrono::days(1);
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(midnight.time_since_epoch()).count();
    return Fill(R"({"sections": {"offers": $1, "singles": [
        {"titleKey": "store.coins", "items": [$2]}, {"titleKey": "store.power-ups", "items": [$3]}]}})",
                {boost::replace_all_copy(std::string(offers), "{midnight}", std::to_string(seconds)), MakeCoinPiles(),
                 MakePowerUps()});
}

const Feature store("store", {{.Configuration = &MakeStore}});

}  // namespace

}  // namespace Backend
