/*
 * Holds the settings of a room's round modules as plain data shaped for JSON. RoomModulesDataModel
 * is the root: it has one optional record for a module, and some of those records nest further
 * ones, such as cards, their pattern and its paths. Each struct carries a JsonRules constant and
 * is followed by a Boost.Describe macro that lists its fields, so a field has to be added in two
 * places. The types check nothing themselves: ranges, duplicates and missing values are left to
 * whoever reads them.
 */
#pragma once

// A room's settings, one record a round module. Numbers that end in Ms are milliseconds; a SkinName names the folder
// that the module takes its looks from.
namespace Kavo::Features::RoomProgression {

// The enumerators count up from 0 in this order, so inserting one in the middle shifts the numbers
// of those after it.
enum class BingoPatternDtoType : std::int32_t {
    Classic,
    Row,
    Column,
    Diagonal,
    FourCorners,
    Blackout,
    Path,
    Custom,
    SearchIt,
};
// Boost.Describe knows only the enumerators named here. One added to the enum but not to this list
// still compiles, yet code that walks the description, for instance to turn names into values,
// doesn't find it.
BOOST_DESCRIBE_ENUM(BingoPatternDtoType, Classic, Row, Column, Diagonal, FourCorners, Blackout, Path, Custom, SearchIt)

enum class PathDtoMechanicType : std::int32_t { Column, OneToOne, OneToX, XToOne };
BOOST_DESCRIBE_ENUM(PathDtoMechanicType, Column, OneToOne, OneToX, XToOne)

enum class FtueDtoTutorial : std::int32_t {
    Welcome,
    PowerUps,
    Cannon,
    CannonReminder,
    WildDaub,
    Character,
    FourCards,
    MultiBingo,
    PowerUpBomb,
    PowerUpCandy,
    PowerUpCharacterCharge,
    PowerUpInstantBingo,
    PowerUpSuperCharger,
    PowerUpGacha,
    PowerUpCluster,
    PatternBlackout,
    PatternDiagonal,
    PatternSearchIt,
    PatternFourCorners,
};
// Repeats the 19 enumerators by hand, and has to grow together with the enum.
BOOST_DESCRIBE_ENUM(FtueDtoTutorial, Welcome, PowerUps, Cannon, CannonReminder, WildDaub, Character, FourCards,
                    MultiBingo, PowerUpBomb, PowerUpCandy, PowerUpCharacterCharge, PowerUpInstantBingo,
                    PowerUpSuperCharger, PowerUpGacha, PowerUpCluster, PatternBlackout, PatternDiagonal,
                    PatternSearchIt, PatternFourCorners)

struct BallsDataModel {
    // Empty means that the room gives no interval, which is not the same as 0. Test it before
    // reading the value.
    std::optional<int> IntervalMs;

