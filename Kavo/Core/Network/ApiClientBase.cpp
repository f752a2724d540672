/*
 * Sends requests to one service of the server and returns the text of the response. A response
 * without success becomes an ApiException, which takes its code and message from the JSON body
 * where it can and keeps the raw content either way.
 */
#include "Kavo/Core/Network/ApiClientBase.h"

namespace Kavo::Core {

namespace {

struct ErrorBody {
    std::string Code;
    std::string Message;
};

// Returns a text or a number from the error's body; empty if there is none.
std::string MemberOf(const JsonValue& body, std::string_view name) {
    const auto* object = body.if_object();
    const auto* member = object ? object->if_contains(name) : nullptr;
    if (!member || member->is_null() || member->is_structured()) {
        return {};
    }
    // A number is written as JSON text, so a code of 42 becomes "42".
    return member->is_string() ? std::string(member->as_string()) : Json::Write(*member);
}

ErrorBody ReadError(const std::string& content) {
    try {
        const auto body = Json::Parse(content);
        return {MemberOf(body, "code"), MemberOf(body, "message")};
    } catch (const JsonError&) {
        // An error body needn't be JSON; the exception then does without a code and builds its own
        // message.
        return {};
    }
}

std::string MessageOf(const HttpRequest& request, int statusCode, const ErrorBody& error) {
    // The query is cut from the address, so "rooms/7?key=a" appears as "rooms/7"; without a
    // question mark the whole address is kept.
    return error.Message.empty() ? Text::Format("API error {0}: {1} [{2}](url: {3}).", statusCode, error.Code,
                                                request.Method, request.Url.substr(0, request.Url.find('?')))
                                 : error.Message;
}

}  // namespace

// The content must be moved last, after both reads. Members are initialized in the order the class
// declares them, not in the order of this list.
ApiException::ApiException(const HttpRequest& request, int statusCode, std::string responseContent)
    : Exception(MessageOf(request, statusCode, ReadError(responseContent))),
      StatusCode(statusCode),
      ErrorCode(ReadError(responseContent).Code),
      ResponseContent(std::move(responseContent)) {}

ApiClientBase::ApiClientBase(Ref<IHttpClient> http, const Ref<IServerConfig>& server, std::string_view service)
    : _http(std::move(http)), _baseUrl(server->HalcyBaseUrl().append(service)) {}

Task<std::string> ApiClientBase::SendAsync(std::string method, std::string path, std::optional<std::string> body,
                                           CancellationToken token, RequestOptions options, HeaderMap headers) {
    // The base and the path are joined as they are, so a slash between them has to come from one
    // of the two.
    HttpRequest request{.Method = std::move(method), .Url = _baseUrl + path, .Headers = std::move(headers)};
    // No body and an empty one differ: an empty string is still sent as JSON content.
    if (body) {
        request.Body = HttpBody{std::move(*body), "application/json; charset=utf-8"};
    }
    auto response = co_await _http->GetStringResponseAsync(request, std::move(options), std::move(token));
    if (!response.IsSuccess()) {
        throw ApiException(request, response.StatusCode, std::move(response.Content));
    }
    co_return std::move(response.Content);
}

}  // namespace Kavo::Core
