#pragma once

#include "Base/Http.h"
#include "Base/Json.h"
#include "Libraries/Corbel.V6/Http/CorbelHttpException.h"

namespace Corbel::V6 {

template <class T = std::string>
struct CorbelHttpResponse {
    T Content;
    HeaderMap Headers;
};

// Sends the HTTP requests of this library and of the clients built on it. Any other status than 200 is an error. All
// errors are CorbelHttpExceptions, except a cancellation and a request that can't be sent.
class ICorbelHttpClient {
public:
    // Refuses a body by throwing. That fails the attempt, which is then repeated as the client's settings say.
    using CheckBody = std::function<void(const std::string& body)>;
    // Whether the body is complete with what has arrived so far.
    using IsWhole = std::function<bool(const std::string& body)>;

    virtual ~ICorbelHttpClient() = default;

    // Returns the whole body.
    virtual Task<CorbelHttpResponse<>> SendAsync(HttpRequest request, CheckBody check, CancellationToken token) = 0;
    // For long polling, where the server may leave the connection open. Returns the body when its announced length has
    // arrived. If no length is announced, returns it when it is complete and nothing more arrives for a moment.
    virtual Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest request, IsWhole isWhole,
                                                       CancellationToken token) = 0;

    // Reads the JSON body as a T.
    template <class T>
    Task<CorbelHttpResponse<T>> SendAsync(HttpRequest request, CancellationToken token) {
        auto content = std::make_shared<std::optional<T>>();
        auto response = SendAsync(
            std::move(request), [content](const std::string& body) { *content = ReadContent<T>(body); },
            std::move(token));
        return [](Task<CorbelHttpResponse<>> sending, Ref<std::optional<T>> read) -> Task<CorbelHttpResponse<T>> {
            auto headers = (co_await std::move(sending)).Headers;
            co_return CorbelHttpResponse<T>{std::move(**read), std::move(headers)};
        }(std::move(response), std::move(content));
    }

private:
    template <class T>
    static T ReadContent(const std::string& body) {
        if (body.empty()) {
            throw CorbelContentHttpException("Empty content received");
        }
        try {
            return Json::Read<T>(body);
        } catch (const JsonError&) {
            throw CorbelContentHttpException("Can't deserialize the body to " + TypeNameOf<T>(),
                                             std::current_exception());
        }
    }
};

}  // namespace Corbel::V6
