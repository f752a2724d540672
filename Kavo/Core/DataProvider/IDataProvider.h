#pragma once

namespace Kavo::Core {

// Named values of one partition of the store. Whoever injects an IDataProvider gets the partition "local/default", for
// what a service remembers on this device.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;

    // Returns T{} when nothing is stored; take a std::optional as T to tell that apart. Throws if the value can't be
    // read, and publishes a CacheErrorEvent.
    template <class T>
    T Get(std::string_view key) {
        T value{};
        Read(key, Json::TypeOf<T>(), &value);
        return value;
    }
    template <class T>
    void Set(std::string_view key, const T& value) {
        Write(key, Json::Write(value));
    }
    virtual void Delete(std::string_view key) = 0;

    // The templates above call these functions.
    virtual void Read(std::string_view key, const Json::ValueType& type, void* value) = 0;
    virtual void Write(std::string_view key, std::string json) = 0;
};

class IDataProviderFactory {
public:
    virtual ~IDataProviderFactory() = default;

    // Partitions whose names begin with "local/" stay on the device; the back end keeps a copy of all others.
    virtual Ref<IDataProvider> GetDataProvider(std::string_view partition) = 0;
    // Deletes all values of the partition. Its providers go on working.
    virtual void DeleteData(std::string_view partition) = 0;
};

}  // namespace Kavo::Core
