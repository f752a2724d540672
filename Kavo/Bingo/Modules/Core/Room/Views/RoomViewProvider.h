/*
 * Keeps the shared views in a map under the type of their interface, one entry for each type.
 */
#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Views/IRoomViewProvider.h"

namespace Kavo::Bingo::Room {

class RoomViewProvider final : public Object, public IRoomViewProvider {
protected:
    void Put(std::type_index type, std::any view) override { _views[type] = std::move(view); }
    const std::any& Find(std::type_index type) const override {
        auto found = _views.find(type);
        if (found == _views.end()) {
            throw InvalidOperationError(std::string(type.name()) + " is not registered.");
        }
        // Refers to the entry inside the map, so a later Put() for the same type changes what the
        // caller sees.
        return found->second;
    }

private:
    std::map<std::type_index, std::any> _views;
};

}  // namespace Kavo::Bingo::Room
