#pragma once

#include <any>
#include <typeindex>

namespace Kavo::Bingo::Room {

// Shares views between the modules of a room, each under its interface:
//
//     _views->Register<IPowerUpChargerWidgetView>(view);
//     auto charger = _views->Get<IPowerUpChargerWidgetView>();
class IRoomViewProvider {
public:
    virtual ~IRoomViewProvider() = default;

    // Replaces a view that was registered under the same interface before.
    template <class T>
    void Register(Handle<T> view) {
        Put(typeid(T), std::move(view));
    }
    // Throws InvalidOperationError if no view is registered under this interface.
    template <class T>
    Handle<T> Get() const {
        return std::any_cast<Handle<T>>(Find(typeid(T)));
    }

protected:
    virtual void Put(std::type_index type, std::any view) = 0;
    virtual const std::any& Find(std::type_index type) const = 0;
};

}  // namespace Kavo::Bingo::Room
