#include "Libraries/UserService/DeviceGuidProvider.h"

#include "Base/Guid.h"
#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("DeviceGuidProvider");

namespace {

struct DeviceGuid {
    std::string Value;
};
BOOST_DESCRIBE_STRUCT(DeviceGuid, (), (Value))

}  // namespace

std::string DeviceGuidProvider::GetDeviceGuid() {
    if (_guid.empty()) {
        try {
            _guid = _storage->RestoreData<DeviceGuid>(StorageKey).value_or(DeviceGuid()).Value;
        } catch (...) {
            Log->Warn("The device's id can't be read", std::current_exception());
        }
    }
    if (_guid.empty()) {
        _guid = Guid::New().Text();
        Forget(StoreAsync());
    }
    return _guid;
}

Task<> DeviceGuidProvider::StoreAsync() {
    const auto stored = co_await Settled(_storage->StoreDataAsync(StorageKey, DeviceGuid{_guid}));
    if (stored.IsFailed()) {
        Log->Warn("The device's id can't be stored", stored.Error());
    }
}

}  // namespace UserService
