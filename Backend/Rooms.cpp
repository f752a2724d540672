#include "Backend/Rooms.h"

#include <charconv>
#include <span>

namespace Backend {

namespace {

// What follows the last ball.
enum class LastChance : std::uint8_t { None, Cannon, WildDaubs, Both };

// What a room has that others don't. The texts are members of the room's modules.
struct Theme {
    const char* Name;
    Board Board;
    int MaxBingoOnCard;
    const char* Pattern;
    Backend::LastChance LastChance;
    const char* Modules;
};

constexpr Theme themes[] = {
    {"Driftwood Row", Board::Row, 3, "ROW", LastChance::Cannon, ""},
    {"Column Cliffs", Board::Column, 3, "COLUMN", LastChance::WildDaubs, ""},
    {"Slanting Palms", Board::Diagonal, 2, "DIAGONAL", LastChance::Cannon,
     R"("ftue": {"tutorials": [{"type": "PATTERN_DIAGONAL"}]})"},
    {"Four Winds", Board::FourCorners, 1, "FOUR_CORNERS", LastChance::WildDaubs,
     R"("ftue": {"tutorials": [{"type": "PATTERN_FOUR_CORNERS"}]})"},
    {"Lost Lagoon", Board::SearchIt, 1, "SEARCH_IT", LastChance::Cannon,
     R"("searchIt": {"skinName": "Default"}, "ftue": {"tutorials": [{"type": "PATTERN_SEARCH_IT"}]})"},
    {"Waterfall", Board::PathColumn, 1, "PATH", LastChance::WildDaubs, R"("path": {"mechanicType": "COLUMN"})"},
    {"Rope Bridge", Board::PathOneToOne, 1, "PATH", LastChance::Cannon, R"("path": {"mechanicType": "ONE_TO_ONE"})"},
    {"Crossroads", Board::PathOneToX, 1, "PATH", LastChance::WildDaubs, R"("path": {"mechanicType": "ONE_TO_X"})"},
    {"Meeting Rock", Board::PathXToOne, 1, "PATH", LastChance::None, R"("path": {"mechanicType": "X_TO_ONE"})"},
    {"Dark Cave", Board::Blackout, 1, "BLACKOUT", LastChance::None,
     R"("ftue": {"tutorials": [{"type": "PATTERN_BLACKOUT"}]})"},
    {"Wide Bay", Board::Classic, 3, "CLASSIC", LastChance::Both, ""},
};

constexpr auto commonRoom = R"({
    "roomNumber": 0, "roomId": "", "type": "DEFAULT", "name": "",
    "skin": {"id": "beach", "targetUnit": "drop", "closeToCompletionEffect": "", "completionAnimation": ""},
    "bcs": {
        "allowedCardsCount": [4],
        "modes": [
            {"id": 1, "locked": false, "modeNameLocKey": "RoundMode.Standard", "roundCost": 500,
             "rewardsMultipliers": {"15430001": 1, "15430002": 1}},
            {"id": 2, "locked": false, "modeNameLocKey": "RoundMode.Mega", "unlockedFrom": 3, "roundCost": 1500,
             "rewardsMultipliers": {"15430001": 3, "15430002": 3}},
            {"id": 3, "locked": false, "modeNameLocKey": "RoundMode.Super", "unlockedFrom": 5, "roundCost": 5000,
             "rewardsMultipliers": {"15430001": 10, "15430002": 10}}
        ],
        "roomTargets": [{"skuId": 15430002, "skuData": {"amount": 20}}],
        "roomCompletionRewards": [{"skuId": 15430001, "skuData": {"amount": 5000}}],
        "baseBingoRewards": {
            "unique": [{"skuId": 15430001, "skuData": {"amount": 300}}, {"skuId": 15430002, "skuData": {"amount": 1}}],
            "extra": [{"skuId": 15430001, "skuData": {"amount": 150}}, {"skuId": 15430002, "skuData": {"amount": 1}}]
        },
        "baseRoundCompletionRewards": [{"skuId": 15430001, "skuData": {"amount": 100}}]
    },
    "modules": {
        "balls": {"intervalMs": 2500},
        "cards": {},
        "powerUps": {"skinName": "Default"},
        "xToGo": {"skinName": "Default"},
        "character": {"id": "monkey", "characterName": "Monkey", "shouldCharge": true},
        "roundEndGracePeriod": {"gracePeriodMs": 5000}
    }
})";

constexpr auto cannon =
    R"({"id": "cannon", "cost": [{"modeId": 1, "cost": 100}, {"modeId": 2, "cost": 300}, {"modeId": 3, "cost": 1000}]})";
constexpr auto wildDaub =
    R"({"cost": [{"modeId": 1, "cost": 200}, {"modeId": 2, "cost": 600}, {"modeId": 3, "cost": 2000}]})";

// After the last they come again.
const Theme& ThemeOf(int number) {
    return themes[static_cast<std::size_t>(number - Rooms::ShippedCount - 1) % std::size(themes)];
}

}  // namespace

std::optional<int> ParseNumber(std::string_view text) {
    int number = 0;
    const auto* end = text.data() + text.size();
    const auto [at, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && at == end ? std::optional(number) : std::nullopt;
}

JsonValue Rooms::Describe(int number) {
    const auto& theme = ThemeOf(number);
    auto room = Json::Parse(commonRoom);
    auto& members = room.as_object();
    members["roomNumber"] = number;
    members["roomId"] = "room_" + std::to_string(number);
    members["name"] = theme.Name;
    auto& modules = members["modules"].as_object();
    modules["cards"] = {{"maxBingoOnCard", theme.MaxBingoOnCard}, {"bingoPattern", {{"type", theme.Pattern}}}};
    if (theme.LastChance == LastChance::Cannon || theme.LastChance == LastChance::Both) {
        modules["cannon"] = Json::Parse(cannon);
    }
    if (theme.LastChance == LastChance::WildDaubs || theme.LastChance == LastChance::Both) {
        modules["wildDaub"] = Json::Parse(wildDaub);
    }
    const auto own = Json::Parse("{" + std::string(theme.Modules) + "}");
    for (const auto& [key, settings] : own.as_object()) {
        modules[key] = settings;
    }
    return room;
}

std::optional<int> Rooms::NumberOf(std::string_view roomId) {
    constexpr std::string_view prefix = "room_";
    return roomId.starts_with(prefix) ? ParseNumber(roomId.substr(prefix.size())) : std::nullopt;
}

RoundWishes Rooms::WishesOf(int number) {
    RoundWishes wishes{.RoomId = "room_" + std::to_string(number), .PowerUpCount = 24};
    auto lastChance = number == 2 ? LastChance::Cannon : number == 3 ? LastChance::WildDaubs : LastChance::None;
    if (number > ShippedCount) {
        wishes.Board = ThemeOf(number).Board;
        lastChance = ThemeOf(number).LastChance;
    }
    if (lastChance != LastChance::None) {
        constexpr int freeShot = 15430009;
        constexpr int freeWildDaub = 15430010;
        wishes.ShotCount = 5;
        wishes.FreeUse = lastChance == LastChance::WildDaubs ? freeWildDaub : freeShot;
    }
    if (number > ShippedCount) {
        // Some rooms are fuller than others.
        wishes.PlayerCount = 40 + number * 23 % 80;
    }
    if (number >= ShippedCount) {
        wishes.CharacterSteps = 4;
    }
    // All cells of a card are to be called.
    if (wishes.Board == Board::Blackout) {
        wishes.BallCount = 55;
    }
    return wishes;
}

}  // namespace Backend
