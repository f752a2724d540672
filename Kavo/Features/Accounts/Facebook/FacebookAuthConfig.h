#pragma once

namespace Kavo::Features::Accounts::FacebookAuthConfig {

// The address of the player's picture; empty without an id.
std::optional<std::string> PictureUrl(std::string_view facebookUserId);

}  // namespace Kavo::Features::Accounts::FacebookAuthConfig