    // Being static, the rules belong to the type: they take no room in an object and aren't among
    // the described fields.
    static constexpr auto JsonRules = Json::Wire();
};
// The empty parentheses say that the struct has no described bases; the last list names its
// fields.
BOOST_DESCRIBE_STRUCT(BallsDataModel, (), (IntervalMs))

// A step of a path, from the index of one cell to that of the next.
struct PathPatternSegmentDataModel {
    // Both ends are plain numbers that start at 0, so a segment that was never filled in looks
    // like one from cell 0 to cell 0.
    int From = 0;
    int To = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PathPatternSegmentDataModel, (), (From, To))

struct PathPatternDataModel {
    // A path over the cells 0, 6 and 12 takes two segments, 0 to 6 and 6 to 12. The struct doesn't
    // check that one segment begins where the one before it ended.
    std::vector<PathPatternSegmentDataModel> Segments;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PathPatternDataModel, (), (Segments))

struct BingoPatternDataModel {
    // The type isn't tied to the two fields below, so a reader picks the field by the type and
    // still has to test that it is there.
    std::optional<BingoPatternDtoType> Type;
    std::optional<std::vector<int>> CellIndexes;  // of a custom pattern
    // A missing list and an empty one are different states here.
    std::optional<std::vector<PathPatternDataModel>> PathPatterns;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BingoPatternDataModel, (), (Type, CellIndexes, PathPatterns))

struct CardsDataModel {
    std::optional<int> MaxBingoOnCard;
    std::optional<BingoPatternDataModel> BingoPattern;
    std::optional<std::string> SkinName;
    std::optional<std::string> MechanicsName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CardsDataModel, (), (MaxBingoOnCard, BingoPattern, SkinName, MechanicsName))

// A character that doesn't charge is only decoration.
struct CharacterDataModel {
    std::string Id;
    std::string CharacterName;
    // False unless set, so a character is decoration by default.
    bool ShouldCharge = false;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CharacterDataModel, (), (Id, CharacterName, ShouldCharge))

// What something costs in a mode, in coins. Each mode is listed once.
struct ModeCostDataModel {
    // Mode and cost can each be missing, so both need a test. The pair 2 and 50 means 50 coins in
    // mode 2.
    std::optional<int> ModeId;
    std::optional<int> Cost;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(ModeCostDataModel, (), (ModeId, Cost))

struct CannonDataModel {
    std::string Id;
    std::optional<int> CannonCost;  // the older form of Cost, and unused
    // A list and not a map: the cost of a mode is found by searching for its ModeId, and a mode
    // that isn't listed has no cost here.
    std::optional<std::vector<ModeCostDataModel>> Cost;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CannonDataModel, (), (Id, CannonCost, Cost))

struct WildDaubDataModel {
    std::optional<int> WildDaubPrice;  // the older form of Cost, and unused
    std::optional<std::vector<ModeCostDataModel>> Cost;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(WildDaubDataModel, (), (WildDaubPrice, Cost))

struct LastSecondsIndicatorDataModel {
    std::optional<int> ShowIndicatorThresholdMs;
    std::optional<int> TimerShowDelayMs;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(LastSecondsIndicatorDataModel, (), (ShowIndicatorThresholdMs, TimerShowDelayMs))

struct RoundEndGracePeriodDataModel {
    std::optional<int> GracePeriodMs;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoundEndGracePeriodDataModel, (), (GracePeriodMs))

// The amount of each reward lies between MinAmount and MaxAmount, both included.
struct RewardedDaubRewardDataModel {
    std::optional<int> SkuId;
    // With 2 and 4 the amount is 2, 3 or 4; equal bounds fix it. Either bound can be missing on
    // its own.
    std::optional<int> MinAmount;
    std::optional<int> MaxAmount;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RewardedDaubRewardDataModel, (), (SkuId, MinAmount, MaxAmount))

struct RewardedDaubsDataModel {
    std::optional<RewardedDaubRewardDataModel> Reward;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RewardedDaubsDataModel, (), (Reward))

struct XToGoDataModel {
    std::optional<std::string> SkinName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(XToGoDataModel, (), (SkinName))

struct PowerUpsDataModel {
    std::optional<std::string> SkinName;
    bool IsLocked = false;

