#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "Base/Json.h"

namespace Base {

// A default one is all zeros, New() is random (version 4).
class Guid {
public:
    Guid() = default;
    static Guid New();
    // With hyphens or without, in any case.
    static std::optional<Guid> Parse(std::string_view text);

    // In lower case with hyphens: 123e4567-e89b-42d3-a456-426614174000.
    std::string Text() const;
    std::string Digits() const;

    bool IsEmpty() const { return *this == Guid(); }
    auto operator<=>(const Guid&) const = default;

private:
    friend struct std::hash<Guid>;
    std::array<std::uint8_t, 16> _bytes{};
};

template <>
struct Json::Codec<Guid> {
    static JsonValue Write(const Guid& guid) { return JsonValue(guid.Text()); }
    static Guid Read(const JsonValue& json);
};

}  // namespace Base

template <>
struct std::hash<Base::Guid> {
    std::size_t operator()(const Base::Guid& guid) const {
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(guid._bytes.data()), guid._bytes.size()});
    }
};
