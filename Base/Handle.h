#pragma once

#include <memory>

#include "Base/Errors.h"
#include "Base/Object.h"

namespace Base {

// Tells whether a scene object or component still lives. Each owns one mark and clears it when it is destroyed.
struct LifeMark {
    bool IsAlive = true;
};

[[noreturn]] void ThrowDeadHandle(const std::type_info& type, bool wasSet);

// Refers to a scene object or component from elsewhere. It turns false when that is destroyed; using it then throws
// DestroyedError. Using one that was never set throws InvalidOperationError. Never keep a raw pointer across an await
// instead.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    // The target must have a Life(), which returns its mark. This isn't a constraint, because T may be incomplete here,
    // and the compiler would keep to the answer that it got first.
    Handle(T* target) : _target(target), _life(target ? target->Life() : nullptr) {}
    Handle(T* target, Ref<const LifeMark> life) : _target(target), _life(std::move(life)) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Handle(const Handle<U>& other) : _target(other.Raw()), _life(other.Life()) {}

    explicit operator bool() const { return _life && _life->IsAlive; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    T* Get() const {
        if (!*this) [[unlikely]] {
            ThrowDeadHandle(typeid(T), _life != nullptr);
        }
        return _target;
    }
    // Returns null instead of throwing.
    T* TryGet() const { return *this ? _target : nullptr; }

    template <class U>
    bool operator==(const Handle<U>& other) const {
        return static_cast<const void*>(_target) == other.Raw();
    }
    bool operator==(std::nullptr_t) const { return !*this; }

    // For conversions only, because the target may be gone.
    T* Raw() const { return _target; }
    const Ref<const LifeMark>& Life() const { return _life; }

private:
    T* _target = nullptr;
    Ref<const LifeMark> _life;
};

}  // namespace Base
