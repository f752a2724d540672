#pragma once

// How a round announces itself on the app's event bus, to features that know nothing of its modules.
namespace Kavo::Features::Room {

enum class RoundExitReason : std::int32_t { Manual, Error, Finished, RoundTimeOver, ConnectionLost };
BOOST_DESCRIBE_ENUM(RoundExitReason, Manual, Error, Finished, RoundTimeOver, ConnectionLost)

// The player has paid for a round, unless it was free. The countdown follows.
struct GlobalRoundPaidEvent {};
// The server had forgotten the running round, and the player has got its price back. The round still completes.
struct GlobalRoundRefundedEvent {};
struct GlobalRoundStartedEvent {};
struct GlobalRoundEndedEvent {};

struct GlobalBingoEvent {
    int CardId = 0;
};

struct GlobalDaubEvent {
    int Number = 0;
    int CellIndex = 0;
    std::string Source;  // the name of the DaubSource
    int CardId = 0;
};

struct GlobalCharacterChargedEvent {};

struct GlobalPowerUpUsedEvent {
    std::string PowerUpType;  // the name of the PowerUpType
};

struct GlobalRoundStatsEvent {
    std::string RoundId;
    std::string RoomId;
    std::int64_t StartRoundTimestampMs = 0;
    int ModeId = 0;
    int DaubCount = 0;
    int BingoCount = 0;
};

struct GlobalRoundCompletedEvent {
    RoundExitReason ExitReason = RoundExitReason::Manual;
};

// The server does not know the round that ended.
struct GlobalRoundEndNotFoundEvent {
    std::string RoundId;
};

}  // namespace Kavo::Features::Room
