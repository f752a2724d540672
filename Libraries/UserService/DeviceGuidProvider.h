#pragma once

#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"

namespace UserService {

using namespace Base;
using Halcy::PersistentStorage::IPersistentStorage;

// Gives this installation a random id, for registrations and the tracking of logins. If the stored one can't be read,
// it makes a new one.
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
