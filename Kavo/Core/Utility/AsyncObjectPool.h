#pragma once

namespace Kavo::Core {

// Keeps released items, such as loaded views, to hand them out again, because making new ones takes time. Whoever owns
// the pool disposes it; items that are out then are destroyed when they come back.
template <class T>
class AsyncObjectPool final : public Object {
public:
    struct Callbacks {
        std::function<Task<T>(CancellationToken token)> Create;
        std::function<void(const T&)> OnGet = {};
        std::function<void(const T&)> OnRelease = {};
        std::function<void(const T&)> OnDestroy = {};
    };

    explicit AsyncObjectPool(Callbacks callbacks, std::size_t maxIdle)
        : _callbacks(std::move(callbacks)), _maxIdle(maxIdle) {}

    // Makes a pool with `initialCount` items, which may be more than it keeps later on.
    static Task<Ref<AsyncObjectPool>> CreateAsync(Callbacks callbacks, int initialCount, std::size_t maxIdle,
                                                  CancellationToken token = {}) {
        auto pool = Make<AsyncObjectPool>(std::move(callbacks), maxIdle);
        auto prewarming = co_await Settled(pool->PrewarmAsync(initialCount, std::move(token)));
        if (!prewarming.IsCompleted()) {
            pool->Dispose();
        }
        prewarming.Rethrow();
        co_return pool;
    }

    // Items made before a cancellation stay in the pool.
    Task<> PrewarmAsync(int count, CancellationToken token = {}) {
        for (int i = 0; i < count; i++) {
            token.ThrowIfCancelled();
            Keep(co_await _callbacks.Create(token));
        }
        token.ThrowIfCancelled();
    }

    // An item that is ready too late for a cancelled caller is kept for the next one.
    Task<T> GetAsync(CancellationToken token = {}) {
        token.ThrowIfCancelled();
        if (_idle.empty()) {
            auto created = co_await _callbacks.Create(token);
            if (token.IsCancelled()) {
                Keep(std::move(created));
                throw OperationCanceled();
            }
            co_return Tell(_callbacks.OnGet, std::move(created));
        }
        auto item = std::move(_idle.back());
        _idle.pop_back();
        co_return Tell(_callbacks.OnGet, std::move(item));
    }

    void Release(T item) {
        item = Tell(_callbacks.OnRelease, std::move(item));
        if (_idle.size() < _maxIdle) {
            Keep(std::move(item));
        } else {
            Tell(_callbacks.OnDestroy, std::move(item));
        }
    }

    void Dispose() override {
        _isDisposed = true;
        for (auto& item : std::exchange(_idle, {})) {
            Tell(_callbacks.OnDestroy, std::move(item));
        }
    }

private:
    void Keep(T item) {
        if (_isDisposed) {
            Tell(_callbacks.OnDestroy, std::move(item));
        } else {
            _idle.push_back(std::move(item));
        }
    }
    static T Tell(const std::function<void(const T&)>& callback, T item) {
        if (callback) {
            callback(item);
        }
        return item;
    }

    const Callbacks _callbacks;
    const std::size_t _maxIdle;
    std::vector<T> _idle;
    bool _isDisposed = false;
};

}  // namespace Kavo::Core
