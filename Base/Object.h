#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <memory>
#include <string>
#include <typeinfo>
#include <utility>

namespace Base {

template <class T>
using Ref = std::shared_ptr<T>;

template <class T>
using Weak = std::weak_ptr<T>;

// The base of everything that is shared. Constructors only store what they are given; what needs the object as a
// shared one (subscribing, starting a flow) stands in Created(), which Make and the container call right afterwards.
class Object : public std::enable_shared_from_this<Object> {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    // Overrides must call that of their base.
    virtual void Created() {}

    // Ends what the object does. Runs at once, may run twice and may throw; the object stays callable, and the
    // destructor only releases memory. Never resets a Ref member: a call through it may be on the stack.
    virtual void Dispose() {}

    // How many objects live; for tests that look for leaks.
    static std::size_t LiveCount();
};

// The object itself as a shared one; throws while its constructor runs.
template <class T>
Ref<T> Self(T* object);

template <class T, class... Args>
Ref<T> Make(Args&&... args) {
    auto object = std::make_shared<T>(std::forward<Args>(args)...);
    if constexpr (std::derived_from<T, Object>) {
        object->Created();
    }
    return object;
}

// The short class name, for logs and scope tags only.
std::string TypeNameOf(const std::type_info& type);

template <class T>
std::string TypeNameOf(const T& object) {
    return TypeNameOf(typeid(object));
}

template <class T>
std::string TypeNameOf() {
    return TypeNameOf(typeid(T));
}

[[noreturn]] void ThrowNotShared(const std::type_info& type);

template <class T>
Ref<T> Self(T* object) {
    const Object* base = object;
    auto shared = base->weak_from_this().lock();
    if (!shared) {
        ThrowNotShared(typeid(*object));
    }
    return Ref<T>(std::move(shared), object);
}

}  // namespace Base
