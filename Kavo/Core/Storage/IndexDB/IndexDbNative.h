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

// Empty where a name is to be deleted.
using Changes = std::map<std::string, std::optional<std::string>, std::less<>>;

// Creates a missing one.
void Open(const std::string& name);
TextMap ReadEntries(const std::string& name);
TextMap ReadMeta(const std::string& name);

// One owner at a time may write; for another it fails.
void AcquireWriteLock(const std::string& name, const void* owner);
void ReleaseWriteLock(const std::string& name, const void* owner);
// All at once.
void Commit(const std::string& name, const void* owner, const Changes& entries, const Changes& meta);

void Delete(const std::string& name);
// Opening fails with this until the database is deleted.
void Break(const std::string& name, const IndexDbException& error);

}  // namespace IndexDbNative

}  // namespace Kavo::Core
