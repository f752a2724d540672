/*
 * Looks headers up in a plain list, compared without regard to case, so their order and spelling
 * survive. Each call walks the entries from the front; Get() and Set() go by the first match, and
 * GetAll() keeps the order of the list.
 */
#include "Base/HeaderMap.h"

#include "Base/Text.h"

namespace Base {

const HeaderMap::Entry* HeaderMap::Find(std::string_view name) const {
    for (const auto& entry : _entries) {
        if (Text::EqualsIgnoreCase(entry.first, name)) {
            return &entry;
        }
    }
    return nullptr;
}

void HeaderMap::Set(std::string name, std::string value) {
    auto first = std::ranges::find_if(
        _entries, [&name](const Entry& entry) { return Text::EqualsIgnoreCase(entry.first, name); });
    if (first == _entries.end()) {
        Add(std::move(name), std::move(value));
        return;
    }
    // Later entries of the name go first, while the iterator is still valid: erasing behind it
    // doesn't move it. Setting A in A, B, A leaves A, B.
    _entries.erase(std::remove_if(first + 1, _entries.end(),
                                  [&name](const Entry& entry) { return Text::EqualsIgnoreCase(entry.first, name); }),
                   _entries.end());
    *first = {std::move(name), std::move(value)};
}

void HeaderMap::Remove(std::string_view name) {
    std::erase_if(_entries, [name](const Entry& entry) { return Text::EqualsIgnoreCase(entry.first, name); });
}

std::optional<std::string> HeaderMap::Get(std::string_view name) const {
    const auto* entry = Find(name);
    return entry ? std::optional(entry->second) : std::nullopt;
}

std::vector<std::string> HeaderMap::GetAll(std::string_view name) const {
    std::vector<std::string> values;
    for (const auto& [key, value] : _entries) {
        if (Text::EqualsIgnoreCase(key, name)) {
            values.push_back(value);
        }
    }
    return values;
}

}  // namespace Base
