#include "Engine/Preferences.h"

#include "Base/Files.h"

namespace Engine {

Preferences& Preferences::Current() {
    static Preferences preferences;
    return preferences;
}

void Preferences::Open(std::filesystem::path file) {
    _values.clear();
    _isChanged = false;
    _file = std::move(file);
    if (!Files::Exists(_file)) {
        return;
    }
    try {
        _values = Json::Read<OrderedMap<std::string, JsonValue>>(Files::Read(_file));
    } catch (const JsonError&) {
        ReportUnhandled(std::current_exception());
        std::filesystem::rename(_file, _file.string() + ".damaged");
    }
}

void Preferences::Save() {
    if (_file.empty() || !_isChanged) {
        return;
    }
    Files::Write(_file, Json::WriteIndented(_values), Files::Private);
    _isChanged = false;
}

bool Preferences::Has(std::string_view key) const {
    return _values.contains(key);
}

std::string Preferences::Text(std::string_view key, std::string_view missing) const {
    auto found = _values.find(key);
    const auto* text = found == _values.end() ? nullptr : found->second.if_string();
    return std::string(text ? std::string_view(*text) : missing);
}

std::int64_t Preferences::Int(std::string_view key, std::int64_t missing) const {
    auto found = _values.find(key);
    const auto* number = found == _values.end() ? nullptr : found->second.if_int64();
    return number ? *number : missing;
}

void Preferences::Set(std::string_view key, std::string_view text) {
    Put(key, boost::json::string(text));
}

void Preferences::Set(std::string_view key, std::int64_t number) {
    Put(key, number);
}

void Preferences::Put(std::string_view key, JsonValue value) {
    auto& held = _values[std::string(key)];
    if (held != value) {
        held = std::move(value);
        _isChanged = true;
    }
}

void Preferences::Delete(std::string_view key) {
    _isChanged |= _values.erase(key) > 0;
}

void Preferences::DeleteAll() {
    _isChanged |= !_values.empty();
    _values.clear();
}

}  // namespace Engine
