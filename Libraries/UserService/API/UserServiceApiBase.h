#pragma once

#include "Libraries/Halcy.Api/ApiServiceBase.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"
#include "Libraries/UserService/TraceEvent.h"

namespace UserService {

// A row of a service's table: the exception that one of its error codes becomes. Codes are compared exactly.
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

// The base of the clients of the user services. Each call sends, comes back to the main thread, and throws for
// everything but a success:
//
//     return Traced({"profile_call"}, CallAsync<Profile>("GetProfileAsync", _authorized, Request("GET", path), token));
class UserServiceApiBase : public ApiServiceBase {
public:
    // The errors live as long as the program. `httpService` sends what has no player yet.
    UserServiceApiBase(const std::string& baseUrl, Ref<IHttpService> httpService, std::span<const ErrorCode> errors)
        : ApiServiceBase(baseUrl, std::move(httpService)), _errors(errors) {}

protected:
    // The response of a success. The name of the client's method stands in the errors.
    Task<HttpResponse> SendAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request,
                                 CancellationToken token);
    // The same, but goes on wherever the response arrived: saves a frame where nothing touches the session.
    Task<HttpResponse> SendAnywhereAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request,
                                         CancellationToken token);
    // What a success says.
    template <class T>
    Task<T> CallAsync(std::string methodName, Ref<IHttpService> service, HttpRequest request, CancellationToken token) {
        co_return Parse<T>(
            co_await SendAsync(std::move(methodName), std::move(service), std::move(request), std::move(token)));
    }

    // A success that says nothing, or lacks a text that it must have, is an InvalidServerResponseException.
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
