#pragma once

#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace Halcy::Payments {

using namespace Halcy::Api;

// Names and values, sent in this order as a form or as the query of an address.
using Fields = std::vector<std::pair<std::string, std::string>>;
std::string EncodeFields(const Fields& fields);

namespace ApiVersions {
inline constexpr auto V3 = "3.0";
inline constexpr auto V4 = "v4";
}  // namespace ApiVersions

// The paths of the services below the gateway.
namespace PaymentsServicesConfiguration {

std::string CombineUrl(const std::string& gatewayUrl, std::string_view path);
std::string GetTransactionsServiceUrl(const std::string& gatewayUrl);
std::string GetGoogleUpdateTransactionServiceUrl(const std::string& gatewayUrl);
std::string GetAppleUpdateTransactionServiceUrl(const std::string& gatewayUrl);
std::string GetAmazonUpdateTransactionServiceUrl(const std::string& gatewayUrl);
std::string GetKvarnUpdateTransactionServiceUrl(const std::string& gatewayUrl);
std::string GetFacebookUpdateTransactionServiceUrl(const std::string& gatewayUrl);
std::string GetFacebookInstantGamesUpdateTransactionServiceUrl(const std::string& gatewayUrl);
// The address of a service that lies on the gateway's host, but not below the gateway's own path. `path` begins with a
// "/".
std::string OnHostOf(const std::string& gatewayUrl, std::string_view path);

}  // namespace PaymentsServicesConfiguration

// The base of the clients of the payments services. Their HTTP service sends the player's session along. A call fails
// with a NoApiResponseException without an answer, with an ApiResponseException for any status but 200, and with an
// InvalidApiResponseException if the answer doesn't hold what was asked for. It ends on a worker and is never repeated
// here.
class PaymentsApiBase : public ApiServiceBase {
public:
    using ApiServiceBase::ApiServiceBase;

protected:
    static HttpRequest Get(std::string url, const Fields& query = {});
    static HttpRequest Post(std::string url, const Fields& query = {});
    static HttpRequest PostForm(std::string url, const Fields& form);
    template <class T>
    static HttpRequest PostJson(std::string url, const T& body) {
        auto request = Post(std::move(url));
        request.Body = HttpBody{Json::Write(body), "application/json; charset=utf-8"};
        return request;
    }

    // Sends a request whose answer doesn't matter, as long as it is a success.
    Task<> SendAsync(HttpRequest request, CancellationToken token) const;
    template <class T>
    Task<T> GetAnswerAsync(HttpRequest request, CancellationToken token) const {
        co_return Parse<T>(co_await GetResponseAsync(std::move(request), std::move(token)));
    }
    // Sends a request and takes the result out of the envelope that most services put around it.
    template <class T>
    Task<T> GetResultAsync(HttpRequest request, CancellationToken token) const {
        const auto response = co_await GetResponseAsync(std::move(request), std::move(token));
        auto envelope = Parse<Envelope<T>>(response);
        co_return Present(std::move(envelope.Result), response);
    }

    Task<HttpResponse> GetResponseAsync(HttpRequest request, CancellationToken token) const;
    template <class T>
    static T Parse(const HttpResponse& response) {
        return Present(ParseStringResponse<T>(response), response);
    }

private:
    template <class T>
    struct Envelope {
        std::optional<T> Result;
        BOOST_DESCRIBE_CLASS(Envelope, (), (Result), (), ())
    };

    // Throws if the envelope holds no result. An empty result would look like an answer without a fault.
    template <class T>
    static T Present(std::optional<T> value, const HttpResponse& response) {
        if (!value) {
            throw InvalidApiResponseException(response, "Failed to parse result.");
        }
        return std::move(*value);
    }
};

}  // namespace Halcy::Payments
