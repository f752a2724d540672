#pragma once

namespace UserService {

using namespace Base;

enum class DeviceSystem : std::uint8_t { Android, Apple, Windows };

// The facts of a device. Empty is what it doesn't tell; a query may also fail. Main thread only.
class IDeviceInfoProvider {
public:
    virtual ~IDeviceInfoProvider() = default;

    virtual DeviceSystem System() const = 0;
    // The system's own id of the device: the Android id, Apple's for a vendor, the Windows device id.
    virtual std::string GetSystemId() = 0;
    virtual Task<std::string> GetAdvertisingIdAsync() = 0;
    virtual std::string GetManufacturer() = 0;
    // Without the manufacturer.
    virtual std::string GetModel() = 0;
    virtual std::string GetName() = 0;
    virtual std::string GetOsName() = 0;
    virtual std::string GetOsVersion() = 0;
    virtual std::string GetCarrier() = 0;
    virtual std::string GetOpenUdid() = 0;
    virtual bool IsWifiNetwork() = 0;
};

}  // namespace UserService
