#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace Base {

// The base of all errors. TypeName() is data (analytics, logs, automation answers): it survives a renaming of the
// class.
class Exception : public std::exception {
public:
    explicit Exception(std::string message, std::exception_ptr cause = nullptr);

    virtual const char* TypeName() const noexcept { return "Exception"; }
    const char* what() const noexcept override { return _message.c_str(); }
    const std::string& Message() const noexcept { return _message; }
    const std::exception_ptr& Cause() const noexcept { return _cause; }

private:
    std::string _message;
    std::exception_ptr _cause;
};

// An outcome, not an error: never logged.
class OperationCanceled : public Exception {
public:
    explicit OperationCanceled(std::string message = "The operation was canceled.", std::exception_ptr cause = nullptr)
        : Exception(std::move(message), std::move(cause)) {}
    // DestroyedError keeps this name, so it is reported as a cancellation, too.
    const char* TypeName() const noexcept override { return "OperationCanceledException"; }
};

// One of our own time limits is over.
class TimeoutError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "TimeoutException"; }
};

class ArgumentError : public Exception {
public:
    ArgumentError(std::string parameter, const std::string& message);
    const char* TypeName() const noexcept override { return "ArgumentException"; }
    const std::string& Parameter() const noexcept { return _parameter; }

private:
    std::string _parameter;
};

// Thrown by a call that the object can't take in its present state.
class InvalidOperationError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "InvalidOperationException"; }
};

// Thrown for something that this build can't do.
class NotSupportedError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "NotSupportedException"; }
};

// Thrown by objects that refuse calls after their disposal.
class DisposedError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "ObjectDisposedException"; }
};

class IoError : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "IOException"; }
};

// A scene object or component that is gone. A flow whose view went away therefore ends as cancelled.
class DestroyedError : public OperationCanceled {
public:
    using OperationCanceled::OperationCanceled;
};

class AggregateError : public Exception {
public:
    explicit AggregateError(std::vector<std::exception_ptr> errors);
    const char* TypeName() const noexcept override { return "AggregateException"; }
    const std::vector<std::exception_ptr>& Errors() const noexcept { return _errors; }

private:
    std::vector<std::exception_ptr> _errors;
};

// Throws nothing for no errors, a single one as it is, else an AggregateError.
void ThrowAll(std::vector<std::exception_ptr> errors);

// The error if it is a TError, else null. It lives as long as `error`.
template <class TError>
const TError* As(const std::exception_ptr& error) {
    if (!error) {
        return nullptr;
    }
    try {
        std::rethrow_exception(error);
    } catch (const TError& match) {
        return &match;
    } catch (...) {
        return nullptr;
    }
}

bool IsCancellation(const std::exception_ptr& error);
std::exception_ptr RootCause(std::exception_ptr error);
// "Type : message ---> Type : message", down to the root cause.
std::string Describe(const std::exception_ptr& error);

// Reports an error that nobody awaits or handles. The app sends these to its log; until then they go to standard error.
void ReportUnhandled(const std::exception_ptr& error) noexcept;
using UnhandledErrorHandler = void (*)(const std::exception_ptr& error);
// Returns the previous handler.
UnhandledErrorHandler SetUnhandledErrorHandler(UnhandledErrorHandler handler);

// Runs one of several callbacks. If it throws, the error is reported and the others can still run. Cancellations are
// ignored.
template <class TFunction>
void RunReporting(TFunction&& function) noexcept {
    try {
        function();
    } catch (const OperationCanceled&) {
    } catch (...) {
        ReportUnhandled(std::current_exception());
    }
}

}  // namespace Base
