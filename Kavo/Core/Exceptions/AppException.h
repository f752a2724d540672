#pragma once

namespace Kavo::Core {

// The base of the game's own errors.
class AppException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "AppException"; }
};

// An asset or a data item that must be there is missing.
class DataNotFoundException : public AppException {
public:
    using AppException::AppException;
    const char* TypeName() const noexcept override { return "DataNotFoundException"; }
};

// A model was read before its data arrived.
class NotInitializedException : public AppException {
public:
    using AppException::AppException;
    const char* TypeName() const noexcept override { return "NotInitializedException"; }
};

}  // namespace Kavo::Core
