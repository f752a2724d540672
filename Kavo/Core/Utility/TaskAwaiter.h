#pragma once

#include <source_location>

namespace Kavo::Core {

// How long what is only shown may hold up what matters: its template may lack the state or the call that it waits for.
inline constexpr double PatienceSeconds = 20;

// Whether it has ended, in whichever way, before our patience, in game time. One that hasn't is reported, and left to
// itself.
Task<bool> EndsInTime(Task<> showing, std::string name, CancellationToken token);

// Running work that a later phase waits for, whoever started it: a round's last flights before its summary.
class ITaskAwaiter {
public:
    virtual ~ITaskAwaiter() = default;

    virtual bool HasTasks() const = 0;
    // The same task, and tracked until it ends, however it ends.
    template <class T>
    Task<T> AddTask(Task<T> task, std::source_location adder = std::source_location::current()) {
        return [](Task<T> tracked, Subscription) -> Task<T> { co_return co_await std::move(tracked); }(
                                                     std::move(task), Track(adder.function_name()));
    }
    // Looks once a frame until there is none, also of those that come meanwhile. When for our patience none has come or
    // ended, those that are left are reported and no longer tracked. Cancelling ends the wait quietly.
    virtual Task<> WaitAllAsync(CancellationToken token = {}) = 0;

protected:
    virtual Subscription Track(std::string adder) = 0;
};

// What the awaiters below do, whatever they are for.
class TrackedTasks {
public:
    bool IsEmpty() const { return _running->Adders.empty(); }
    Subscription Add(std::string adder);
    Task<> WaitAllAsync(CancellationToken token) const;

private:
    struct Running {
        std::map<int, std::string> Adders;
        int Changes = 0;  // also the last one's id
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
