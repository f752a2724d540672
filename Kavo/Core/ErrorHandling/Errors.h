/*
 * Defines the catalogue of what can be reported: compile-time constants that join a numeric code
 * with a domain and a level, sorted into nested namespaces by subject. A call site passes one of
 * them to ErrorHandler::Report with a message and perhaps an exception; the constant itself holds
 * no text. ReportableError has fields for the same three values. Being inline and constexpr, each
 * constant is one object for the whole program and is ready before any dynamic initialisation
 * runs. How code, namespace and domain belong together is a convention of numbering that the
 * compiler doesn't check, so each addition has to keep it by hand.
 */
#pragma once

#include <cstdint>

#include <boost/describe/enum.hpp>

namespace Kavo::Core {

// The area that an error belongs to. Analytics get the name.
enum class Domain : std::int32_t {
    // The values 1000 to 1006 are the shared areas. They can't be read from a code: those of the
    // 10 tier all begin with the digits 1000, whatever their domain. 10000801, for example,
    // belongs to Infrastructure, which is 1006. The domain therefore has to travel beside the
    // code.
    Core = 1000,
    FeatureConfig = 1001,
    NavButtons = 1002,
    Navigation = 1003,
    SkuSystem = 1004,
    CorruptedCache = 1005,
    Infrastructure = 1006,
    // The one domain of the 20 tier. Its groups stay below 100, so its codes also begin with 2000:
    // 20001801 is group 0018, error 01.
    Bingo = 2000,
    // From here on the value is the beginning of the codes: a feature's errors are numbered value
    // * 10000 + count, so Saga with 3001 has the range from 30010001 to 30019999. Changing a value
    // here would part the domain from its codes below.
    Quests = 3000,
    Saga = 3001,
    RateUs = 3002,
    Lobby = 3003,
    Monetization = 3004,
    // The values have gaps, here at 3005, so each is written out. Left to the compiler, Puzzles
    // would become 3005 and no longer match its codes, which begin with 3006.
    Puzzles = 3006,
    Momentum = 3007,
    HourlyReward = 3008,
    Ftue = 3011,
    Settings = 3012,
    WidgetBar = 3014,
    PointingFinger = 3015,
    RewardClaimPopup = 3016,
    InviteFriends = 3019,
    Payments = 3020,
    Friends = 3021,
    Leagues = 3022,
};
// Boost.Describe knows just the enumerators listed here. A domain added to the enum has to be
// added to this list too, or a lookup of its name finds nothing. The macro must stay in the
// namespace of the enum, because the description is found by argument-dependent lookup.
BOOST_DESCRIBE_ENUM(Domain, Core, FeatureConfig, NavButtons, Navigation, SkuSystem, CorruptedCache, Infrastructure,
                    Bingo, Quests, Saga, RateUs, Lobby, Monetization, Puzzles, Momentum, HourlyReward, Ftue, Settings,
                    WidgetBar, PointingFinger, RewardClaimPopup, InviteFriends, Payments, Friends, Leagues)

enum class ErrorLevel : std::int32_t { Warning, Error };

// The fixed identity of what can go wrong. The back end sets filters by these codes: a code keeps its meaning for ever,
// and that of a removed error is not used again.
struct Error {
    // The three parameters have types that don't convert to one another, so a swapped code and
    // domain doesn't compile. The values aren't compared, though: any number is accepted, and it
    // is up to the definitions below that a code is unique and fits its domain.
    constexpr Error(Domain domain, std::int32_t value, ErrorLevel level)
        : Value(value), Domain(domain), LogLevel(level) {}

