/*
 * Passes requests on to the wrapped service and gives ServerTime the date of each answer that can
 * be believed, with the time the call took. Both kinds of request go through SendAsync(), which
 * differs only in the operation it calls. If the call throws, nothing is observed.
 */
#include "Kavo/Core/Network/ServerTimeDecorator.h"

#include "Base/ParseNumber.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

using namespace Veltrano::Http;

namespace {

// Two overloads, so that SendAsync() can read the headers of either response type.
const HeaderMap& HeadersOf(const HttpResponse& response) {
    return response.Headers;
}
const HeaderMap& HeadersOf(const Ref<HttpReply>& reply) {
    return reply->Headers();
}

// An Age that isn't a number counts as cached: for "some" the parser gives an empty optional,
// which is unequal to 0. Only a missing Age or "0" passes.
bool IsFromCache(const HeaderMap& headers) {
    const auto age = headers.Get("Age");
    return age && ParseNumber<std::int64_t>(*age) != 0;
}

std::optional<UtcTime> ServerDate(int statusCode, const HeaderMap& headers) {
    const auto isGateway = statusCode >= 502 && statusCode <= 504;
    const auto date = headers.Get("Date");
    return isGateway || !date || IsFromCache(headers) ? std::nullopt : Text::ParseHttpDate(*date);
}

}  // namespace

Task<HttpResponse> ServerTimeDecorator::GetStringResponseAsync(HttpRequest request, CancellationToken token) {
    return SendAsync(&IHttpService::GetStringResponseAsync, std::move(request), std::move(token));
}

Task<Ref<HttpReply>> ServerTimeDecorator::SendRequestAsync(HttpRequest request, CancellationToken token) {
    return SendAsync(&IHttpService::SendRequestAsync, std::move(request), std::move(token));
}

template <class TResponse>
Task<TResponse> ServerTimeDecorator::SendAsync(SendOperation<TResponse> send, HttpRequest request,
                                               CancellationToken token) {
    // Taken before sending, so that Observe() also learns how old the date may be by now.
    const auto start = _clock->Elapsed();
    auto response = co_await (_service.get()->*send)(std::move(request), std::move(token));
    if (const auto date = ServerDate(StatusCodeOf(response), HeadersOf(response))) {
        ServerTime::Observe(*date, _clock->Elapsed() - start);
    }
    co_return response;
}

}  // namespace Kavo::Core
