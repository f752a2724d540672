#pragma once

#include "Base/Json.h"

namespace Halcy::PersistentStorage {

using namespace Base;

// A few records that a service library remembers between launches, each under a key. An unreadable record is a
// JsonError and stays; everything else that fails is an IoError. Storing one key from several flows at once is for
// these to put in order.
class IPersistentStorage {
public:
    virtual ~IPersistentStorage() = default;

    template <class T>
    Task<> StoreDataAsync(std::string key, const T& data, CancellationToken token = {}) {
        return WriteAsync(std::move(key), Json::Write(data), std::move(token));
    }
    // Empty for a key that holds nothing.
    template <class T>
    std::optional<T> RestoreData(const std::string& key) {
        const auto text = Read(key);
        return text ? Json::Read<std::optional<T>>(*text) : std::nullopt;
    }
    // Whether there was anything.
    virtual Task<bool> RemoveDataAsync(std::string key) = 0;

protected:
    virtual Task<> WriteAsync(std::string key, std::string text, CancellationToken token) = 0;
    virtual std::optional<std::string> Read(const std::string& key) = 0;
};

}  // namespace Halcy::PersistentStorage
