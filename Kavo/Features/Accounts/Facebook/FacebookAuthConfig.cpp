#include "Kavo/Features/Accounts/Facebook/FacebookAuthConfig.h"

#include "Base/Uri.h"

namespace Kavo::Features::Accounts::FacebookAuthConfig {

std::optional<std::string> PictureUrl(std::string_view facebookUserId) {
    if (facebookUserId.empty()) {
        return std::nullopt;
    }
    constexpr auto format = "https://graph.facebook.com/v19.0/{0}/picture?width=128&height=128";
    return Text::Format(format, Uri::EncodeSegment(facebookUserId));
}

}  // namespace Kavo::Features::Accounts::FacebookAuthConfig
