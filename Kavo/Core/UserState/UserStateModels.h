#pragma once

#include "Kavo/Core/Storage/PartitionVersion.h"

namespace Kavo::Core {

BOOST_DESCRIBE_STRUCT(PartitionVersion, (), (T, SeqNum))

// What the game and the service that keeps the player's state tell each other.
namespace UserState {

inline constexpr auto DefaultEvent = "default";

// The cause of a transaction, in another partition.
struct Cause {
    std::string FId;
    std::string EId;
    std::string TrxId;
};
BOOST_DESCRIBE_STRUCT(Cause, (), (FId, EId, TrxId))

struct CommittedTransaction {
    std::string Id;
    std::int64_t SeqNum = 0;
    std::string Type;
    std::optional<OrderedMap<std::string, std::int64_t>> Data;
    std::optional<Cause> CausedBy;
};
BOOST_DESCRIBE_STRUCT(CommittedTransaction, (), (Id, SeqNum, Type, Data, CausedBy))

// The transactions of a sub-partition. The default one comes first and has the whole partition, by the keys' names.
struct CommittedEvent {
    std::string EventId;
    OrderedMap<std::string, JsonValue> SnapshotAfter;
    std::vector<CommittedTransaction> Transactions;
};
BOOST_DESCRIBE_STRUCT(CommittedEvent, (), (EventId, SnapshotAfter, Transactions))

struct Commit {
    std::string FeatureId;  // the partition
    PartitionVersion Version;
    std::vector<CommittedEvent> Events;
};
BOOST_DESCRIBE_STRUCT(Commit, (), (FeatureId, Version, Events))

// An empty one asks for everything.
struct SyncRequest {
    std::vector<Commit> ToCommit;
    // What the device has, beside what it commits.
    OrderedMap<std::string, PartitionVersion> Known;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncRequest, (), (ToCommit, Known))

struct EventState {
    std::string EventId;
    OrderedMap<std::string, JsonValue> State;
};
BOOST_DESCRIBE_STRUCT(EventState, (), (EventId, State))

// Any other status comes with the server's copy, if it has one to give.
struct PartitionResult {
    static constexpr auto Applied = "APPLIED";
    static constexpr auto ClientNewer = "CLIENT_NEWER";  // asks for a commit
    static constexpr auto NotAllowed = "FEATURE_NOT_ALLOWED";

    std::string Status;
    std::optional<std::string> Reason;
    std::optional<PartitionVersion> Version;
    std::optional<std::vector<EventState>> Events;
};
BOOST_DESCRIBE_STRUCT(PartitionResult, (), (Status, Reason, Version, Events))

struct SyncResponse {
    OrderedMap<std::string, PartitionResult> Features;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncResponse, (), (Features))

}  // namespace UserState

}  // namespace Kavo::Core
