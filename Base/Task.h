#pragma once

#include <atomic>
#include <coroutine>
#include <cstddef>
#include <cstdint>
#include <exception>
#include <optional>
#include <span>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

#include "Base/Errors.h"
#include "Base/Object.h"

namespace Base {

template <class T = void>
class Task;

enum class TaskStatus : std::uint8_t { Pending, Completed, Failed, Cancelled };

namespace Detail {

// A wait for a task. It lies in the waiting coroutine's frame, so waiting allocates nothing.
struct Waiter {
    Waiter* Next = nullptr;
    void (*Resume)(Waiter* self) = nullptr;
};

// The outcome that a task, its coroutine and its waiters share.
class TaskStateBase {
public:
    using Destroy = void (*)(TaskStateBase*);

    explicit TaskStateBase(Destroy destroy) : _destroy(destroy) {}

    void AddReference() { _references.fetch_add(1, std::memory_order_relaxed); }
    void Release() {
        if (_references.fetch_sub(1, std::memory_order_acq_rel) == 1) {
            _destroy(this);
        }
    }
    bool IsShared() const { return _references.load(std::memory_order_acquire) > 1; }

    bool IsFinished() const { return _waiters.load(std::memory_order_acquire) == Finished(); }
    TaskStatus Status() const { return IsFinished() ? _status : TaskStatus::Pending; }
    const std::exception_ptr& Error() const { return _error; }

    // Returns true only to the first caller, who alone may set the outcome and publish it.
    bool Claim() { return !_claimed.exchange(true, std::memory_order_acq_rel); }
    void SetError(std::exception_ptr error);
    void SetCancelled() { _status = TaskStatus::Cancelled; }
    void SetCompleted() { _status = TaskStatus::Completed; }
    // Resumes the waiters in the order of waiting. The caller holds a reference.
    void Publish();

    // False if the outcome is there already.
    bool AddWaiter(Waiter* waiter);
    void ThrowUnlessCompleted() const;

private:
    static Waiter* Finished();

    Destroy _destroy;
    std::atomic<Waiter*> _waiters = nullptr;  // newest first
    std::exception_ptr _error;
    std::atomic<std::uint32_t> _references = 1;
    std::atomic<bool> _claimed = false;
    TaskStatus _status = TaskStatus::Pending;
};

template <class T>
class TaskState : public TaskStateBase {
public:
    TaskState() : TaskStateBase([](TaskStateBase* self) { delete static_cast<TaskState*>(self); }) {}
    std::optional<T> Value;
};

template <>
class TaskState<void> : public TaskStateBase {
public:
    TaskState() : TaskStateBase([](TaskStateBase* self) { delete static_cast<TaskState*>(self); }) {}
};

// A counted pointer to a task's state.
template <class T>
class StateRef {
public:
    StateRef() = default;
    explicit StateRef(TaskState<T>* adopted) : _state(adopted) {}
    StateRef(const StateRef& other) : _state(other._state) {
        if (_state) {
            _state->AddReference();
        }
    }
    StateRef(StateRef&& other) noexcept : _state(std::exchange(other._state, nullptr)) {}
    StateRef& operator=(StateRef other) noexcept {
        std::swap(_state, other._state);
        return *this;
    }
    ~StateRef() {
        if (_state) {
            _state->Release();
        }
    }
    TaskState<T>* operator->() const { return _state; }
    explicit operator bool() const { return _state != nullptr; }

private:
    TaskState<T>* _state = nullptr;
};

template <class T>
T TakeValue(StateRef<T>& state) {
    if constexpr (!std::is_void_v<T>) {
        if constexpr (std::is_copy_constructible_v<T>) {
            if (state->IsShared()) {
                return *state->Value;
            }
        }
        // The value moves to whoever awaits it first, because nobody else can ask any more, or because it can't be
        // copied.
        return std::move(*state->Value);
    }
}

class RunnerThread;

struct CoroutineWaiter : Waiter {
    std::coroutine_handle<> Handle;
    RunnerThread* Home = nullptr;
    // The coroutine comes back to the TaskRunner that it is suspended on. False if the outcome is there already.
    bool Suspend(TaskStateBase& state, std::coroutine_handle<> handle);
    // The coroutine goes on wherever the task completes.
    bool SuspendAnywhere(TaskStateBase& state, std::coroutine_handle<> handle);
};

template <class T>
struct TaskAwaiter : CoroutineWaiter {
    explicit TaskAwaiter(StateRef<T> state) : State(std::move(state)) {}
    bool await_ready() const { return State->IsFinished(); }
    bool await_suspend(std::coroutine_handle<> handle) { return Suspend(*State.operator->(), handle); }
    T await_resume() {
        State->ThrowUnlessCompleted();
        return TakeValue(State);
    }
    StateRef<T> State;
};

// Waits without throwing; the state then tells the outcome.
template <class T>
struct SettledAwaiter : CoroutineWaiter {
    explicit SettledAwaiter(StateRef<T> state) : State(std::move(state)) {}
    bool await_ready() const { return State->IsFinished(); }
    bool await_suspend(std::coroutine_handle<> handle) { return Suspend(*State.operator->(), handle); }
    void await_resume() const {}
    StateRef<T> State;
};

extern std::atomic<std::size_t> liveCoroutines;

template <class T>
class PromiseBase {
public:
    PromiseBase() { liveCoroutines.fetch_add(1, std::memory_order_relaxed); }
    ~PromiseBase() { liveCoroutines.fetch_sub(1, std::memory_order_relaxed); }

