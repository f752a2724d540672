#pragma once

#include "Base/Http.h"

namespace Kavo::Core {

// Whether a request is sent again, and when. By default only for an answer that says the server failed (500 and above),
// or for none at all.
struct RetryPolicy {
    int MaxRetries = 0;
    // The wait before the first repetition; each next one is twice as long.
    double BaseDelaySeconds = 0;
    std::function<bool(int statusCode)> IsRetryableStatus = [](int statusCode) { return statusCode > 499; };
    std::function<bool(const std::exception_ptr& error)> IsRetryableError = [](const std::exception_ptr& error) {
        return As<NoResponseError>(error) != nullptr;
    };
};

// How much time a call gets, and what happens when it fails:
//
//     auto options = RequestOptions::FailFast();
//     options.TotalTimeout = Seconds(3);
struct RequestOptions {
    // The limit for one attempt. Zero leaves the request's own limit, if it has one.
    TimeSpan AttemptTimeout{};
    // The limit for the whole call: attempts and the waits between them.
    TimeSpan TotalTimeout{};
    RetryPolicy Retry;
    // Whether the call waits until there is a network before the request is sent again.
    bool WaitForNetwork = false;

    static RequestOptions Default() {
        return {Seconds(10), Seconds(30), {.MaxRetries = 3, .BaseDelaySeconds = 0.5}, true};
    }
    static RequestOptions FailFast() { return {.AttemptTimeout = Seconds(5), .TotalTimeout = Seconds(5)}; }
};

}  // namespace Kavo::Core
