#pragma once

#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

namespace Veltrano::Purchases {

// The log for the code that talks to the stores.
class IPurchasesLogger {
public:
    virtual ~IPurchasesLogger() = default;
    virtual void LogDebug(const std::string& message) = 0;
};

namespace Amazon {

// Matches the answers of Amazon's store with the requests. The store sends all answers to one listener, with the
// request's id. Any thread may use it.
class PurchasingListener final : public Object {
public:
    // The logger may be null.
    PurchasingListener(Ref<IAndroidRuntime> android, Ref<IPurchasesLogger> logger)
        : _android(std::move(android)), _logger(std::move(logger)) {}

    // Makes the listener that the store needs.
    JavaObject MakeListener();
    // Waits for the answer to a request. Callers with the same id share one wait, and a cancellation may end it for all
    // of them.
    Task<JavaObject> GetResponseAsync(const std::string& requestId, CancellationToken token);

private:
    struct Request {
        Ref<CompletionSource<JavaObject>> Answer;
        Subscription Cancelling;
    };
    void OnResponse(std::string_view method, const std::vector<JavaValue>& arguments);
    void LogDebug(const std::string& message) const;

    const Ref<IAndroidRuntime> _android;
    const Ref<IPurchasesLogger> _logger;
    std::mutex _mutex;
    std::map<std::string, Request> _requests;
};

}  // namespace Amazon

}  // namespace Veltrano::Purchases
