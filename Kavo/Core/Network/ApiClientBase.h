#pragma once

#include "Kavo/Core/Network/HttpClient.h"
#include "Kavo/Core/Network/IServerConfig.h"

namespace Kavo::Core {

// A service of the game refused a call.
class ApiException : public Exception {
public:
    // Code and message are read from the content, if it has any.
    ApiException(const HttpRequest& request, int statusCode, std::string responseContent);
    const char* TypeName() const noexcept override { return "ApiException"; }

    const int StatusCode;
    const std::string ErrorCode;
    // Never shown or logged: it may hold anything.
    const std::string ResponseContent;
};

// The base of the client of one game service. A call fails with an ApiException when the service refuses it, with a
// JsonError when its answer doesn't fit, or as IHttpClient says.
//
//     class UserProfileApiClient final : public ApiClientBase, public IUserProfileApiClient {
//     public:
//         UserProfileApiClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
//             : ApiClientBase(std::move(http), server, "user-profile-service") {}
//         Task<Profile> GetProfileAsync(CancellationToken token) override {
//             return GetAsync<Profile>("/public/v1/profile", token);
//         }
//     };
//
//     builder.Register<UserProfileApiClient>(Lifetime::Singleton).As<IUserProfileApiClient>();
class ApiClientBase : public Object {
protected:
    ApiClientBase(Ref<IHttpClient> http, const Ref<IServerConfig>& server, std::string_view service);

    template <class TResponse>
    Task<TResponse> GetAsync(std::string path, CancellationToken token,
                             RequestOptions options = RequestOptions::Default()) {
        co_return Json::Read<TResponse>(
            co_await SendAsync("GET", std::move(path), std::nullopt, std::move(token), std::move(options)));
    }
    template <class TResponse, class TBody>
    Task<TResponse> PostAsync(std::string path, TBody body, CancellationToken token,
                              RequestOptions options = RequestOptions::Default(), HeaderMap headers = {}) {
        co_return Json::Read<TResponse>(co_await SendAsync("POST", std::move(path), Json::Write(body), std::move(token),
                                                           std::move(options), std::move(headers)));
    }
    // Returns the content of the answer. The body is JSON. Every attempt has the same headers.
    Task<std::string> SendAsync(std::string method, std::string path, std::optional<std::string> body,
                                CancellationToken token, RequestOptions options = RequestOptions::Default(),
                                HeaderMap headers = {});

private:
    const Ref<IHttpClient> _http;
    const std::string _baseUrl;
};

}  // namespace Kavo::Core
