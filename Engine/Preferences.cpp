/*
 * Keeps the values in one map under a mutex, with a flag telling whether the map differs from the
 * file. Open() replaces the map and clears the flag, changes raise it, and Save() writes only
 * while it is raised. Reads go through Find(), which hands out copies, so callers inspect a value
 * without holding the lock.
 */
#include "Engine/Preferences.h"

#include "Base/DoubledFile.h"

namespace Engine {

Preferences& Preferences::Current() {
    static Preferences preferences;
    return preferences;
}

// Serves Open() twice: as the test of whether a file's content is usable, and as the parser of the
// content chosen.
static std::optional<OrderedMap<std::string, JsonValue>> TryRead(const std::string& text) {
    try {
        return Json::Read<OrderedMap<std::string, JsonValue>>(text);
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

void Preferences::Open(std::filesystem::path file) {
    const auto text = DoubledFile::Read(file, [](const std::string& content) { return TryRead(content).has_value(); });
    auto values = TryRead(text.value_or("{}")).value_or(OrderedMap<std::string, JsonValue>());
    // Taken only after reading and parsing, so other threads don't wait for the disk.
    const std::lock_guard lock(_mutex);
    _values = std::move(values);
    _file = std::move(file);
    _isChanged = false;
}

void Preferences::Save() {
    const std::lock_guard lock(_mutex);
    if (_file.empty() || !_isChanged) {
        return;
    }
    DoubledFile::Write(_file, Json::WriteIndented(_values));
    // Cleared only after the write, so if that throws, the next Save() tries again.
    _isChanged = false;
}

bool Preferences::Has(std::string_view key) const {
    const std::lock_guard lock(_mutex);
    return _values.contains(key);
}

JsonValue Preferences::Find(std::string_view key) const {
    const std::lock_guard lock(_mutex);
    auto found = _values.find(key);
    // A missing key gives a JSON null, which is neither string nor integer, so Text() and Int()
    // fall back to `missing`.
    return found == _values.end() ? JsonValue() : found->second;
}

std::string Preferences::Text(std::string_view key, std::string_view missing) const {
    const auto value = Find(key);
    // Points into the local copy, so the result is built as a string of its own before that copy
    // goes.
    const auto* text = value.if_string();
    return std::string(text ? std::string_view(*text) : missing);
}

std::int64_t Preferences::Int(std::string_view key, std::int64_t missing) const {
    const auto value = Find(key);
    const auto* number = value.if_int64();
    return number ? *number : missing;
}

void Preferences::Set(std::string_view key, std::string_view text) {
    Put(key, boost::json::string(text));
}

void Preferences::Set(std::string_view key, std::int64_t number) {
    Put(key, number);
}

void Preferences::Put(std::string_view key, JsonValue value) {
    const std::lock_guard lock(_mutex);
    // A new key starts as null, which differs from any text or number and so counts as a change.
    // Setting an equal value again leaves the flag alone.
    auto& held = _values[std::string(key)];
    if (held != value) {
        held = std::move(value);
        _isChanged = true;
    }
}

void Preferences::Delete(std::string_view key) {
    const std::lock_guard lock(_mutex);
    // Deleting an absent key must not lower the flag while an earlier change is still unsaved.
    _isChanged |= _values.erase(key) > 0;
}

void Preferences::DeleteAll() {
    const std::lock_guard lock(_mutex);
    // Has to look before the map is cleared, or the change would go unnoticed.
    _isChanged |= !_values.empty();
    _values.clear();
}

}  // namespace Engine
