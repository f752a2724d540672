#pragma once

#include <deque>

#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Storage/PartitionLog.h"

namespace Kavo::Core {

// Loads everything at its first use. One committed transaction is one of the database, and changes what is in memory
// only when that has succeeded.
class KeyValueStorage : public Object, public IKeyValueStorage {
public:
    // `onLoaded` prepares what was loaded, as a part of loading: if it fails, the next use loads again.
    KeyValueStorage(Ref<IDatabase> database, Ref<IClock> clock,
                    std::function<void(IKeyValueStorage&)> onLoaded = nullptr);
    ~KeyValueStorage() override;

    Event<std::vector<std::string>>& Changed() override { return _changed; }
    Event<std::vector<std::string>>& Discarded() override { return _discarded; }
    Event<std::string>& Replaced() override { return _replaced; }

    std::optional<std::string> TryGetJson(std::string_view key) override;
    void SetJson(std::string_view key, std::string json) override;
    void Delete(std::string_view key) override;
    std::vector<std::string> GetKeysByPrefix(std::string_view prefix) override;
    void DeleteByPrefix(std::string_view prefix) override;

    Transaction BeginTransaction(std::string_view type = {},
                                 std::optional<TransactionReference> causedBy = std::nullopt) override;
    bool IsInTransaction() override;
    void SetTransactionOrigin(std::string_view partition, std::string_view subPartition = {}) override;
    using IKeyValueStorage::RunAfterCommit;
    void RunAfterCommit(std::function<void()> action) override;

    std::vector<std::string> GetPartitions() override;
    PartitionVersion GetVersion(std::string_view partition) override;
    PartitionVersion GetConfirmedVersion(std::string_view partition) override;
    std::vector<PartitionTransaction> GetTransactions(std::string_view partition) override;
    void Confirm(std::string_view partition, PartitionVersion version) override;
    void ReplacePartition(std::string_view partition, const OrderedMap<std::string, std::string>& jsonByName,
                          PartitionVersion version) override;

    void Close() override;
    void Dispose() override { Close(); }

private:
    // The new value of each key; none if the key is deleted.
    using WriteMap = OrderedMap<std::string, std::optional<std::string>>;
    struct OpenTransaction;
    struct Change;

    struct Partition {
        PartitionVersions Versions;
        PartitionLog Log;
        std::uint64_t Checksum = 0;  // of its entries

        // The text that is stored of the versions and the checksum.
        std::string Record() const;
    };
    using PartitionMap = std::map<std::string, Partition, std::less<>>;

    void Load();
    void ReadDatabase();
    void ReadVersions();
    void ReadLogs();
    void RequestCopies(const std::vector<Partition*>& damaged);
    void Unload();

    void Write(std::string_view key, std::optional<std::string> json);
    void EndTransaction(bool isCommitted) override;
    static std::size_t CountPartitions(const WriteMap& writes);
    std::vector<Change> ChangesOf(WriteMap& writes);
    PartitionMap NextPartitions(const std::vector<Change>& changes, const OpenTransaction& transaction);
    void Store(const std::vector<Change>& changes, const PartitionMap& partitions);
    void Recover(const std::exception_ptr& damage);
    // Stores the changes with the new versions and logs of their partitions, and only then changes the memory. Returns
    // the changed keys.
    std::vector<std::string> Apply(std::vector<Change> changes, PartitionMap partitions);

    Partition PartitionOf(std::string_view name) const;
    std::uint64_t ChecksumOf(std::string_view partition) const;
    std::int64_t NowInMs() const;
    void RaiseChanged(std::vector<std::string> keys);
    void RaiseDiscarded(const WriteMap& writes);
    bool IsLoaded();

    std::recursive_mutex _mutex;  // guards all below but the events
    Ref<IDatabase> _database;
    Ref<IClock> _clock;
    std::function<void(IKeyValueStorage&)> _onLoaded;
    std::optional<TextMap> _entries;  // once loaded
    PartitionMap _partitions;
    // Set when a damaged database began anew: the records that stood beside its entries. The next write that succeeds
    // stores them, and all entries.
    std::optional<TextMap> _lostRecords;
    std::unique_ptr<OpenTransaction> _transaction;
    int _scopeDepth = 0;
    bool _isClosed = false;

    Event<std::vector<std::string>> _changed;
    Event<std::vector<std::string>> _discarded;
    Event<std::string> _replaced;
    std::deque<std::vector<std::string>> _changeQueue;  // main thread only
    bool _isRaising = false;
};

}  // namespace Kavo::Core
