#pragma once

namespace Kavo::Features::Dev {

// How far the start of the app has come; later phases are higher.
enum class DevDeepLinkCommandPhase : std::uint8_t { BeforeAppStart, AppScopeInitialized, AppDataInitialized };

struct DevDeepLinkCommandRequest {
    std::string Name;
    std::string RawParams;  // a JSON object of texts; empty for none

    // From which phase on the command is due.
    DevDeepLinkCommandPhase Phase() const;
    bool operator==(const DevDeepLinkCommandRequest&) const = default;
};

struct DevDeepLinkHosts {
    // The host of the web links that open the game; empty if there are none.
    std::string OneLinkHost;
};
BOOST_DESCRIBE_STRUCT(DevDeepLinkHosts, (), (OneLinkHost))

namespace DevDeepLinkParser {

// The commands that a link names, in its order:
//
//     kavoplay://dev?command=grantTermsConsent&command=setRoom&setRoom.number=3
//     https://HOST/…?deep_link_value=dev&command=restart
//
// Empty for any other link.
std::vector<DevDeepLinkCommandRequest> Parse(const std::string& link, const std::string& oneLinkHost);

}  // namespace DevDeepLinkParser

}  // namespace Kavo::Features::Dev
