#pragma once

#include <any>
#include <typeindex>

namespace Kavo::Bingo::Room {

// Through which the modules of a room share their views, each under its interface:
//
//     _views->Register<IPowerUpChargerWidgetView>(view);
//     auto charger = _views->Get<IPowerUpChargerWidgetView>();
class IRoomViewProvider {
public:
    virtual ~IRoomViewProvider() = default;

    // Takes the place of an earlier one.
    template <class T>
    void Register(Handle<T> view) {
        Put(typeid(T), std::move(view));
    }
    // Throws InvalidOperationError when there is none.
    template <class T>
    Handle<T> Get() const {
        return std::any_cast<Handle<T>>(Find(typeid(T)));
    }

protected:
    virtual void Put(std::type_index type, std::any view) = 0;
    virtual const std::any& Find(std::type_index type) const = 0;
};

}  // namespace Kavo::Bingo::Room
