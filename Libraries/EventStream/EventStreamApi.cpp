#include "Libraries/EventStream/EventStreamApi.h"

namespace EventStream {

Task<> EventStreamApi::SendFileAsync(std::string events, Guid requestId, CancellationToken token) const {
    auto request = Request("POST", _path);
    request.Headers.Set("Request_Id", requestId.Text());
    request.Body = HttpBody{std::move(events), "application/octet-stream; charset=utf-8"};
    auto url = request.Url;
    const auto response = co_await Halcy::Api::WrapWithApiExceptionsAsync(
        HttpService()->GetStringResponseAsync(std::move(request), std::move(token)), std::move(url));
    (void)ParseStringResponse<JsonValue>(response);
}

}  // namespace EventStream
