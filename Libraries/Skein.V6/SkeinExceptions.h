/*
 * Defines the errors with which starting, matching, moving or pausing a session can end. Each type
 * passes its message to Exception, and some add the cause, which descriptions show after an arrow.
 * TypeName gives the name used in these descriptions, so logs and tests depend on its exact text.
 */
#pragma once

#include "Base/Errors.h"

namespace Skein::V6 {

using namespace Base;

// The client was stopped, and can't be started again. The next session needs a new client.
class SkeinClientInvalidStateException : public Exception {
public:
    SkeinClientInvalidStateException() : Exception("SKEIN Client has been stopped") {}
    const char* TypeName() const noexcept override { return "SkeinClientInvalidStateException"; }
};

class SkeinStartException : public Exception {
public:
    // The cause tells why, for example MaxStartTimeExceededException when the time limit of the
    // start has passed.
    explicit SkeinStartException(std::exception_ptr cause) : Exception("Skein start failed", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "SkeinStartException"; }
};

// The service hasn't found a game.
class SkeinMatchingApiException : public Exception {
public:
    // SkeinConnector looks at the direct cause to decide about another attempt, so the HTTP error
    // must not be wrapped once more.
    explicit SkeinMatchingApiException(std::exception_ptr cause) : Exception("Skein api exception", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "SkeinMatchingApiException"; }
};

// The game has moved to another server.
class CorbelAddressExpiredException : public Exception {
public:
    // The base is initialised first, so the message is built before newAddress is moved from.
    explicit CorbelAddressExpiredException(std::string newAddress)
        : Exception("Corbel address has been changed to " + newAddress), _newAddress(std::move(newAddress)) {}
    const char* TypeName() const noexcept override { return "CorbelAddressExpiredException"; }
    const std::string& NewAddress() const noexcept { return _newAddress; }

private:
    std::string _newAddress;
};

// A running session couldn't continue on a new connection.
class SkeinMigrationException : public Exception {
public:
    explicit SkeinMigrationException(std::exception_ptr cause) : Exception("Migration failed", std::move(cause)) {}
    const char* TypeName() const noexcept override { return "SkeinMigrationException"; }
};

class SkeinReconnectTimeoutException : public Exception {
public:
    SkeinReconnectTimeoutException() : Exception("Skein failed to reconnect in a reasonable time") {}
    const char* TypeName() const noexcept override { return "SkeinReconnectTimeoutTimeoutException"; }
};

class SkeinPauseTooLongException : public Exception {
public:
    SkeinPauseTooLongException() : Exception("Skein was in pause for too long and can't recover anymore") {}
    // The text differs from the name of the class, and SkeinClientTests expects it as it stands.
    const char* TypeName() const noexcept override { return "SkeinPauseTooLongTimeoutException"; }
};

}  // namespace Skein::V6
