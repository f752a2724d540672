#pragma once

#include "Libraries/Halcy.Api/ApiServiceBase.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/TraceEvent.h"

namespace UserService {

// Tells which exception stands for one of a service's error codes. Codes are compared exactly.
//
//     constexpr ErrorCode Errors[] = {
//         ErrorCode::For<UserBlockedException>("user_blocked"),
//     };
struct ErrorCode {
    template <class TException>
    static constexpr ErrorCode For(std::string_view code) {
        return {code, [](std::string methodName, UserServiceErrorResponse error, HttpResponse response) {
                    throw TException(std::move(methodName), std::move(error), std::move(response));
                }};
    }

    std::string_view Code;
    void (*Throw)(std::string methodName, UserServiceErrorResponse error, HttpResponse response);
};

// The base of the clients of the user services. A call sends the request, returns to the main thread, and throws unless
// the answer is a success:
//
//     return Traced({"profile_call"}, CallAsync<Profile>("GetProfileAsync", _authorized, Request("GET", path), token));
class UserServiceApiBase : public ApiServiceBase {
public:
    // `errors` has to live as long as the program. `httpService` sends the requests that belong to no player yet.
    UserServiceApiBase(const std::string& baseUrl, Ref<IHttpService> httpService, std::span<const ErrorCode> errors)
        : ApiServiceBase(baseUrl, std::move(httpService)), _errors(errors) {}

protected:
    // Returns the response if it is a success. Exceptions name the method of the client.
    Task<HttpResponse> SendAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request,
                                 CancellationToken token);
    // Like SendAsync(), but continues on the thread where the response arrived. That saves a frame if nothing needs the
    // session.
    Task<HttpResponse> SendAnywhereAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request,
                                         CancellationToken token);
    // Sends a request and reads the response's body.
    template <class T>
    Task<T> CallAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request, CancellationToken token) {
        co_return Parse<T>(
            co_await SendAsync(std::move(methodName), std::move(service), std::move(request), std::move(token)));
    }

    // Throws an InvalidServerResponseException if a successful response has no content or lacks a text that it must
    // have.
    template <class T>
    static T Parse(const HttpResponse& response) {
        auto result = ParseStringResponse<T>(response);
        if (!result) {
            throw InvalidServerResponseException(TypeNameOf<T>() + " is null");
        }
        return std::move(*result);
    }
    static void Require(const std::string& value, std::string_view name);

private:
    void ValidateResponse(const std::string& methodName, const HttpResponse& response) const;

    std::span<const ErrorCode> _errors;
};

}  // namespace UserService
