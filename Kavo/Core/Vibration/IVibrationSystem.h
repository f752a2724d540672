#pragma once

namespace Kavo::Core {

class IVibrationSystem {
public:
    virtual ~IVibrationSystem() = default;

    virtual void SetEnabled(bool isEnabled) = 0;
};

}  // namespace Kavo::Core