    // The rule is bound to the field by a member pointer, so IsLocked has to be declared above
    // this line: the initializer of a static member sees only what the class has declared so far.
    // The default that the rule refers to is false.
    static constexpr auto JsonRules = Json::Wire(Json::Member(&PowerUpsDataModel::IsLocked, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(PowerUpsDataModel, (), (SkinName, IsLocked))

struct PlayersDataModel {
    std::optional<std::string> SkinName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PlayersDataModel, (), (SkinName))

struct RoundHighlightsDataModel {
    std::optional<std::string> SkinName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoundHighlightsDataModel, (), (SkinName))

// When a called number stays unmarked, its cell begins to move, so that the player notices it. The delay counts from
// the call of the ball.
struct DaubAlertDataModel {
    int DelayMs = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DaubAlertDataModel, (), (DelayMs))

struct RoundStartCountdownDataModel {
    std::string SkinName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoundStartCountdownDataModel, (), (SkinName))

struct SearchItDataModel {
    std::string SkinName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SearchItDataModel, (), (SkinName))

struct PathDataModel {
    // Column is also the enumerator with the value 0.
    PathDtoMechanicType MechanicType = PathDtoMechanicType::Column;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PathDataModel, (), (MechanicType))

struct FtueTutorialDataModel {
    // Not optional, so a record whose type was never set counts as the Welcome tutorial, also for
    // HasFtueTutorial.
    FtueDtoTutorial Type = FtueDtoTutorial::Welcome;
    // Kept as raw JSON, because this struct sets no shape for it. Whoever uses a tutorial has to
    // interpret its details.
    std::optional<JsonValue> Details;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FtueTutorialDataModel, (), (Type, Details))

struct FtueDataModel {
    std::vector<FtueTutorialDataModel> Tutorials;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FtueDataModel, (), (Tutorials))

// A pointer to a called number that isn't marked yet. It comes after the daub's alert, with a further delay, and at
// most MaxShowCount times a round.
struct DaubPointerDataModel {
    // Added to the alert's own delay: with a DelayMs of 5000 and 2000 here, the pointer is due
    // 7000 ms after the call of the ball.
    int ExtraDelayAfterDaubAlertMs = 0;
    int HangDurationMs = 0;
    // The default of 0 allows no pointer in a round.
    int MaxShowCount = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DaubPointerDataModel, (), (ExtraDelayAfterDaubAlertMs, HangDurationMs, MaxShowCount))

// Most modules are off in a room without their record.
struct RoomModulesDataModel {
    // The presence of a record is information in itself: a record with nothing set inside still
    // differs from a missing one.
    std::optional<BallsDataModel> Balls;
    std::optional<CardsDataModel> Cards;
    std::optional<CharacterDataModel> Character;
    std::optional<CannonDataModel> Cannon;
    std::optional<WildDaubDataModel> WildDaub;
    std::optional<LastSecondsIndicatorDataModel> LastSecondsIndicator;
    std::optional<RoundEndGracePeriodDataModel> RoundEndGracePeriod;
    std::optional<RewardedDaubsDataModel> RewardedDaubs;
    std::optional<XToGoDataModel> XToGo;
    std::optional<PowerUpsDataModel> PowerUps;
    std::optional<PlayersDataModel> Players;
    std::optional<RoundHighlightsDataModel> RoundHighlights;
    std::optional<DaubAlertDataModel> DaubAlert;
    std::optional<RoundStartCountdownDataModel> RoundStartCountdown;
    std::optional<SearchItDataModel> SearchIt;
    std::optional<PathDataModel> Path;
    std::optional<FtueDataModel> Ftue;
    std::optional<DaubPointerDataModel> DaubPointer;

    // Looks for the first tutorial of that type, comparing only the Type fields, so duplicates and
    // Details don't matter. Ftue is tested first because an empty optional must not be
    // dereferenced; without the record, or with an empty list, the answer is false.
    bool HasFtueTutorial(FtueDtoTutorial tutorial) const {
        return Ftue &&
               std::ranges::find(Ftue->Tutorials, tutorial, &FtueTutorialDataModel::Type) != Ftue->Tutorials.end();
    }

    static constexpr auto JsonRules = Json::Wire();
};
// A new module has to be named here too, or code that goes by the description passes over it.
BOOST_DESCRIBE_STRUCT(RoomModulesDataModel, (),
                      (Balls, Cards, Character, Cannon, WildDaub, LastSecondsIndicator, RoundEndGracePeriod,
                       RewardedDaubs, XToGo, PowerUps, Players, RoundHighlights, DaubAlert, RoundStartCountdown,
                       SearchIt, Path, Ftue, DaubPointer))

}  // namespace Kavo::Features::RoomProgression
