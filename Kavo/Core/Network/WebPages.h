#pragma once

#include "Kavo/Core/Network/IServerConfig.h"

namespace Kavo::Core {

// The hosts of the pages, without a "/" at their end. An empty one means that the game's server has the pages.
struct WebPageHosts {
    std::string Site;
    std::string Store;
    std::string SupportPortal;
};
BOOST_DESCRIBE_STRUCT(WebPageHosts, (), (Site, Store, SupportPortal))

// Pages around the game that open in the browser. Their hosts stand in Settings/WebPageHosts.
class WebPages final : public Object {
public:
    static constexpr auto Terms = "/terms-service/";
    static constexpr auto Privacy = "/privacy-notice/";

    explicit WebPages(Ref<IServerConfig> server) : _server(std::move(server)) {}

    // Tells the player if there is no browser.
    static void OpenAddress(const std::string& address);

    // A path of the maker's site, or a whole address.
    void Open(std::string_view address) const;
    void OpenResponsibleGaming(std::string_view userId) const;
    // Where the game is updated and rated.
    void OpenStore() const;

private:
    std::string HostOr(const std::string& host) const;

    const Ref<IServerConfig> _server;
    const Ref<const WebPageHosts> _hosts = Assets::Load<WebPageHosts>("Settings/WebPageHosts");
};

}  // namespace Kavo::Core
