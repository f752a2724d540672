#pragma once

namespace Kavo::Core {

// Tells whether the device has a network, so that a request has a chance.
class INetworkAvailability {
public:
    virtual ~INetworkAvailability() = default;
    virtual bool IsAvailable() const = 0;
    // Raised with the new availability, which may be the old one: a change from one network to another counts.
    virtual Event<bool>& Changed() = 0;
};

}  // namespace Kavo::Core
