#pragma once

#include <cstdint>

#include <boost/describe/enum.hpp>

namespace Corbel::V6 {

enum class TransportType : std::int32_t { WebSocket, HttpLongPolling };
BOOST_DESCRIBE_ENUM(TransportType, WebSocket, HttpLongPolling)

enum class TransferMode : std::int32_t { Binary = 1, Text = 2 };

// How received messages are acknowledged: not at all, each on its own, or many with one frame.
enum class ClientAckMode : std::int32_t { None, Individual, Multiple };

}  // namespace Corbel::V6
