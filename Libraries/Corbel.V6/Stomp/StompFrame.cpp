/*
 * Converts between frames and the bytes of one transport message, and works out heart-beat
 * intervals. Writing escapes the header names and values and ends the frame with a null byte.
 * Reading cuts the bytes at the first null byte, repairs damaged characters, splits the head from
 * the body at the first empty line and takes the head apart line by line. Names and values are
 * unescaped only after the split, so an escaped colon or newline can't be taken for a separator.
 */
#include "Libraries/Corbel.V6/Stomp/StompFrame.h"

#include "Base/ParseNumber.h"
#include "Base/Text.h"

namespace Corbel::V6 {

static void AppendEscaped(std::string& result, std::string_view text) {
    for (char c : text) {
        if (c == '\\') {
            result += "\\\\";
        } else if (c == '\n') {
            result += "\\n";
        } else if (c == ':') {
            result += "\\c";
        } else {
            result += c;
        }
    }
}

// Goes through the text once and skips both characters of an escape, so an escaped backslash can't
// begin another one: two backslashes and an n become a backslash and an n, not a newline. Unknown
// escapes and a backslash at the end stay as they are.
static std::string Unescape(std::string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); i++) {
        auto next = text[i] == '\\' && i + 1 < text.size() ? text[i + 1] : '\0';
        if (next == '\\' || next == 'n' || next == 'c') {
            result += next == 'n' ? '\n' : next == 'c' ? ':' : '\\';
            i++;
        } else {
            result += text[i];
        }
    }
    return result;
}

// Replaces damaged bytes by U+FFFD.
static std::string MakeReadable(std::string_view text) {
    // Collects the bits of all bytes, so one pass without branches tells whether any byte is 0x80
    // or above.
    unsigned char all = 0;
    for (unsigned char c : text) {
        all |= c;
    }
    // Most texts are plain ASCII, and copying them is much faster.
    if (all < 0x80) {
        return std::string(text);
    }
    auto isPlain = [](unsigned char c) { return c < 0x80; };
    std::string result;
    result.reserve(text.size());
    // Each round copies a run of ASCII and then one decoded character. The loop relies on
    // NextCharacter() to move position forward.
    for (std::size_t position = 0; position < text.size();) {
        auto start = position;
        position = std::find_if_not(text.begin() + start, text.end(), isPlain) - text.begin();
        result += text.substr(start, position - start);
        if (position < text.size()) {
            Text::AppendCharacter(result, Text::NextCharacter(text, position));
        }
    }
    return result;
}

static StompCommand ParseCommand(std::string_view text) {
    for (const auto& entry : Enums::TableOf<StompCommand>().Entries()) {
        if (entry.Wire == text) {
            return static_cast<StompCommand>(entry.Value);
        }
    }
    throw StompValidationException("Unknown STOMP command: " + std::string(text));
}

// The reference points into the frame, so it must not outlive it. Only the empty text for a
// missing header is static.
const std::string& StompFrame::Header(std::string_view name) const {
    static const std::string none;
    auto header = Headers.find(name);
    return header != Headers.end() ? header->second : none;
}

std::string StompFrame::Write() const {
    if (Command == StompCommand::Heartbeat) {
        return "\n";
    }
    std::string text;
    text.reserve(Body.size() + 256);
    text += Enums::TableOf<StompCommand>().Find(static_cast<std::int64_t>(Command))->Wire;
    text += '\n';
    for (const auto& [name, value] : Headers) {
        AppendEscaped(text, name);
        text += ':';
        AppendEscaped(text, value);
        text += '\n';
    }
    text += '\n';
    text += Body;
    text += '\0';
    return text;
}

StompFrame StompFrame::Read(std::string_view bytes) {
    if (bytes.empty()) {
        throw StompValidationException("Not a STOMP message: array length is zero");
    }
    if (bytes == "\n") {
        return {};
    }
    auto end = bytes.find('\0');
    if (end == bytes.npos) {
        throw StompValidationException("Not a STOMP message: no null byte at the end");
    }
    auto text = MakeReadable(bytes.substr(0, end));
    auto headEnd = text.find("\n\n");
    if (headEnd == text.npos) {
        throw StompValidationException("Not a STOMP message: can't find double newline.");
    }
    auto lines = std::string_view(text).substr(0, headEnd);
    // Cuts the next line off the front of lines. The last line has no newline after it, and
    // std::min keeps the cut within the text: for "a:b" it removes 3 characters, not 4.
    auto takeLine = [&] {
        auto line = lines.substr(0, lines.find('\n'));
        lines.remove_prefix(std::min(line.size() + 1, lines.size()));
        return line;
    };
    StompFrame frame{.Command = ParseCommand(takeLine())};
    while (!lines.empty()) {
        auto line = takeLine();
        // A colon inside a name or value arrives as an escape, so a valid line has exactly one.
        auto colon = line.find(':');
        if (colon == line.npos || line.find(':', colon + 1) != line.npos) {
            throw StompValidationException("Invalid header format: " + std::string(line));
        }
        // If several headers have the same name, the first one counts.
        frame.Headers.emplace(Unescape(line.substr(0, colon)), Unescape(line.substr(colon + 1)));
    }
    if (frame.Command == StompCommand::Heartbeat) {
        return {};
    }
    // The views in lines point into text, so it may change only now that the headers are copied.
    // The 2 stands for the double newline.
    text.erase(0, headEnd + 2);
    frame.Body = std::move(text);
    return frame;
}

std::string StompFrame::Text() const {
    auto text = Enums::Name(Command) + ":";
    for (const auto& [name, value] : Headers) {
        text += name + "=" + value + " ";
    }
    return text;
}

// Accepts spaces around the number and one plus sign before it. A number too large for an int
// throws like any other text that can't be parsed.
static int ParseInterval(std::string_view text) {
    auto trimmed = Text::Trim(text);
    auto number = ParseNumber<int>(std::string_view(trimmed).substr(trimmed.starts_with('+') ? 1 : 0));
    if (!number) {
        throw StompException("Heart-beats need a number: " + trimmed);
    }
    return *number;
}

StompHeartbeat StompHeartbeat::Parse(std::string_view text) {
    auto comma = text.find(',');
    if (comma == text.npos || text.find(',', comma + 1) != text.npos) {
        return {};
    }
    return {ParseInterval(text.substr(0, comma)), ParseInterval(text.substr(comma + 1))};
}

// Compares crosswise, because what one side sends the other receives. An offer of 10000,10000 and
// the answer 5000,20000 give max(10000, 20000) = 20000 for sending and max(10000, 5000) = 10000
// for receiving. A zero on either side turns that direction off.
StompHeartbeat StompHeartbeat::NegotiateWith(const StompHeartbeat& server) const {
    auto slower = [](int ours, int theirs) { return ours == 0 || theirs == 0 ? 0 : std::max(ours, theirs); };
    return {slower(SendIntervalMs, server.ReceiveIntervalMs), slower(ReceiveIntervalMs, server.SendIntervalMs)};
}

}  // namespace Corbel::V6
