/*
 * Maps the keys of one partition to full paths in the key-value storage, and keeps their values
 * there as JSON. With the partition "local/default", the key "Seed" is stored under
 * "local/default/Seed".
 */
#include "Kavo/Core/DataProvider/KeyValueStorageDataProvider.h"

#include "Kavo/Core/Events/CacheErrorEvent.h"

namespace Kavo::Core {

KeyValueStorageDataProvider::KeyValueStorageDataProvider(std::string_view partition, Ref<IKeyValueStorage> storage,
                                                         Ref<IEventBus> eventBus)
    : _storage(std::move(storage)), _eventBus(std::move(eventBus)), _prefix(std::string(partition) + "/") {}

void KeyValueStorageDataProvider::Read(std::string_view key, const Json::ValueType& type, void* value) {
    try {
        const auto json = _storage->TryGetJson(KeyOf(key));
        // A missing value and a stored "null" leave what the caller passed in, which is T{} in
        // Get().
        if (json && *json != "null") {
            type.Read(Json::Parse(*json), value, {});
        }
    } catch (...) {
        // Published for listeners and then thrown on, so the caller has to deal with it as well.
        _eventBus->Publish(CacheErrorEvent{
            std::current_exception(),
            Text::Format("data for key '{0}' as '{1}' from the key-value storage", KeyOf(key), TypeNameOf(*type.Id))});
        throw;
    }
}

void KeyValueStorageDataProvider::Write(std::string_view key, std::string json) {
    _storage->SetJson(KeyOf(key), std::move(json));
}

void KeyValueStorageDataProvider::Delete(std::string_view key) {
    _storage->Delete(KeyOf(key));
}

}  // namespace Kavo::Core
