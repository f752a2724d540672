#pragma once

namespace Halcy::PaymentFlow {

using namespace Base;

// Awaits the task and continues on the main thread with its outcome. Stores and servers answer on other threads.
template <class T>
Task<Outcome<T>> SettledOnMain(Task<T> task) {
    auto outcome = co_await Settled(std::move(task));
    co_await MainThread();
    co_return outcome;
}

}  // namespace Halcy::PaymentFlow
