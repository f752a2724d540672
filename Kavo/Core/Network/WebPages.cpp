/*
 * Builds the addresses of web pages from the configured hosts and opens them in the browser; all
 * of them end in OpenAddress(), which shows a message on failure.
 */
#include "Kavo/Core/Network/WebPages.h"

#include "Base/Uri.h"
#include "Engine/Host/Device.h"
#include "Kavo/Core/UI/ShortMessage.h"

namespace Kavo::Core {

void WebPages::OpenAddress(const std::string& address) {
    if (!Device().OpenUrl(address)) {
        ShortMessage::Show("common.no-browser");
    }
}

void WebPages::Open(std::string_view address) const {
    // "/terms-service/" gets the host in front; an address without a leading "/" is opened as it
    // is.
    OpenAddress((address.starts_with('/') ? HostOr(_hosts->Site) : "") + std::string(address));
}

void WebPages::OpenResponsibleGaming(std::string_view userId) const {
    OpenAddress(HostOr(_hosts->SupportPortal) +
                "/responsible_gaming?id=se_start&game_id=75&spa=1&user_id=" + Uri::Encode(userId));
}

void WebPages::OpenStore() const {
    OpenAddress(HostOr(_hosts->Store) + "/store/apps/details?id=" + Uri::Encode(Device().ApplicationId()));
}

std::string WebPages::HostOr(const std::string& host) const {
    auto found = host.empty() ? _server->HalcyBaseUrl() : host;
    // The paths begin with "/", so a host that ends with one would give "//".
    if (found.ends_with('/')) {
        found.pop_back();
    }
    return found;
}

}  // namespace Kavo::Core
