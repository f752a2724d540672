#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Base {

// An address in its parts. The path stays as written; the query's names and values are decoded, in order.
struct Uri {
    std::string Scheme;      // in lower case
    std::string UserInfo;    // as written
    std::string Host;        // in lower case; IPv6 without its brackets
    std::uint16_t Port = 0;  // by scheme if the text names none; 0 if the scheme has none
    std::string Path;
    std::vector<std::pair<std::string, std::string>> Query;
    std::string Fragment;

    // Throws an ArgumentError that does not quote the text.
    static Uri Parse(std::string_view text);
    static std::optional<Uri> TryParse(std::string_view text);

    std::string Text() const;
    // The first value of that name.
    std::optional<std::string> QueryValue(std::string_view name) const;

    // Encodes all but letters, digits and "-._~", as RFC 3986 says.
    static std::string Encode(std::string_view text);
    // For one part of a path or the name of a file: also encodes "." and "..", which would lead elsewhere.
    static std::string EncodeSegment(std::string_view text);
    // Like Encode, but writes a space as "+", as forms do.
    static std::string EncodeForm(std::string_view text);
    // A "%" without two digits stays.
    static std::string Decode(std::string_view text, bool plusIsSpace);

    bool operator==(const Uri&) const = default;
};

}  // namespace Base
