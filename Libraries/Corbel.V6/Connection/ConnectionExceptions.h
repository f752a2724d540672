#pragma once

#include "Base/Errors.h"
#include "Libraries/Corbel.V6/Settings/TransportSettings.h"

namespace Corbel::V6 {

using namespace Base;

// An operation has failed several times. Holds the error of each attempt, in order.
class IRetryException {
public:
    virtual ~IRetryException() = default;
    virtual const std::vector<std::exception_ptr>& RetryExceptions() const noexcept = 0;
};

// A client could not connect.
class CorbelConnectionException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "CorbelConnectionException"; }
};

// The cause is the error of the last attempt.
class CorbelRetryConnectionException : public CorbelConnectionException, public IRetryException {
public:
    CorbelRetryConnectionException(std::string message, std::vector<std::exception_ptr> exceptions)
        : CorbelConnectionException(std::move(message), exceptions.empty() ? nullptr : exceptions.back()),
          _exceptions(std::move(exceptions)) {}
    const char* TypeName() const noexcept override { return "CorbelRetryConnectionException"; }
    const std::vector<std::exception_ptr>& RetryExceptions() const noexcept override { return _exceptions; }

private:
    std::vector<std::exception_ptr> _exceptions;
};

// An operation ended as cancelled though nobody had asked for that.
class UnexpectedCancellationException : public OperationCanceled {
public:
    explicit UnexpectedCancellationException(std::exception_ptr cause)
        : OperationCanceled("Operation is cancelled, but cancellation token has not been requested", std::move(cause)) {
    }
    const char* TypeName() const noexcept override { return "UnexpectedCancellationException"; }
};

class TransportException : public Exception {
public:
    TransportException(TransportType type, std::string message, std::exception_ptr cause = nullptr)
        : Exception(std::move(message), std::move(cause)), _type(type) {}
    const char* TypeName() const noexcept override { return "TransportException"; }
    TransportType Transport() const noexcept { return _type; }

private:
    TransportType _type;
};

class TransportConnectException : public TransportException {
public:
    using TransportException::TransportException;
    const char* TypeName() const noexcept override { return "TransportConnectException"; }
};

class TransportConnectTimeoutException : public TransportException {
public:
    using TransportException::TransportException;
    const char* TypeName() const noexcept override { return "TransportConnectTimeoutException"; }
};

// The server refused the request, and would refuse it again.
class TransportInvalidRequestException : public TransportException {
public:
    using TransportException::TransportException;
    const char* TypeName() const noexcept override { return "TransportInvalidRequestException"; }
};

// Authorizing or prolonging the session failed. The process is "Authorization" or "Session prolonging".
class AuthServiceException : public Exception {
public:
    AuthServiceException(const std::string& process, std::exception_ptr cause)
        : Exception("Exception on '" + process + "'", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "AuthServiceException"; }
};

class AuthCancelledException : public OperationCanceled {
public:
    AuthCancelledException(const std::string& process, std::exception_ptr cause)
        : OperationCanceled("'" + process + "' has been cancelled", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "AuthCancelledException"; }
};

// Whether trying again is useless: the server refused the request, or answered with 401 or 503, anywhere in the chain
// of causes.
bool IsNotRetryableException(const std::exception_ptr& exception);

}  // namespace Corbel::V6
