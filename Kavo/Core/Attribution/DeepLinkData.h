#pragma once

namespace Kavo::Core {

// A link that brought the player into the game, as from an invitation.
struct DeepLinkData {
    // Names the handler that the link is for.
    std::string DeepLinkValue;
    // What the link brings; each value is empty if missing.
    std::array<std::string, 10> DeepLinkSubValues;
    std::string Link;
    // Whether the player followed the link before the game was installed.
    bool IsDeferred = false;

    // Makes a link of what the attribution service tells. What `data` lacks may stand in its "click_event".
    static DeepLinkData CreateFound(std::string deepLinkValue, const boost::json::object& data, bool isDeferred);
};

}  // namespace Kavo::Core
