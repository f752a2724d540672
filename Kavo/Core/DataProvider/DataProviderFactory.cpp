#include "Kavo/Core/DataProvider/DataProviderFactory.h"

namespace Kavo::Core {

Ref<IDataProvider> DataProviderFactory::GetDataProvider(std::string_view partition) {
    if (const auto known = _providers.find(partition); known != _providers.end()) {
        return known->second;
    }
    return _providers[std::string(partition)] = Make<KeyValueStorageDataProvider>(partition, _storage, _eventBus);
}

void DataProviderFactory::DeleteData(std::string_view partition) {
    _providers.erase(partition);
    // The slash keeps partitions whose names only begin like this one, such as "local/LoginDataX".
    _storage->DeleteByPrefix(std::string(partition) + "/");
}

}  // namespace Kavo::Core
