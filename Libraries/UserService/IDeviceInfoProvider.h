#pragma once

namespace UserService {

using namespace Base;

enum class DeviceSystem : std::uint8_t { Android, Apple, Windows };

// Facts about the device. Those that it doesn't tell are empty, and reading one may also fail. Main thread only.
class IDeviceInfoProvider {
public:
    virtual ~IDeviceInfoProvider() = default;

    virtual DeviceSystem System() const = 0;
    // The id that the operating system gives the device: the Android id, Apple's id for vendors or the Windows device
    // id.
    virtual std::string GetSystemId() = 0;
    virtual Task<std::string> GetAdvertisingIdAsync() = 0;
    virtual std::string GetManufacturer() = 0;
    // The model's name without the manufacturer.
    virtual std::string GetModel() = 0;
    virtual std::string GetName() = 0;
    virtual std::string GetOsName() = 0;
    virtual std::string GetOsVersion() = 0;
    virtual std::string GetCarrier() = 0;
    virtual std::string GetOpenUdid() = 0;
    virtual bool IsWifiNetwork() = 0;
};

}  // namespace UserService
