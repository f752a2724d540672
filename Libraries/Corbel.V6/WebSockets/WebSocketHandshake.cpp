/*
 * Writes and checks the HTTP heads that come before the first frame, and does no input or output
 * itself. Request and ReadResponse belong together: both need the same options and key, because
 * the answer is checked against what was asked. TunnelRequest and CheckTunnelResponse do the same
 * for a proxy. The readers go through a head with TakeLine, which shortens the view it is given,
 * so each call continues where the last one stopped.
 */
#include "Libraries/Corbel.V6/WebSockets/WebSocketHandshake.h"

#include "Base/Crypto.h"
#include "Base/Text.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"

namespace Corbel::V6::WebSocketHandshake {

static constexpr std::string_view LineEnd = "\r\n";
static constexpr std::string_view Unable = "Unable to connect to the remote server";

[[noreturn]] static void Refuse(const std::string& reason) {
    throw WebSocketException(std::string(Unable) + " (" + reason + ")");
}

static std::string HostAndPort(const Uri& uri) {
    // A colon in the host means an IPv6 address, which needs brackets to set it apart from the
    // port: "::1" with port 443 becomes "[::1]:443".
    auto isV6 = uri.Host.find(':') != uri.Host.npos;
    return (isV6 ? "[" + uri.Host + "]" : uri.Host) + ":" + std::to_string(uri.Port);
}

static std::string Join(const std::vector<std::string>& items, const std::string& separator) {
    std::string text;
    for (const auto& item : items) {
        text += (text.empty() ? "" : separator) + item;
    }
    return text;
}

// Removes the next line from the text and returns it.
static std::string_view TakeLine(std::string_view& text) {
    // Without a line end, the rest of the text is the line. Once the text is used up, the result
    // is empty, which ends the callers' loops.
    auto end = text.find(LineEnd);
    auto line = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + LineEnd.size());
    return line;
}

std::string CreateKey() {
    // Base64 turns the 16 bytes into the 24 characters that are sent.
    return Crypto::Base64(Crypto::RandomBytes(16));
}

std::string Request(const Uri& uri, const ClientWebSocketOptions& options, const std::string& key) {
    std::string text;
    auto add = [&](const std::string& name, const std::string& value) {
        // A line break would end the header early and make the rest of the value a header of its
        // own.
        if ((name + value).find_first_of("\r\n") != std::string::npos) {
            throw ArgumentError("options", "A header has several lines.");
        }
        text += name + ": " + value + std::string(LineEnd);
    };
    auto target = uri;
    // A fragment is for the client only and isn't part of an HTTP request.
    target.Fragment.clear();
    auto address = target.Text();
    auto path = address.find_first_of("/?", uri.Scheme.size() + 3);
    text = "GET " + std::string(path == address.npos || address[path] == '?' ? "/" : "") +
           (path == address.npos ? "" : address.substr(path)) + " HTTP/1.1" + std::string(LineEnd);
    // A Host among the options replaces the one made from the address. The loop below leaves it
    // out, so that it is sent only once.
    add("Host", options.Headers.Get("Host").value_or(HostAndPort(uri)));
    add("Connection", "Upgrade");
    add("Upgrade", "websocket");
    add("Sec-WebSocket-Version", "13");
    add("Sec-WebSocket-Key", key);
    if (!options.Extensions.empty()) {
        // Joined as one extension with its parameters. A comma would start another extension.
        add("Sec-WebSocket-Extensions", Join(options.Extensions, "; "));
    }
    for (const auto& [name, value] : options.Headers) {
        if (!Text::EqualsIgnoreCase(name, "Host")) {
            add(name, value);
        }
    }
    if (!options.SubProtocols.empty()) {
        add("Sec-WebSocket-Protocol", Join(options.SubProtocols, ", "));
    }
    return text + std::string(LineEnd);
}

static void CheckStatus(std::string_view line) {
    constexpr std::string_view version = "HTTP/1.1 ";
    // The minimum keeps substr from throwing when the line is shorter than the version. "HTTP/1.1
    // 101 Switching Protocols" gives "101".
    auto digits = line.substr(std::min(version.size(), line.size()), 3);
    if (line.empty()) {
        Refuse("Empty status line");
    }
    if (!line.starts_with(version) || digits.size() < 3 ||
        !std::ranges::all_of(digits, [](unsigned char c) { return std::isdigit(c); })) {
        throw WebSocketException("Wrong status line '" + std::string(line) + "'");
    }
    // Statuses such as 403 get their own exception type, so callers can tell them from a 503,
    // which ends in Refuse.
    if (digits[0] == '4') {
        throw WebSocketInvalidRequestException("Received " + std::string(digits) +
                                               " status code in web socket upgrade response.");
    }
    if (digits != "101") {
        Refuse("Wrong status code '" + std::string(digits) + "'");
    }
}

// A header that must come exactly once, with this value.
struct Expected {
    std::string_view Name;
    std::string Value;
    bool IsFound = false;

