/*
 * Turns what the UI reports into analytics events: each call fills one event struct with the texts
 * as given and hands it to the sender right away, without checking them against UiLabels.h.
 */
#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/Analytics/IUiAnalyticsTracker.h"

namespace Kavo::Core {

class UiAnalyticsTracker final : public Object, public IUiAnalyticsTracker {
public:
    explicit UiAnalyticsTracker(Ref<IAnalyticsSender> sender) : _sender(std::move(sender)) {}

    // No default for `screenData` here: only calls through IUiAnalyticsTracker may leave it out.
    void TrackImpression(const std::string& screenName, std::optional<std::string> screenData) override {
        _sender->SendEvent(UiImpressionEventData{screenName, std::move(screenData)});
    }
    void TrackAction(const std::string& screenName, const std::string& buttonName) override {
        _sender->SendEvent(UiActionEventData{screenName, buttonName});
    }

private:
    Ref<IAnalyticsSender> _sender;
};

}  // namespace Kavo::Core
