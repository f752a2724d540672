#pragma once

#include "Libraries/UserService/DeviceGuidProvider.h"
#include "Libraries/UserService/IDeviceInfoProvider.h"

namespace UserService {

// Ids that distinguish a device from all others.
struct DeviceIdentifiers {
    std::string Guid;
    // The id that the operating system gives the device, see IDeviceInfoProvider.
    std::optional<std::string> SystemId;
    std::optional<std::string> IdForAdvertiser;
};

// Everything that the services are told about this device.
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

// Reads the device's facts once, at the first call. If one can't be read, that is logged and it stays empty. Only if
// the system's id can't be read does the call fail, and the next one tries again.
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
