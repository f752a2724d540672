#pragma once

namespace Kavo::Core {

// Texts by name, sorted.
using TextMap = std::map<std::string, std::string, std::less<>>;

// The writes of one transaction. All of them last once Commit() has returned; ending it without rolls them back.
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
    // Data found damaged here is recovered from.
    virtual void Open() = 0;
    virtual void Close() = 0;
    // For damage that shows itself later (an error that IsCorrupt()): keeps the data aside, reports it, and opens
    // empty.
    virtual void Recover(const std::exception_ptr& damage) = 0;

    virtual TextMap ReadAll() = 0;
    virtual std::optional<std::string> GetMeta(std::string_view name) = 0;
    virtual TextMap ReadMetaByPrefix(std::string_view prefix) = 0;

    // One at a time: other threads wait until it has ended, on the thread that began it.
    virtual std::unique_ptr<IDatabaseTransaction> BeginTransaction() = 0;
};

}  // namespace Kavo::Core
