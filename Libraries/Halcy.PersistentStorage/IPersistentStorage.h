#pragma once

#include "Base/Json.h"

namespace Halcy::PersistentStorage {

using namespace Base;

// A few records that a service library remembers between launches, each under a key. An unreadable record stays and
// gives a JsonError; any other failure is an IoError. Callers must not store the same key from several flows at once.
class IPersistentStorage {
public:
    virtual ~IPersistentStorage() = default;

    template <class T>
    Task<> StoreDataAsync(std::string key, const T& data, CancellationToken token = {}) {
        return WriteAsync(std::move(key), Json::Write(data), std::move(token));
    }
    // Reads a record; empty if there is none under the key.
    template <class T>
    std::optional<T> RestoreData(const std::string& key) {
        const auto text = Read(key);
        return text ? Json::Read<std::optional<T>>(*text) : std::nullopt;
    }
    // Removes a record. False if there was none.
    virtual Task<bool> RemoveDataAsync(std::string key) = 0;

protected:
    virtual Task<> WriteAsync(std::string key, std::string text, CancellationToken token) = 0;
    virtual std::optional<std::string> Read(const std::string& key) = 0;
};

}  // namespace Halcy::PersistentStorage
