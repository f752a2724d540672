#pragma once

#include <optional>

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"

namespace Corbel::V6 {

// Why the server refused a request, in its own words.
struct CorbelIncident {
    std::string Message;
    std::string Code;
};

// The base of all errors of HTTP requests. Their messages show addresses without the queries.
class CorbelHttpException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "CorbelHttpException"; }
};

// No answer came.
class CorbelConnectionHttpException : public CorbelHttpException {
public:
    using CorbelHttpException::CorbelHttpException;
    const char* TypeName() const noexcept override { return "CorbelConnectionHttpException"; }
};

// An answer with another status than 200.
class CorbelStatusHttpException : public CorbelHttpException {
public:
    CorbelStatusHttpException(const std::string& method, std::string url, int code,
                              std::optional<CorbelIncident> incident = std::nullopt);
    const char* TypeName() const noexcept override { return "CorbelStatusHttpException"; }

    int HttpCode() const noexcept { return _code; }
    bool IsClientError() const noexcept { return _code >= 400 && _code <= 499; }
    const std::string& Url() const noexcept { return _url; }
    const std::optional<CorbelIncident>& Incident() const noexcept { return _incident; }

private:
    std::string _url;
    int _code;
    std::optional<CorbelIncident> _incident;
};

// Status 401.
class CorbelUnauthorizedHttpException : public CorbelStatusHttpException {
public:
    CorbelUnauthorizedHttpException(const std::string& method, std::string url,
                                    std::optional<CorbelIncident> incident = std::nullopt)
        : CorbelStatusHttpException(method, std::move(url), 401, std::move(incident)) {}
    const char* TypeName() const noexcept override { return "CorbelUnauthorizedHttpException"; }
};

// The answer has status 200, but its body could not be read or was refused.
class CorbelResponseReadingHttpException : public CorbelHttpException {
public:
    explicit CorbelResponseReadingHttpException(std::exception_ptr cause)
        : CorbelHttpException("Can't read http response", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "CorbelResponseReadingHttpException"; }
};

// The body is empty, or isn't the JSON that was expected.
class CorbelContentHttpException : public CorbelHttpException {
public:
    using CorbelHttpException::CorbelHttpException;
    const char* TypeName() const noexcept override { return "CorbelContentHttpException"; }
};

class CorbelRequestTimeoutHttpException : public CorbelHttpException {
public:
    CorbelRequestTimeoutHttpException(const std::string& method, const std::string& url, TimeSpan limit);
    const char* TypeName() const noexcept override { return "CorbelRequestTimeoutHttpException"; }
};

// All attempts failed.
class CorbelRetryHttpException : public CorbelHttpException, public IRetryException {
public:
    CorbelRetryHttpException(std::string message, std::vector<std::exception_ptr> exceptions)
        : CorbelHttpException(std::move(message), std::make_exception_ptr(AggregateError(exceptions))),
          _exceptions(std::move(exceptions)) {}
    const char* TypeName() const noexcept override { return "CorbelRetryHttpException"; }
    const std::vector<std::exception_ptr>& RetryExceptions() const noexcept override { return _exceptions; }

private:
    std::vector<std::exception_ptr> _exceptions;
};

}  // namespace Corbel::V6
