/*
 * Turns a link into the commands that it names, or into an empty list. The escapes are checked on
 * the raw text, then the link is parsed and compared with the two accepted forms. Only then are
 * the commands gathered from the query, each with the parameters that have its name as their
 * prefix.
 */
#include "Kavo/Features/Dev/DeepLinks/DevDeepLinkParser.h"

#include "Base/Uri.h"

namespace Kavo::Features::Dev {

// Only grantTermsConsent, in any letter case, is due early; any other name, known or not, waits
// for the app's data.
DevDeepLinkCommandPhase DevDeepLinkCommandRequest::Phase() const {
    return Text::EqualsIgnoreCase(Name, "grantTermsConsent") ? DevDeepLinkCommandPhase::AppScopeInitialized
                                                             : DevDeepLinkCommandPhase::AppDataInitialized;
}

namespace DevDeepLinkParser {

static bool HasValidEscapeSequences(std::string_view text) {
    // The letter is taken as unsigned because isxdigit must not get a negative value, which a byte
    // above 127 could become.
    const auto isDigit = [](unsigned char letter) { return std::isxdigit(letter) != 0; };
    // Each step skips the escape just checked. "%2B" passes, "%2" and "%2g" fail. The length is
    // checked first, so that the two digits are read only where they exist.
    for (auto sign = text.find('%'); sign != text.npos; sign = text.find('%', sign + 3)) {
        if (sign + 2 >= text.size() || !isDigit(text[sign + 1]) || !isDigit(text[sign + 2])) {
            return false;
        }
    }
    return true;
}

static bool IsForDevelopers(const Uri& link, const std::string& oneLinkHost) {
    if (link.Scheme == "kavoplay") {
        return link.Host == "dev";
    }
    // Only the configured host needs lowering, since Uri gives scheme and host in lower case.
    return link.Scheme == "https" && link.Host == Text::Lower(oneLinkHost) &&
           std::ranges::any_of(link.Query, [](const auto& pair) {
               return pair.first == "deep_link_value" && Text::EqualsIgnoreCase(pair.second, "dev");
           });
}

// If a link names a command twice, both get the same parameters.
static std::string ParametersOf(const std::string& command, const Uri& link) {
    const auto prefix = command + ".";
    boost::json::object parameters;
    for (const auto& [name, value] : link.Query) {
        // The size check leaves out a bare prefix: for the command a, "a.x=1" gives the parameter
        // x and "a.=1" gives none. If a parameter comes twice, its last value stays.
        if (name.starts_with(prefix) && name.size() > prefix.size()) {
            parameters[name.substr(prefix.size())] = value;
        }
    }
    return parameters.empty() ? "" : Json::Write(JsonValue(parameters));
}

std::vector<DevDeepLinkCommandRequest> Parse(const std::string& link, const std::string& oneLinkHost) {
    std::vector<DevDeepLinkCommandRequest> commands;
    const auto uri = HasValidEscapeSequences(link) ? Uri::TryParse(link) : std::nullopt;
    if (uri && IsForDevelopers(*uri, oneLinkHost)) {
        for (const auto& [name, value] : uri->Query) {
            // Trimming only serves the test for a blank name, such as "+", which decodes to a
            // space. Other names are kept untrimmed.
            if (name == "command" && !Text::Trim(value).empty()) {
                commands.push_back({value, ParametersOf(value, *uri)});
            }
        }
    }
    return commands;
}

}  // namespace DevDeepLinkParser

}  // namespace Kavo::Features::Dev
