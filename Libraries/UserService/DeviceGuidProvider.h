#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"

namespace UserService {

using namespace Base;
using Halcy::PersistentStorage::IPersistentStorage;

// A random id of this installation, for registrations and the tracking of logins. One that can't be read gives way to a
// new one.
class DeviceGuidProvider final : public Object {
public:
    static constexpr auto StorageKey = "UserService.DeviceAuthenticationContext";

    explicit DeviceGuidProvider(Ref<IPersistentStorage> storage) : _storage(std::move(storage)) {}

    std::string GetDeviceGuid();

private:
    Task<> StoreAsync();

    Ref<IPersistentStorage> _storage;
    std::string _guid;
};

}  // namespace UserService
