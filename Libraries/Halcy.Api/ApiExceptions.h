#pragma once

#include "Libraries/Veltrano.Http/IHttpService.h"

namespace Halcy::Api {

using namespace Veltrano::Http;

// "NotFound" for 404; the number if it has no name.
std::string StatusName(int statusCode);

// A service answered with a status that its client takes for a failure.
class ApiResponseException : public Exception {
public:
    explicit ApiResponseException(HttpResponse response);
    ApiResponseException(HttpResponse response, std::string message)
        : Exception(std::move(message)), Response(std::move(response)) {}
    const char* TypeName() const noexcept override { return "ApiResponseException"; }

    const HttpResponse Response;
};

// The status was fine, the body is not what was asked for.
class InvalidApiResponseException : public Exception {
public:
    InvalidApiResponseException(HttpResponse response, std::string message, std::exception_ptr cause = nullptr)
        : Exception(std::move(message), std::move(cause)), Response(std::move(response)) {}
    const char* TypeName() const noexcept override { return "InvalidApiResponseException"; }

    const HttpResponse Response;
};

// No answer from a service; its client says so by its address.
class NoApiResponseException : public NoResponseError {
public:
    using NoResponseError::NoResponseError;
    const char* TypeName() const noexcept override { return "NoApiResponseException"; }
};

}  // namespace Halcy::Api
