#pragma once

#include "Base/SoundList.h"
#include "Kavo/Bingo/Modules/Core/Round/Api/PowerUpType.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// A round as the server deals it. Power-ups, their details and their targets are shared objects: modules lower what a
// power-up needs and move its targets, for all to see, and tell them apart by their pointers.
namespace Kavo::Bingo::Round {

// All balls of the round, in the order of calling.
struct BallsDataModel {
    std::vector<int> Sequence;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BallsDataModel, (), (Sequence))

struct CellModifierDataModel {
    int ModifierType = 0;
    int ExperienceId = 0;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&CellModifierDataModel::ExperienceId, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CellModifierDataModel, (), (ModifierType, ExperienceId))

struct CellDataModel {
    int Number = 0;
    bool IsPredaubed = false;
    std::optional<std::vector<CellModifierDataModel>> Modifiers;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&CellDataModel::IsPredaubed, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CellDataModel, (), (Number, IsPredaubed, Modifiers))

// A cell's index is its place in the list.
struct CardDataModel {
    int CardId = 0;
    std::vector<CellDataModel> Cells;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CardDataModel, (), (CardId, Cells))

// A cell that a power-up or a modifier acts on.
struct TargetDataModel {
    int CardId = 0;
    int CellIndex = 0;
    int ExperienceId = 0;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&TargetDataModel::ExperienceId, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(TargetDataModel, (), (CardId, CellIndex, ExperienceId))

struct ModifierDetailsDataModel {
    std::optional<std::vector<Ref<TargetDataModel>>> Targets;
    int SuperChargerAmount = 0;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&ModifierDetailsDataModel::SuperChargerAmount, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(ModifierDetailsDataModel, (), (Targets, SuperChargerAmount))

// What a modifier daubs when it activates; targets refer to it by its id.
struct ModifierExperienceDataModel {
    int ExperienceId = 0;
    Ref<ModifierDetailsDataModel> Details;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ModifierExperienceDataModel, (), (ExperienceId, Details))

struct ExperienceDataModel {
    int EndWaitDurationMs = 0;
    std::optional<std::vector<ModifierExperienceDataModel>> Modifiers;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&ExperienceDataModel::EndWaitDurationMs, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(ExperienceDataModel, (), (EndWaitDurationMs, Modifiers))

// The rewards of a cell with a gacha modifier.
struct ModifierRewardDataModel {
    int CardId = 0;
    int CellIndex = 0;
    std::vector<SkuItemDataModel> Rewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ModifierRewardDataModel, (), (CardId, CellIndex, Rewards))

struct PotentialRewardsDataModel {
    std::optional<std::vector<ModifierRewardDataModel>> Modifiers;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PotentialRewardsDataModel, (), (Modifiers))

struct PowerUpDataModel {
    Round::PowerUpType PowerUpType = PowerUpType::SingleDaub;
    int DaubsToCharge = 0;
    std::optional<Ref<ModifierDetailsDataModel>> Details;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PowerUpDataModel, (), (PowerUpType, DaubsToCharge, Details))

// The power-ups in the order in which they charge. Kinds that this version lacks are left out.
struct PowerUpsDataModel {
    SoundList<Ref<PowerUpDataModel>> Queue;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PowerUpsDataModel, (), (Queue))

struct CharacterCycleDataModel {
    int StepsToCharge = 0;
    std::optional<std::vector<SkuItemDataModel>> Rewards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CharacterCycleDataModel, (), (StepsToCharge, Rewards))

// The column whose balls charge the character, and its cycles.
struct CharacterEvaluationDataModel {
    std::optional<std::string> CharacterId;
    int TargetColumn = 0;
    std::vector<CharacterCycleDataModel> Cycles;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CharacterEvaluationDataModel, (), (CharacterId, TargetColumn, Cycles))

struct CannonShotOutcomeDataModel {
    int UniqueBingoCount = 0;
    int ExtraBingoCount = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CannonShotOutcomeDataModel, (), (UniqueBingoCount, ExtraBingoCount))

struct CannonExperienceSlotDataModel {
    std::optional<std::string> ExperienceType;
    int Scores = 0;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&CannonExperienceSlotDataModel::Scores, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CannonExperienceSlotDataModel, (), (ExperienceType, Scores))

struct CannonShotExperienciesDataModel {
    std::vector<CannonExperienceSlotDataModel> Bingo;
    std::vector<CannonExperienceSlotDataModel> NoBingo;

    static constexpr auto JsonRules =
        Json::Wire(Json::Member(&CannonShotExperienciesDataModel::Bingo, Json::MayBeMissing),
                   Json::Member(&CannonShotExperienciesDataModel::NoBingo, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CannonShotExperienciesDataModel, (), (Bingo, NoBingo))

// The server spells Experiencies this way.
struct CannonShotDataModel {
    int ShotIndex = 0;
    std::vector<CannonShotOutcomeDataModel> Outcomes;
    CannonShotExperienciesDataModel Experiencies;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&CannonShotDataModel::Outcomes, Json::MayBeMissing),
                                                 Json::Member(&CannonShotDataModel::Experiencies, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CannonShotDataModel, (), (ShotIndex, Outcomes, Experiencies))

struct CannonDataModel {
    std::vector<CannonShotDataModel> Shots;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&CannonDataModel::Shots, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(CannonDataModel, (), (Shots))

struct SearchItItemDataModel {
    std::vector<int> CellIndexes;
    std::string Type;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SearchItItemDataModel, (), (CellIndexes, Type))

// The n-th list holds what the n-th card hides.
struct SearchItDataModel {
    int TargetAmount = 0;
    std::vector<std::vector<SearchItItemDataModel>> ItemsPerCard;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SearchItDataModel, (), (TargetAmount, ItemsPerCard))

struct PathCharacterDataModel {
    int Start = 0;
    std::vector<int> Targets;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PathCharacterDataModel, (), (Start, Targets))

struct PathDataModel {
    int RequiredTargetCount = 0;
    std::vector<PathCharacterDataModel> Characters;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PathDataModel, (), (RequiredTargetCount, Characters))

// A round as the server deals it, or as a file shipped with the game holds it. Times are Unix milliseconds.
struct StartRoundDataModel {
    std::string RoomId;
    std::string RoundId;
    std::string UserRoundId;
    std::int64_t StartRoundTs = 0;
    std::int64_t Timestamp = 0;
    BallsDataModel Balls;
    std::vector<CardDataModel> Cards;
    std::optional<ExperienceDataModel> Experience;
    std::optional<PotentialRewardsDataModel> PotentialRewards;
    std::optional<PowerUpsDataModel> PowerUps;
    int NumberOfPlayers = 0;
    int BingosLeft = 0;
    std::optional<CannonDataModel> Cannon;
    std::optional<CharacterEvaluationDataModel> Character;
    std::optional<SearchItDataModel> SearchIt;
    std::optional<PathDataModel> Path;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(StartRoundDataModel, (),
                      (RoomId, RoundId, UserRoundId, StartRoundTs, Timestamp, Balls, Cards, Experience,
                       PotentialRewards, PowerUps, NumberOfPlayers, BingosLeft, Cannon, Character, SearchIt, Path))

}  // namespace Kavo::Bingo::Round
