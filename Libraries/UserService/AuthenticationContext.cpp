#include "Libraries/UserService/AuthenticationContext.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("AuthenticationContextProvider");

static std::optional<std::string> Present(std::string text) {
    return text.empty() ? std::nullopt : std::optional(std::move(text));
}

// Returns the query's result, or the default value if it fails.
template <class T>
static T GetSafe(IDeviceInfoProvider& device, T (IDeviceInfoProvider::*query)(), const std::string& name) {
    try {
        return (device.*query)();
    } catch (...) {
        Log->Warn("Failed to get " + name, std::current_exception());
        return {};
    }
}

// A coroutine, so that an exception of the call itself becomes a failed task.
static Task<std::string> GetAdvertisingIdAsync(Ref<IDeviceInfoProvider> device) {
    co_return co_await device->GetAdvertisingIdAsync();
}

Task<Ref<const AuthenticationContext>> AuthenticationContextProvider::GetAuthenticationContextAsync() {
    if (!_context) {
        auto context = co_await CreateAsync();
        // Several calls may have read the facts at once. The first one counts.
        if (!_context) {
            _context = std::move(context);
        }
    }
    co_return _context;
}

Task<Ref<const AuthenticationContext>> AuthenticationContextProvider::CreateAsync() {
    const auto context = std::make_shared<AuthenticationContext>();
    context->System = _device->System();
    context->SystemId = Present(_device->GetSystemId());

    const auto advertisingId = co_await Settled(GetAdvertisingIdAsync(_device));
    co_await MainThread();
    if (advertisingId.IsCompleted()) {
        context->IdForAdvertiser = Present(Outcome(advertisingId).Value());
    } else {
        Log->Warn("Failed to get advertisingId", advertisingId.Error());
    }

    using Device = IDeviceInfoProvider;
    const std::tuple<std::optional<std::string> AuthenticationContext::*, std::string (Device::*)(), const char*>
        facts[] = {
            {&AuthenticationContext::Carrier, &Device::GetCarrier, "carrier"},
            {&AuthenticationContext::DeviceManufacturerName, &Device::GetManufacturer, "deviceManufacturerName"},
            {&AuthenticationContext::DeviceModelName, &Device::GetModel, "deviceModelName"},
            {&AuthenticationContext::DeviceName, &Device::GetName, "deviceName"},
            {&AuthenticationContext::OsName, &Device::GetOsName, "osName"},
            {&AuthenticationContext::OsVersion, &Device::GetOsVersion, "osVersion"},
            {&AuthenticationContext::OpenUdid, &Device::GetOpenUdid, "openUdid"},
        };
    for (const auto& [member, query, name] : facts) {
        (*context).*member = Present(GetSafe(*_device, query, name));
    }
    context->Wifi = GetSafe(*_device, &Device::IsWifiNetwork, "wifi");
    context->Guid = _guids->GetDeviceGuid();
    co_return context;
}

}  // namespace UserService
