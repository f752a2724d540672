#pragma once

namespace Kavo::Core {

// A link that brought the player into the game, as from an invitation.
struct DeepLinkData {
    // Whom it is for.
    std::string DeepLinkValue;
    // What it brings, each empty if missing.
    std::array<std::string, 10> DeepLinkSubValues;
    std::string Link;
    // Followed before the game was installed.
    bool IsDeferred = false;

    // From what the attribution service tells. What "data" lacks may stand in its "click_event".
    static DeepLinkData CreateFound(std::string deepLinkValue, const boost::json::object& data, bool isDeferred);
};

}  // namespace Kavo::Core
