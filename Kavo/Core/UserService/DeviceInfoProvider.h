#pragma once

#include "Libraries/UserService/IDeviceInfoProvider.h"

namespace Kavo::Core {

// The facts of this phone, as far as it tells them.
class DeviceInfoProvider final : public Object, public UserService::IDeviceInfoProvider {
public:
    UserService::DeviceSystem System() const override { return UserService::DeviceSystem::Android; }
    std::string GetSystemId() override;
    Task<std::string> GetAdvertisingIdAsync() override { return ReadyTask(std::string()); }
    std::string GetManufacturer() override { return ""; }
    std::string GetModel() override;
    std::string GetName() override;
    // "Android 14" is the name and the version.
    std::string GetOsName() override;
    std::string GetOsVersion() override;
    std::string GetCarrier() override { return ""; }
    std::string GetOpenUdid() override { return ""; }
    bool IsWifiNetwork() override;
};

}  // namespace Kavo::Core
