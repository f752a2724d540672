#pragma once

#include <array>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>

// Names of enums that BOOST_DESCRIBE_ENUM describes. On the wire a name is written in upper snake case
// ("FOUR_CORNERS"), unless a function beside the enum says otherwise:
//
//     inline Enums::WireTexts WireNames(Pattern) { return {{Pattern::FourCorners, "corners"}}; }  // others as usual
//     inline Enums::WireTexts WireNames(SkuId) { return {}; }  // a number
namespace Base::Enums {

struct WireText {
    template <class TEnum>
    constexpr WireText(TEnum value, std::string_view text) : Value(static_cast<std::int64_t>(value)), Text(text) {}
    std::int64_t Value;
    std::string_view Text;
};
using WireTexts = std::vector<WireText>;

// The names of one enum, for code that does not know its type.
class Table {
public:
    struct Entry {
        std::int64_t Value;
        std::string_view Name;
        std::string Wire;
    };

    Table(std::span<const std::pair<std::int64_t, const char*>> names, const WireTexts* wireTexts,
          std::int64_t smallest, std::int64_t largest);

    std::span<const Entry> Entries() const { return _entries; }
    // Null for a value that the enum doesn't have.
    const Entry* Find(std::int64_t value) const;
    // The declared name, exactly or else ignoring case.
    const Entry* Parse(std::string_view name) const;
    // Looks for the text among the wire texts first, then among the declared names.
    const Entry* ParseWire(std::string_view text) const;
    std::string Name(std::int64_t value) const;

    bool IsNumberOnWire() const { return _isNumberOnWire; }
    bool Holds(std::int64_t value) const { return value >= _smallest && value <= _largest; }

private:
    std::vector<Entry> _entries;
    std::int64_t _smallest;
    std::int64_t _largest;
    bool _isNumberOnWire;
};

namespace Detail {

template <class TEnum, template <class...> class TList, class... TEntries>
Table MakeTable(TList<TEntries...>) {
    using Number = std::underlying_type_t<TEnum>;
    constexpr auto largest = std::numeric_limits<Number>::max();
    const std::array<std::pair<std::int64_t, const char*>, sizeof...(TEntries)> names{
        {{static_cast<std::int64_t>(TEntries::value), TEntries::name}...}};
    constexpr auto smallest = static_cast<std::int64_t>(std::numeric_limits<Number>::min());
    constexpr auto limit = std::is_same_v<Number, std::uint64_t> ? std::numeric_limits<std::int64_t>::max()
                                                                 : static_cast<std::int64_t>(largest);
    if constexpr (requires { WireNames(TEnum{}); }) {
        const WireTexts texts = WireNames(TEnum{});
        return Table(names, &texts, smallest, limit);
    } else {
        return Table(names, nullptr, smallest, limit);
    }
}

}  // namespace Detail

template <class TEnum>
const Table& TableOf() {
    static_assert(boost::describe::has_describe_enumerators<TEnum>::value, "BOOST_DESCRIBE_ENUM is missing.");
    static const Table table = Detail::MakeTable<TEnum>(boost::describe::describe_enumerators<TEnum>());
    return table;
}

// The declared name, or the number for a value that the enum doesn't have.
template <class TEnum>
std::string Name(TEnum value) {
    return TableOf<TEnum>().Name(static_cast<std::int64_t>(value));
}

// Reads a declared name, exactly or else ignoring case. Numbers aren't read.
template <class TEnum>
std::optional<TEnum> Parse(std::string_view name) {
    const auto* entry = TableOf<TEnum>().Parse(name);
    return entry ? std::optional(static_cast<TEnum>(entry->Value)) : std::nullopt;
}

// Every value in the order of declaration.
template <class TEnum>
std::span<const TEnum> All() {
    static constexpr auto values = []<template <class...> class TList, class... TEntries>(TList<TEntries...>) {
        return std::array<TEnum, sizeof...(TEntries)>{TEntries::value...};
    }(boost::describe::describe_enumerators<TEnum>());
    return values;
}

}  // namespace Base::Enums
