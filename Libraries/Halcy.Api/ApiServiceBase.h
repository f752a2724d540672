#pragma once

#include "Libraries/Halcy.Api/ApiExceptions.h"

namespace Halcy::Api {

// The base of the clients of one service: where it is, and how its answers are read. Holds nothing else, so any thread
// may use it. It does not own the HTTP service.
//
//     auto response = co_await HttpService()->GetStringResponseAsync(Request("POST", "/offers/buy", body), token);
//     co_return ParseStringResponse<Offer>(response);
class ApiServiceBase : public Object {
public:
    // Throws an ArgumentError for a blank address.
    ApiServiceBase(const std::string& serviceUrl, Ref<IHttpService> httpService);

protected:
    // Without a "/" at its end.
    const std::string& ServiceUrl() const { return _serviceUrl; }
    const Ref<IHttpService>& HttpService() const { return _httpService; }
    // The path may begin with a "/" or not.
    std::string CompleteUrl(std::string_view path) const;

    HttpRequest Request(std::string method, std::string_view path) const {
        return {.Method = std::move(method), .Url = CompleteUrl(path)};
    }
    // With the record as JSON.
    template <class T>
    HttpRequest Request(std::string method, std::string_view path, const T& body) const {
        auto request = Request(std::move(method), path);
        request.Body = HttpBody{Json::Write(body), "application/json; charset=utf-8"};
        return request;
    }

    // What a response with status 200 holds; an empty body and null are nothing. Throws an ApiResponseException for any
    // other status, 204 included, and an InvalidApiResponseException for a body that is no T.
    template <class T>
    static std::optional<T> ParseStringResponse(const HttpResponse& response) {
        CheckIsOk(response);
        try {
            return Json::ReadOptional<T>(response.Content);
        } catch (const JsonError&) {
            throw InvalidApiResponseException(response, "Failed to parse result.", std::current_exception());
        }
    }

private:
    static void CheckIsOk(const HttpResponse& response);

    std::string _serviceUrl;
    Ref<IHttpService> _httpService;
};

// The same outcome, except that a missing response is a NoApiResponseException.
Task<HttpResponse> WrapWithApiExceptionsAsync(Task<HttpResponse> response, std::string url);

}  // namespace Halcy::Api
