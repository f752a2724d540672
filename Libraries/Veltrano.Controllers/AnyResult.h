#pragma once

#include "Base/Task.h"

namespace Veltrano::Controllers {

using namespace Base;

// A result whose type only who gives it and who asks for it know, so that what lies in between is compiled once. Null
// where there is none.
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

// Several may ask for one result; what can't be copied goes to the first.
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
