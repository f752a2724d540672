#pragma once

#include "Base/Task.h"

namespace Veltrano::Controllers {

using namespace Base;

// A result of any type. Only the code that gives it and the code that asks for it know the type, so everything in
// between is compiled once. Null without a result.
using AnyResult = Ref<void>;

template <class T>
Task<AnyResult> ToAny(Task<T> task) {
    if constexpr (std::is_void_v<T>) {
        co_await std::move(task);
        co_return nullptr;
    } else {
        co_return std::make_shared<T>(co_await std::move(task));
    }
}

// Several callers may take the same result. If its type can't be copied, the first one gets it.
template <class T>
Task<T> FromAny(Task<AnyResult> task) {
    auto result = co_await std::move(task);
    if constexpr (std::copy_constructible<T>) {
        co_return *static_cast<T*>(result.get());
    } else if constexpr (!std::is_void_v<T>) {
        co_return std::move(*static_cast<T*>(result.get()));
    }
}

}  // namespace Veltrano::Controllers
