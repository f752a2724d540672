#pragma once

#include "Kavo/Core/Storage/PartitionTransaction.h"
#include "Kavo/Core/Storage/PartitionVersion.h"

namespace Kavo::Core {

class IKeyValueStorage;

// A scope of the store's transaction: what is written until its Commit() is stored together or not at all. Scopes nest,
// and the outermost writes. One that ends without Commit() discards the whole transaction, also what other scopes have
// committed.
class [[nodiscard]] Transaction {
public:
    // Belongs to no store, and does nothing.
    Transaction() = default;
    explicit Transaction(Ref<IKeyValueStorage> storage) : _storage(std::move(storage)) {}
    Transaction(Transaction&&) noexcept = default;
    Transaction& operator=(Transaction&&) = delete;
    ~Transaction();

    // Only the first call counts. Throws when the outermost scope can't be written: then nothing of the transaction is
    // stored.
    void Commit();

private:
    Ref<IKeyValueStorage> _storage;
};

// Everything that the player owns: JSON texts by key, all in memory, stored by transactions. Keys are "partition/name".
//
//     auto transaction = storage->BeginTransaction("Buy Item");
//     storage->Set("wallet/coins", coins - price);
//     storage->Set("inventory/hat", true);
//     transaction.Commit();
//
// The transaction belongs to the store, not to a caller: while it is open, every write joins it and every read sees it.
// Any thread may use the store; the events come on the main thread, after the commit.
class IKeyValueStorage {
public:
    virtual ~IKeyValueStorage() = default;

    // Raised with the keys whose values a commit changed. What a handler commits is raised after all handlers have run.
    virtual Event<std::vector<std::string>>& Changed() = 0;
    // Raised with the keys written by a transaction that was discarded. Also for one that couldn't be stored, if it has
    // written to several partitions.
    virtual Event<std::vector<std::string>>& Discarded() = 0;
    // Raised with the name of a partition that was replaced as a whole, after Changed.
    virtual Event<std::string>& Replaced() = 0;

    // Empty for a key that is absent or holds null.
    template <class T>
    std::optional<T> TryGet(std::string_view key) {
        const auto json = TryGetJson(key);
        return json ? Json::ReadOptional<T>(*json) : std::nullopt;
    }
    template <class T>
    void Set(std::string_view key, const T& value) {
        SetJson(key, Json::Write(value));
    }
    virtual std::optional<std::string> TryGetJson(std::string_view key) = 0;
    virtual void SetJson(std::string_view key, std::string json) = 0;
    virtual void Delete(std::string_view key) = 0;
    virtual std::vector<std::string> GetKeysByPrefix(std::string_view prefix) = 0;
    virtual void DeleteByPrefix(std::string_view prefix) = 0;

    // Type and cause go to the partitions' logs. An inner scope gives them only if no outer one did.
    virtual Transaction BeginTransaction(std::string_view type = {},
                                         std::optional<TransactionReference> causedBy = std::nullopt) = 0;
    virtual bool IsInTransaction() = 0;
    // Names the partition because of which the others change in the open transaction; the first call wins. The
    // sub-partition is noted for `partition` itself.
    virtual void SetTransactionOrigin(std::string_view partition, std::string_view subPartition = {}) = 0;
    // Runs the action on the main thread, after Changed: at once when no transaction is open, and never if the
    // transaction is discarded.
    virtual void RunAfterCommit(std::function<void()> action) = 0;
    // Runs a method of an object after the commit. The object is held until then.
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*>
    void RunAfterCommit(TObject* object, TFunction function) {
        RunAfterCommit(
            [object = Self(object), function = std::move(function)]() mutable { std::invoke(function, object.get()); });
    }

    // The versioned partitions that were ever changed.
    virtual std::vector<std::string> GetPartitions() = 0;
    virtual PartitionVersion GetVersion(std::string_view partition) = 0;
    virtual PartitionVersion GetConfirmedVersion(std::string_view partition) = 0;
    // The newest transactions that are not confirmed, at most a hundred, oldest first.
    virtual std::vector<PartitionTransaction> GetTransactions(std::string_view partition) = 0;
    // Notes that the back end has the partition up to this version.
    virtual void Confirm(std::string_view partition, PartitionVersion version) = 0;
    // Puts the back end's copy in the place of the partition. Throws inside a transaction.
    virtual void ReplacePartition(std::string_view partition, const OrderedMap<std::string, std::string>& jsonByName,
                                  PartitionVersion version) = 0;

    // Closes the store for good, before its files are deleted and the app restarts. Reading and writing throw from then
    // on; ending a transaction does nothing.
    virtual void Close() = 0;

protected:
    friend Transaction;
    virtual void EndTransaction(bool isCommitted) = 0;
};

}  // namespace Kavo::Core
