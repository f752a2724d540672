#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include <tsl/ordered_map.h>
#include <tsl/ordered_set.h>

namespace Base {

namespace Detail {

// Lets texts be looked up without making a std::string of them.
struct TextHash {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class TKey>
using HashOf = std::conditional_t<std::is_same_v<TKey, std::string>, TextHash, std::hash<TKey>>;

}  // namespace Detail

// Keeps the order of insertion; replacing a value keeps its place, and erase() keeps the others' order. Adding leaves
// references valid, erasing does not. A value is changed through it.value() or map[key], never through it->second.
template <class TKey, class TValue>
class OrderedMap : public tsl::ordered_map<TKey, TValue, Detail::HashOf<TKey>, std::equal_to<>> {
public:
    using tsl::ordered_map<TKey, TValue, Detail::HashOf<TKey>, std::equal_to<>>::ordered_map;
    void unordered_erase(auto&&...) = delete;
};

// Keeps the order of insertion, also when something is erased.
template <class TKey>
class OrderedSet : public tsl::ordered_set<TKey, Detail::HashOf<TKey>, std::equal_to<>> {
public:
    using tsl::ordered_set<TKey, Detail::HashOf<TKey>, std::equal_to<>>::ordered_set;
    void unordered_erase(auto&&...) = delete;
};

}  // namespace Base
