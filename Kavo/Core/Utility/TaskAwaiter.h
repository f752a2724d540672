#pragma once

#include <source_location>

namespace Kavo::Core {

// How many seconds something that is only shown may hold up what matters. It may never end: its template may lack the
// state or the call that it waits for.
inline constexpr double PatienceSeconds = 20;

// Waits until `showing` has ended in whichever way, but for PatienceSeconds of game time at most. Returns whether it
// has ended. If not, it is reported and left to itself.
Task<bool> EndsInTime(Task<> showing, std::string name, CancellationToken token);

// Running work that a later phase waits for, whoever started it: a round's last flights before its summary.
class ITaskAwaiter {
public:
    virtual ~ITaskAwaiter() = default;

    virtual bool HasTasks() const = 0;
    // Returns the same task, and tracks it until it ends, however it ends.
    template <class T>
    Task<T> AddTask(Task<T> task, std::source_location adder = std::source_location::current()) {
        return [](Task<T> tracked, Subscription) -> Task<T> { co_return co_await std::move(tracked); }(
                                                     std::move(task), Track(adder.function_name()));
    }
    // Looks once a frame until no task is left, also of those that are added meanwhile. When none was added or has
    // ended for PatienceSeconds, those that are left are reported and no longer tracked. Cancelling ends the wait
    // quietly.
    virtual Task<> WaitAllAsync(CancellationToken token = {}) = 0;

protected:
    virtual Subscription Track(std::string adder) = 0;
};

// The part of TaskAwaiter that doesn't depend on its interface.
class TrackedTasks {
public:
    bool IsEmpty() const { return _running->Adders.empty(); }
    Subscription Add(std::string adder);
    Task<> WaitAllAsync(CancellationToken token) const;

private:
    struct Running {
        std::map<int, std::string> Adders;
        int Changes = 0;  // counts additions and ends, and numbers the tasks
    };
    const Ref<Running> _running = std::make_shared<Running>();
};

// Each kind of work has its own: class RoundEndTaskAwaiter : public TaskAwaiter<IRoundEndTaskAwaiter>.
template <std::derived_from<ITaskAwaiter> TInterface = ITaskAwaiter>
class TaskAwaiter : public Object, public TInterface {
public:
    bool HasTasks() const override { return !_tasks.IsEmpty(); }
    Task<> WaitAllAsync(CancellationToken token = {}) override { return _tasks.WaitAllAsync(std::move(token)); }

protected:
    Subscription Track(std::string adder) override { return _tasks.Add(std::move(adder)); }

private:
    TrackedTasks _tasks;
};

}  // namespace Kavo::Core
