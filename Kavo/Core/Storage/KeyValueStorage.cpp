/*
 * Holds all entries in memory, loads them from the database at first use, and serves reads from
 * there. Writes gather in one open transaction, which nested scopes share; when the outermost
 * scope ends, the writes are reduced to real changes, versioned by partition, stored, and only
 * then taken over into memory. Handlers and after-commit actions run on the main thread once the
 * store's locks are released. A corrupt database is begun anew, from the entries in memory if they
 * were already loaded.
 */
#include "Kavo/Core/Storage/KeyValueStorage.h"

#include "Base/Guid.h"
#include "Base/ParseNumber.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/StorageException.h"
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core {

namespace {

namespace StoreErrors = Errors::Infrastructure::StateStore;

constexpr std::string_view DefaultTransactionType = "update";
// Records of the database beside the entries, one of each for every versioned partition.
constexpr std::string_view VersionMetaPrefix = "version/";
constexpr std::string_view TransactionsMetaPrefix = "transactions/";

std::string Joined(std::string_view prefix, std::string_view name) {
    return std::string(prefix).append(name);
}

// Runs the action on the main thread, without any lock of the store; at once if this is the main thread and holds none.
void RunOnMainAfterRelease(std::function<void()> action) {
    StorageLock::AfterRelease([action = std::move(action)]() mutable {
        if (MainQueue::IsMainThread()) {
            action();
        } else {
            PostToMain(std::move(action));
        }
    });
}

// Call this in a catch.
void ReportHandlerError(Error error, const char* message) {
    // A cancellation is no failure of the handler, so it is dropped without a report.
    if (const auto exception = std::current_exception(); !IsCancellation(exception)) {
        ErrorHandler::Report(error, message, exception);
    }
}

// Catches everything, so that an action that fails doesn't keep the next ones from running.
void RunAfterCommitAction(const std::function<void()>& action) {
    try {
        action();
    } catch (...) {
        ReportHandlerError(StoreErrors::AfterCommitActionFailedError, "Key-value storage after-commit action failed");
    }
}

std::optional<std::int64_t> WholeNumber(std::string_view json) {
    constexpr std::string_view whiteSpace = " \t\r\n";
    // For text of white space alone the search finds nothing, and the minimum keeps the removal
    // within the text. For " 12\n" one character goes here, and the next line cuts the end to
    // leave "12".
    json.remove_prefix(std::min(json.find_first_not_of(whiteSpace), json.size()));
    json = json.substr(0, json.find_last_not_of(whiteSpace) + 1);
    return ParseNumber<std::int64_t>(json);
}

// The difference between two whole numbers, where a missing one counts as 0. Returns 0 if one of them is something
// else.
std::int64_t DifferenceOf(const std::string* before, const std::string* after) {
    const auto from = before ? WholeNumber(*before) : 0;
    const auto to = after ? WholeNumber(*after) : 0;
    std::int64_t difference = 0;
    // From "5" to "8" gives 3, a new "5" gives 5, and deleting "5" gives -5. Text that is no whole
    // number gives 0, and so does a difference that doesn't fit into 64 bits.
    return from && to && !__builtin_sub_overflow(*to, *from, &difference) ? difference : 0;
}

// The hashes are stored, so this function has to stay as it is.
std::uint64_t HashOf(std::string_view key, std::string_view json) {
    std::uint64_t hash = 0xcbf29ce484222325;
    // The cast matters: where char is signed, a byte above 127 would be widened with its sign and
    // give another hash.
    const auto add = [&hash](char letter) { hash = (hash ^ static_cast<std::uint8_t>(letter)) * 0x100000001b3; };
    std::ranges::for_each(key, add);
    // The zero byte separates key from value; without it, "ab" with "c" would hash like "a" with
    // "bc".
    add('\0');
    std::ranges::for_each(json, add);
    return hash;
}

}  // namespace

// A scope that is left without Commit, for example by an exception, ends as discarded.
Transaction::~Transaction() {
    if (const auto storage = std::exchange(_storage, nullptr)) {
        storage->EndTransaction(false);
    }
}

void Transaction::Commit() {
    // The pointer is cleared before the call, so the destructor doesn't end the scope a second
    // time, even if storing throws.
    if (const auto storage = std::exchange(_storage, nullptr)) {
        storage->EndTransaction(true);
    }
}

// What all nested scopes have gathered since the outermost one began. An empty value in Writes
// stands for a deletion.
struct KeyValueStorage::OpenTransaction {
    WriteMap Writes;
    OrderedMap<std::string, std::string> SubPartitions;
    std::string Origin;
    std::string Type;
    std::optional<TransactionReference> CausedBy;
    std::vector<std::function<void()>> AfterCommit;
    // Set once a scope ends without commit; nothing sets it back, so the whole transaction is
    // lost.
    bool IsAborted = false;
};

// A write that makes a difference.
struct KeyValueStorage::Change {
    std::string Key;
    std::optional<std::string> Value;
    TextMap::iterator Stored;  // the entry until now, or the end if there is none
};

KeyValueStorage::KeyValueStorage(Ref<IDatabase> database, Ref<IClock> clock,
                                 std::function<void(IKeyValueStorage&)> onLoaded)
    : _database(std::move(database)), _clock(std::move(clock)), _onLoaded(std::move(onLoaded)) {}

// Defined here because OpenTransaction, which a unique pointer owns, is complete only in this
// file.
KeyValueStorage::~KeyValueStorage() = default;

// Each public call that needs the entries comes through here first. It does nothing once they are
// loaded, and throws after Close.
void KeyValueStorage::Load() {
    if (_isClosed) {
        throw InvalidOperationError("The key-value storage is closed");
    }
    // Two rounds at most: damage found in the first is recovered from and the database read again,
    // and damage in the second is thrown.
    for (bool hasRecovered = false; !_entries; hasRecovered = true) {
        try {
            ReadDatabase();
            if (_onLoaded) {
                // The entries are already set, so the callback can use the store without starting
                // another load. If it throws, everything is unloaded, and the next access loads
                // and calls it again.
                _onLoaded(*this);
            }
        } catch (const StorageException& error) {
            // Has to be worked out before Unload, which closes the database.
            const bool canRecover = error.IsCorrupt() && !hasRecovered && _database->IsOpen();
            Unload();
            if (!canRecover) {
                throw;
            }
            _database->Recover(std::current_exception());
        } catch (...) {
            Unload();
            throw;
        }
    }
}

void KeyValueStorage::ReadDatabase() {
    _database->Open();
    // The entries come first, because the checksums in ReadVersions are computed from them.
    // ReadLogs comes last, as it fills in versions that ReadVersions didn't find.
    _entries = _database->ReadAll();
    ReadVersions();
    ReadLogs();
}

// The text that is stored of the partition's versions. It ends with a checksum, which earlier versions of the game left
// out.
std::string KeyValueStorage::Partition::Record() const {
    const auto versions = Versions.Format();
    // The hash of the versions is mixed in, so a changed version number is noticed as well as a
    // changed entry.
    return versions + ":" + std::to_string(Checksum ^ HashOf(versions, ""));
}

std::uint64_t KeyValueStorage::ChecksumOf(std::string_view partition) const {
    // The hashes are combined with XOR, so their order doesn't matter, and Apply can take a single
    // entry out or in without reading the rest.
    std::uint64_t checksum = 0;
    for (auto entry = _entries->lower_bound(partition); entry != _entries->end() && entry->first.starts_with(partition);
         ++entry) {
        checksum ^=
            PartitionsConstants::GetPartition(entry->first) == partition ? HashOf(entry->first, entry->second) : 0;
    }
    return checksum;
}

// SQLite reads on over most damage. So this compares the entries with the stored checksum: an amount may have lost a
// digit, and it would reach the back end with the next change.
void KeyValueStorage::ReadVersions() {
    std::vector<Partition*> damaged;
    for (const auto& [name, text] : _database->ReadMetaByPrefix(VersionMetaPrefix)) {
        const auto partition = name.substr(VersionMetaPrefix.size());
        if (!PartitionsConstants::IsVersionedPartition(partition)) {
            continue;
        }
        const auto versions = PartitionVersions::Parse(text);
        if (!versions) {
            StorageLock::Report(StoreErrors::CorruptDatabaseError,
                                "The version of partition '" + partition + "' is damaged");
            // The partition stays unknown here. If it has a log, ReadLogs gives it a version from
            // the last transaction.
            continue;
        }
        auto& known = _partitions[partition];
        // Takes the checksum of the entries as they were read, not the stored one, so that later
        // changes build on what is really there.
        known = {*versions, {}, ChecksumOf(partition)};
        // A record that has lost its last separator looks like an old one without a checksum, but its confirmed version
        // is then ahead of the current one.
        const auto isOld = text == versions->Format() && versions->Confirmed.SeqNum <= versions->Current.SeqNum;
        // An old record passes without a check of its entries. It gets its checksum when the
        // partition is next stored.
        if (text != known.Record() && !isOld) {
            StorageLock::Report(StoreErrors::CorruptDatabaseError, "Partition '" + partition + "' is damaged");
            damaged.push_back(&known);
        }
    }
    if (!damaged.empty()) {
        RequestCopies(damaged);
    }
}

// Lets the back end's copies take the place of the damaged partitions, whatever changes here meanwhile. As long as the
// disk is too full to note that, they stay as they are.
void KeyValueStorage::RequestCopies(const std::vector<Partition*>& damaged) {
    try {
        RestoreMarker::Request(*_database);
    } catch (const StorageException& error) {
        if (error.IsCorrupt()) {
            // Load has to see this one, because it recovers from a corrupt database.
            throw;
        }
        return;
    }
    for (auto* partition : damaged) {
        // Cleared only after the request is noted. If noting fails, the confirmed versions stay
        // untouched.
        partition->Versions.Confirmed = {};
    }
}

// A damaged log counts as empty: what the player owns stands in the entries.
void KeyValueStorage::ReadLogs() {
    for (const auto& [name, text] : _database->ReadMetaByPrefix(TransactionsMetaPrefix)) {
        const auto partition = name.substr(TransactionsMetaPrefix.size());
        if (!PartitionsConstants::IsVersionedPartition(partition)) {
            continue;
        }
        std::vector<PartitionTransaction> log;
        try {
            log = Json::Read<std::vector<PartitionTransaction>>(text);
        } catch (const JsonError&) {
            StorageLock::Report(StoreErrors::CorruptDatabaseError,
                                "The log of partition '" + partition + "' is damaged and counts as empty",
                                std::current_exception());
        }
        if (log.empty()) {
            continue;
        }
        auto& known = _partitions.try_emplace(partition, PartitionOf(partition)).first->second;
        // Without a version record, counting goes on from the log: if its last transaction is
        // number 7, the next change becomes 8 and not 1 again.
        if (known.Versions.Current == PartitionVersion()) {
            known.Versions.Current = {NowInMs(), log.back().SeqNum};
        }
        known.Log = PartitionLog(log);
    }
}

// Goes back to the state before the first load, so the next access reads everything again unless
// the store is closed.
void KeyValueStorage::Unload() {
    _database->Close();
    _entries.reset();
    _partitions.clear();
    _lostRecords.reset();
}

std::optional<std::string> KeyValueStorage::TryGetJson(std::string_view key) {
    const StorageLock lock(_mutex);
    Load();
    if (_transaction) {
        if (const auto written = _transaction->Writes.find(key); written != _transaction->Writes.end()) {
            // A pending deletion also ends the search here, with no value, though the entry is
            // still stored.
            return written->second;
        }
    }
    const auto stored = _entries->find(key);
    return stored == _entries->end() ? std::nullopt : std::optional(stored->second);
}

// Joins what is stored with what the open transaction would make of it. With room/1 and room/2
// stored, room/1 deleted and room/3 written, the result is room/2 and room/3.
std::vector<std::string> KeyValueStorage::GetKeysByPrefix(std::string_view prefix) {
    const StorageLock lock(_mutex);
    Load();
    static const WriteMap none;
    const auto& writes = _transaction ? _transaction->Writes : none;
    std::vector<std::string> keys;
    for (auto stored = _entries->lower_bound(prefix); stored != _entries->end() && stored->first.starts_with(prefix);
         ++stored) {
        const auto written = writes.find(stored->first);
        if (written == writes.end() || written->second) {
            keys.push_back(stored->first);
        }
    }
    for (const auto& [key, json] : writes) {
        // Keys that are already stored were handled by the loop above and would be listed twice.
        if (json && key.starts_with(prefix) && !_entries->contains(key)) {
            keys.push_back(key);
        }
    }
    return keys;
}

void KeyValueStorage::SetJson(std::string_view key, std::string json) {
    Write(key, std::move(json));
}

void KeyValueStorage::Delete(std::string_view key) {
    Write(key, std::nullopt);
}

void KeyValueStorage::Write(std::string_view key, std::optional<std::string> json) {
    const StorageLock lock(_mutex);
    Load();
    if (_transaction) {
        // A later write to the same key replaces the earlier one, so only the last value is
        // stored.
        _transaction->Writes[std::string(key)] = std::move(json);
        return;
    }
    // Outside a transaction, a write gets one of its own and is stored before this returns, or
    // throws.
    auto transaction = BeginTransaction();
    _transaction->Writes[std::string(key)] = std::move(json);
    transaction.Commit();
}

void KeyValueStorage::DeleteByPrefix(std::string_view prefix) {
    const StorageLock lock(_mutex);
    auto transaction = BeginTransaction();
    // The keys are a copy and include pending ones, so the writes may change during the loop.
    for (auto& key : GetKeysByPrefix(prefix)) {
        _transaction->Writes[std::move(key)] = std::nullopt;
    }
    transaction.Commit();
}

Transaction KeyValueStorage::BeginTransaction(std::string_view type, std::optional<TransactionReference> causedBy) {
    const StorageLock lock(_mutex);
    Load();
    if (!_transaction) {
        _transaction = std::make_unique<OpenTransaction>();
    }
    // Scopes share one transaction, and the first type that isn't empty wins: an outer scope
    // without a type takes that of the inner one. The first cause wins in the same way.
    if (_transaction->Type.empty()) {
        _transaction->Type = type;
    }
    if (!_transaction->CausedBy) {
        _transaction->CausedBy = std::move(causedBy);
    }
    _scopeDepth++;
    // The handle holds a reference to the store, which therefore lives until the scope has ended.
    return Transaction(Self(this));
}

bool KeyValueStorage::IsInTransaction() {
    const StorageLock lock(_mutex);
    return _scopeDepth > 0;
}

void KeyValueStorage::SetTransactionOrigin(std::string_view partition, std::string_view subPartition) {
    const StorageLock lock(_mutex);
    if (!_transaction || partition.empty()) {
        return;
    }
    // For a partition the last sub-partition counts, while the first origin of the transaction
    // stays.
    if (!subPartition.empty()) {
        _transaction->SubPartitions[std::string(partition)] = subPartition;
    }
    if (_transaction->Origin.empty()) {
        _transaction->Origin = partition;
    }
}

void KeyValueStorage::RunAfterCommit(std::function<void()> action) {
    const StorageLock lock(_mutex);
    if (_transaction) {
        // Scopes without a transaction are left over from before Close. Their commit stores
        // nothing, so the action is dropped.
        _transaction->AfterCommit.push_back(std::move(action));
    } else if (_scopeDepth == 0) {
        RunOnMainAfterRelease([action = std::move(action)] { RunAfterCommitAction(action); });
    }
}

void KeyValueStorage::EndTransaction(bool isCommitted) {
    const StorageLock lock(_mutex);
    if (_isClosed) {
        return;
    }
    // One discarded scope discards all: if an inner scope fails and the outer one commits, nothing
    // is stored.
    _transaction->IsAborted |= !isCommitted;
    if (--_scopeDepth > 0) {
        return;
    }
    // Taken out before anything is stored, so the store is ready for a new transaction even if
    // this one throws.
    const auto transaction = std::exchange(_transaction, nullptr);
    if (transaction->IsAborted) {
        // The outermost scope did commit, so an inner one must have ended without it. The caller
        // might otherwise believe that the writes were stored.
        if (isCommitted) {
            StorageLock::Report(StoreErrors::NestedTransactionDiscardedWarning,
                                "A nested transaction ended without commit; the transaction scope was discarded");
        }
        RaiseDiscarded(transaction->Writes);
        return;
    }

    // This moves the values out of the writes. Only their keys may be used from here on, and that
    // is all the error path below needs.
    auto changes = ChangesOf(transaction->Writes);
    auto partitions = NextPartitions(changes, *transaction);
    std::vector<std::string> keys;
    try {
        keys = Apply(std::move(changes), std::move(partitions));
    } catch (...) {
        // Services keep in memory what they couldn't store, and store it with the partition's next change. If several
        // partitions belong together, one would be stored without the rest: a room that is completed, but not its
        // reward.
        if (CountPartitions(transaction->Writes) > 1) {
            RaiseDiscarded(transaction->Writes);
        }
        throw;
    }
    // After-commit actions also run when no value has changed. They come after the change
    // handlers.
    if (!keys.empty() || !transaction->AfterCommit.empty()) {
        RunOnMainAfterRelease(
            [self = Self(this), keys = std::move(keys), actions = std::move(transaction->AfterCommit)]() mutable {
                self->RaiseChanged(std::move(keys));
                std::ranges::for_each(actions, RunAfterCommitAction);
            });
    }
}

std::size_t KeyValueStorage::CountPartitions(const WriteMap& writes) {
    std::set<std::string_view> partitions;
    for (const auto& [key, json] : writes) {
        partitions.insert(PartitionsConstants::GetPartition(key));
    }
    return partitions.size();
}

std::vector<KeyValueStorage::Change> KeyValueStorage::ChangesOf(WriteMap& writes) {
    std::vector<Change> changes;
    changes.reserve(writes.size());
    for (auto write = writes.begin(); write != writes.end(); ++write) {
        const auto stored = _entries->find(write->first);
        const bool isStored = stored != _entries->end();
        // A written value counts if the key is new or its text differs, and a deletion only if the
        // key is stored. Writing "5" over "5" therefore makes no version and no log entry.
        if (write->second ? !isStored || stored->second != *write->second : isStored) {
            changes.emplace_back(write->first, std::move(write.value()), stored);
        }
    }
    return changes;
}

// Works on copies of the partitions, so the versions in memory stay as they are if storing fails.
KeyValueStorage::PartitionMap KeyValueStorage::NextPartitions(const std::vector<Change>& changes,
                                                              const OpenTransaction& transaction) {
    std::map<std::string_view, PartitionTransaction> entries;
    for (const auto& change : changes) {
        const auto partition = PartitionsConstants::GetPartition(change.Key);
        if (!PartitionsConstants::IsVersionedPartition(partition)) {
            continue;
        }
        auto& entry = entries[partition];
        const auto difference = DifferenceOf(change.Stored == _entries->end() ? nullptr : &change.Stored->second,
                                             change.Value ? &*change.Value : nullptr);
        if (difference != 0 && change.Key.size() > partition.size() + 1) {
            // If wallet/coins goes from 5 to 8, the partition "wallet" has 6 letters, the name
            // begins at 7, and the entry gets 3 for "coins".
            entry.Data[change.Key.substr(partition.size() + 1)] = difference;
        }
    }
    // All ids are given out before any cause is set, because the other partitions refer to the id
    // of the origin's transaction.
    for (auto& [partition, entry] : entries) {
        entry.Id = Guid::New().Digits();
        if (const auto found = transaction.SubPartitions.find(partition); found != transaction.SubPartitions.end()) {
            entry.SubPartition = found->second;
        }
    }

    // The origin's transaction is the cause of all others, and has its own cause outside of them.
    const auto origin = entries.find(transaction.Origin);
    std::optional<TransactionReference> originReference;
    // If the origin has no change of its own, there is nothing to refer to, and all partitions
    // take the cause of the whole transaction.
    if (origin != entries.end()) {
        originReference = {transaction.Origin, origin->second.Id, origin->second.SubPartition};
    }
    const auto now = NowInMs();
    PartitionMap next;
    for (auto& [name, entry] : entries) {
        auto partition = PartitionOf(name);
        // Each partition counts for itself, so one commit can make number 8 in one partition and 3
        // in another.
        partition.Versions.Current = {now, partition.Versions.Current.SeqNum + 1};
        entry.SeqNum = partition.Versions.Current.SeqNum;
        entry.Type = transaction.Type.empty() ? DefaultTransactionType : transaction.Type;
        entry.CausedBy = originReference && name != transaction.Origin ? originReference : transaction.CausedBy;
        partition.Log.Add(entry);
        next.emplace(name, std::move(partition));
    }
    return next;
}

// Puts everything into one database transaction, so entries, versions and logs can't come apart.
void KeyValueStorage::Store(const std::vector<Change>& changes, const PartitionMap& partitions) {
    if (_lostRecords) {
        _database->Open();
    }
    const auto transaction = _database->BeginTransaction();
    const auto storePartitions = [&](const PartitionMap& stored) {
        for (const auto& [name, partition] : stored) {
            transaction->SetMeta(Joined(VersionMetaPrefix, name), partition.Record());
            transaction->SetMeta(Joined(TransactionsMetaPrefix, name), partition.Log.Json());
        }
    };
    // The database was begun anew, so all of it is written again. The order matters: the
    // partitions in memory replace the saved records, and this transaction's changes then replace
    // both.
    if (_lostRecords) {
        for (const auto& [name, text] : *_lostRecords) {
            transaction->SetMeta(name, text);
        }
        for (const auto& [key, json] : *_entries) {
            transaction->Set(key, json);
        }
        storePartitions(_partitions);
    }
    for (const auto& change : changes) {
        if (change.Value) {
            transaction->Set(change.Key, *change.Value);
        } else {
            transaction->Delete(change.Key);
        }
    }
    storePartitions(partitions);
    transaction->Commit();
    // Reached only after a commit that succeeded. Until then the next attempt writes everything
    // again.
    _lostRecords.reset();
}

// Begins a new database. The entries are still in memory; the records beside them are saved as far as they can be read.
void KeyValueStorage::Recover(const std::exception_ptr& damage) {
    // Saved only once: if recovery is needed again before a store succeeds, the new database no
    // longer has these records.
    if (!_lostRecords) {
        _lostRecords.emplace();
        try {
            *_lostRecords = _database->ReadMetaByPrefix("");
        } catch (const StorageException&) {
            // These records are lost; the next start decides anew what they said.
        }
    }
    _database->Recover(damage);
}

// Stores first and changes memory afterwards, so that a failed write leaves both versions and
// entries as they were. Returns the changed keys.
std::vector<std::string> KeyValueStorage::Apply(std::vector<Change> changes, PartitionMap partitions) {
    if (changes.empty() && partitions.empty()) {
        return {};
    }
    for (const auto& change : changes) {
        const auto partition = partitions.find(PartitionsConstants::GetPartition(change.Key));
        if (partition != partitions.end()) {
            auto& checksum = partition->second.Checksum;
            // Takes the old entry's hash out and puts the new one in, as the same hash twice
            // cancels out. This has to happen before Store, which writes the checksum.
            checksum ^= change.Stored == _entries->end() ? 0 : HashOf(change.Key, change.Stored->second);
            checksum ^= change.Value ? HashOf(change.Key, *change.Value) : 0;
        }
    }
    try {
        try {
            Store(changes, partitions);
        } catch (const StorageException& error) {
            if (!error.IsCorrupt()) {
                throw;
            }
            // Damage gets one new database and one more attempt. If that fails too, the outer
            // catch reports it and the caller gets the exception.
            Recover(std::current_exception());
            Store(changes, partitions);
        }
    } catch (...) {
        StorageLock::Report(StoreErrors::WriteFailedError, "Database write failed", std::current_exception());
        throw;
    }

    for (auto& [name, partition] : partitions) {
        _partitions.insert_or_assign(name, std::move(partition));
    }
    std::vector<std::string> keys;
    keys.reserve(changes.size());
    for (auto& change : changes) {
        if (!change.Value) {
            _entries->erase(change.Stored);
        } else if (change.Stored == _entries->end()) {
            _entries->emplace(change.Key, std::move(*change.Value));
        } else {
            change.Stored->second = std::move(*change.Value);
        }
        // Moved last, because a new entry still needs the key above.
        keys.push_back(std::move(change.Key));
    }
    return keys;
}

void KeyValueStorage::RaiseChanged(std::vector<std::string> keys) {
    if (keys.empty()) {
        return;
    }
    // A handler may write and so cause a call within this one. Its keys wait in the queue, so all
    // handlers get the changes in the order of the commits. Both callers run this on the main
    // thread, so it takes no lock.
    _changeQueue.push_back(std::move(keys));
    if (_isRaising) {
        return;
    }
    _isRaising = true;
    // Removed only after raising, as the handlers still use the front element.
    for (; !_changeQueue.empty(); _changeQueue.pop_front()) {
        _changed.RaiseToAll(
            [] {
                ReportHandlerError(StoreErrors::ChangedHandlerFailedError, "Key-value storage change handler failed");
            },
            _changeQueue.front());
    }
    _isRaising = false;
}

// Lists the keys of all writes, even of those that would have changed nothing, so that handlers
// can drop what they hold for them.
void KeyValueStorage::RaiseDiscarded(const WriteMap& writes) {
    std::vector<std::string> keys;
    for (const auto& [key, json] : writes) {
        keys.push_back(key);
    }
    if (keys.empty()) {
        return;
    }
    RunOnMainAfterRelease([self = Self(this), keys = std::move(keys)] {
        // After a load that failed, nobody has seen these writes, and handlers would only load again.
        if (self->IsLoaded()) {
            self->_discarded.RaiseToAll(
                [] {
                    ReportHandlerError(StoreErrors::DiscardedHandlerFailedError,
                                       "Key-value storage discard handler failed");
                },
                keys);
        }
    });
}

// Asks without loading, unlike the other reads.
bool KeyValueStorage::IsLoaded() {
    const StorageLock lock(_mutex);
    return _entries.has_value();
}

std::vector<std::string> KeyValueStorage::GetPartitions() {
    const StorageLock lock(_mutex);
    Load();
    std::vector<std::string> names;
    for (const auto& [name, partition] : _partitions) {
        names.push_back(name);
    }
    return names;
}

KeyValueStorage::Partition KeyValueStorage::PartitionOf(std::string_view name) const {
    const auto found = _partitions.find(name);
    // An unknown partition begins with no version and no log, but with the checksum of the entries
    // it already has. The entries have to be loaded.
    return found == _partitions.end() ? Partition{{}, {}, ChecksumOf(name)} : found->second;
}

PartitionVersion KeyValueStorage::GetVersion(std::string_view partition) {
    const StorageLock lock(_mutex);
    Load();
    return PartitionOf(partition).Versions.Current;
}

PartitionVersion KeyValueStorage::GetConfirmedVersion(std::string_view partition) {
    const StorageLock lock(_mutex);
    Load();
    return PartitionOf(partition).Versions.Confirmed;
}

std::vector<PartitionTransaction> KeyValueStorage::GetTransactions(std::string_view partition) {
    const StorageLock lock(_mutex);
    Load();
    return PartitionOf(partition).Log.Transactions();
}

void KeyValueStorage::Confirm(std::string_view partition, PartitionVersion version) {
    const StorageLock lock(_mutex);
    Load();
    const auto found = _partitions.find(partition);
    // A confirmation older than the known one is ignored.
    if (found == _partitions.end() || version.SeqNum < found->second.Versions.Confirmed.SeqNum) {
        return;
    }
    auto confirmed = found->second;
    confirmed.Versions.Confirmed = version;
    auto log = confirmed.Log.Transactions();
    // With transactions 3, 4 and 5 in the log, confirming 4 leaves only 5.
    std::erase_if(log, [&](const PartitionTransaction& transaction) { return transaction.SeqNum <= version.SeqNum; });
    confirmed.Log = PartitionLog(log);
    // No entry changes, so only the partition's records are stored, and no handler is called.
    Apply({}, {{found->first, std::move(confirmed)}});
}

void KeyValueStorage::ReplacePartition(std::string_view partition,
                                       const OrderedMap<std::string, std::string>& jsonByName,
                                       PartitionVersion version) {
    const StorageLock lock(_mutex);
    Load();
    if (_transaction) {
        throw InvalidOperationError("A partition cannot be replaced inside an open transaction");
    }
    const auto prefix = Joined(partition, "/");
    WriteMap writes;
    for (auto& key : GetKeysByPrefix(prefix)) {
        // Marks every present key as deleted; the new values then replace these marks. If coins
        // and gems are stored and the copy has only the same coins, the one change left is the
        // deletion of gems.
        writes[std::move(key)] = std::nullopt;
    }
    for (const auto& [name, json] : jsonByName) {
        writes[Joined(prefix, name)] = json;
    }
    auto keys = Apply(ChangesOf(writes),
                      {{std::string(partition), Partition{{version, version}, {}, PartitionOf(partition).Checksum}}});
    RunOnMainAfterRelease([self = Self(this), keys = std::move(keys), partition = std::string(partition)]() mutable {
        self->RaiseChanged(std::move(keys));
        // Raised even if no key has changed, and after the change handlers.
        self->_replaced.RaiseToAll(
            [] {
                ReportHandlerError(StoreErrors::ReplacedHandlerFailedError, "Key-value storage replace handler failed");
            },
            partition);
    });
}

void KeyValueStorage::Close() {
    const StorageLock lock(_mutex);
    // After a recovery that no write has completed, memory has the only full copy. It has to be
    // stored before Unload clears it.
    if (_lostRecords) {
        RunReporting([this] { Store({}, {}); });
    }
    Unload();
    // Pending writes are dropped. Scopes that are still open find the store closed when they end,
    // and do nothing.
    _transaction = nullptr;
    _isClosed = true;
}

std::int64_t KeyValueStorage::NowInMs() const {
    return std::chrono::duration_cast<std::chrono::milliseconds>(_clock->UtcNow().time_since_epoch()).count();
}

}  // namespace Kavo::Core
