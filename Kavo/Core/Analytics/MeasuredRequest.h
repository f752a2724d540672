#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Network/HttpClient.h"

namespace Kavo::Core {

// How a request went.
struct RequestMeasure {
    std::string Result;  // one of AnalyticsResultConsts
    std::int64_t DurationMs = 0;
    std::int32_t AttemptCount = 1;
};

// Awaits the request, calls `report` once with how it went, and then returns the answer or throws the error.
//
//     return Measured(_client->StartRoundAsync(request, token), token, &IsAnswer, [this](auto measure) { … });
template <class T, class TReport>
Task<T> Measured(Task<T> request, CancellationToken token, bool (*isSuccess)(const T&), TReport report) {
    double begin = FrameClockOfProcess().Real();
    auto outcome = co_await Settled(std::move(request));
    RequestMeasure measure{.DurationMs = static_cast<std::int64_t>((FrameClockOfProcess().Real() - begin) * 1000)};
    const auto* timeout = outcome.IsFailed() ? As<TimeoutError>(outcome.Error()) : nullptr;
    if (const auto* http = dynamic_cast<const HttpRequestTimeoutException*>(timeout)) {
        measure.AttemptCount = http->AttemptsPerformed;
    }
    measure.Result = timeout                                               ? AnalyticsResultConsts::Timeout
                     : token.IsCancelled()                                 ? AnalyticsResultConsts::Canceled
                     : outcome.IsCompleted() && isSuccess(outcome.Value()) ? AnalyticsResultConsts::Success
                                                                           : AnalyticsResultConsts::Failed;
    report(std::move(measure));
    co_return outcome.Value();
}

}  // namespace Kavo::Core
