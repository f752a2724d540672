#pragma once

#include "Libraries/Halcy.Api/ApiExceptions.h"

namespace Halcy::Api {

// The base of the clients of one service. It knows the service's address and reads its answers. It has no other state,
// so any thread may use it. The HTTP service isn't disposed with it.
//
//     auto response = co_await HttpService()->GetStringResponseAsync(Request("POST", "/offers/buy", body), token);
//     co_return ParseStringResponse<Offer>(response);
class ApiServiceBase : public Object {
public:
    // Throws an ArgumentError if the address is blank.
    ApiServiceBase(const std::string& serviceUrl, Ref<IHttpService> httpService);

protected:
    // The service's address, without a "/" at its end.
    const std::string& ServiceUrl() const { return _serviceUrl; }
    const Ref<IHttpService>& HttpService() const { return _httpService; }
    // The service's address with the path behind it. The path may begin with a "/" or not.
    std::string CompleteUrl(std::string_view path) const;

    HttpRequest Request(std::string method, std::string_view path) const {
        return {.Method = std::move(method), .Url = CompleteUrl(path)};
    }
    // A request whose body is the record as JSON.
    template <class T>
    HttpRequest Request(std::string method, std::string_view path, const T& body) const {
        auto request = Request(std::move(method), path);
        request.Body = HttpBody{Json::Write(body), "application/json; charset=utf-8"};
        return request;
    }

    // Reads the body of a response with status 200; an empty body and null give an empty result. Throws an
    // ApiResponseException for any other status, even 204, and an InvalidApiResponseException if the body is no T.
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

// Passes the response on. If none came, it fails with a NoApiResponseException that names the address.
Task<HttpResponse> WrapWithApiExceptionsAsync(Task<HttpResponse> response, std::string url);

}  // namespace Halcy::Api
