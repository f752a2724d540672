#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/UserState/UserStateModels.h"

namespace Kavo::Core {

// Compares the store with the server's copy: says what the server lacks, and takes over what it has newer. What changes
// on the device while a request is on its way is kept.
class UserStateSyncProcessor {
public:
    explicit UserStateSyncProcessor(Ref<IKeyValueStorage> storage) : _storage(std::move(storage)) {}

    // Begins a run of requests, in which each partition may ask for one more request.
    void BeginRun() { _hasRepeated.clear(); }
    UserState::SyncRequest BuildRequest();
    // Asks for all that the server has. What is newer there counts, also in partitions that change here meanwhile.
    UserState::SyncRequest BuildRestoreRequest();
    // Call this outside of a transaction. Returns whether the server waits for another request.
    bool Apply(const UserState::SyncResponse& response);
    // Takes over the answer for a store that has lost partitions, or has nothing yet. These partitions come from the
    // answer, whatever version it has.
    void Restore(const UserState::SyncResponse& response);

    // Whether there is something to commit.
    bool IsUnconfirmed(const std::string& partition) const;
    bool HasUnconfirmed() const;

private:
    struct Sent {
        PartitionVersion Version;
        bool IsCommitted = false;
    };
    bool IsSynced(const std::string& partition) const;
    const Sent* FindSent(const std::string& partition) const;
    bool IsNewer(const std::string& partition, const PartitionVersion& version) const;
    UserState::Commit CommitOf(const std::string& partition, const PartitionVersion& version) const;
    bool Replace(const std::string& partition, const UserState::PartitionResult& result);

    const Ref<IKeyValueStorage> _storage;
    // Partitions that the server wants as a whole.
    OrderedSet<std::string> _forced;
    OrderedSet<std::string> _hasRepeated;
    // Partitions that the server refuses.
    OrderedSet<std::string> _notAllowed;
    // The partitions that the last request named; empty after a restore request.
    std::optional<OrderedMap<std::string, Sent>> _sent;
};

}  // namespace Kavo::Core
