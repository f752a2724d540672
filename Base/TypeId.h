#pragma once

#include <string>
#include <type_traits>

namespace Base {

namespace Detail {

struct TypeEntry {
    const char* Signature;
    // With its namespaces; for messages only.
    std::string Name() const;
};

template <class T>
constexpr const char* SignatureOf() {
    return __PRETTY_FUNCTION__;
}

template <class T>
inline constexpr TypeEntry TypeEntryOf{SignatureOf<T>()};

}  // namespace Detail

// Tells types apart at run time. Unlike typeid it needs no complete type and costs one pointer.
using TypeId = const Detail::TypeEntry*;

template <class T>
inline constexpr TypeId TypeIdOf = &Detail::TypeEntryOf<std::remove_cv_t<T>>;

}  // namespace Base
