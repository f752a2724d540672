#pragma once

#include "Kavo/Core/DataProvider/KeyValueStorageDataProvider.h"

namespace Kavo::Core {

// Gives each partition its provider, and is itself the provider of "local/default".
class DataProviderFactory : public KeyValueStorageDataProvider, public IDataProviderFactory {
public:
    DataProviderFactory(Ref<IKeyValueStorage> storage, Ref<IEventBus> eventBus)
        : KeyValueStorageDataProvider("local/default", std::move(storage), std::move(eventBus)) {}

    Ref<IDataProvider> GetDataProvider(std::string_view partition) override;
    void DeleteData(std::string_view partition) override;

private:
    OrderedMap<std::string, Ref<IDataProvider>> _providers;
};

}  // namespace Kavo::Core
