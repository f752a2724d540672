/*
 * Reads and writes one partition by putting its prefix before the key. DataProviderFactory derives
 * from it and passes the storage and the event bus on to the providers it makes.
 */
#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class KeyValueStorageDataProvider : public Object, public IDataProvider {
public:
    KeyValueStorageDataProvider(std::string_view partition, Ref<IKeyValueStorage> storage, Ref<IEventBus> eventBus);

    void Delete(std::string_view key) override;
    void Read(std::string_view key, const Json::ValueType& type, void* value) override;
    void Write(std::string_view key, std::string json) override;

protected:
    const Ref<IKeyValueStorage> _storage;
    const Ref<IEventBus> _eventBus;

private:
    std::string KeyOf(std::string_view key) const { return std::string(_prefix).append(key); }

    // Ends with a slash, as in "local/default/".
    const std::string _prefix;
};

}  // namespace Kavo::Core
