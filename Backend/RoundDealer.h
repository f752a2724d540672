#pragma once

#include "Backend/BoardDealer.h"

namespace Backend {

// What a room asks of the rounds that are dealt for it.
struct RoundWishes {
    std::string RoomId;
    int CardCount = 4;
    int BallCount = 40;
    // The first two cards can be won with so many balls, before the other players have taken all bingos.
    int BallsForTwoCards = BallCount;
    int PlayerCount = 100;
    // How many power-ups the round has; 0 in rooms where they are locked.
    int PowerUpCount = 0;
    Backend::Board Board = Backend::Board::Classic;
    // How many daubs charge the room's character each time; 0 if it can't be charged.
    int CharacterSteps = 0;
    // How often the player can use the last chance's activities, cannon or wild daubs.
    int ShotCount = 0;
    // The SKU of a free use of the last chance's activity, which some capsules hold instead of coins; 0 for none.
    int FreeUse = 0;
    // Whether this is a new player's first round: two cards without a common number, each won by the last of its few
    // balls.
    bool IsWelcome = false;
};

struct DealtBalls {
    std::vector<int> Sequence;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtBalls, (), (Sequence))

struct DealtCell {
    int Number = 0;
    bool IsPredaubed = false;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtCell::IsPredaubed, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtCell, (), (Number, IsPredaubed))

// A card, with its cells row by row.
struct DealtCard {
    int CardId = 0;
    std::vector<DealtCell> Cells;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCard, (), (CardId, Cells))

struct DealtTarget {
    int CardId = 0;
    int CellIndex = 0;
    // The id of the DealtModifier that takes effect when the player daubs this cell; 0 for none.
    int ExperienceId = 0;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtTarget::ExperienceId, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtTarget, (), (CardId, CellIndex, ExperienceId))

struct DealtDetails {
    std::vector<DealtTarget> Targets;
    int SuperChargerAmount = 0;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtDetails::SuperChargerAmount, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtDetails, (), (Targets, SuperChargerAmount))

enum class DealtPowerUpType : std::int32_t {
    SingleDaub,
    DoubleDaub,
    InstantBingo,
    Candy,
    Bomb,
    Gacha,
    Cluster,
    CharacterCharge,
    SuperCharger,
};
BOOST_DESCRIBE_ENUM(DealtPowerUpType, SingleDaub, DoubleDaub, InstantBingo, Candy, Bomb, Gacha, Cluster,
                    CharacterCharge, SuperCharger)
inline Enums::WireTexts WireNames(DealtPowerUpType) {
    return {};
}

struct DealtPowerUp {
    DealtPowerUpType PowerUpType = {};
    int DaubsToCharge = 0;
    DealtDetails Details;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtPowerUp, (), (PowerUpType, DaubsToCharge, Details))

struct DealtPowerUps {
    std::vector<DealtPowerUp> Queue;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtPowerUps, (), (Queue))

struct DealtModifier {
    int ExperienceId = 0;
    DealtDetails Details;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtModifier, (), (ExperienceId, Details))

struct DealtExperience {
    std::vector<DealtModifier> Modifiers;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtExperience, (), (Modifiers))

struct DealtSkuData {
    int Amount = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtSkuData, (), (Amount))

struct DealtSku {
    int SkuId = 0;
    DealtSkuData SkuData;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtSku, (), (SkuId, SkuData))

// What the capsule on this cell holds.
struct DealtReward {
    int CardId = 0;
    int CellIndex = 0;
    std::vector<DealtSku> Rewards;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtReward, (), (CardId, CellIndex, Rewards))

struct DealtRewards {
    std::vector<DealtReward> Modifiers;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtRewards, (), (Modifiers))

struct DealtChargeCycle {
    int StepsToCharge = 0;
    std::vector<DealtSku> Rewards;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtChargeCycle, (), (StepsToCharge, Rewards))

// The character's charging. Only daubs in this column, from 0 to 4, count.
struct DealtCharge {
    int TargetColumn = 0;
    std::vector<DealtChargeCycle> Cycles;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCharge, (), (TargetColumn, Cycles))

struct DealtOutcome {
    int UniqueBingoCount = 0;
    int ExtraBingoCount = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtOutcome, (), (UniqueBingoCount, ExtraBingoCount))

struct DealtScore {
    std::string ExperienceType;
    int Scores = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtScore, (), (ExperienceType, Scores))

struct DealtScores {
    std::vector<DealtScore> Bingo;
    std::vector<DealtScore> NoBingo;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtScores, (), (Bingo, NoBingo))

// What a shot may win, the best first, and how the game rates the cells that it could hit.
struct DealtShot {
    int ShotIndex = 0;
    std::vector<DealtOutcome> Outcomes;
    DealtScores Experiencies;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtShot, (), (ShotIndex, Outcomes, Experiencies))

struct DealtCannon {
    std::vector<DealtShot> Shots;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCannon, (), (Shots))

struct DealtRound {
    std::string RoomId;
    std::string RoundId;
    std::string UserRoundId;
    std::int64_t StartRoundTs = 0;
    std::int64_t Timestamp = 0;
    DealtBalls Balls;
    std::vector<DealtCard> Cards;
    int NumberOfPlayers = 0;
    int BingosLeft = 0;
    std::optional<DealtPowerUps> PowerUps;
    std::optional<DealtExperience> Experience;
    std::optional<DealtRewards> PotentialRewards;
    std::optional<DealtSearchIt> SearchIt;
    std::optional<DealtPath> Path;
    std::optional<DealtCharge> Character;
    std::optional<DealtCannon> Cannon;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtRound, (),
                      (RoomId, RoundId, UserRoundId, StartRoundTs, Timestamp, Balls, Cards, NumberOfPlayers, BingosLeft,
                       PowerUps, Experience, PotentialRewards, SearchIt, Path, Character, Cannon))

// Deals a round. The same wishes and id always give the same round. Each card can be won with its balls.
DealtRound DealRound(const RoundWishes& wishes, const std::string& roundId);

}  // namespace Backend
