#pragma once

#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"

namespace Kavo::Core {

// Remembers what players saw and tapped: "Lobby", "Lobby/Play". Data of a screen follows in brackets.
class TestUiAnalytics final : public Object, public IUiAnalyticsTracker {
public:
    void TrackImpression(const std::string& screenName, std::optional<std::string> screenData) override {
        Tracked.push_back(screenName + (screenData ? "(" + *screenData + ")" : ""));
    }
    void TrackAction(const std::string& screenName, const std::string& buttonName) override {
        Tracked.push_back(screenName + "/" + buttonName);
    }

    std::vector<std::string> Tracked;
};

}  // namespace Kavo::Core
