/*
 * Posts a batch's lines as one request body under the batch's own id; the authorized flag picks
 * which of two endpoints, each with its own HTTP service, gets it.
 */
#include "Libraries/EventStream/EventStreamApi.h"

namespace EventStream {

Task<> EventStreamApi::SendFileAsync(std::string events, Guid requestId, CancellationToken token) const {
    auto request = Request("POST", _path);
    request.Headers.Set(_idHeader, requestId.Text());
    request.Body = HttpBody{std::move(events), "application/octet-stream; charset=utf-8"};
    // Copied first, because the request is moved away in the same call that takes the address, and
    // the order in which a call's arguments are evaluated isn't fixed.
    auto url = request.Url;
    const auto response = co_await Halcy::Api::WrapWithApiExceptionsAsync(
        HttpService()->GetStringResponseAsync(std::move(request), std::move(token)), std::move(url));
    (void)ParseStringResponse<JsonValue>(response);
}

HttpEventSender::HttpEventSender(const EventStreamConfig& config)
    : _authenticated(Make<EventStreamApi>(config.BaseUrl, "client-event-stream/authenticated/events/file",
                                          config.AuthHttpService, config.RequestIdHeaderName)),
      _nonAuthenticated(Make<EventStreamApi>(config.BaseUrl, "client-event-stream/non-authenticated/events/file",
                                             config.HttpService, config.RequestIdHeaderName)) {}

Task<> HttpEventSender::SendAsync(JsonLineEventsBatch batch, bool isAuthorized, CancellationToken token) {
    co_await (isAuthorized ? _authenticated : _nonAuthenticated)
        ->SendFileAsync(std::move(batch.Events), batch.File.Guid, std::move(token));
}

}  // namespace EventStream
