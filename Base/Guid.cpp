/*
 * Makes, parses and prints 16-byte identifiers. Parse() and Text() are counterparts, and the JSON
 * codec reads through Parse(), so it takes the same forms and turns a failed parse into a
 * JsonError.
 */
#include "Base/Guid.h"

#include <unistd.h>

#include <charconv>

#include "Base/Crypto.h"

namespace Base {

Guid Guid::New() {
    Guid guid;
    if (::getentropy(guid._bytes.data(), guid._bytes.size()) != 0) {
        throw InvalidOperationError("The system gives no random bytes.");
    }
    // Sets the version and variant bits and keeps the rest random: 0xAB becomes 0x4B here, and
    // 0xFF becomes 0xBF in the next line.
    guid._bytes[6] = static_cast<std::uint8_t>(0x40 | (guid._bytes[6] & 0x0F));
    guid._bytes[8] = static_cast<std::uint8_t>(0x80 | (guid._bytes[8] & 0x3F));
    return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
    std::string digits(text);
    if (text.size() == 36) {
        // From the back, so that erasing one hyphen doesn't shift the places still to be checked.
        for (std::size_t hyphen : {23, 18, 13, 8}) {
            if (digits[hyphen] != '-') {
                return std::nullopt;
            }
            digits.erase(hyphen, 1);
        }
    }
    Guid guid;
    bool isGood = digits.size() == 32;
    for (std::size_t i = 0; isGood && i < guid._bytes.size(); i++) {
        const char* start = digits.data() + 2 * i;
        auto [end, error] = std::from_chars(start, start + 2, guid._bytes[i], 16);
        // "4g" stops after one digit and fails here.
        isGood = error == std::errc() && end == start + 2;
    }
    return isGood ? std::optional(guid) : std::nullopt;
}

std::string Guid::Digits() const {
    return Crypto::Hex({reinterpret_cast<const char*>(_bytes.data()), _bytes.size()});
}

std::string Guid::Text() const {
    auto text = Digits();
    for (std::size_t hyphen : {8, 13, 18, 23}) {
        text.insert(hyphen, 1, '-');
    }
    return text;
}

Guid Json::Codec<Guid>::Read(const JsonValue& json) {
    const auto* text = json.if_string();
    auto guid = text ? Guid::Parse(*text) : std::nullopt;
    if (!guid) {
        throw JsonError("", "is no identifier");
    }
    return *guid;
}

}  // namespace Base
