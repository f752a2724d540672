#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace Base {

// The number that the text consists of. Gives none if the text is empty, if anything else stands in it, such as a blank
// or a leading "+", or if the number doesn't fit into T.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    const auto* end = text.data() + text.size();
    const auto [read, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && read == end ? std::optional(number) : std::nullopt;
}

}  // namespace Base
