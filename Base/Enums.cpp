/*
 * Translates between an enum's values, widened to 64 bits, and their declared names and wire
 * texts. The constructor fills the entries once, and the lookups return pointers into them, which
 * are good as long as the table lives.
 */
#include "Base/Enums.h"

#include "Base/Text.h"

namespace Base::Enums {

// No wireTexts means the usual names, while an empty list means that the enum is a number on the
// wire. Names are viewed and not copied, so their characters must outlive the table.
Table::Table(std::span<const std::pair<std::int64_t, const char*>> names, const WireTexts* wireTexts,
             std::int64_t smallest, std::int64_t largest)
    : _smallest(smallest), _largest(largest), _isNumberOnWire(wireTexts && wireTexts->empty()) {
    _entries.reserve(names.size());
    for (const auto& [value, name] : names) {
        _entries.push_back({value, name, Text::Upper(Text::SnakeCase(name))});
    }
    if (wireTexts) {
        for (const auto& text : *wireTexts) {
            // Goes through all entries, because several names may share one value.
            for (auto& entry : _entries) {
                if (entry.Value == text.Value) {
                    entry.Wire = text.Text;
                }
            }
        }
    }
}

const Table::Entry* Table::Find(std::int64_t value) const {
    // Most enums count up from their first value, so this tries the value as an index first.
    if (!_entries.empty() && value >= _entries.front().Value) {
        // Unsigned, because the distance between two values can exceed the signed range. For 1, 2,
        // 4 the value 4 gives index 3, which is past the end, and the search below finds it.
        auto index = static_cast<std::uint64_t>(value) - static_cast<std::uint64_t>(_entries.front().Value);
        if (index < _entries.size() && _entries[index].Value == value) {
            return &_entries[index];
        }
    }
    auto found = std::ranges::find(_entries, value, &Entry::Value);
    return found == _entries.end() ? nullptr : &*found;
}

template <class TMember>
static const Table::Entry* FindText(std::span<const Table::Entry> entries, std::string_view text, TMember member) {
    for (const auto& entry : entries) {
        if (entry.*member == text) {
            return &entry;
        }
    }
    // A second pass, so that an exact match further down wins over an earlier one that differs in
    // case.
    for (const auto& entry : entries) {
        if (Text::EqualsIgnoreCase(entry.*member, text)) {
            return &entry;
        }
    }
    return nullptr;
}

const Table::Entry* Table::Parse(std::string_view name) const {
    return FindText(_entries, name, &Entry::Name);
}

const Table::Entry* Table::ParseWire(std::string_view text) const {
    const auto* entry = FindText(_entries, text, &Entry::Wire);
    return entry ? entry : Parse(text);
}

std::string Table::Name(std::int64_t value) const {
    const auto* entry = Find(value);
    return entry ? std::string(entry->Name) : Text::From(value);
}

}  // namespace Base::Enums
