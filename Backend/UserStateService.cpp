#include "Backend/Service.h"

// Stores the players' progress, each partition on its own. Of two copies, the newer one wins.
namespace Backend {

namespace {

// Whoever lists friends reads the progress of each, so nobody's may grow without end. An account on which everything
// was done needs a tenth of this.
constexpr std::size_t LargestProgress = 1 << 20;
// Small partitions have some more room, so that one that fills the account doesn't keep the wallet from being stored.
constexpr std::size_t SmallPartition = 1 << 16;
constexpr std::size_t RoomForSmallPartitions = 1 << 18;

struct Version {
    std::int64_t t = 0;
    std::int64_t seqNum = 0;
    bool IsNewerThan(const Version& other) const { return std::tie(seqNum, t) > std::tie(other.seqNum, other.t); }
};
BOOST_DESCRIBE_STRUCT(Version, (), (t, seqNum))

struct CommittedEvent {
    std::string eventId;
    JsonValue snapshotAfter;
};
BOOST_DESCRIBE_STRUCT(CommittedEvent, (), (eventId, snapshotAfter))

struct Commit {
    std::string featureId;
    Version version;
    std::vector<CommittedEvent> events;
};
BOOST_DESCRIBE_STRUCT(Commit, (), (featureId, version, events))

struct SyncRequest {
    std::vector<Commit> toCommit;
    OrderedMap<std::string, Version> known;
};
BOOST_DESCRIBE_STRUCT(SyncRequest, (), (toCommit, known))

struct EventState {
    std::string eventId;
    JsonValue state;
};
BOOST_DESCRIBE_STRUCT(EventState, (), (eventId, state))

struct Result {
    std::string status;
    std::optional<std::string> reason;
    std::optional<Version> version;
    std::optional<std::vector<EventState>> events;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Result, (), (status, reason, version, events))

struct SyncResponse {
    OrderedMap<std::string, Result> features;
};
BOOST_DESCRIBE_STRUCT(SyncResponse, (), (features))

struct Partition {
    Version version;
    JsonValue state;
};
BOOST_DESCRIBE_STRUCT(Partition, (), (version, state))

struct UserState {
    OrderedMap<std::string, Partition> partitions;
};
BOOST_DESCRIBE_STRUCT(UserState, (), (partitions))

Result CopyOf(const Partition& partition) {
    return {.status = "SERVER_NEWER", .version = partition.version, .events = {{{"default", partition.state}}}};
}

// How much of the player's file the partition takes.
std::size_t SizeOf(const std::string& name, const Partition& partition) {
    return Json::WriteIndented(UserState{{{name, partition}}}).size();
}

Answer Sync(const Call& call) {
    const auto request = call.Body<SyncRequest>();
    auto state = call.Load<UserState>();
    SyncResponse response;
    std::size_t size = 0;
    if (!request.toCommit.empty()) {
        for (const auto& [name, partition] : state.partitions) {
            size += SizeOf(name, partition);
        }
    }
    for (const auto& commit : request.toCommit) {
        const auto whole = std::ranges::find(commit.events, "default", &CommittedEvent::eventId);
        if (commit.featureId.empty() || whole == commit.events.end()) {
            throw Refusal(400, "invalid_request", "A commit lacks its partition.");
        }
        const auto stored = state.partitions.find(commit.featureId);
        const bool isStored = stored != state.partitions.end();
        if (isStored && stored->second.version.IsNewerThan(commit.version)) {
            response.features[commit.featureId] = CopyOf(stored->second);
            continue;
        }
        Partition partition{commit.version, whole->snapshotAfter};
        const auto before = isStored ? SizeOf(commit.featureId, stored->second) : 0;
        const auto after = SizeOf(commit.featureId, partition);
        const auto limit = LargestProgress + (after <= SmallPartition ? RoomForSmallPartitions : 0);
        if (after > before && size - before + after > limit) {
            // The game goes on with its own copy, and sends it again after its next start.
            response.features[commit.featureId] = {.status = "REFUSED", .reason = "FEATURE_NOT_ALLOWED"};
            continue;
        }
        size += after - before;
        state.partitions[commit.featureId] = std::move(partition);
        response.features[commit.featureId] = {.status = "APPLIED"};
    }
    for (const auto& [name, version] : request.known) {
        const auto partition = state.partitions.find(name);
        if (partition == state.partitions.end() || version.IsNewerThan(partition->second.version)) {
            response.features[name] = {.status = "CLIENT_NEWER"};
        } else if (partition->second.version.IsNewerThan(version)) {
            response.features[name] = CopyOf(partition->second);
        } else {
            response.features[name] = {.status = "EQUAL"};
        }
    }
    // Adds the partitions that the device doesn't have.
    for (const auto& [name, partition] : state.partitions) {
        if (!response.features.contains(name)) {
            response.features[name] = CopyOf(partition);
        }
    }
    if (!request.toCommit.empty()) {
        call.Save(state);
    }
    return response;
}

const Service service({
    {"POST", "/kavo-user-state/public/user-state/v1/sync", Access::Player, &Sync},
});

}  // namespace

}  // namespace Backend
