#pragma once

#include <cstdint>

#include <boost/describe/enum.hpp>

namespace Corbel::V6 {

// While a client is paused it counts as stopped.
enum class ClientState : std::int32_t { Created, Connecting, Connected, Interrupted, Stopping, Stopped };
BOOST_DESCRIBE_ENUM(ClientState, Created, Connecting, Connected, Interrupted, Stopping, Stopped)

// Is told about each change of state, on the client's task runner. Only the first change, to Stopped, comes while the
// client is being made.
class IClientStateObserver {
public:
    virtual ~IClientStateObserver() = default;
    virtual void OnStateChanged(ClientState previous, ClientState current) = 0;
};

}  // namespace Corbel::V6
