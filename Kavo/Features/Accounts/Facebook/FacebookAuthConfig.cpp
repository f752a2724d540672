/*
 * Builds the addresses of Facebook pictures, all on the same base address.
 */
#include "Kavo/Features/Accounts/Facebook/FacebookAuthConfig.h"

#include "Base/Uri.h"

namespace Kavo::Features::Accounts {

std::string FacebookAuthConfig::GraphUrl() const {
    // Both branches have to end with "/", as the callers append their path directly; only the
    // setting comes without one.
    return _settings->GraphHost.empty() ? _server->HalcyBaseUrl() : _settings->GraphHost + "/";
}

std::optional<std::string> FacebookAuthConfig::PictureUrl(std::string_view facebookUserId) const {
    if (facebookUserId.empty()) {
        return std::nullopt;
    }
    return GraphUrl() + "v19.0/" + Uri::EncodeSegment(facebookUserId) + "/picture?width=128&height=128";
}

std::string FacebookAuthConfig::PictureUrlForGame(std::string_view facebookUserId) const {
    // The id and the token of the game are joined by "|", which is encoded along with them.
    return GraphUrl() + Uri::EncodeSegment(facebookUserId) +
           "/picture?access_token=" + Uri::Encode(_settings->AppId + "|" + _settings->ClientToken);
}

}  // namespace Kavo::Features::Accounts
