/*
 * Keeps the databases in a map in memory, all under one mutex. A writer is known by its owner
 * pointer, which is only compared; Commit takes the write lock if needed, applies the changes and
 * frees it.
 */
#include "Kavo/Core/Storage/IndexDB/IndexDbNative.h"

namespace Kavo::Core::IndexDbNative {

namespace {

struct Database {
    TextMap Entries;
    TextMap Meta;
    std::optional<IndexDbException> OpenError;
    const void* Writer = nullptr;
};

// Not recursive: a function that holds it must not call another one that locks it.
std::mutex mutex;

}  // namespace

// Call this under the mutex.
static Database& Named(const std::string& name) {
    static std::map<std::string, Database> databases;
    // An unknown name gets an empty database here, so reading one creates it too.
    return databases[name];
}

static void Apply(const Changes& changes, TextMap& texts) {
    for (const auto& [name, text] : changes) {
        if (text) {
            texts.insert_or_assign(name, *text);
        } else {
            texts.erase(name);
        }
    }
}

void Open(const std::string& name) {
    const std::lock_guard lock(mutex);
    if (const auto& error = Named(name).OpenError) {
        throw IndexDbException(*error);
    }
}

TextMap ReadEntries(const std::string& name) {
    const std::lock_guard lock(mutex);
    return Named(name).Entries;
}

TextMap ReadMeta(const std::string& name) {
    const std::lock_guard lock(mutex);
    return Named(name).Meta;
}

void AcquireWriteLock(const std::string& name, const void* owner) {
    const std::lock_guard lock(mutex);
    auto& writer = Named(name).Writer;
    // The same owner may acquire again, as Commit does after an earlier acquire.
    if (writer && writer != owner) {
        throw IndexDbException("database is locked");
    }
    writer = owner;
}

void ReleaseWriteLock(const std::string& name, const void* owner) {
    const std::lock_guard lock(mutex);
    // A release by anyone but the writer does nothing, for example after Commit has already freed
    // the lock.
    if (auto& writer = Named(name).Writer; writer == owner) {
        writer = nullptr;
    }
}

void Commit(const std::string& name, const void* owner, const Changes& entries, const Changes& meta) {
    // This has to come before the guard below, because it locks the same mutex.
    AcquireWriteLock(name, owner);
    const std::lock_guard lock(mutex);
    auto& database = Named(name);
    Apply(entries, database.Entries);
    Apply(meta, database.Meta);
    database.Writer = nullptr;
}

void Delete(const std::string& name) {
    const std::lock_guard lock(mutex);
    Named(name) = {};
}

void Break(const std::string& name, const IndexDbException& error) {
    const std::lock_guard lock(mutex);
    Named(name).OpenError = error;
}

}  // namespace Kavo::Core::IndexDbNative
