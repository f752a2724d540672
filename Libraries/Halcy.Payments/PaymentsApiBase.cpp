/*
 * Builds addresses and requests for the payments services and sends them. Get is the root of the
 * request builders: Post changes its method, and PostForm adds a body to that, so they share one
 * time limit. Everything is sent through GetResponseAsync, which turns failures of the HTTP
 * service into API exceptions; judging the response is left to its callers.
 */
#include "Libraries/Halcy.Payments/PaymentsApiBase.h"

#include "Base/Uri.h"

namespace Halcy::Payments {

std::string EncodeFields(const Fields& fields) {
    std::string text;
    for (const auto& [name, value] : fields) {
        // Names and values are encoded one by one, so that an "&" or "=" inside them doesn't split
        // a field. The first field gets no "&": a=1 and b=2 become "a=1&b=2".
        text += (text.empty() ? "" : "&") + Uri::Encode(name) + "=" + Uri::Encode(value);
    }
    return text;
}

namespace PaymentsServicesConfiguration {

std::string CombineUrl(const std::string& gatewayUrl, std::string_view path) {
    // Drops all slashes at the end before adding one, so "gate//" and "ios" give "gate/ios". If
    // nothing but slashes is there, npos + 1 wraps to 0 and the result is "/ios".
    return gatewayUrl.substr(0, gatewayUrl.find_last_not_of('/') + 1).append("/").append(path);
}

std::string GetTransactionsServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "transaction-service/public/transaction");
}

std::string GetGoogleUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "android-api/transaction");
}

std::string GetAppleUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "ios/transaction");
}

std::string GetAmazonUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "amazon-api/public/transaction");
}

std::string GetKvarnUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "epayments-api/public/transaction");
}

std::string GetFacebookUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "facebook-payments/public/transaction");
}

std::string GetFacebookInstantGamesUpdateTransactionServiceUrl(const std::string& gatewayUrl) {
    return CombineUrl(gatewayUrl, "facebook-payments/public/instant-games/transaction");
}

std::string OnHostOf(const std::string& gatewayUrl, std::string_view path) {
    auto url = Uri::Parse(gatewayUrl);
    url.Path = path;
    // The gateway's own query and fragment would otherwise end up behind the new path.
    url.Query.clear();
    url.Fragment.clear();
    return url.Text();
}

}  // namespace PaymentsServicesConfiguration

// The time limit of each attempt. The player waits for these calls and can do nothing else meanwhile.
static constexpr auto RequestLimit = Seconds(15);

HttpRequest PaymentsApiBase::Get(std::string url, const Fields& query) {
    return {.Method = "GET",
            .Url = query.empty() ? std::move(url) : url + "?" + EncodeFields(query),
            .TimeLimit = RequestLimit};
}

// The fields go into the query and the body stays unset; PostForm is the one that puts them into
// the body.
HttpRequest PaymentsApiBase::Post(std::string url, const Fields& query) {
    auto request = Get(std::move(url), query);
    request.Method = "POST";
    return request;
}

HttpRequest PaymentsApiBase::PostForm(std::string url, const Fields& form) {
    auto request = Post(std::move(url));
    request.Body = HttpBody{EncodeFields(form), "application/x-www-form-urlencoded; charset=utf-8"};
    return request;
}

Task<> PaymentsApiBase::SendAsync(HttpRequest request, CancellationToken token) const {
    const auto response = co_await GetResponseAsync(std::move(request), std::move(token));
    // Nothing parses this answer, so the status has to be checked here. Any status but 200 is a
    // failure, even 204.
    if (response.StatusCode != 200) {
        throw ApiResponseException(response);
    }
}

Task<HttpResponse> PaymentsApiBase::GetResponseAsync(HttpRequest request, CancellationToken token) const {
    // Copied first because the request is moved away below. Both are arguments of one call, whose
    // order isn't fixed, so reading the address there could come too late.
    auto url = request.Url;
    return WrapWithApiExceptionsAsync(HttpService()->GetStringResponseAsync(std::move(request), std::move(token)),
                                      std::move(url));
}

}  // namespace Halcy::Payments
