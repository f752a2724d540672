#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "Base/Collections.h"
#include "Base/Json.h"

namespace Engine {

using namespace Base;

// Small things the game remembers on this device. One private file with a copy, written by Save(): the window calls it
// on pause and on quit, so what must survive a crash is saved by whoever set it. Any thread may use it.
class Preferences {
public:
    // The preferences of this process. Without Open(), they are forgotten when it ends.
    static Preferences& Current();

    // Reads the file, or its copy where that is damaged; without either it is empty.
    void Open(std::filesystem::path file);
    // Replaces the file, if anything changed.
    void Save();

    bool Has(std::string_view key) const;
    // Returns `missing` also when the key holds the other kind.
    std::string Text(std::string_view key, std::string_view missing = "") const;
    std::int64_t Int(std::string_view key, std::int64_t missing = 0) const;
    void Set(std::string_view key, std::string_view text);
    void Set(std::string_view key, std::int64_t number);
    void Delete(std::string_view key);
    void DeleteAll();

private:
    // A copy of the preferences gets a mutex of its own.
    struct Mutex : std::mutex {
        Mutex() = default;
        Mutex(const Mutex&) {}
        Mutex& operator=(const Mutex&) { return *this; }
    };

    JsonValue Find(std::string_view key) const;
    void Put(std::string_view key, JsonValue value);

    mutable Mutex _mutex;
    std::filesystem::path _file;
    OrderedMap<std::string, JsonValue> _values;
    bool _isChanged = false;
};

}  // namespace Engine
