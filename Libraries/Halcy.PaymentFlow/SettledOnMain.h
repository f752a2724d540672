#pragma once

namespace Halcy::PaymentFlow {

using namespace Base;

// The task's outcome, on the main thread: stores and servers answer on others.
template <class T>
Task<Outcome<T>> SettledOnMain(Task<T> task) {
    auto outcome = co_await Settled(std::move(task));
    co_await MainThread();
    co_return outcome;
}

}  // namespace Halcy::PaymentFlow
