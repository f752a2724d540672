/*
 * Turns a room number into the room's JSON settings and into the wishes for its rounds. The number
 * picks a row of the theme table, and numbers past its end wrap around within the later rows.
 * Describe parses a common template, patches amounts and locks by number, then adds module
 * settings in a fixed order in which later ones replace earlier ones. WishesOf reads the same
 * themes and first-room constants, so that the rounds fit the settings. The tables are constant,
 * so calls share no changing state.
 */
#include "Backend/Rooms.h"

#include <span>

#include "Base/ParseNumber.h"

namespace Backend {

namespace {

// The activities that follow the last ball.
enum class LastChance : std::uint8_t { None, Cannon, WildDaubs, Both };

// What distinguishes a room from others.
struct Theme {
    const char* Name;
    // Used twice: PatternOf turns it into the pattern named in the settings, and WishesOf hands it
    // on for the dealing.
    Backend::Board Board;
    int MaxBingoOnCard;
    // Decides which of the cannon and wildDaub modules Describe adds, and whether WishesOf asks
    // for shots and a free use.
    Backend::LastChance LastChance;
    // The room's tutorials in their order, as members of a JSON list. The rules popup shows those of the first one that
    // has rules.
    const char* Tutorials;
    // The key of what is new here. The room before announces it, with the text and icon of that key.
    const char* News;
    // Settings of the room's modules that replace the common ones.
    const char* Modules = "{}";
};

// Row i is room i + 1. Inserting or moving a row renumbers the rooms behind it, while
// FirstRepeated, the FirstWith constants and the unlockedFrom numbers in commonRoom stay as they
// are and must be adjusted by hand.
constexpr Theme themes[] = {
    {"Palm Beach", Board::Classic, 1, LastChance::None, R"({"type": "WELCOME"})", nullptr,
     R"({"daubAlert": {"delayMs": 3000}})"},
    {"Coral Bay", Board::Classic, 3, LastChance::None, R"({"type": "MULTI_BINGO"})", "multi-bingo",
     R"({"daubAlert": {"delayMs": 3000},
         "daubPointer": {"extraDelayAfterDaubAlertMs": 2000, "hangDurationMs": 2000, "maxShowCount": 3}})"},
    {"Parrot Point", Board::Classic, 3, LastChance::None, R"({"type": "POWER_UPS"})", "powerups"},
    {"Monkey Hill", Board::Classic, 3, LastChance::None, R"({"type": "CHARACTER"})", "character-bar"},
    {"Turtle Cove", Board::Classic, 3, LastChance::None, R"({"type": "FOUR_CARDS"})", "four-cards"},
    {"Powder Rock", Board::Classic, 3, LastChance::Cannon, R"({"type": "CANNON"})", "mode-2"},
    {"Archer's Bluff", Board::Classic, 3, LastChance::WildDaubs, R"({"type": "WILD_DAUB"})", "mode-3"},
    {"Driftwood Row", Board::Row, 1, LastChance::Cannon, R"({"type": "POWER_UP_BOMB"}, {"type": "CANNON_REMINDER"})",
     "bomb-pu", R"({"rewardedDaubs": {"reward": {"skuId": 15430001, "minAmount": 1, "maxAmount": 5}}})"},
    {"Column Cliffs", Board::Column, 1, LastChance::WildDaubs, R"({"type": "POWER_UP_CANDY"})", "candy-pu"},
    {"Slanting Palms", Board::Diagonal, 1, LastChance::Cannon, R"({"type": "PATTERN_DIAGONAL"})", "diagonal-pattern"},
    {"Four Winds", Board::FourCorners, 1, LastChance::WildDaubs, R"({"type": "PATTERN_FOUR_CORNERS"})", nullptr},
    {"Lost Lagoon", Board::SearchIt, 1, LastChance::Cannon, R"({"type": "PATTERN_SEARCH_IT"})", "search-it-pattern",
     R"({"searchIt": {"skinName": "Default"}})"},
    {"Waterfall", Board::PathColumn, 1, LastChance::WildDaubs, R"({"type": "POWER_UP_GACHA"})", "coconut trail",
     R"({"path": {"mechanicType": "COLUMN"}})"},
    {"Rope Bridge", Board::PathOneToOne, 1, LastChance::Cannon, R"({"type": "POWER_UP_INSTANT_BINGO"})",
     "instant-bingo-pu", R"({"path": {"mechanicType": "ONE_TO_ONE"}})"},
    {"Crossroads", Board::PathOneToX, 1, LastChance::WildDaubs, R"({"type": "POWER_UP_CLUSTER"})", "cluster-pu",
     R"({"path": {"mechanicType": "ONE_TO_X"}})"},
    {"Meeting Rock", Board::PathXToOne, 1, LastChance::None, R"({"type": "POWER_UP_SUPER_CHARGER"})",
     "super-charger-pu", R"({"path": {"mechanicType": "X_TO_ONE"}})"},
    {"Dark Cave", Board::Blackout, 1, LastChance::None, R"({"type": "PATTERN_BLACKOUT"})", "blackout-pattern"},
    {"Wide Bay", Board::Classic, 3, LastChance::Both, R"({"type": "POWER_UP_CHARACTER_CHARGE"})", "character-pu"},
};
// After the last room, the themes repeat from this one on.
constexpr int FirstRepeated = 8;
// Rooms count from 1, so the size of the table is also the number of its last room, here 18.
constexpr int LastTheme = static_cast<int>(std::size(themes));

// Settings of modules that all rooms have from `FirstRoom` on. Later sections replace earlier ones.
struct Section {
    // Inclusive: a section with 2 here applies to room 2 and to the rooms after it.
    int FirstRoom;
    const char* Modules;
};

constexpr int WelcomeRoom = 1;
constexpr int FirstWithFullTarget = 4;
constexpr int FirstWithPowerUps = 3;
// Besides the character's charging, this ends the tighter ball limit that WishesOf sets for the
// first rooms.
constexpr int FirstWithCharge = 4;
constexpr int FirstWithFourCards = 5;

// The order matters where a module occurs twice. The locked powerUps must stand before the
// unlocked ones: from room 3 on both apply, and the later one drops isLocked because it replaces
// the whole module.
constexpr Section sections[] = {
    {1, R"({"balls": {"intervalMs": 2500}, "roundEndGracePeriod": {"gracePeriodMs": 5000}})"},
    {1, R"({"character": {"id": "monkey", "characterName": "Monkey", "shouldCharge": false}})"},
    {2, R"({"xToGo": {"skinName": "Default"}})"},
    {2, R"({"players": {"skinName": "Default"}, "roundStartCountdown": {"skinName": "Default"}})"},
    {1, R"({"powerUps": {"skinName": "Default", "isLocked": true}})"},
    {2, R"({"roundHighlights": {"skinName": "Default"}})"},
    {FirstWithPowerUps, R"({"powerUps": {"skinName": "Default"}})"},
    {FirstWithCharge, R"({"character": {"id": "monkey", "characterName": "Monkey", "shouldCharge": true}})"},
};

// Describe looks up members of this text by name and some list entries by position: the first room
// target, and the last reward of each bingo kind. Keep those in place when editing. Amounts set
// here hold unless Describe overwrites them.
constexpr auto commonRoom = R"({
    "roomNumber": 0, "roomId": "", "type": "DEFAULT", "name": "",
    "skin": {"id": "beach", "targetUnit": "drop", "closeToCompletionEffect": "", "completionAnimation": ""},
    "bcs": {
        "allowedCardsCount": [],
        "modes": [
            {"id": 1, "modeNameLocKey": "RoundMode.Standard", "unlockedFrom": 1, "roundCost": 500,
             "rewardsMultipliers": {"15430001": 1, "15430002": 1, "15430007": 1, "15430008": 1, "15430012": 1}},
            {"id": 2, "modeNameLocKey": "RoundMode.Mega", "unlockFromLocKey": "RoundMode.UnlockedFrom",
             "unlockedFrom": 6, "roundCost": 1500,
             "rewardsMultipliers": {"15430001": 3, "15430002": 3, "15430007": 3, "15430008": 3, "15430012": 3}},
            {"id": 3, "modeNameLocKey": "RoundMode.Super", "unlockFromLocKey": "RoundMode.UnlockedFrom",
             "unlockedFrom": 7, "roundCost": 5000,
             "rewardsMultipliers": {"15430001": 10, "15430002": 10, "15430007": 10, "15430008": 10, "15430012": 10}}
        ],
        "roomTargets": [{"skuId": 15430002, "skuData": {"amount": 20}}],
        "roomCompletionRewards": [{"skuId": 15430001, "skuData": {"amount": 5000}}],
        "baseBingoRewards": {
            "unique": [{"skuId": 15430001, "skuData": {"amount": 300}}, {"skuId": 15430002, "skuData": {"amount": 1}}],
            "extra": [{"skuId": 15430001, "skuData": {"amount": 150}}, {"skuId": 15430002, "skuData": {"amount": 1}}]
        },
        "baseRoundCompletionRewards": [
            {"skuId": 15430001, "skuData": {"amount": 100}}, {"skuId": 15430003, "skuData": {"amount": 3}}
        ]
    },
    "modules": {}
})";

