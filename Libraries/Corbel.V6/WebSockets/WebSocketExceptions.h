#pragma once

#include <cstdint>

#include <boost/describe/enum.hpp>

#include "Base/Enums.h"
#include "Base/Errors.h"

namespace Corbel::V6 {

using namespace Base;

// A WebSocket can't be opened, or the other side broke the protocol.
class WebSocketException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "WebSocketException"; }
};

// The server refused the request, and would refuse it again.
class WebSocketInvalidRequestException : public WebSocketException {
public:
    using WebSocketException::WebSocketException;
    const char* TypeName() const noexcept override { return "WebSocketInvalidRequestException"; }
};

enum class WebSocketCloseStatus : std::uint16_t {
    NormalClosure = 1000,
    EndpointUnavailable,
    ProtocolError,
    InvalidMessageType,
    Empty = 1005,
    InvalidPayloadData = 1007,
    PolicyViolation,
    MessageTooBig,
    MandatoryExtension,
    InternalServerError,
};
BOOST_DESCRIBE_ENUM(WebSocketCloseStatus, NormalClosure, EndpointUnavailable, ProtocolError, InvalidMessageType, Empty,
                    InvalidPayloadData, PolicyViolation, MessageTooBig, MandatoryExtension, InternalServerError)

// The server closed the connection, for whatever reason.
class WebSocketClosedException : public WebSocketException {
public:
    explicit WebSocketClosedException(WebSocketCloseStatus status)
        : WebSocketException("Websocket closed with error: " + Enums::Name(status) + ".") {}
    const char* TypeName() const noexcept override { return "WebSocketClosedException"; }
};

}  // namespace Corbel::V6
