/*
 * Turns the store into a request, and the server's answer into changes of the store. BuildRequest
 * notes in _sent which version of each partition it names and whether it commits it. Apply
 * measures the answer against these notes: it confirms what was taken, marks what the server wants
 * as a whole, and replaces what is newer there. A restore goes through BuildRestoreRequest and
 * Restore, without notes. Each answer has to be applied before the next request is built, as that
 * overwrites the notes.
 */
#include "Kavo/Core/UserState/UserStateSyncProcessor.h"

#include "Kavo/Core/SkuSystem/BalanceKey.h"

namespace Kavo::Core {

using namespace UserState;

namespace {

// The empty sub-partition is called "default" on the wire; any other keeps its name.
std::string EventIdOf(const std::string& subPartition) {
    return subPartition.empty() ? DefaultEvent : subPartition;
}

CommittedTransaction ToModel(const PartitionTransaction& transaction) {
    CommittedTransaction model{.Id = transaction.Id, .SeqNum = transaction.SeqNum, .Type = transaction.Type};
    // A transaction without data leaves the field unset instead of sending an empty map.
    if (!transaction.Data.empty()) {
        model.Data = transaction.Data;
    }
    if (const auto& cause = transaction.CausedBy) {
        model.CausedBy = Cause{cause->FeatureId, EventIdOf(cause->SubPartitionId), cause->TransactionId};
    }
    return model;
}

// A damaged value is left out: its reader has reported it, and the others still have to reach the server.
std::optional<JsonValue> TryParse(const std::string& json) {
    try {
        return Json::Parse(json);
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

// Whether this is a balance that is no whole number. The game would fail at it wherever it shows the balance, at each
// start.
bool IsBroken(const std::string& name, const JsonValue& value) {
    if (!name.ends_with(BalanceKeySuffix)) {
        return false;
    }
    try {
        Json::FromValue<int>(value);
        return false;
    } catch (const JsonError&) {
        return true;
    }
}

}  // namespace

SyncRequest UserStateSyncProcessor::BuildRestoreRequest() {
    // Notes of an earlier request would make IsNewer refuse partitions that have changed since
    // then.
    _sent.reset();
    return {};
}

SyncRequest UserStateSyncProcessor::BuildRequest() {
    _sent.emplace();
    SyncRequest request;
    for (const auto& partition : _storage->GetPartitions()) {
        if (!IsSynced(partition)) {
            continue;
        }
        const auto version = _storage->GetVersion(partition);
        // A forced partition is sent as a whole even if its version is confirmed, because the
        // server has asked for it.
        const auto isCommitted = IsUnconfirmed(partition) || _forced.contains(partition);
        (*_sent)[partition] = {version, isCommitted};
        if (isCommitted) {
            request.ToCommit.push_back(CommitOf(partition, version));
        } else {
            request.Known[partition] = version;
        }
    }
    return request;
}

// Collects the whole content of the partition, not just the changes, and the transactions that the
// store lists for it. The keys lose the partition's prefix: in the partition "wallet",
// "wallet/coins" becomes "coins".
Commit UserStateSyncProcessor::CommitOf(const std::string& partition, const PartitionVersion& version) const {
    Commit commit{.FeatureId = partition, .Version = version, .Events = {{.EventId = DefaultEvent}}};
    const auto prefix = partition + "/";
    for (const auto& key : _storage->GetKeysByPrefix(prefix)) {
        const auto json = _storage->TryGetJson(key);
        if (auto value = json ? TryParse(*json) : std::nullopt) {
            commit.Events[0].SnapshotAfter[key.substr(prefix.size())] = std::move(*value);
        }
    }
    for (const auto& transaction : _storage->GetTransactions(partition)) {
        const auto eventId = EventIdOf(transaction.SubPartition);
        auto event = std::ranges::find(commit.Events, eventId, &CommittedEvent::EventId);
        // Other events are appended when the first transaction names them, so the default one
        // stays at index 0, where the snapshot goes. The iterator is taken anew from insert,
        // because a growing vector invalidates the old one.
        if (event == commit.Events.end()) {
            event = commit.Events.insert(event, {.EventId = eventId});
        }
        event->Transactions.push_back(ToModel(transaction));
    }
    return commit;
}

bool UserStateSyncProcessor::Apply(const SyncResponse& response) {
    bool isRepeatNeeded = false;
    std::vector<std::string> newer;
    for (const auto& [partition, result] : response.Features) {
        if (result.Status == PartitionResult::Applied) {
            // A partition that was only named as known has nothing to confirm.
            if (const auto* sent = FindSent(partition); sent && sent->IsCommitted) {
                // Confirms the version that was sent, not the present one. If 5 was sent and the
                // partition is at 7 by now, 6 and 7 still count as unconfirmed and go out with a
                // later request.
                _storage->Confirm(partition, sent->Version);
                _forced.erase(partition);
            }
        } else if (result.Status == PartitionResult::ClientNewer) {
            _forced.insert(partition);
            // The insertion succeeds once for each partition in a run. A second CLIENT_NEWER asks
            // for no further request, which keeps the run from going on forever, but the partition
            // stays forced for the next one.
            isRepeatNeeded |= _hasRepeated.insert(partition).second;
        } else if (result.Reason == PartitionResult::NotAllowed) {
            // Kept as long as this object lives. IsSynced then leaves the partition out of
            // requests, replacements and the search for unconfirmed changes.
            _notAllowed.insert(partition);
            _forced.erase(partition);
        } else if (result.Version && IsNewer(partition, *result.Version)) {
            newer.push_back(partition);
        }
    }
    for (const auto& partition : newer) {
        // Once the server's copy is in place, there is no commit left to force. If Replace turns
        // the copy down, the commit stays due.
        if (Replace(partition, response.Features.at(partition))) {
            _forced.erase(partition);
        }
    }
    return isRepeatNeeded;
}

void UserStateSyncProcessor::Restore(const SyncResponse& response) {
    for (const auto& [partition, result] : response.Features) {
        // Some partitions may be in order: when only a part of the store was damaged, or a restore was cut short, as by
        // a full disk, and is repeated. Those keep what the player has done since the server's copy.
        const auto isLost = _storage->GetConfirmedVersion(partition) == PartitionVersion();
        // A result without a version gets to Replace only to be turned down there, and to be
        // reported if its name is not that of a partition.
        if (isLost || !result.Version || IsNewer(partition, *result.Version)) {
            Replace(partition, result);
        }
    }
}

// Null if the last request did not name the partition, and also if it was a restore request.
const UserStateSyncProcessor::Sent* UserStateSyncProcessor::FindSent(const std::string& partition) const {
    if (!_sent) {
        return nullptr;
    }
    const auto sent = _sent->find(partition);
    return sent == _sent->end() ? nullptr : &sent->second;
}

// A partition that has changed since the request is kept: sent at 5 and now at 6, it refuses even
// the server's 9. Otherwise the higher number wins. At equal numbers a different T is enough, so
// the server's copy wins there. After a restore request the first check falls away.
bool UserStateSyncProcessor::IsNewer(const std::string& partition, const PartitionVersion& version) const {
    const auto current = _storage->GetVersion(partition);
    if (_sent) {
        // A partition that the request didn't name did not exist when the request was made.
        const auto* sent = FindSent(partition);
        if (current.SeqNum > (sent ? sent->Version.SeqNum : 0)) {
            return false;
        }
    }
    return version.SeqNum > current.SeqNum || (version.SeqNum == current.SeqNum && version.T != current.T);
}

// Checks and converts the whole copy before it touches the store, so that a partition is replaced
// entirely or not at all. Returns true only if it was replaced. Malformed data is reported; a
// partition that isn't synced, or a result without a version or events, is passed over silently.
bool UserStateSyncProcessor::Replace(const std::string& partition, const PartitionResult& result) {
    const auto reportInvalid = [&](const char* problem) {
        ErrorHandler::Report(Errors::Infrastructure::UserStateSync::ServerStateInvalidError,
                             "Server state of '" + partition + "' " + problem);
        return false;
    };
    // A name with more parts would reach into what belongs to this device.
    if (partition.empty() || partition.find('/') != std::string::npos) {
        return reportInvalid("has no name of a partition");
    }
    if (!IsSynced(partition) || !result.Version || !result.Events) {
        return false;
    }
    if (result.Version->SeqNum == std::numeric_limits<std::int64_t>::max()) {
        return reportInvalid("has a version that no change can follow");
    }
    // Only the default event is read, because it has the whole partition. Other events in the
    // answer are ignored.
    const auto state = std::ranges::find(*result.Events, DefaultEvent, &EventState::EventId);
    if (state == result.Events->end()) {
        return reportInvalid("has no default event");
    }
    OrderedMap<std::string, std::string> values;
    for (const auto& [name, value] : state->State) {
        if (IsBroken(name, value)) {
            return reportInvalid("has a balance that is no whole number");
        }
        values[name] = Json::Write(value);
    }
    _storage->ReplacePartition(partition, values, *result.Version);
    return true;
}

bool UserStateSyncProcessor::IsSynced(const std::string& partition) const {
    return PartitionsConstants::IsVersionedPartition(partition) && !_notAllowed.contains(partition);
}

bool UserStateSyncProcessor::IsUnconfirmed(const std::string& partition) const {
    // Only the sequence numbers count: a different T at the same number is nothing to commit.
    return IsSynced(partition) &&
           _storage->GetConfirmedVersion(partition).SeqNum < _storage->GetVersion(partition).SeqNum;
}

bool UserStateSyncProcessor::HasUnconfirmed() const {
    return std::ranges::any_of(_storage->GetPartitions(),
                               [this](const std::string& partition) { return IsUnconfirmed(partition); });
}

}  // namespace Kavo::Core
