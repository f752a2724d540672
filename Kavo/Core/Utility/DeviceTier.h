#pragma once

#include <cstdint>

#include <boost/describe.hpp>

namespace Kavo::Core {

// How much a device can draw.
enum class DeviceTier : std::uint8_t { Low, High };
BOOST_DESCRIBE_ENUM(DeviceTier, Low, High)

// What the device doesn't tell counts in its favour.
DeviceTier GetDeviceTier();

}  // namespace Kavo::Core
