#pragma once

#include "Libraries/UserService/DeviceGuidProvider.h"
#include "Libraries/UserService/IDeviceInfoProvider.h"

namespace UserService {

// What tells a device from all others.
struct DeviceIdentifiers {
    std::string Guid;
    // Of its system, see IDeviceInfoProvider.
    std::optional<std::string> SystemId;
    std::optional<std::string> IdForAdvertiser;
};

// What the services are told of this device.
struct AuthenticationContext : DeviceIdentifiers {
    DeviceSystem System = DeviceSystem::Android;
    std::optional<std::string> DeviceManufacturerName;
    std::optional<std::string> DeviceModelName;
    std::optional<std::string> DeviceName;
    std::optional<std::string> OsName;
    std::optional<std::string> OsVersion;
    std::optional<std::string> Carrier;
    std::optional<std::string> OpenUdid;
    bool Wifi = false;
};

// Gathers it once, at the first call. A fact that can't be had is logged and stays empty; without the system's id there
// is no context, and the next call tries again.
class AuthenticationContextProvider final : public Object {
public:
    AuthenticationContextProvider(Ref<DeviceGuidProvider> guids, Ref<IDeviceInfoProvider> device)
        : _guids(std::move(guids)), _device(std::move(device)) {}

    Task<Ref<const AuthenticationContext>> GetAuthenticationContextAsync();

private:
    Task<Ref<const AuthenticationContext>> CreateAsync();

    Ref<DeviceGuidProvider> _guids;
    Ref<IDeviceInfoProvider> _device;
    Ref<const AuthenticationContext> _context;
};

}  // namespace UserService
