/*
 * Reads the facts of the phone from the engine's device at each call. The system's name and its
 * version are cut from one string at its first space.
 */
#include "Kavo/Core/UserService/DeviceInfoProvider.h"

#include "Engine/Host/Device.h"

namespace Kavo::Core {

std::string DeviceInfoProvider::GetSystemId() {
    return Device().UniqueId();
}

std::string DeviceInfoProvider::GetModel() {
    return Device().Model();
}

std::string DeviceInfoProvider::GetName() {
    return Device().Name();
}

std::string DeviceInfoProvider::GetOsName() {
    const auto system = Device().OperatingSystem();
    // Without a space, find gives npos and substr keeps the whole string as the name.
    return system.substr(0, system.find(' '));
}

std::string DeviceInfoProvider::GetOsVersion() {
    const auto system = Device().OperatingSystem();
    const auto space = system.find(' ');
    // Everything after the first space counts, so "Android 14 beta" gives "14 beta".
    return space == std::string::npos ? "" : system.substr(space + 1);
}

// True for a cable, too.
bool DeviceInfoProvider::IsWifiNetwork() {
    return Device().Reachability() == Reachability::Local;
}

}  // namespace Kavo::Core
