#pragma once

namespace Kavo::Core {

// Running work that a later phase waits for, whoever started it: a round's last flights before its summary.
class ITaskAwaiter {
public:
    virtual ~ITaskAwaiter() = default;

    virtual bool HasTasks() const = 0;
    // The same task, and tracked until it ends, however it ends.
    template <class T>
    Task<T> AddTask(Task<T> task) {
        return [](Task<T> tracked, Subscription) -> Task<T> { co_return co_await std::move(tracked); }(std::move(task),
                                                                                                       Track());
    }
    // Looks once a frame until there is none, also of those that come meanwhile. Cancelling ends the wait quietly.
    virtual Task<> WaitAllAsync(CancellationToken token = {}) = 0;

protected:
    virtual Subscription Track() = 0;
};

// Each kind of work has its own: class RoundEndTaskAwaiter : public TaskAwaiter<IRoundEndTaskAwaiter>.
template <std::derived_from<ITaskAwaiter> TInterface = ITaskAwaiter>
class TaskAwaiter : public Object, public TInterface {
public:
    bool HasTasks() const override { return *_count > 0; }
    Task<> WaitAllAsync(CancellationToken token = {}) override {
        co_await Quietly(WaitUntil([count = _count] { return *count == 0; }, std::move(token)));
    }

protected:
    Subscription Track() override {
        ++*_count;
        return Subscription([count = _count] { --*count; });
    }

private:
    const Ref<int> _count = std::make_shared<int>(0);
};

}  // namespace Kavo::Core