// The costs grow with the reward multipliers of the modes in commonRoom, 1, 3 and 10. The mode ids
// must match the ones there.
constexpr auto cannon =
    R"({"id": "cannon", "cost": [{"modeId": 1, "cost": 100}, {"modeId": 2, "cost": 300}, {"modeId": 3, "cost": 1000}]})";
// Twice the cannon's cost in each mode.
constexpr auto wildDaub =
    R"({"cost": [{"modeId": 1, "cost": 200}, {"modeId": 2, "cost": 600}, {"modeId": 3, "cost": 2000}]})";

constexpr const char* tips[] = {
    "Four cards win four times as often.",
    "The dearer the mode, the faster the next room.",
    "A full belly pays: feed your friend.",
};

// Numbers must be at least 1. Up to 18 the row is number - 1; later rooms cycle through the 11
// rows from room 8 on. Room 19 gives 7 + 0 % 11, the row of room 8; room 29 gives row 17, that of
// room 18; room 30 starts again at room 8.
const Theme& ThemeOf(int number) {
    const int repeated = LastTheme - FirstRepeated + 1;
    return themes[number <= LastTheme ? number - 1 : FirstRepeated - 1 + (number - LastTheme - 1) % repeated];
}

const char* PatternOf(Board board) {
    switch (board) {
        case Board::Classic:
            return "CLASSIC";
        case Board::Row:
            return "ROW";
        case Board::Column:
            return "COLUMN";
        case Board::Diagonal:
            return "DIAGONAL";
        case Board::FourCorners:
            return "FOUR_CORNERS";
        case Board::Blackout:
            return "BLACKOUT";
        case Board::SearchIt:
            return "SEARCH_IT";
        // The four path boards share this pattern; the theme's path module tells them apart by
        // mechanicType. A new board without a case of its own ends up here too.
        default:
            return "PATH";
    }
}

