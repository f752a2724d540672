#pragma once

#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Halcy::Api {

using namespace Veltrano::Http;

// The name of an HTTP status, such as "NotFound" for 404; its number if it has no name.
std::string StatusName(int statusCode);

// A service answered with a status that its client treats as a failure.
class ApiResponseException : public Exception {
public:
    explicit ApiResponseException(HttpResponse response);
    ApiResponseException(HttpResponse response, std::string message)
        : Exception(std::move(message)), Response(std::move(response)) {}
    const char* TypeName() const noexcept override { return "ApiResponseException"; }

    const HttpResponse Response;
};

// A service answered with success, but the body doesn't hold what was asked for.
class InvalidApiResponseException : public Exception {
public:
    InvalidApiResponseException(HttpResponse response, std::string message, std::exception_ptr cause = nullptr)
        : Exception(std::move(message), std::move(cause)), Response(std::move(response)) {}
    const char* TypeName() const noexcept override { return "InvalidApiResponseException"; }

    const HttpResponse Response;
};

// A service didn't answer. The message names its address.
class NoApiResponseException : public NoResponseError {
public:
    using NoResponseError::NoResponseError;
    const char* TypeName() const noexcept override { return "NoApiResponseException"; }
};

}  // namespace Halcy::Api
