#pragma once

namespace Kavo::Core {

namespace Detail {

template <class T>
void DisposeEach(const T& value, std::vector<std::exception_ptr>& errors) {
    if constexpr (requires { value->Dispose(); }) {
        if (value) {
            try {
                value->Dispose();
            } catch (...) {
                errors.push_back(std::current_exception());
            }
        }
    } else if constexpr (requires { std::begin(value); }) {
        for (const auto& each : value) {
            DisposeEach(each, errors);
        }
    } else if constexpr (requires { std::tuple_size<T>::value; }) {
        std::apply([&errors](const auto&... each) { (DisposeEach(each, errors), ...); }, value);
    } else if constexpr (requires { value.has_value(); }) {
        if (value) {
            DisposeEach(*value, errors);
        }
    }
}

}  // namespace Detail

// Disposes an object, or all that a list, a tuple or an optional holds, in order. Leaves out what is empty or can't be
// disposed. An error stops nothing and is thrown at the end.
//
//     auto cards = co_await Quietly(CreateCardsAsync(token));  // empty when cancelled
//     if (token.IsCancelled()) {
//         DisposeAll(cards);
//     }
template <class T>
void DisposeAll(const T& value) {
    std::vector<std::exception_ptr> errors;
    Detail::DisposeEach(value, errors);
    ThrowAll(std::move(errors));
}

}  // namespace Kavo::Core