// What the room announces: the next room's news, or a tip if that brings nothing new.
JsonValue AnnouncementOf(int number) {
    // The first test stops the news at the last theme, since the rooms after it only repeat. Room
    // 5 announces "mode-2" for room 6, while room 10 falls through to a tip, as room 11 has no
    // news.
    if (number < LastTheme && ThemeOf(number + 1).News) {
        return {{"featureId", ThemeOf(number + 1).News}, {"unlockRoomNumber", number + 1}, {"hasUnlockState", true}};
    }
    // The remainder keeps the index in range and the tip fixed for a room: room 10 gets tip 1,
    // room 18 tip 0.
    return {{"tipId", tips[static_cast<std::size_t>(number) % std::size(tips)]}};
}

// Replaces whole modules and does not blend their members, so settings that should survive must be
// repeated in the later text.
void Merge(const char* modules, boost::json::object& into) {
    // The parsed value needs a name, as the loop walks through an object inside it.
    const auto parsed = Json::Parse(modules);
    for (const auto& [key, settings] : parsed.as_object()) {
        into[key] = settings;
    }
}

}  // namespace

// Parses the template anew on each call, so the changes below touch a copy of this call alone. A
// repeated room shares its theme's name with an earlier one and differs in number and id.
JsonValue Rooms::Describe(int number) {
    const auto& theme = ThemeOf(number);
    auto room = Json::Parse(commonRoom);
    auto& members = room.as_object();
    members["roomNumber"] = number;
    // NumberOf reads this form back, and WishesOf builds the same id, which is part of the seed of
    // the room's rounds. Change the three together.
    members["roomId"] = "room_" + std::to_string(number);
    members["name"] = theme.Name;
    auto& offer = members["bcs"].as_object();
    // A list with a single entry. It limits the offer only: rooms 2 to 4 allow two cards, yet
    // their wishes keep the default of four dealt cards.
    offer["allowedCardsCount"] = boost::json::array{number < FirstWithFourCards ? 2 : 4};
    for (auto& mode : offer["modes"].as_array()) {
        // Room 5 has modes 2 and 3 locked, room 6 opens mode 2 and room 7 mode 3.
        mode.as_object()["locked"] = number < mode.at("unlockedFrom").as_int64();
    }
    offer["announcement"] = AnnouncementOf(number);
    auto& modules = members["modules"].as_object();
    for (const auto& section : sections) {
        if (number >= section.FirstRoom) {
            Merge(section.Modules, modules);
        }
    }
    if (number > WelcomeRoom) {
        // Tokens of the live events, which players have from the second room on.
        auto& rewards = offer["baseRoundCompletionRewards"].as_array();
        rewards.push_back({{"skuId", 15430007}, {"skuData", {{"amount", 10}}}});
        rewards.push_back({{"skuId", 15430008}, {"skuData", {{"amount", 6}}}});
    }
    if (number > WelcomeRoom && number < FirstWithFullTarget) {
        // Early rooms need fewer drops, so that new players soon see the next one.
        offer["roomTargets"].as_array()[0].at("skuData").as_object()["amount"] = number == 2 ? 6 : 12;
    }
    if (number == WelcomeRoom) {
        // Covers both kinds, unique and extra. The drops are the last entry of each list, and two
        // bingos at 10 make the 20 that the template asks for.
        for (auto& [kind, rewards] : offer["baseBingoRewards"].as_object()) {
            // So many drops that the two bingos of the welcome round complete the room.
            rewards.as_array().back().at("skuData").as_object()["amount"] = 10;
        }
    }
    modules["cards"] = {{"maxBingoOnCard", theme.MaxBingoOnCard}, {"bingoPattern", {{"type", PatternOf(theme.Board)}}}};
    // A theme with Both passes this test and the next, and so gets both modules.
    if (theme.LastChance == LastChance::Cannon || theme.LastChance == LastChance::Both) {
        modules["cannon"] = Json::Parse(cannon);
    }
    if (theme.LastChance == LastChance::WildDaubs || theme.LastChance == LastChance::Both) {
        modules["wildDaub"] = Json::Parse(wildDaub);
    }
    // Reads the first character, so unlike News this field must not be null.
    if (*theme.Tutorials) {
        // The brackets make a list of the theme's members, which may be several, as in Driftwood
        // Row.
        modules["ftue"] = {{"tutorials", Json::Parse("[" + std::string(theme.Tutorials) + "]")}};
    }
    // Comes last, so that a theme can replace a common section or a module set above.
    Merge(theme.Modules, modules);
    return room;
}

