/*
 * Keeps named values in a plain vector that Find searches from the front; Set goes through Find
 * and overwrites a known entry, so a name occurs at most once.
 */
#include "Engine/Drawing/Look.h"

#include <algorithm>

namespace Engine {

const Look::Value* Look::Find(std::string_view name) const {
    auto found = std::ranges::find(_values, name, &std::pair<std::string, Value>::first);
    return found == _values.end() ? nullptr : &found->second;
}

float Look::Get(std::string_view name, float missing) const {
    const Value* value = Find(name);
    const float* number = value ? std::get_if<float>(value) : nullptr;
    return number ? *number : missing;
}

Colour Look::Get(std::string_view name, Colour missing) const {
    const Value* value = Find(name);
    const Colour* colour = value ? std::get_if<Colour>(value) : nullptr;
    return colour ? *colour : missing;
}

void Look::Set(std::string_view name, Value value) {
    if (const Value* known = Find(name)) {
        // Find returns a pointer to const, but Set is not a const method, so the cast only drops
        // what Find added.
        const_cast<Value&>(*known) = value;
    } else {
        _values.emplace_back(name, value);
    }
}

void Look::Remove(std::string_view name) {
    std::erase_if(_values, [&](const auto& value) { return value.first == name; });
}

}  // namespace Engine
