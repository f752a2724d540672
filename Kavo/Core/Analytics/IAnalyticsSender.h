#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvent.h"

namespace Kavo::Core {

// Records what players do. An event is a described struct that knows its name; those that several areas share stand in
// AnalyticsEvents.h:
//
//     struct RateUsRatingEventData {
//         static constexpr auto EventName = "RATE_US_RATING";
//         std::int32_t Stars = 0;
//     };
//     BOOST_DESCRIBE_STRUCT(RateUsRatingEventData, (), (Stars))
//
//     _analytics->SendEvent(RateUsRatingEventData{.Stars = 5});
//
// Main thread only. Until the first login events wait, with the time at which they were sent.
class IAnalyticsSender {
public:
    virtual ~IAnalyticsSender() = default;

    template <class TData>
    void SendEvent(TData data) {
        SendEvent(TData::EventName, std::make_shared<DescribedEventData<TData>>(std::move(data)));
    }
    // Ends once the event is stored, and fails if it can't be. For events that would otherwise be lost with the
    // process.
    template <class TData>
    Task<> SendEventImmediatelyAsync(TData data) {
        return SendEventImmediatelyAsync(TData::EventName,
                                         std::make_shared<DescribedEventData<TData>>(std::move(data)));
    }

    virtual void SendEvent(std::string eventName, Ref<AnalyticsEventData> eventData) = 0;
    virtual Task<> SendEventImmediatelyAsync(std::string eventName, Ref<AnalyticsEventData> eventData) = 0;
};

// Records what the game itself does: loading, requests, failures.
class ITechAnalyticsSender : public IAnalyticsSender {};

}  // namespace Kavo::Core
