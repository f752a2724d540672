#pragma once

#include "Base/Random.h"

namespace Kavo::Core {

// Gives its items in a random order, all before any comes again, and never one twice in a row if there is another.
template <class T>
class ShuffleBag {
public:
    explicit ShuffleBag(std::vector<T> items, Random random = Random())
        : _items(std::move(items)), _random(std::move(random)) {}

    // Throws an InvalidOperationError for an empty bag.
    T PickNext() {
        if (_remaining.empty()) {
            Refill();
        }
        auto next = _remaining.begin() + _random.Next(static_cast<int>(_remaining.size()));
        _lastPick = std::move(*next);
        _remaining.erase(next);
        return *_lastPick;
    }

private:
    void Refill() {
        if (_items.empty()) {
            throw InvalidOperationError("There is nothing in the bag.");
        }
        std::ranges::copy_if(_items, std::back_inserter(_remaining),
                             [this](const T& item) { return item != _lastPick; });
        if (_remaining.empty()) {
            _remaining = _items;
        }
    }

    std::vector<T> _items;
    std::vector<T> _remaining;
    std::optional<T> _lastPick;
    Random _random;
};

}  // namespace Kavo::Core
