#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "Base/Enums.h"
#include "Base/Numbers.h"
#include "Base/Time.h"

// Texts are UTF-8. What is said of letters' case holds for ASCII letters only.
namespace Base::Text {

namespace Detail {
std::string FromNumber(std::int64_t number);
std::string FromNumber(std::uint64_t number);
}  // namespace Detail

// Writes the shortest digits that are read back as the same number: 30.0 gives 30.
std::string From(double number);
std::string From(float number);
std::string From(UtcTime time);
inline std::string From(std::string text) {
    return text;
}
template <class T>
    requires std::convertible_to<const T&, std::string_view>
std::string From(const T& text) {
    return std::string(std::string_view(text));
}
// True, False, digits, an enum's name, or what the type's own Text() says.
template <class T>
    requires(!std::convertible_to<const T&, std::string_view>)
std::string From(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
        return value ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
        return std::string(1, value);
    } else if constexpr (std::signed_integral<T>) {
        return Detail::FromNumber(static_cast<std::int64_t>(value));
    } else if constexpr (std::integral<T>) {
        return Detail::FromNumber(static_cast<std::uint64_t>(value));
    } else if constexpr (std::is_enum_v<T>) {
        return Enums::Name(value);
    } else {
        return value.Text();
    }
}

// What fills a placeholder: by position, or by name with Named().
struct Argument {
    template <class T>
        requires(!std::same_as<T, Argument>)
    Argument(const T& value) : Value(From(value)) {}
    Argument(std::string name, std::string value) : Name(std::move(name)), Value(std::move(value)) {}
    std::string Name;
    std::string Value;
};
template <class T>
Argument Named(std::string name, const T& value) {
    return Argument(std::move(name), From(value));
}

// Fills {0} and {name}. Knows no format codes: format the value first. An unknown placeholder stays visible.
//     Text::Format("{0} of {total}", 3, Text::Named("total", 5))
std::string Format(std::string_view text, std::span<const Argument> arguments);
template <class... TArgs>
    requires(sizeof...(TArgs) > 0 && !(std::convertible_to<const TArgs&, std::span<const Argument>> || ...))
std::string Format(std::string_view text, const TArgs&... arguments) {
    const Argument all[] = {Argument(arguments)...};
    return Format(text, std::span<const Argument>(all));
}

// 1,234,567 whatever the device's language.
std::string Thousands(std::int64_t number);
// Rounded halves away from zero, judged on the decimal digits: 1.005 with two gives 1.01.
std::string AtMost(double number, int decimals);
std::string AtMost(float number, int decimals);
std::string Fixed(double number, int decimals);
std::string Fixed(float number, int decimals);

// Removes white space of any script at both ends.
std::string Trim(std::string_view text);
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);
// Card1Bingos: card1_bingos; XToGoCard: x_to_go_card.
std::string SnakeCase(std::string_view name);
// SkinName: skinName; URLPath: urlPath.
std::string CamelCase(std::string_view name);

// For lengths and hashes that are part of a format. Damaged bytes become U+FFFD, one each.
std::u16string Utf16Units(std::string_view text);
// Half a character becomes U+FFFD.
std::string FromUtf16(std::u16string_view units);
// The start of the text that has at most this many UTF-16 units; never half a character.
std::string Utf16Prefix(std::string_view text, std::size_t units);
// Returns the character at the position, and moves the position behind it. Damaged bytes give U+FFFD, one each.
char32_t NextCharacter(std::string_view text, std::size_t& position);
void AppendCharacter(std::string& text, char32_t character);

// ISO 8601 in UTC with up to seven decimals: 2024-05-01T12:30:00.5Z.
std::string Iso(UtcTime time);
// Any offset is taken into account; without one it is UTC. A date alone is its midnight.
std::optional<UtcTime> ParseIso(std::string_view text);
// Wed, 01 May 2024 12:30:00 GMT.
std::string HttpDate(UtcTime time);
std::optional<UtcTime> ParseHttpDate(std::string_view text);
// The offset of the device's time zone at that time: +02:00.
std::string LocalOffset(UtcTime time);

}  // namespace Base::Text
