#pragma once

#include "Libraries/Veltrano.Purchases/IAndroidRuntime.h"

namespace Veltrano::Purchases {

// Where a store's layer writes what it does.
class IPurchasesLogger {
public:
    virtual ~IPurchasesLogger() = default;
    virtual void LogDebug(const std::string& message) = 0;
};

namespace Amazon {

// Amazon's store answers each request by its id, through one listener. Any thread may ask.
class PurchasingListener final : public Object {
public:
    // The logger may be missing.
    PurchasingListener(Ref<IAndroidRuntime> android, Ref<IPurchasesLogger> logger)
        : _android(std::move(android)), _logger(std::move(logger)) {}

    // To give to the store.
    JavaObject MakeListener();
    // Who asks for the same id waits for the same answer, and may be cancelled with it.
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