    Task<T> get_return_object();
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { _state->SetError(std::current_exception()); }

    struct Final {
        bool await_ready() noexcept { return false; }
        template <class TPromise>
        void await_suspend(std::coroutine_handle<TPromise> handle) noexcept {
            // Destroys the frame and all that it held before the waiters continue, because they may rely on that.
            auto state = std::move(static_cast<PromiseBase&>(handle.promise())._state);
            {
                // A member coroutine's object outlives the arguments.
                [[maybe_unused]] auto object = handle.promise().TakeObject();
                handle.destroy();
            }
            state->Publish();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    std::nullptr_t TakeObject() { return nullptr; }

protected:
    StateRef<T> _state{new TaskState<T>()};
};

template <class T>
class Promise : public PromiseBase<T> {
public:
    template <class U = T>
        requires std::is_constructible_v<T, U&&>
    void return_value(U&& value) {
        this->_state->Value.emplace(std::forward<U>(value));
        this->_state->SetCompleted();
    }
};

template <>
class Promise<void> : public PromiseBase<void> {
public:
    void return_void() { _state->SetCompleted(); }
};

template <class T>
inline constexpr bool IsView = false;
template <class C, class T>
inline constexpr bool IsView<std::basic_string_view<C, T>> = true;
template <class T, std::size_t N>
inline constexpr bool IsView<std::span<T, N>> = true;

template <class... Args>
constexpr void CheckParameters() {
    static_assert((!std::is_reference_v<Args> && ...),
                  "A coroutine takes its parameters by value: a reference may be gone when it goes on.");
    static_assert((!IsView<std::remove_cv_t<Args>> && ...),
                  "A coroutine takes no views of others' memory: take a std::string or a std::vector.");
}

template <class T, class... Args>
class FreePromise : public Promise<T> {
public:
    FreePromise() { CheckParameters<Args...>(); }
};

// The promise of a member coroutine. It keeps the object alive until the coroutine ends.
template <class T, class TObject, class... Args>
class MemberPromise : public Promise<T> {
public:
    // The compiler passes no object to the promise of a lambda coroutine. So if this constructor is chosen, the
    // coroutine is a lambda.
    MemberPromise() {
        static_assert(std::is_empty_v<std::remove_cv_t<TObject>>,
                      "A lambda coroutine has no captures: they go with the lambda. Hand them in as parameters.");
        CheckParameters<Args...>();
    }

