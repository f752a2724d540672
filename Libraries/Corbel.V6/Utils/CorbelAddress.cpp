/*
 * Turns configured addresses into full URIs and tidies paths. An address with a scheme is checked
 * and parsed in lower case; one without is parsed once to find its port, and again with the scheme
 * that the port implies.
 */
#include "Libraries/Corbel.V6/Utils/CorbelAddress.h"

namespace Corbel::V6 {

Uri ConvertToUri(const std::string& address) {
    constexpr std::string_view separator = "://";
    // Always throws, so the code after a call can rely on the checked condition. Without a '?',
    // find() gives npos and the whole address is shown.
    auto refuse = [&](const std::string& reason) {
        // A query may hold secrets.
        throw ArgumentError("address", "Invalid address: '" + address.substr(0, address.find('?')) + "'. " + reason);
    };
    auto parse = [&](const std::string& text) {
        auto uri = Uri::TryParse(text);
        if (!uri) {
            refuse("It can't be read");
        }
        return *uri;
    };

    auto lower = Text::Lower(address);
    auto found = lower.find(separator);
    if (found != std::string::npos) {
        auto scheme = lower.substr(0, found);
        if (lower.find(separator, found + separator.size()) != std::string::npos) {
            refuse("Unexpected '://' found");
        }
        if (scheme != "http" && scheme != "https") {
            refuse("Invalid scheme: " + scheme);
        }
        return parse(lower);
    }
    // The scheme is a mere placeholder that lets the parser find the port. "server.example" yields
    // 0, which means that none was given.
    auto port = parse("test://" + address).Port;
    if (port == 0) {
        refuse("Port or protocol is required");
    }
    if (port != 80 && port != 443) {
        refuse("Can't derive protocol from port '" + std::to_string(port) + "'");
    }
    return parse((port == 80 ? "http://" : "https://") + address);
}

std::string NormalizePath(std::string path) {
    // Only two slashes count as equal, so other doubled letters stay: "//a///b" becomes "/a/b".
    auto end = std::unique(path.begin(), path.end(), [](char a, char b) { return a == '/' && b == '/'; });
    path.erase(end, path.end());
    return path;
}

}  // namespace Corbel::V6
