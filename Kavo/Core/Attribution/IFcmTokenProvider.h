#pragma once

namespace Kavo::Core {

// The device's address for push messages, which phones have.
class IFcmTokenProvider {
public:
    virtual ~IFcmTokenProvider() = default;
    // Empty if there is none yet.
    virtual Task<std::string> GetTokenAsync(CancellationToken token) = 0;
    virtual Event<std::string>& TokenRefreshed() = 0;
};

}  // namespace Kavo::Core