    explicit MemberPromise(const TObject& object, const std::remove_reference_t<Args>&...) {
        static_assert(std::is_base_of_v<Object, std::remove_cv_t<TObject>>,
                      "A member coroutine belongs to an Object, which it keeps alive; a free one takes no reference.");
        CheckParameters<Args...>();
        _object = static_cast<const Object&>(object).weak_from_this().lock();
        if (!_object) {
            ThrowNotShared(typeid(object));
        }
    }

    Ref<const Object> TakeObject() { return std::move(_object); }

private:
    Ref<const Object> _object;
};

}  // namespace Detail

// How many coroutine frames live; for tests that look for leaks.
std::size_t LiveCoroutines();

// The outcome of a task, as a value.
template <class T = void>
class Outcome {
public:
    explicit Outcome(Detail::StateRef<T> state) : _state(std::move(state)) {}
    TaskStatus Status() const { return _state->Status(); }
    bool IsCompleted() const { return Status() == TaskStatus::Completed; }
    bool IsFailed() const { return Status() == TaskStatus::Failed; }
    bool IsCancelled() const { return Status() == TaskStatus::Cancelled; }
    // Throws unless completed.
    T Value() {
        Rethrow();
        if constexpr (std::is_copy_constructible_v<T>) {
            return *_state->Value;
        } else if constexpr (!std::is_void_v<T>) {
            return std::move(*_state->Value);
        }
    }
    // The error of a failure or a cancellation; empty when completed.
    std::exception_ptr Error() const {
        if (IsCancelled() && !_state->Error()) {
            return std::make_exception_ptr(OperationCanceled());
        }
        return _state->Error();
    }
    void Rethrow() const { _state->ThrowUnlessCompleted(); }

private:
    Detail::StateRef<T> _state;
};

// A coroutine that starts at once and runs to its first real wait inside the call. Its outcome is set once; anybody may
// await it, early, late, many times, and goes on inside the call that completes it, in the order of waiting.
template <class T>
class [[nodiscard]] Task {
public:
    using ValueType = T;

    // No task; awaiting it is an error.
    Task() = default;
    explicit Task(Detail::StateRef<T> state) : _state(std::move(state)) {}

    explicit operator bool() const { return static_cast<bool>(_state); }
    bool IsFinished() const { return _state && _state->IsFinished(); }
    TaskStatus Status() const { return _state ? _state->Status() : TaskStatus::Pending; }

    Detail::TaskAwaiter<T> operator co_await() const& { return Detail::TaskAwaiter<T>(State()); }
    Detail::TaskAwaiter<T> operator co_await() && {
        State();
        return Detail::TaskAwaiter<T>(std::move(_state));
    }

    const Detail::StateRef<T>& State() const {
        if (!_state) {
            throw InvalidOperationError("An empty task can't be awaited.");
        }
        return _state;
    }

private:
    Detail::StateRef<T> _state;
};

// A task that others complete. Each Try… function returns whether it decided the outcome. Before it returns, it may
// destroy the source, its owner and a whole scope, so change your own state before you call it. A source that is
// destroyed without an outcome cancels its waiters. But if a coroutine of the object that owns the source awaits it,
// the object is never destroyed, so its Dispose() must decide the outcome.
template <class T = void>
class CompletionSource {
public:
    CompletionSource() : _state(new Detail::TaskState<T>()) {}
    CompletionSource(CompletionSource&&) noexcept = default;
    CompletionSource& operator=(CompletionSource&& other) noexcept {
        auto old = std::exchange(_state, std::move(other._state));
        Cancel(std::move(old));
        return *this;
    }
    ~CompletionSource() { Cancel(std::move(_state)); }

    Base::Task<T> Task() const { return Base::Task<T>(_state); }
    bool IsFinished() const { return _state->IsFinished(); }

