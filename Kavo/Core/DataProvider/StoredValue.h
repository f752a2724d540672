#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

// One value of the store, for services without which the game can't start: when the store can't be read or written (a
// full disk), it warns, and the value holds as long as this object.
template <class T>
class StoredValue {
public:
    StoredValue(Ref<IDataProvider> data, std::string key) : _data(std::move(data)), _key(std::move(key)) {
        GoOnWithout([this] { _value = _data->Get<T>(_key); });
    }

    const T& Get() const { return _value; }
    void Set(T value) {
        _value = std::move(value);
        GoOnWithout([this] { _data->Set(_key, _value); });
    }

private:
    template <class TFunction>
    void GoOnWithout(TFunction function) const {
        try {
            function();
        } catch (...) {
            // The store itself has reported why.
            static const ClassLogger log("StoredValue");
            log->Warn("The game goes on without storing '" + _key + "'", std::current_exception());
        }
    }

    Ref<IDataProvider> _data;
    std::string _key;
    T _value{};
};

}  // namespace Kavo::Core
