/*
 * Converts between Stomp frames and their bytes: a command line, header lines, a blank line, then
 * the body up to a zero byte. Header names and values are escaped on writing and unescaped on
 * reading, so a colon or line break in them can't pass for a separator. A lone newline stands for
 * a frame without a command.
 */
#include "Backend/Stomp.h"

#include <array>

namespace Backend {

static constexpr std::array<std::pair<char, char>, 4> Escapes{{{'\\', '\\'}, {'\n', 'n'}, {':', 'c'}, {'\r', 'r'}}};

static std::string Escape(const std::string& text) {
    std::string result;
    for (const char c : text) {
        const auto* found = std::ranges::find(Escapes, c, &std::pair<char, char>::first);
        result += found != Escapes.end() ? std::string{'\\', found->second} : std::string(1, c);
    }
    return result;
}

static std::string Unescape(const std::string& text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); i++) {
        const auto* found = text[i] == '\\' && i + 1 < text.size()
                                ? std::ranges::find(Escapes, text[i + 1], &std::pair<char, char>::second)
                                : Escapes.end();
        result += found != Escapes.end() ? found->first : text[i];
        // Skips the escape's second character, so an escaped backslash followed by n doesn't turn
        // into a line break. Unknown escapes stay as they are.
        i += found != Escapes.end() ? 1 : 0;
    }
    return result;
}

std::string Stomp::Header(std::string_view name) const {
    const auto header = Headers.find(name);
    return header != Headers.end() ? header->second : "";
}

std::string Stomp::Write() const {
    if (Command.empty()) {
        return "\n";
    }
    auto text = Command + "\n";
    for (const auto& [name, value] : Headers) {
        text += Escape(name) + ":" + Escape(value) + "\n";
    }
    // The zero is added as a char, since the literal "\0" would append nothing.
    return text + "\n" + Body + '\0';
}

std::optional<Stomp> Stomp::Read(const std::string& bytes) {
    if (bytes == "\n") {
        return Stomp();
    }
    const auto headEnd = bytes.find("\n\n");
    const auto end = bytes.find('\0');
    if (headEnd == std::string::npos || end == std::string::npos || headEnd > end) {
        return std::nullopt;
    }
    std::istringstream lines(bytes.substr(0, headEnd));
    // The 2 skips both newlines: in "A\n\nhi\0", headEnd is 1 and end is 5, which leaves 5 - 1 - 2
    // = 2 bytes of body.
    Stomp frame{.Body = bytes.substr(headEnd + 2, end - headEnd - 2)};
    std::getline(lines, frame.Command);
    for (std::string line; std::getline(lines, line);) {
        const auto colon = line.find(':');
        if (colon == std::string::npos) {
            return std::nullopt;
        }
        frame.Headers.emplace(Unescape(line.substr(0, colon)), Unescape(line.substr(colon + 1)));
    }
    return frame;
}

}  // namespace Backend