    template <class U = T>
        requires(!std::is_void_v<T>)
    bool TryComplete(U&& value) {
        auto state = _state;
        if (!state->Claim()) {
            return false;
        }
        state->Value.emplace(std::forward<U>(value));
        state->SetCompleted();
        state->Publish();
        return true;
    }
    bool TryComplete()
        requires std::is_void_v<T>
    {
        auto state = _state;
        if (!state->Claim()) {
            return false;
        }
        state->SetCompleted();
        state->Publish();
        return true;
    }
    // An OperationCanceled counts as cancellation.
    bool TryFail(std::exception_ptr error) {
        auto state = _state;
        if (!state->Claim()) {
            return false;
        }
        state->SetError(std::move(error));
        state->Publish();
        return true;
    }
    bool TryCancel() { return Cancel(_state); }

private:
    static bool Cancel(Detail::StateRef<T> state) {
        if (!state || !state->Claim()) {
            return false;
        }
        state->SetCancelled();
        state->Publish();
        return true;
    }

    Detail::StateRef<T> _state;
};

template <class T>
Task<T> Detail::PromiseBase<T>::get_return_object() {
    return Task<T>(_state);
}

}  // namespace Base

template <class T, class... Args>
struct std::coroutine_traits<Base::Task<T>, Args...> {
    using promise_type = Base::Detail::FreePromise<T, Args...>;
};

template <class T, class TObject, class... Args>
struct std::coroutine_traits<Base::Task<T>, TObject&, Args...> {
    using promise_type = Base::Detail::MemberPromise<T, TObject, Args...>;
};

namespace Base {

// For functions that are no coroutines.
inline Task<> ReadyTask() {
    CompletionSource<> source;
    source.TryComplete();
    return source.Task();
}

template <class T>
Task<std::decay_t<T>> ReadyTask(T&& value) {
    CompletionSource<std::decay_t<T>> source;
    source.TryComplete(std::forward<T>(value));
    return source.Task();
}

template <class T = void>
Task<T> FailedTask(std::exception_ptr error) {
    CompletionSource<T> source;
    source.TryFail(std::move(error));
    return source.Task();
}

// The outcome as a value; never throws. Clean-up that waits is written with it, as C++ forbids co_await in a catch.
template <class T>
Task<Outcome<T>> Settled(Task<T> task) {
    auto state = task.State();
    co_await Detail::SettledAwaiter<T>(state);
    co_return Outcome<T>(std::move(state));
}

// False when cancelled; errors still throw.
inline Task<bool> Quietly(Task<> task) {
    auto state = task.State();
    co_await Detail::SettledAwaiter<void>(state);
    if (state->Status() == TaskStatus::Cancelled) {
        co_return false;
    }
    state->ThrowUnlessCompleted();
    co_return true;
}

// Empty when cancelled; errors still throw.
template <class T>
    requires(!std::is_void_v<T>)
Task<std::optional<T>> Quietly(Task<T> task) {
    auto state = task.State();
    task = {};
    co_await Detail::SettledAwaiter<T>(state);
    if (state->Status() == TaskStatus::Cancelled) {
        co_return std::nullopt;
    }
    state->ThrowUnlessCompleted();
    co_return Detail::TakeValue(state);
}

namespace Detail {

// Finds the error that several tasks end with: the first listed failure, or the first cancellation if none has failed.
class FirstError {
public:
    void Add(const TaskStateBase& state);
    void Throw() const;

private:
    std::exception_ptr _error;
    std::exception_ptr _cancellation;
};

template <class T>
using ValueOrNothing = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

template <class T>
ValueOrNothing<T> TakeValueOrNothing(StateRef<T>& state) {
    if constexpr (std::is_void_v<T>) {
        return {};
    } else {
        return TakeValue(state);
    }
}

// Completes one source when several tasks have finished or the first one has. Lives until the last of them has
// finished.
class Race {
public:
    enum class Until { FirstFinished, FirstFailure };

