#pragma once

#include <algorithm>
#include <functional>
#include <limits>
#include <vector>

#include "Base/Errors.h"

namespace Engine {

using namespace Base;

// Keeps what was released, to hand it out again instead of making a new one; the last released comes first. Beyond the
// maximum of idle ones, and with Clear, they are destroyed. Its callbacks run inside the calls.
template <class T>
class ObjectPool {
public:
    struct Callbacks {
        std::function<T()> Create;
        std::function<void(const T&)> OnGet = {};
        std::function<void(const T&)> OnRelease = {};
        std::function<void(const T&)> OnDestroy = {};
    };

    explicit ObjectPool(Callbacks callbacks, std::size_t maxIdle = std::numeric_limits<std::size_t>::max())
        : _callbacks(std::move(callbacks)), _maxIdle(maxIdle) {}

    T Get() {
        if (_idle.empty()) {
            return Tell(_callbacks.OnGet, _callbacks.Create());
        }
        auto item = std::move(_idle.back());
        _idle.pop_back();
        return Tell(_callbacks.OnGet, std::move(item));
    }

    // Throws if the item was released already.
    void Release(const T& item) {
        if (std::ranges::find(_idle, item) != _idle.end()) {
            throw InvalidOperationError("This was released to its pool before.");
        }
        // A copy: the argument may lie in what the callbacks change.
        auto released = Tell(_callbacks.OnRelease, item);
        if (_idle.size() < _maxIdle) {
            _idle.push_back(std::move(released));
        } else {
            Tell(_callbacks.OnDestroy, std::move(released));
        }
    }

    void Clear() {
        for (auto& item : std::exchange(_idle, {})) {
            Tell(_callbacks.OnDestroy, std::move(item));
        }
    }

private:
    static T Tell(const std::function<void(const T&)>& callback, T item) {
        if (callback) {
            callback(item);
        }
        return item;
    }

    Callbacks _callbacks;
    std::size_t _maxIdle;
    std::vector<T> _idle;
};

}  // namespace Engine
