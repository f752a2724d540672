#pragma once

#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/StorageException.h"

namespace Kavo::Core {

class IndexDbException : public StorageException {
public:
    explicit IndexDbException(const std::string& message, bool isCorrupt = false)
        : StorageException("IndexedDB error: " + message), _isCorrupt(isCorrupt) {}
    const char* TypeName() const noexcept override { return "IndexDbException"; }
    bool IsCorrupt() const noexcept override { return _isCorrupt; }

private:
    bool _isCorrupt;
};

// The databases of a browser, by name: here in memory, for as long as the process lives. Any thread may call; what
// fails is an IndexDbException.
namespace IndexDbNative {

// The new texts by name. A name without one is deleted.
using Changes = std::map<std::string, std::optional<std::string>, std::less<>>;

// Creates the database if it is missing.
void Open(const std::string& name);
TextMap ReadEntries(const std::string& name);
TextMap ReadMeta(const std::string& name);

// One owner at a time may write; this fails for another.
void AcquireWriteLock(const std::string& name, const void* owner);
void ReleaseWriteLock(const std::string& name, const void* owner);
// Writes all changes at once.
void Commit(const std::string& name, const void* owner, const Changes& entries, const Changes& meta);

void Delete(const std::string& name);
// From now on, opening the database fails with this error, until it is deleted.
void Break(const std::string& name, const IndexDbException& error);

}  // namespace IndexDbNative

}  // namespace Kavo::Core
