/*
 * Splits an address into its parts and joins them again. TryParse works on views of the text and
 * cuts pieces off, so the order of its steps decides which separators count. Text() encodes the
 * query anew, so the result can differ from what was parsed: "?x" comes back as "?x=". Path, user
 * info and fragment are written as they stand.
 */
#include "Base/Uri.h"

#include <charconv>

#include "Base/Errors.h"
#include "Base/ParseNumber.h"
#include "Base/Text.h"

namespace Base {

// Expects lower case. 0 means that the scheme has no known port, which also lets TryParse accept
// an empty host.
static std::uint16_t PortOf(std::string_view scheme) {
    return scheme == "https" || scheme == "wss" ? 443 : scheme == "http" || scheme == "ws" ? 80 : 0;
}

Uri Uri::Parse(std::string_view text) {
    auto uri = TryParse(text);
    return uri ? *uri : throw ArgumentError("text", "This is no address.");
}

// Removes the part before the separator, and the separator itself, and returns that part. Returns the whole text if
// there is no separator.
static std::string_view Cut(std::string_view& text, std::string_view separator) {
    auto end = text.find(separator);
    auto part = text.substr(0, end);
    // The separator must be looked for before this, as `part` still views the old text: cutting
    // "a=1" at "=" returns "a" and leaves "1".
    text = end == text.npos ? std::string_view() : text.substr(end + separator.size());
    return part;
}

std::optional<Uri> Uri::TryParse(std::string_view text) {
    auto schemeEnd = text.find("://");
    // Bytes from 0x80 pass, so UTF-8 is accepted; the unsigned parameter keeps them from looking
    // negative.
    bool isPrintable = std::ranges::all_of(text, [](unsigned char c) { return c > ' ' && c != 0x7F; });
    if (schemeEnd == text.npos || schemeEnd == 0 || !isPrintable) {
        return std::nullopt;
    }
    Uri uri;
    uri.Scheme = Text::Lower(Cut(text, "://"));
    bool isScheme = std::ranges::all_of(
        uri.Scheme, [](unsigned char c) { return std::isalnum(c) || c == '+' || c == '-' || c == '.'; });
    // The fragment goes first, because a "?" or "/" in it has no meaning.
    std::string_view rest = Cut(text, "#");
    uri.Fragment = text;

    auto authority = rest.substr(0, rest.find_first_of("/?"));
    rest.remove_prefix(authority.size());
    // Some programs take a backslash for a slash, so it could hide the real host.
    if (authority.find('\\') != authority.npos) {
        return std::nullopt;
    }
    // The last "@" counts, as for everybody else who reads it: "https://trusted@other" leads to "other".
    if (auto at = authority.rfind('@'); at != authority.npos) {
        uri.UserInfo = authority.substr(0, at);
        authority.remove_prefix(at + 1);
    }
    // Looked for after the user info is gone, which may hold a colon of its own.
    auto colon = authority.rfind(':');
    if (authority.starts_with('[')) {
        auto end = authority.find(']');
        if (end == authority.npos) {
            return std::nullopt;
        }
        uri.Host = Text::Lower(authority.substr(1, end - 1));
        authority.remove_prefix(end + 1);
        // Only ":8080" or nothing may be left after the bracket, so the colon is at 0 or missing;
        // "[::1]x" is refused.
        colon = authority.starts_with(':') ? 0 : authority.npos;
        // Looks at the characters only, not at the number of groups. The dot allows an IPv4
        // ending.
        bool isAddress =
            uri.Host.find(':') != uri.Host.npos && uri.Host.find_first_not_of("0123456789abcdef:.") == uri.Host.npos;
        if (!isAddress || (colon != 0 && !authority.empty())) {
            return std::nullopt;
        }
    } else {
        uri.Host = Text::Lower(authority.substr(0, colon));
        // An IPv6 address without brackets ends up here: "::1" is split at its last colon, and the
        // host ":" is refused.
        if (uri.Host.find_first_of(":[]") != uri.Host.npos) {
            return std::nullopt;
        }
    }
    uri.Port = PortOf(uri.Scheme);
    if (colon != authority.npos && colon + 1 < authority.size()) {
        const auto port = ParseNumber<decltype(uri.Port)>(authority.substr(colon + 1));
        if (!port) {
            return std::nullopt;
        }
        uri.Port = *port;
    }
    if (!isScheme || (uri.Host.empty() && PortOf(uri.Scheme) != 0)) {
        return std::nullopt;
    }
    uri.Path = Cut(rest, "?");
    while (!rest.empty()) {
        auto value = Cut(rest, "&");
        if (!value.empty()) {
            auto name = Cut(value, "=");
            // Decoded only after the splitting, so that "%26" becomes an "&" within a value and
            // doesn't start a new pair. Further "=" belong to the value: "a=b=c" gives "a" and
            // "b=c".
            uri.Query.emplace_back(Decode(name, true), Decode(value, true));
        }
    }
    return uri;
}

std::string Uri::Text() const {
    std::string text = Scheme + "://" + (UserInfo.empty() ? "" : UserInfo + "@");
    text += Host.find(':') == Host.npos ? Host : "[" + Host + "]";
    if (Port != PortOf(Scheme)) {
        text += ":" + Text::From(Port);
    }
    text += Path;
    char separator = '?';
    for (const auto& [name, value] : Query) {
        text += separator + Encode(name) + "=" + Encode(value);
        separator = '&';
    }
    return text + (Fragment.empty() ? "" : "#" + Fragment);
}

std::optional<std::string> Uri::QueryValue(std::string_view name) const {
    for (const auto& [key, value] : Query) {
        if (key == name) {
            return value;
        }
    }
    return std::nullopt;
}

std::string Uri::Encode(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string result;
    for (char c : text) {
        auto byte = static_cast<unsigned char>(c);
        // The limit comes first, so that the locale can't make letters of higher bytes. UTF-8 is
        // encoded byte by byte: "ä" becomes "%C3%A4".
        bool isPlain =
            byte < 0x80 && (std::isalnum(byte) || std::string_view("-._~").find(c) != std::string_view::npos);
        if (isPlain) {
            result += c;
        } else {
            result += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return result;
}

std::string Uri::EncodeSegment(std::string_view text) {
    return text == "." ? "%2E" : text == ".." ? "%2E%2E" : Encode(text);
}

// Encodes the pieces between the spaces, so that a real "+" becomes "%2B" and stays distinct: "a
// b+c" gives "a+b%2Bc".
std::string Uri::EncodeForm(std::string_view text) {
    std::string result;
    while (true) {
        auto space = text.find(' ');
        result += Encode(text.substr(0, space));
        if (space == text.npos) {
            return result;
        }
        result += '+';
        text.remove_prefix(space + 1);
    }
}

std::string Uri::Decode(std::string_view text, bool plusIsSpace) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); i++) {
        unsigned char byte = 0;
        const char* start = text.data() + i + 1;
        // Both characters must be there and be read as digits: "%4G" stops after one and stays, as
        // does "100%". Decodes once only, so "%2541" gives "%41".
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(start, start + 2, byte, 16).ptr == start + 2) {
            result += static_cast<char>(byte);
            i += 2;
        } else {
            result += text[i] == '+' && plusIsSpace ? ' ' : text[i];
        }
    }
    return result;
}

}  // namespace Base