    // The whole code with tier and group in it, not just the count within the group. Eight digits
    // fit with room to spare: the largest code below is 30220004, while a std::int32_t reaches
    // 2147483647.
    std::int32_t Value;
    // The field has the name of its type and hides it inside the struct, so the type is written
    // with its namespace here.
    Core::Domain Domain;
    // The level is part of the identity, and Report takes none of its own. What may be either mild
    // or serious therefore needs two constants, such as AttemptFailedWarning, 10000901, and
    // AttemptFailedError, 10000902. The ending of a constant's name repeats its level, so both
    // have to change together.
    ErrorLevel LogLevel;
};

// Everything that is reported. A code begins with its tier: 10 for what all share and 20 for the bingo round, followed
// by the group, or 30 for features, where the first four digits are the domain. The last digits count within the group.
namespace Errors {

namespace FeatureConfig::Refresh {
// Group 0000 of the 10 tier: 10000001 reads as 10, 0000 and 01. Two digits are left for the count,
// so a group has room for 99 errors. The hundredth would be 10000100, which already lies in the
// range of group 0001.
inline constexpr Error FailedWarning(Domain::FeatureConfig, 10000001, ErrorLevel::Warning);
inline constexpr Error GatewayReturnedWarning(Domain::FeatureConfig, 10000002, ErrorLevel::Warning);
inline constexpr Error AvailabilityFailedError(Domain::FeatureConfig, 10000003, ErrorLevel::Error);
}  // namespace FeatureConfig::Refresh

namespace FeatureConfig::Apply {
// The domain is the same as for Refresh, but the group is 0001. Namespaces divide a domain more
// finely than its name does, and the code keeps them apart: FailedWarning is 10000103 here and
// 10000001 in Refresh.
inline constexpr Error ValidationFailedWarning(Domain::FeatureConfig, 10000101, ErrorLevel::Warning);
inline constexpr Error MissingEndTimeWarning(Domain::FeatureConfig, 10000102, ErrorLevel::Warning);
inline constexpr Error FailedWarning(Domain::FeatureConfig, 10000103, ErrorLevel::Warning);
inline constexpr Error MissingStartTimeWarning(Domain::FeatureConfig, 10000104, ErrorLevel::Warning);
}  // namespace FeatureConfig::Apply

namespace FeatureConfig::Storage {
// Loading and persisting have separate codes for the config, 01 and 02, and for the state, 03 and
// 04, so a filter can pick out any one of the four.
inline constexpr Error ConfigLoadFailedError(Domain::FeatureConfig, 10000201, ErrorLevel::Error);
inline constexpr Error ConfigPersistFailedError(Domain::FeatureConfig, 10000202, ErrorLevel::Error);
inline constexpr Error StateLoadFailedError(Domain::FeatureConfig, 10000203, ErrorLevel::Error);
inline constexpr Error StatePersistFailedError(Domain::FeatureConfig, 10000204, ErrorLevel::Error);
inline constexpr Error DataDeserializedToNullWarning(Domain::FeatureConfig, 10000205, ErrorLevel::Warning);
inline constexpr Error DataFileNotFoundWarning(Domain::FeatureConfig, 10000206, ErrorLevel::Warning);
inline constexpr Error DataReadFailedWarning(Domain::FeatureConfig, 10000207, ErrorLevel::Warning);
inline constexpr Error BundledDefaultNotFoundWarning(Domain::FeatureConfig, 10000208, ErrorLevel::Warning);
}  // namespace FeatureConfig::Storage

namespace TimerService {
// A timer that isn't found has four codes, 02, 04, 05 and 07, one for each pairing of add or
// remove with tick or end listener. The code alone tells which operation it was, without a look at
// the message.
inline constexpr Error InvalidTimerIdError(Domain::Core, 10000301, ErrorLevel::Error);
inline constexpr Error AddTickListenerTimerNotFoundError(Domain::Core, 10000302, ErrorLevel::Error);
inline constexpr Error AddTickListenerEmptyActionError(Domain::Core, 10000303, ErrorLevel::Error);
inline constexpr Error RemoveTickListenerTimerNotFoundError(Domain::Core, 10000304, ErrorLevel::Error);
inline constexpr Error AddEndListenerTimerNotFoundError(Domain::Core, 10000305, ErrorLevel::Error);
inline constexpr Error AddEndListenerEmptyActionError(Domain::Core, 10000306, ErrorLevel::Error);
inline constexpr Error RemoveEndListenerTimerNotFoundError(Domain::Core, 10000307, ErrorLevel::Error);
inline constexpr Error CleanupNullTimerError(Domain::Core, 10000308, ErrorLevel::Error);
inline constexpr Error AddTimeToFinishedTimerWarning(Domain::Core, 10000309, ErrorLevel::Warning);
// The last two digits are the count, so this is error 10 of group 0003, not an error of group
// 0031.
inline constexpr Error ChangeRemainingTimeOfFinishedTimerWarning(Domain::Core, 10000310, ErrorLevel::Warning);
inline constexpr Error ScaledTimerNonPositiveTimeWarning(Domain::Core, 10000311, ErrorLevel::Warning);
inline constexpr Error UnscaledTimerNonPositiveTimeWarning(Domain::Core, 10000312, ErrorLevel::Warning);
}  // namespace TimerService

namespace Audio {
inline constexpr Error PlayOnDisposedServiceWarning(Domain::Core, 10000401, ErrorLevel::Warning);
inline constexpr Error DuplicateSfxSuppressedWarning(Domain::Core, 10000402, ErrorLevel::Warning);
inline constexpr Error AudioClipLoadFailedError(Domain::Core, 10000403, ErrorLevel::Error);
inline constexpr Error PlayMusicOnDisposedServiceWarning(Domain::Core, 10000404, ErrorLevel::Warning);
inline constexpr Error MusicClipLoadFailedError(Domain::Core, 10000405, ErrorLevel::Error);
// There is no 10000406. Such a gap must stay open: if the number once belonged to a removed error,
// filters made for that one would now catch the new one. New errors go after the highest number of
// the group.
inline constexpr Error CueNotFoundWarning(Domain::Core, 10000407, ErrorLevel::Warning);
inline constexpr Error CueHasNoClipsWarning(Domain::Core, 10000408, ErrorLevel::Warning);
}  // namespace Audio

namespace A2BAnimation {
inline constexpr Error SequenceFailedError(Domain::Core, 10000501, ErrorLevel::Error);
inline constexpr Error FlyingObjectAnimationFailedError(Domain::Core, 10000502, ErrorLevel::Error);
inline constexpr Error RectTransformMissingError(Domain::Core, 10000503, ErrorLevel::Error);
inline constexpr Error ImageComponentMissingError(Domain::Core, 10000504, ErrorLevel::Error);
}  // namespace A2BAnimation

namespace AssetLoader {
// The count begins at 04 in this group. 01 to 03 are to be left alone like any other gap, and the
// next new error is 10000607.
inline constexpr Error LoadFailedError(Domain::Core, 10000604, ErrorLevel::Error);
inline constexpr Error InstantiateFailedError(Domain::Core, 10000605, ErrorLevel::Error);
inline constexpr Error DisposeFailedError(Domain::Core, 10000606, ErrorLevel::Error);
}  // namespace AssetLoader

namespace Infrastructure::AppExit {
// The groups in Infrastructure pass Domain::Infrastructure, which doesn't follow from the
// namespace by itself. A constant that named Domain::Core here would compile just as well, and its
// errors would be counted under the wrong area.
inline constexpr Error ReadExitReasonsFailedError(Domain::Infrastructure, 10000701, ErrorLevel::Error);
}  // namespace Infrastructure::AppExit

namespace Infrastructure::Http {
// ErrorHandlerTests expects a report of this error to be logged as WARN, so its level is held by a
// test.
inline constexpr Error RetryAfterStatusWarning(Domain::Infrastructure, 10000801, ErrorLevel::Warning);
inline constexpr Error RetryAfterExceptionWarning(Domain::Infrastructure, 10000802, ErrorLevel::Warning);
}  // namespace Infrastructure::Http

namespace Infrastructure::Login {
inline constexpr Error AttemptFailedWarning(Domain::Infrastructure, 10000901, ErrorLevel::Warning);
inline constexpr Error AttemptFailedError(Domain::Infrastructure, 10000902, ErrorLevel::Error);
inline constexpr Error AccountDeletedWarning(Domain::Infrastructure, 10000903, ErrorLevel::Warning);
}  // namespace Infrastructure::Login

namespace Infrastructure::Messaging {
inline constexpr Error DecodeEventFailedWarning(Domain::Infrastructure, 10001001, ErrorLevel::Warning);
inline constexpr Error HandleEventFailedWarning(Domain::Infrastructure, 10001002, ErrorLevel::Warning);
inline constexpr Error InitializationFailedError(Domain::Infrastructure, 10001003, ErrorLevel::Error);
}  // namespace Infrastructure::Messaging

namespace Infrastructure::Skein {
inline constexpr Error ConnectionInterruptedWarning(Domain::Infrastructure, 10001101, ErrorLevel::Warning);
inline constexpr Error MessageHandlingFailedError(Domain::Infrastructure, 10001102, ErrorLevel::Error);
inline constexpr Error ClientTerminatedError(Domain::Infrastructure, 10001103, ErrorLevel::Error);
}  // namespace Infrastructure::Skein

namespace Infrastructure::Accounts {
// The groups jump from 0011 to 0022 here, because the namespaces are sorted by subject and not by
// number; 0012 to 0021 follow further down. Linking and restoring each have a warning and an
// error, so the place that reports decides how serious the case is by its choice of constant.
inline constexpr Error LinkFailedWarning(Domain::Infrastructure, 10002201, ErrorLevel::Warning);
inline constexpr Error LinkFailedError(Domain::Infrastructure, 10002202, ErrorLevel::Error);
inline constexpr Error RestoreFailedWarning(Domain::Infrastructure, 10002203, ErrorLevel::Warning);
inline constexpr Error RestoreFailedError(Domain::Infrastructure, 10002204, ErrorLevel::Error);
inline constexpr Error LogoutAfterForceLinkFailedError(Domain::Infrastructure, 10002205, ErrorLevel::Error);
inline constexpr Error RestorePopupFailedError(Domain::Infrastructure, 10002206, ErrorLevel::Error);
inline constexpr Error ClearUserDataFailedError(Domain::Infrastructure, 10002207, ErrorLevel::Error);
inline constexpr Error ReportRestoredFailedWarning(Domain::Infrastructure, 10002208, ErrorLevel::Warning);
inline constexpr Error PendingRestoreFailedError(Domain::Infrastructure, 10002209, ErrorLevel::Error);
}  // namespace Infrastructure::Accounts

namespace Infrastructure::StateStore {
// ErrorHandlerTests compares this code and that of WriteFailedError with the literals 10002301 and
// 10002303, so a change of either number fails there.
inline constexpr Error OpenFailedError(Domain::Infrastructure, 10002301, ErrorLevel::Error);
inline constexpr Error CorruptDatabaseError(Domain::Infrastructure, 10002302, ErrorLevel::Error);
inline constexpr Error WriteFailedError(Domain::Infrastructure, 10002303, ErrorLevel::Error);
// Related errors need not have neighbouring numbers: the other two handler failures are 09 and 10.
// Bringing them together would mean new numbers, and a code can't change its meaning.
inline constexpr Error ChangedHandlerFailedError(Domain::Infrastructure, 10002304, ErrorLevel::Error);
inline constexpr Error NestedTransactionDiscardedWarning(Domain::Infrastructure, 10002305, ErrorLevel::Warning);
inline constexpr Error MigrationFileSkippedWarning(Domain::Infrastructure, 10002306, ErrorLevel::Warning);
inline constexpr Error MigratedFileRenameFailedWarning(Domain::Infrastructure, 10002307, ErrorLevel::Warning);
inline constexpr Error AfterCommitActionFailedError(Domain::Infrastructure, 10002308, ErrorLevel::Error);
inline constexpr Error DiscardedHandlerFailedError(Domain::Infrastructure, 10002309, ErrorLevel::Error);
inline constexpr Error ReplacedHandlerFailedError(Domain::Infrastructure, 10002310, ErrorLevel::Error);
}  // namespace Infrastructure::StateStore

namespace Infrastructure::UserStateSync {
// Group 0024 is the highest of the 10 tier, although others of that tier follow below. A new
// shared group has to start above it, with 10002501. Counting on from CorruptedCache, the last one
// in the file with 0021, would run into Accounts, which has 0022.
inline constexpr Error SyncFailedWarning(Domain::Infrastructure, 10002401, ErrorLevel::Warning);
inline constexpr Error ServerStateInvalidError(Domain::Infrastructure, 10002402, ErrorLevel::Error);
}  // namespace Infrastructure::UserStateSync

namespace Analytics {
// Domain has no value for this subject, so the error counts as Core. The same holds for
// Controllers, UnitOfWork, Flow, DeepLink and App below; within Core, it is the group in the code
// that tells them apart.
inline constexpr Error PreLoginBufferFullWarning(Domain::Core, 10001201, ErrorLevel::Warning);
}  // namespace Analytics

namespace Controllers {
inline constexpr Error InstantiationFailedError(Domain::Core, 10001301, ErrorLevel::Error);
}  // namespace Controllers

namespace UnitOfWork {
inline constexpr Error ExecutionFailedError(Domain::Core, 10001401, ErrorLevel::Error);
}  // namespace UnitOfWork

namespace Flow {
inline constexpr Error StepFailedError(Domain::Core, 10001501, ErrorLevel::Error);
}  // namespace Flow

namespace DeepLink {
inline constexpr Error MissingValueWarning(Domain::Core, 10001601, ErrorLevel::Warning);
inline constexpr Error PayloadParseFailedWarning(Domain::Core, 10001602, ErrorLevel::Warning);
inline constexpr Error HandlerFailedError(Domain::Core, 10001603, ErrorLevel::Error);
}  // namespace DeepLink

namespace App {
inline constexpr Error StartFailedError(Domain::Core, 10001701, ErrorLevel::Error);
}  // namespace App

namespace NavButtons {
// These have a domain of their own, 1002, yet stay in the 10 tier, so the code holds the group
// 0018 and not the domain. Navigation, SkuSystem and CorruptedCache below are numbered in the same
// way.
inline constexpr Error ViewComponentMissingError(Domain::NavButtons, 10001801, ErrorLevel::Error);
inline constexpr Error ViewControllerNotRegisteredError(Domain::NavButtons, 10001802, ErrorLevel::Error);
}  // namespace NavButtons

namespace Navigation {
// Bingo::Round has an error of the same name with the code 20000701. Call sites should name the
// group as well: with using directives for both namespaces, the bare name would be ambiguous.
inline constexpr Error RoundDataLoadFailedError(Domain::Navigation, 10001901, ErrorLevel::Error);
}  // namespace Navigation

namespace SkuSystem {
inline constexpr Error RewardInactiveFallbackWarning(Domain::SkuSystem, 10002001, ErrorLevel::Warning);
}  // namespace SkuSystem

namespace CorruptedCache {
inline constexpr Error CacheReadFailedWarning(Domain::CorruptedCache, 10002101, ErrorLevel::Warning);
}  // namespace CorruptedCache

namespace Bingo::AudioPlayback {
// The group numbers start again in each tier: 20000001 and 10000001 are both error 01 of group
// 0000, and the first two digits alone keep them apart. The warning of the same name in Audio is
// 10000401.
inline constexpr Error PlayOnDisposedServiceWarning(Domain::Bingo, 20000001, ErrorLevel::Warning);
}  // namespace Bingo::AudioPlayback

namespace Bingo::BallCaller {
inline constexpr Error FtueServiceAlreadyStartedWarning(Domain::Bingo, 20000101, ErrorLevel::Warning);
inline constexpr Error ServiceAlreadyStartedWarning(Domain::Bingo, 20000102, ErrorLevel::Warning);
}  // namespace Bingo::BallCaller

namespace Bingo::BingoCards {
inline constexpr Error NoShownStampToHideWarning(Domain::Bingo, 20000201, ErrorLevel::Warning);
inline constexpr Error DeconstructionSequenceMismatchError(Domain::Bingo, 20000202, ErrorLevel::Error);
inline constexpr Error CardActivatedTwiceWarning(Domain::Bingo, 20000203, ErrorLevel::Warning);
inline constexpr Error DaubStrategyNotFoundWarning(Domain::Bingo, 20000204, ErrorLevel::Warning);
}  // namespace Bingo::BingoCards

namespace Bingo::Character {
inline constexpr Error ConfigurationsLoadFailedError(Domain::Bingo, 20000301, ErrorLevel::Error);
inline constexpr Error ServiceNotInitializedError(Domain::Bingo, 20000302, ErrorLevel::Error);
inline constexpr Error EmptyCharacterNameError(Domain::Bingo, 20000303, ErrorLevel::Error);
inline constexpr Error PresentationNotAuthoredError(Domain::Bingo, 20000304, ErrorLevel::Error);
}  // namespace Bingo::Character

namespace Bingo::PowerUps {
inline constexpr Error CardNotFoundWarning(Domain::Bingo, 20000401, ErrorLevel::Warning);
inline constexpr Error DaubTargetRematchFailedWarning(Domain::Bingo, 20000402, ErrorLevel::Warning);
inline constexpr Error DaubActionNotFoundWarning(Domain::Bingo, 20000403, ErrorLevel::Warning);
// BallCaller has a warning of the same name, 20000102. Both belong to Bingo, so a filter has to go
// by the code to tell which of the two services was started twice.
inline constexpr Error ServiceAlreadyStartedWarning(Domain::Bingo, 20000404, ErrorLevel::Warning);
inline constexpr Error ModifierTargetRematchFailedWarning(Domain::Bingo, 20000405, ErrorLevel::Warning);
}  // namespace Bingo::PowerUps

namespace Bingo::Social {
inline constexpr Error WelcomeRoundServiceAlreadyStartedWarning(Domain::Bingo, 20000501, ErrorLevel::Warning);
inline constexpr Error WinnerSchedulerAlreadyStartedWarning(Domain::Bingo, 20000502, ErrorLevel::Warning);
inline constexpr Error NoWinnersQueuedWarning(Domain::Bingo, 20000503, ErrorLevel::Warning);
}  // namespace Bingo::Social

namespace Bingo::Room {
inline constexpr Error BackgroundSpritePathNotFoundWarning(Domain::Bingo, 20000601, ErrorLevel::Warning);
inline constexpr Error BackgroundSpriteLoadFailedWarning(Domain::Bingo, 20000602, ErrorLevel::Warning);
inline constexpr Error ModuleLoadFailedError(Domain::Bingo, 20000603, ErrorLevel::Error);
}  // namespace Bingo::Room

namespace Bingo::Round {
inline constexpr Error RoundDataLoadFailedError(Domain::Bingo, 20000701, ErrorLevel::Error);
// The Cheat warnings take their numbers from the same count as the rest of the group. No range
// covers them alone, so a filter has to name 20000702 and 20000703 one by one.
inline constexpr Error CheatNoCardsLoadedWarning(Domain::Bingo, 20000702, ErrorLevel::Warning);
inline constexpr Error CheatProgressBarViewNotFoundWarning(Domain::Bingo, 20000703, ErrorLevel::Warning);
inline constexpr Error CompletionServiceAlreadyStartedWarning(Domain::Bingo, 20000704, ErrorLevel::Warning);
inline constexpr Error CardCountExceedsAvailableWarning(Domain::Bingo, 20000705, ErrorLevel::Warning);
inline constexpr Error TimerServiceAlreadyStartedWarning(Domain::Bingo, 20000706, ErrorLevel::Warning);
inline constexpr Error EndRoundNotFoundWarning(Domain::Bingo, 20000707, ErrorLevel::Warning);
}  // namespace Bingo::Round

namespace Bingo::BombPowerUp {
// Five power-ups define this warning for themselves: here, Candy with 20000901, Daub with
// 20001001, Gacha with 20001201 and InstantBingo with 20001301. The domain is Bingo for all five,
// so the group in the code is what tells which power-up had no targets.
inline constexpr Error NoTargetsWarning(Domain::Bingo, 20000801, ErrorLevel::Warning);
inline constexpr Error ExperienceNotFoundWarning(Domain::Bingo, 20000802, ErrorLevel::Warning);
inline constexpr Error CellAlreadyDaubedWarning(Domain::Bingo, 20000803, ErrorLevel::Warning);
}  // namespace Bingo::BombPowerUp

namespace Bingo::CandyPowerUp {
// The first three counts match those of BombPowerUp, so 20000803 and 20000903 both mean a cell
// that is already daubed. Error 04 has no counterpart there.
inline constexpr Error NoTargetsWarning(Domain::Bingo, 20000901, ErrorLevel::Warning);
inline constexpr Error ExperienceNotFoundWarning(Domain::Bingo, 20000902, ErrorLevel::Warning);
inline constexpr Error CellAlreadyDaubedWarning(Domain::Bingo, 20000903, ErrorLevel::Warning);
inline constexpr Error TargetReplacementNotFoundWarning(Domain::Bingo, 20000904, ErrorLevel::Warning);
}  // namespace Bingo::CandyPowerUp

namespace Bingo::DaubPowerUp {
inline constexpr Error NoTargetsWarning(Domain::Bingo, 20001001, ErrorLevel::Warning);
}  // namespace Bingo::DaubPowerUp

namespace Bingo::Ftue {
// This namespace is not the Errors::Ftue further down: these errors carry Domain::Bingo and begin
// with 200011, that one carries Domain::Ftue and begins with 3011. Inside Errors::Bingo, the bare
// name Ftue finds this one.
inline constexpr Error CannonIntroPanelViewNotFoundWarning(Domain::Bingo, 20001101, ErrorLevel::Warning);
inline constexpr Error CannonIntroSlotTransformInvalidWarning(Domain::Bingo, 20001102, ErrorLevel::Warning);
inline constexpr Error CannonReminderPanelViewNotFoundWarning(Domain::Bingo, 20001103, ErrorLevel::Warning);
inline constexpr Error CannonReminderSlotTransformInvalidWarning(Domain::Bingo, 20001104, ErrorLevel::Warning);
inline constexpr Error CannonReminderViewNotFoundWarning(Domain::Bingo, 20001105, ErrorLevel::Warning);
inline constexpr Error WildDaubIntroPanelViewNotFoundWarning(Domain::Bingo, 20001106, ErrorLevel::Warning);
inline constexpr Error WildDaubIntroSlotTransformMissingWarning(Domain::Bingo, 20001107, ErrorLevel::Warning);
}  // namespace Bingo::Ftue

namespace Bingo::GachaPowerUp {
inline constexpr Error NoTargetsWarning(Domain::Bingo, 20001201, ErrorLevel::Warning);
}  // namespace Bingo::GachaPowerUp

namespace Bingo::InstantBingoPowerUp {
inline constexpr Error NoTargetsWarning(Domain::Bingo, 20001301, ErrorLevel::Warning);
}  // namespace Bingo::InstantBingoPowerUp

namespace Bingo::LastChanceCannon {
inline constexpr Error ShotHasNoOutcomesWarning(Domain::Bingo, 20001401, ErrorLevel::Warning);
inline constexpr Error ShotResourcesConsumeFailedError(Domain::Bingo, 20001402, ErrorLevel::Error);
inline constexpr Error OutcomeNotConfiguredError(Domain::Bingo, 20001403, ErrorLevel::Error);
inline constexpr Error NoAchievableOutcomeError(Domain::Bingo, 20001404, ErrorLevel::Error);
inline constexpr Error TargetCellNotFoundError(Domain::Bingo, 20001405, ErrorLevel::Error);
inline constexpr Error UnknownExperienceTypeWarning(Domain::Bingo, 20001406, ErrorLevel::Warning);
// Kept apart from NoAchievableOutcomeError, 20001404, because the level belongs to the constant:
// with a single one, the case with a fallback could not be reported as a mere warning.
inline constexpr Error NoAchievableOutcomeFallbackWarning(Domain::Bingo, 20001407, ErrorLevel::Warning);
inline constexpr Error ShotConfigurationNotFoundWarning(Domain::Bingo, 20001408, ErrorLevel::Warning);
}  // namespace Bingo::LastChanceCannon

namespace Bingo::LastChanceWildDaubs {
inline constexpr Error WildDaubStrategyApplyFailedError(Domain::Bingo, 20001501, ErrorLevel::Error);
}  // namespace Bingo::LastChanceWildDaubs

namespace Bingo::SearchIt {
inline constexpr Error PrefabNotFoundWarning(Domain::Bingo, 20001601, ErrorLevel::Warning);
}  // namespace Bingo::SearchIt

namespace Bingo::RoomConfigs {
inline constexpr Error PreloadConfigFailedWarning(Domain::Bingo, 20001701, ErrorLevel::Warning);
inline constexpr Error ConfigNotFoundError(Domain::Bingo, 20001702, ErrorLevel::Error);
}  // namespace Bingo::RoomConfigs

namespace Bingo::Connection {
// Group 0018 is the highest of the 20 tier, so a new bingo group starts with 20001901.
// UserStateSync has a warning of the same name, 10002401.
inline constexpr Error SyncFailedWarning(Domain::Bingo, 20001801, ErrorLevel::Warning);
}  // namespace Bingo::Connection

namespace Quest {
// In the 30 tier no group stands between domain and count: Quests is 3000, so 30000001 reads as
// 3000 and 0001, and a feature has room for 9999 errors. The namespace is called Quest, the domain
// Quests.
inline constexpr Error CheatInvalidIntValueWarning(Domain::Quests, 30000001, ErrorLevel::Warning);
inline constexpr Error CheatNoActiveQuestWarning(Domain::Quests, 30000002, ErrorLevel::Warning);
inline constexpr Error CheatCompleteCurrentNoActiveQuestWarning(Domain::Quests, 30000003, ErrorLevel::Warning);
inline constexpr Error CheatCompleteAllNoActiveQuestWarning(Domain::Quests, 30000004, ErrorLevel::Warning);
inline constexpr Error BindViewNoQuestIdWarning(Domain::Quests, 30000005, ErrorLevel::Warning);
inline constexpr Error FeatureControllerError(Domain::Quests, 30000006, ErrorLevel::Error);
inline constexpr Error SaveNoActiveQuestWarning(Domain::Quests, 30000007, ErrorLevel::Warning);
inline constexpr Error SkuTargetNotFoundWarning(Domain::Quests, 30000008, ErrorLevel::Warning);
// 0009 and 0010 are left out before this one. They stay unused, and the next new error is
// 30000013.
inline constexpr Error InvalidRecurringPeriodError(Domain::Quests, 30000011, ErrorLevel::Error);
inline constexpr Error DeserializeTargetError(Domain::Quests, 30000012, ErrorLevel::Error);
}  // namespace Quest

namespace Saga {
// Here the domain can be worked out from the code: 30010001 / 10000 is 3001. This also holds for
// bingo codes, but not for the 10 tier, where the result is 1000 for each domain.
inline constexpr Error ResetScaleFailedError(Domain::Saga, 30010001, ErrorLevel::Error);
inline constexpr Error CheatRoomConfigNotLoadedWarning(Domain::Saga, 30010002, ErrorLevel::Warning);
inline constexpr Error BuySceneItemFtuePopupControllerError(Domain::Saga, 30010003, ErrorLevel::Error);
inline constexpr Error NoStarForFtueWarning(Domain::Saga, 30010004, ErrorLevel::Warning);
inline constexpr Error RootControllerError(Domain::Saga, 30010005, ErrorLevel::Error);
inline constexpr Error SceneAlwaysActiveWarning(Domain::Saga, 30010006, ErrorLevel::Warning);
inline constexpr Error FirstItemTaskDefinitionNotFoundWarning(Domain::Saga, 30010007, ErrorLevel::Warning);
inline constexpr Error ItemTaskDefinitionNotFoundWarning(Domain::Saga, 30010008, ErrorLevel::Warning);
inline constexpr Error NamedItemTaskDefinitionNotFoundWarning(Domain::Saga, 30010009, ErrorLevel::Warning);
}  // namespace Saga

namespace RateUs {
inline constexpr Error CreateReviewManagerFailedError(Domain::RateUs, 30020001, ErrorLevel::Error);
inline constexpr Error RequestReviewFlowFailedWarning(Domain::RateUs, 30020002, ErrorLevel::Warning);
inline constexpr Error LaunchReviewFlowFailedWarning(Domain::RateUs, 30020003, ErrorLevel::Warning);
inline constexpr Error TryShowFailedError(Domain::RateUs, 30020004, ErrorLevel::Error);
inline constexpr Error ShowForcedFailedError(Domain::RateUs, 30020005, ErrorLevel::Error);
}  // namespace RateUs

namespace Lobby {
inline constexpr Error ActiveModesMismatchWarning(Domain::Lobby, 30030001, ErrorLevel::Warning);
inline constexpr Error MisconfiguredAllowedCardsError(Domain::Lobby, 30030002, ErrorLevel::Error);
inline constexpr Error NotEnoughCoinsWarning(Domain::Lobby, 30030003, ErrorLevel::Warning);
}  // namespace Lobby

namespace Monetization {
inline constexpr Error OfferPopupViewMissingError(Domain::Monetization, 30040001, ErrorLevel::Error);
inline constexpr Error UnknownEntryViewWarning(Domain::Monetization, 30040002, ErrorLevel::Warning);
inline constexpr Error OwningEntryUnresolvedWarning(Domain::Monetization, 30040003, ErrorLevel::Warning);
}  // namespace Monetization

namespace Puzzles {
// The numbers follow the value in Domain and not the place in this list, so the codes go on with
// 3006 after the 3004 of Monetization.
inline constexpr Error GridVariantNotConfiguredError(Domain::Puzzles, 30060001, ErrorLevel::Error);
inline constexpr Error ConfigurationMissingError(Domain::Puzzles, 30060002, ErrorLevel::Error);
}  // namespace Puzzles

namespace Momentum {
// Puzzles has an error of the same name, 30060002. The count differs as well as the domain, so
// equal names say nothing about equal last digits.
inline constexpr Error ConfigurationMissingError(Domain::Momentum, 30070001, ErrorLevel::Error);
}  // namespace Momentum

namespace HourlyReward {
inline constexpr Error FeatureRootControllerError(Domain::HourlyReward, 30080001, ErrorLevel::Error);
inline constexpr Error ClaimFailedError(Domain::HourlyReward, 30080002, ErrorLevel::Error);
}  // namespace HourlyReward

namespace Ftue {
// Saga has a warning of the same name, 30010002. This one is reported under the domain Ftue.
inline constexpr Error CheatRoomConfigNotLoadedWarning(Domain::Ftue, 30110001, ErrorLevel::Warning);
}  // namespace Ftue

namespace Settings {
inline constexpr Error SendLogsFailedWarning(Domain::Settings, 30120001, ErrorLevel::Warning);
inline constexpr Error ResponsibleGamingUserIdMissingWarning(Domain::Settings, 30120002, ErrorLevel::Warning);
}  // namespace Settings

namespace WidgetBar {
inline constexpr Error AssetNotFoundError(Domain::WidgetBar, 30140001, ErrorLevel::Error);
}  // namespace WidgetBar

namespace PointingFinger {
inline constexpr Error PrefabNotFoundError(Domain::PointingFinger, 30150001, ErrorLevel::Error);
}  // namespace PointingFinger

namespace RewardClaimPopup {
inline constexpr Error FlyingRewardAnimationFailedError(Domain::RewardClaimPopup, 30160001, ErrorLevel::Error);
}  // namespace RewardClaimPopup

namespace InviteFriends {
inline constexpr Error PendingInvitesStuckWarning(Domain::InviteFriends, 30190001, ErrorLevel::Warning);
inline constexpr Error ReferralConfirmRejectedWarning(Domain::InviteFriends, 30190002, ErrorLevel::Warning);
inline constexpr Error ReferralConfirmFailedWarning(Domain::InviteFriends, 30190003, ErrorLevel::Warning);
}  // namespace InviteFriends

namespace Payments {
// A purchase that was cancelled or is still pending has a warning of its own, 0001 and 0015, apart
// from PurchaseFailedError, 0002. A filter for errors alone thus doesn't count it as a failure.
inline constexpr Error PurchaseCancelledWarning(Domain::Payments, 30200001, ErrorLevel::Warning);
inline constexpr Error PurchaseFailedError(Domain::Payments, 30200002, ErrorLevel::Error);
inline constexpr Error PurchaseRecoveryFailedError(Domain::Payments, 30200003, ErrorLevel::Error);
inline constexpr Error MissingTransactionTicketWarning(Domain::Payments, 30200004, ErrorLevel::Warning);
inline constexpr Error RewardsHandlingFailedError(Domain::Payments, 30200005, ErrorLevel::Error);
inline constexpr Error RecoverablePurchasesFetchFailedError(Domain::Payments, 30200006, ErrorLevel::Error);
inline constexpr Error ProductPricesFetchFailedWarning(Domain::Payments, 30200007, ErrorLevel::Warning);
inline constexpr Error BillingResponseFailedError(Domain::Payments, 30200008, ErrorLevel::Error);
inline constexpr Error PurchasingUnavailableError(Domain::Payments, 30200009, ErrorLevel::Error);
inline constexpr Error TransactionCreationFailedError(Domain::Payments, 30200010, ErrorLevel::Error);
inline constexpr Error TransactionNotCreatedError(Domain::Payments, 30200011, ErrorLevel::Error);
inline constexpr Error PurchaseForbiddenError(Domain::Payments, 30200012, ErrorLevel::Error);
inline constexpr Error StorePurchaseFailedError(Domain::Payments, 30200013, ErrorLevel::Error);
inline constexpr Error UnrecoverableTransactionFailedError(Domain::Payments, 30200014, ErrorLevel::Error);
inline constexpr Error PurchasePendingWarning(Domain::Payments, 30200015, ErrorLevel::Warning);
inline constexpr Error TransactionIncompleteWarning(Domain::Payments, 30200016, ErrorLevel::Warning);
inline constexpr Error RecoverableTransactionWarning(Domain::Payments, 30200017, ErrorLevel::Warning);
}  // namespace Payments

namespace Friends {
inline constexpr Error FlagLoadFailedWarning(Domain::Friends, 30210001, ErrorLevel::Warning);
inline constexpr Error AvatarLoadFailedWarning(Domain::Friends, 30210002, ErrorLevel::Warning);
inline constexpr Error SearchFailedWarning(Domain::Friends, 30210003, ErrorLevel::Warning);
}  // namespace Friends

namespace Leagues {
// Leagues has the highest domain value, 3022. Another feature needs a new value in Domain, the
// same name in the BOOST_DESCRIBE_ENUM list, and a namespace here whose codes start at value *
// 10000 + 1. For a value of 3023 that would be 30230001.
inline constexpr Error ScoreNotCalculatedWarning(Domain::Leagues, 30220001, ErrorLevel::Warning);
inline constexpr Error RewardGrantFailedError(Domain::Leagues, 30220002, ErrorLevel::Error);
inline constexpr Error LeagueConfigMissingWarning(Domain::Leagues, 30220003, ErrorLevel::Warning);
inline constexpr Error PendingRoundExpiredWarning(Domain::Leagues, 30220004, ErrorLevel::Warning);
}  // namespace Leagues

}  // namespace Errors

}  // namespace Kavo::Core