    // Called for every header line, so other names are passed over. A repeated header is refused
    // even if its value is right.
    void Check(std::string_view name, std::string_view value) {
        if (!Text::EqualsIgnoreCase(name, Name)) {
            return;
        }
        if (std::exchange(IsFound, true)) {
            Refuse("Header '" + std::string(name) + "' already found");
        }
        if (!Text::EqualsIgnoreCase(value, Value)) {
            throw WebSocketException("The '" + std::string(Name) + "' header value '" + std::string(value) +
                                     "' is invalid.");
        }
    }
};

static std::string AcceptProtocol(const std::string& accepted, const std::string& value,
                                  const std::vector<std::string>& requested) {
    auto found =
        std::ranges::find_if(requested, [&](const auto& protocol) { return Text::EqualsIgnoreCase(protocol, value); });
    // `accepted` is what an earlier header has set, so a second protocol header fails as well.
    if (found == requested.end() || !accepted.empty()) {
        throw WebSocketException("The WebSocket client request requested '" + Join(requested, ", ") +
                                 "' protocol(s), but server is only accepting '" + value + "' protocol(s).");
    }
    // Returns the spelling that the client used, whatever letter case the server chose.
    return *found;
}

static void AppendExtensions(std::vector<std::string>& extensions, std::string_view value) {
    while (!value.empty()) {
        // Splits at semicolons too, so parameters become entries of their own:
        // "permessage-deflate; server_no_context_takeover" gives two, and the agreement's Has
        // finds the plain name.
        auto end = std::min(value.find_first_of(",;"), value.size());
        if (auto extension = Text::Trim(value.substr(0, end)); !extension.empty()) {
            extensions.push_back(std::move(extension));
        }
        // The last item has no separator behind it, and remove_prefix must not go past the end.
        value.remove_prefix(std::min(end + 1, value.size()));
    }
}

WebSocketAgreement ReadResponse(std::string_view response, const ClientWebSocketOptions& options,
                                const std::string& key) {
    CheckStatus(TakeLine(response));
    // RFC 6455 has the server append this fixed text to the key and return the hash. Only an
    // answer to this very request can match. The key goes in as the text that was sent, not as its
    // decoded bytes.
    auto accept = Crypto::Base64(Crypto::Sha1(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11"));
    Expected expected[] = {{"Upgrade", "websocket"}, {"Connection", "Upgrade"}, {"Sec-WebSocket-Accept", accept}};
    WebSocketAgreement agreement;
    for (auto line = TakeLine(response); !line.empty(); line = TakeLine(response)) {
        auto colon = line.find(':');
        if (colon == line.npos) {
            throw WebSocketException("Invalid header " + std::string(line));
        }
        auto name = Text::Trim(line.substr(0, colon));
        auto value = Text::Trim(line.substr(colon + 1));
        for (auto& header : expected) {
            header.Check(name, value);
        }
        // An empty protocol header counts as none. Extensions may be spread over several headers,
        // so they are added up.
        if (Text::EqualsIgnoreCase(name, "Sec-WebSocket-Protocol") && !value.empty()) {
            agreement.SubProtocol = AcceptProtocol(agreement.SubProtocol, value, options.SubProtocols);
        } else if (Text::EqualsIgnoreCase(name, "Sec-WebSocket-Extensions")) {
            AppendExtensions(agreement.Extensions, value);
        }
    }
    // A missing header is known only after the last line.
    for (const auto& header : expected) {
        if (!header.IsFound) {
            Refuse(std::string(header.Name) + " not found");
        }
    }
    return agreement;
}

std::string TunnelRequest(const Uri& uri) {
    // The proxy learns only host and port, as in "CONNECT example.com:443 HTTP/1.1", not the path
    // or the query.
    auto target = HostAndPort(uri);
    return "CONNECT " + target + " HTTP/1.1\r\nHost: " + target + "\r\n\r\n";
}

void CheckTunnelResponse(std::string_view response) {
    constexpr std::string_view good = "HTTP/1.1 200";
    auto line = TakeLine(response);
    // The status has to end after its three digits. "HTTP/1.1 200" and "HTTP/1.1 200 OK" pass, but
    // "HTTP/1.1 2000" doesn't.
    if (!line.starts_with(good) || (line.size() > good.size() && line[good.size()] != ' ')) {
        Refuse("Wrong status line '" + std::string(line) + "'");
    }
}

std::string ForLogs(std::string_view text) {
    auto first = TakeLine(text);
    // Cuts a request line at its query, and the HTTP version goes with it: "GET /a?b=c HTTP/1.1"
    // becomes "GET /a". A line without a question mark stays whole.
    std::string result(first.substr(0, first.find('?')));
    for (auto line = TakeLine(text); !line.empty(); line = TakeLine(text)) {
        auto name = Text::Lower(line.substr(0, line.find(':')));
        // Matches part of the lowered name, so both Cookie and Set-Cookie are left out, in any
        // letter case.
        if (name.find("cookie") == name.npos) {
            result += "\n" + std::string(line);
        }
    }
    return result;
}

}  // namespace Corbel::V6::WebSocketHandshake