    static Task<std::size_t> Run(std::vector<TaskStateBase*> states, Until until);
};

}  // namespace Detail

// Waits for all tasks. Then it gives the values in the order given, or throws the first listed failure, or the first
// cancellation if none has failed.
template <class T>
    requires(!std::is_void_v<T>)
Task<std::vector<T>> WhenAll(std::vector<Task<T>> tasks) {
    Detail::FirstError error;
    for (auto& task : tasks) {
        co_await Detail::SettledAwaiter<T>(task.State());
        error.Add(*task.State().operator->());
    }
    error.Throw();
    std::vector<T> values;
    values.reserve(tasks.size());
    for (auto& task : tasks) {
        values.push_back(co_await std::move(task));
    }
    co_return values;
}

Task<> WhenAll(std::vector<Task<>> tasks);

// Takes tasks of different types. One without a value gives a std::monostate.
template <class... T>
    requires(sizeof...(T) > 1)
auto WhenAll(Task<T>... tasks)
    -> Task<std::conditional_t<(std::is_void_v<T> && ...), void, std::tuple<Detail::ValueOrNothing<T>...>>> {
    Detail::FirstError error;
    ((co_await Detail::SettledAwaiter<T>(tasks.State()), error.Add(*tasks.State().operator->())), ...);
    error.Throw();
    if constexpr (!(std::is_void_v<T> && ...)) {
        std::tuple<Detail::StateRef<T>...> states{tasks.State()...};
        ((tasks = {}), ...);
        co_return std::apply(
            [](auto&... state) {
                return std::tuple<Detail::ValueOrNothing<T>...>{Detail::TakeValueOrNothing<T>(state)...};
            },
            states);
    }
}

// Like WhenAll, but it ends with the first failure or cancellation while the rest runs on.
template <class T>
Task<std::conditional_t<std::is_void_v<T>, void, std::vector<Detail::ValueOrNothing<T>>>> WhenAllOrFailure(
    std::vector<Task<T>> tasks) {
    std::vector<Detail::TaskStateBase*> states;
    for (auto& task : tasks) {
        states.push_back(task.State().operator->());
    }
    co_await Detail::Race::Run(std::move(states), Detail::Race::Until::FirstFailure);
    co_return co_await WhenAll(std::move(tasks));
}

template <class... T>
    requires(sizeof...(T) > 1)
auto WhenAllOrFailure(Task<T>... tasks) -> decltype(WhenAll(std::move(tasks)...)) {
    std::vector<Detail::TaskStateBase*> states{tasks.State().operator->()...};
    co_await Detail::Race::Run(std::move(states), Detail::Race::Until::FirstFailure);
    co_return co_await WhenAll(std::move(tasks)...);
}

// Returns the index of the first task that finishes, or throws its error. If several have already finished, the first
// listed one wins. The others keep waiting: cancel them, or an old waiter takes the next tap or queue item.
template <class T>
Task<std::size_t> WhenAny(std::vector<Task<T>> tasks) {
    std::vector<Detail::TaskStateBase*> states;
    for (auto& task : tasks) {
        states.push_back(task.State().operator->());
    }
    co_return co_await Detail::Race::Run(std::move(states), Detail::Race::Until::FirstFinished);
}

template <class... T>
    requires(sizeof...(T) > 1)
Task<std::size_t> WhenAny(Task<T>... tasks) {
    std::vector<Detail::TaskStateBase*> states{tasks.State().operator->()...};
    co_return co_await Detail::Race::Run(std::move(states), Detail::Race::Until::FirstFinished);
}

// For tasks that nobody awaits. Errors go to ReportUnhandled; cancellations are ignored.
template <class T>
void Forget(Task<T> task) {
    (void)[](Task<T> forgotten)->Task<> {
        auto state = forgotten.State();
        co_await Detail::SettledAwaiter<T>(state);
        if (state->Status() == TaskStatus::Failed) {
            ReportUnhandled(state->Error());
        }
    }
    (std::move(task));
}

// The handler, void (std::exception_ptr), gets errors, never cancellations. The object lives until it has run.
template <class T, class TObject, class TClass, class TArgument>
void Forget(Task<T> task, TObject* object, void (TClass::*onError)(TArgument)) {
    (void)[](Task<T> forgotten, Ref<TObject> self, void(TClass::* handler)(TArgument))->Task<> {
        auto state = forgotten.State();
        co_await Detail::SettledAwaiter<T>(state);
        if (state->Status() == TaskStatus::Failed) {
            RunReporting([&] { (self.get()->*handler)(state->Error()); });
        }
    }
    (std::move(task), Self(object), onError);
}

}  // namespace Base
