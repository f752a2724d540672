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

// Requests of this library and of the clients built on it. Only status 200 is an answer; all that goes wrong is a
// CorbelHttpException, but for a cancellation and a request that can't be sent.
class ICorbelHttpClient {
public:
    // Refuses a body by throwing. That fails the attempt, which is then repeated as the client's settings say.
    using CheckBody = std::function<void(const std::string& body)>;
    // Whether nothing is missing of what has arrived so far.
    using IsWhole = std::function<bool(const std::string& body)>;

    virtual ~ICorbelHttpClient() = default;

    // The whole body.
    virtual Task<CorbelHttpResponse<>> SendAsync(HttpRequest request, CheckBody check, CancellationToken token) = 0;
    // For polls: the body up to its announced length, or else until it is whole and falls silent, as the server may
    // leave it open.
    virtual Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest request, IsWhole isWhole,
                                                       CancellationToken token) = 0;

    // A JSON body as a T.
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
