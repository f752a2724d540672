/*
 * Keeps the list of registered component types and finds them by name. Register() stores
 * addresses, so the types must outlive the list. Find() builds its index from that list on first
 * use.
 */
#include "Engine/Scene/ComponentType.h"

namespace Engine {

// Filled before main starts, in any order of the source files.
static std::vector<const ComponentType*>& Types() {
    // Being local, it is constructed by whichever registration comes first.
    static std::vector<const ComponentType*> types;
    return types;
}

void ComponentType::Register(const ComponentType& type) {
    Types().push_back(&type);
}

const std::vector<const ComponentType*>& ComponentType::All() {
    return Types();
}

const Described::TypeInfo& ComponentType::Members() const {
    static const Described::TypeInfo none;
    return _members ? _members() : none;
}

const ComponentType* ComponentType::Find(std::string_view name) {
    // Built once, so types registered after the first Find() are not found by it. The keys are
    // views into each type's Name, which must not change afterwards.
    static const auto byName = [] {
        std::unordered_multimap<std::string_view, const ComponentType*> map;
        for (const auto* type : Types()) {
            map.emplace(type->Name, type);
        }
        return map;
    }();
    auto [first, last] = byName.equal_range(name);
    if (first == last) {
        return nullptr;
    }
    // The multimap keeps duplicates, so a shared name throws only when it is looked up.
    if (std::next(first) != last) {
        throw InvalidOperationError("Two components are named " + std::string(name) + ".");
    }
    return first->second;
}

}  // namespace Engine
