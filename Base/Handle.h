#pragma once

#include <memory>

#include "Base/Errors.h"
#include "Base/Object.h"

namespace Base {

// Whether a scene thing still lives. Each owns one mark and clears it when destroyed.
struct LifeMark {
    bool IsAlive = true;
};

[[noreturn]] void ThrowDeadHandle(const std::type_info& type, bool wasSet);

// A scene object or component seen from elsewhere. It tests false once that is destroyed, and using it then throws
// DestroyedError; one that was never set throws InvalidOperationError. Never keep a raw pointer across an await
// instead.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    // From a thing with Life(), the mark it owns. Not constrained to those: T may be declared only, and a constraint
    // that was false once stays so.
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
    // Null instead of an error.
    T* TryGet() const { return *this ? _target : nullptr; }

    template <class U>
    bool operator==(const Handle<U>& other) const {
        return static_cast<const void*>(_target) == other.Raw();
    }
    bool operator==(std::nullptr_t) const { return !*this; }

    // For conversions only: the target may be gone.
    T* Raw() const { return _target; }
    const Ref<const LifeMark>& Life() const { return _life; }

private:
    T* _target = nullptr;
    Ref<const LifeMark> _life;
};

}  // namespace Base
