/*
 * Turns the store's callbacks into tasks that can be awaited. GetResponseAsync files a wait under
 * the request's id, and OnResponse takes it out again and completes it with the response. The
 * mutex guards only the map of waits.
 */
#include "Libraries/Veltrano.Purchases/AmazonPurchasingListener.h"

namespace Veltrano::Purchases::Amazon {

void PurchasingListener::LogDebug(const std::string& message) const {
    if (_logger) {
        _logger->LogDebug(message);
    }
}

JavaObject PurchasingListener::MakeListener() {
    // The listener holds only a weak reference, so calls that arrive after this object is gone are
    // ignored.
    return _android->Implement("com.amazon.device.iap.PurchasingListener",
                               [weak = Weak<PurchasingListener>(Self(this))](std::string_view method,
                                                                             const std::vector<JavaValue>& arguments) {
                                   if (const auto self = weak.lock()) {
                                       self->OnResponse(method, arguments);
                                   }
                               });
}

Task<JavaObject> PurchasingListener::GetResponseAsync(const std::string& requestId, CancellationToken token) {
    const std::lock_guard lock(_mutex);
    auto& request = _requests[requestId];
    // Only the first caller's token is registered. Later callers with the same id join the wait,
    // and their tokens have no effect.
    if (!request.Answer) {
        request.Answer = std::make_shared<CompletionSource<JavaObject>>();
        request.Cancelling = token.Register([weak = Weak<CompletionSource<JavaObject>>(request.Answer)] {
            if (const auto answer = weak.lock()) {
                answer->TryCancel();
            }
        });
    }
    return request.Answer->Task();
}

void PurchasingListener::OnResponse(std::string_view method, const std::vector<JavaValue>& arguments) {
    LogDebug(std::string(method) + "() called");
    const auto response = ObjectAt(arguments, 0);
    const auto id = response ? response->Call<JavaObject>("getRequestId") : nullptr;
    const auto name = id ? id->Call<std::string>("toString") : "";
    // Declared outside the lock, so that the wait is completed and its subscription released after
    // unlocking. Completing may resume a caller that asks for the next response, which would lock
    // the same mutex again.
    Request request;
    {
        const std::lock_guard lock(_mutex);
        if (auto found = _requests.extract(name)) {
            request = std::move(found.mapped());
        }
    }
    if (request.Answer) {
        request.Answer->TryComplete(response);
    } else {
        // Only the name is logged, because the response contains the receipt.
        LogDebug("Unexpected response received. " + name);
    }
}

}  // namespace Veltrano::Purchases::Amazon
