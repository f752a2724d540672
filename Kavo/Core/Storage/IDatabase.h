#pragma once

namespace Kavo::Core {

// Texts by name, sorted.
using TextMap = std::map<std::string, std::string, std::less<>>;

// One transaction of the database. Its writes are stored once Commit() has returned; if it ends without that, they are
// rolled back.
class IDatabaseTransaction {
public:
    virtual ~IDatabaseTransaction() = default;

    virtual void Set(std::string_view key, std::string_view value) = 0;
    virtual void Delete(std::string_view key) = 0;
    virtual void DeleteByPrefix(std::string_view prefix) = 0;
    virtual void SetMeta(std::string_view name, std::string_view value) = 0;
    virtual void Commit() = 0;
};

// Where the store keeps its entries, and beside them a few records about them. Any thread may use it.
class IDatabase {
public:
    virtual ~IDatabase() = default;

    virtual bool IsOpen() const = 0;
    // If the data turns out to be damaged here, the database recovers by itself.
    virtual void Open() = 0;
    virtual void Close() = 0;
    // Call this for damage that shows later, by an error that IsCorrupt(). Keeps the data aside if it can, reports it,
    // and opens an empty database.
    virtual void Recover(const std::exception_ptr& damage) = 0;

    virtual TextMap ReadAll() = 0;
    virtual std::optional<std::string> GetMeta(std::string_view name) = 0;
    virtual TextMap ReadMetaByPrefix(std::string_view prefix) = 0;

    // One transaction is open at a time: other threads wait until it has ended. It has to end on the thread that began
    // it.
    virtual std::unique_ptr<IDatabaseTransaction> BeginTransaction() = 0;
};

}  // namespace Kavo::Core
