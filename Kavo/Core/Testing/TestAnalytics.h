#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"

namespace Kavo::Core {

// Keeps what is sent, as "UI_ACTION {"ScreenName":"Lobby","ButtonName":"Play"}". Registered for both senders:
//
//     builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender, ITechAnalyticsSender>();
class TestAnalytics final : public Object, public ITechAnalyticsSender {
public:
    using IAnalyticsSender::SendEvent;
    using IAnalyticsSender::SendEventImmediatelyAsync;
    void SendEvent(std::string eventName, Ref<AnalyticsEventData> eventData) override {
        Events.push_back(std::move(eventName) + " " + Json::Write(eventData->ToJson()));
    }
    Task<> SendEventImmediatelyAsync(std::string eventName, Ref<AnalyticsEventData> eventData) override {
        SendEvent(std::move(eventName), std::move(eventData));
        return ReadyTask();
    }

    // Since the last call.
    std::vector<std::string> Take() { return std::exchange(Events, {}); }

    std::vector<std::string> Events;
};

}  // namespace Kavo::Core