std::optional<int> Rooms::NumberOf(std::string_view roomId) {
    constexpr std::string_view prefix = "room_";
    // The prefix is tested first because substr throws when it starts behind the end of the text.
    // "room_12" gives 12.
    return roomId.starts_with(prefix) ? ParseNumber<int>(roomId.substr(prefix.size())) : std::nullopt;
}

RoundWishes Rooms::WishesOf(int number) {
    if (number == WelcomeRoom) {
        // Returns before the rules below, so the welcome round keeps the defaults: 100 players, no
        // power-ups, no charging and no shots. DealWelcome needs the two cards.
        return {.RoomId = "room_1", .CardCount = 2, .IsWelcome = true};
    }
    const auto& theme = ThemeOf(number);
    // BallsForTwoCards takes its default from BallCount here, which is 40. Setting BallCount later
    // does not move it.
    RoundWishes wishes{.RoomId = "room_" + std::to_string(number), .Board = theme.Board};
    // In the first rooms, a new player who misses no number wins.
    if (number < FirstWithCharge) {
        // Must not exceed BallCount, as the dealer cuts this many balls off the front of the
        // sequence.
        wishes.BallsForTwoCards = 28;
    }
    if (number >= FirstWithPowerUps) {
        // Room 3 has eight kinds to draw from, so each comes three times. From room 4 on there are
        // nine, so each comes at least twice.
        wishes.PowerUpCount = 24;
    }
    if (number >= FirstWithCharge) {
        wishes.CharacterSteps = 4;
    }
    if (theme.LastChance != LastChance::None) {
        constexpr int freeShot = 15430009;
        constexpr int freeWildDaub = 15430010;
        wishes.ShotCount = 5;
        // A theme with Both gives free shots. The shot count is set for wild daub rooms as well,
        // so their rounds also carry a cannon.
        wishes.FreeUse = theme.LastChance == LastChance::WildDaubs ? freeWildDaub : freeShot;
    }
    // Spreads the rooms between 40 and 119 players.
    wishes.PlayerCount = 40 + number * 23 % 80;
    // A blackout needs every cell of a card, so more balls are called.
    if (wishes.Board == Board::Blackout) {
        // Only the number of balls grows; BallsForTwoCards stays at 40, which matters on classic
        // boards alone.
        wishes.BallCount = 55;
    }
    return wishes;
}

}  // namespace Backend
