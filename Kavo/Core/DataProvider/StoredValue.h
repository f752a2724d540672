#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"

namespace Kavo::Core {

// One value of the store, for services without which the game can't start. When the store can't be read or written, as
// on a full disk, this logs a warning, and the value lasts as long as this object.
template <class T>
class StoredValue {
public:
    StoredValue(Ref<IDataProvider> data, std::string key) : _data(std::move(data)), _key(std::move(key)) {
        GoOnWithout([this] { _value = _data->Get<T>(_key); });
    }

    const T& Get() const { return _value; }
    // Returns false if the value wasn't stored, so that it is forgotten when the app restarts.
    bool Set(T value) {
        _value = std::move(value);
        return GoOnWithout([this] { _data->Set(_key, _value); });
    }

private:
    template <class TFunction>
    bool GoOnWithout(TFunction function) const {
        try {
            function();
            return true;
        } catch (...) {
            // The store itself has reported why.
            static const ClassLogger log("StoredValue");
            log->Warn("The game goes on without storing '" + _key + "'", std::current_exception());
            return false;
        }
    }

    Ref<IDataProvider> _data;
    std::string _key;
    T _value{};
};

}  // namespace Kavo::Core
