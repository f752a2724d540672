#include "Libraries/Halcy.Api/ApiServiceBase.h"

namespace Halcy::Api {

std::string StatusName(int statusCode) {
    static const std::map<int, const char*> names = {
        {200, "OK"},
        {201, "Created"},
        {202, "Accepted"},
        {203, "NonAuthoritativeInformation"},
        {204, "NoContent"},
        {205, "ResetContent"},
        {206, "PartialContent"},
        {300, "MultipleChoices"},
        {301, "MovedPermanently"},
        {302, "Found"},
        {303, "SeeOther"},
        {304, "NotModified"},
        {305, "UseProxy"},
        {307, "TemporaryRedirect"},
        {308, "PermanentRedirect"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {402, "PaymentRequired"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {406, "NotAcceptable"},
        {407, "ProxyAuthenticationRequired"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {411, "LengthRequired"},
        {412, "PreconditionFailed"},
        {413, "RequestEntityTooLarge"},
        {414, "RequestUriTooLong"},
        {415, "UnsupportedMediaType"},
        {416, "RequestedRangeNotSatisfiable"},
        {417, "ExpectationFailed"},
        {421, "MisdirectedRequest"},
        {422, "UnprocessableEntity"},
        {423, "Locked"},
        {424, "FailedDependency"},
        {426, "UpgradeRequired"},
        {428, "PreconditionRequired"},
        {429, "TooManyRequests"},
        {431, "RequestHeaderFieldsTooLarge"},
        {451, "UnavailableForLegalReasons"},
        {500, "InternalServerError"},
        {501, "NotImplemented"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
        {505, "HttpVersionNotSupported"},
        {507, "InsufficientStorage"},
        {511, "NetworkAuthenticationRequired"},
    };
    const auto found = names.find(statusCode);
    return found != names.end() ? found->second : std::to_string(statusCode);
}

// The status as the exception's message spells it: with blanks in two names that StatusName() writes without.
static std::string MessageOf(int statusCode) {
    return statusCode == 404 ? "Not Found" : statusCode == 500 ? "Internal server error" : StatusName(statusCode);
}

ApiResponseException::ApiResponseException(HttpResponse response)
    : ApiResponseException(response, MessageOf(response.StatusCode)) {}

ApiServiceBase::ApiServiceBase(const std::string& serviceUrl, Ref<IHttpService> httpService)
    : _serviceUrl(serviceUrl), _httpService(std::move(httpService)) {
    if (Text::Trim(serviceUrl).empty()) {
        throw ArgumentError("serviceUrl", "Service url cannot be empty.");
    }
    _serviceUrl.erase(_serviceUrl.find_last_not_of('/') + 1);
}

std::string ApiServiceBase::CompleteUrl(std::string_view path) const {
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    return _serviceUrl + "/" + std::string(path);
}

void ApiServiceBase::CheckIsOk(const HttpResponse& response) {
    if (response.StatusCode != 200) {
        throw ApiResponseException(response);
    }
}

Task<HttpResponse> WrapWithApiExceptionsAsync(Task<HttpResponse> response, std::string url) {
    auto outcome = co_await Settled(std::move(response));
    if (As<NoResponseError>(outcome.Error())) {
        // The query is left out, as it may hold secrets.
        throw NoApiResponseException("Failed to get response. Url: " + url.substr(0, url.find('?')), outcome.Error());
    }
    co_return outcome.Value();
}

}  // namespace Halcy::Api
