#pragma once

#include "Base/Random.h"

namespace Kavo::Core {

// Picks items by chance, each in proportion to its weight; one of weight 0 never. It draws from the caller's numbers.
template <class T>
class WeightedRandomPicker {
public:
    explicit WeightedRandomPicker(Random& random) : _random(random) {}

    void Add(T item, int weight) {
        if (weight < 0) {
            throw ArgumentError("weight", Text::Format("Weight must be non-negative, got {0}.", weight));
        }
        if (weight > std::numeric_limits<int>::max() - Total()) {
            throw ArgumentError("weight", "The weights are too large together.");
        }
        _items.emplace_back(std::move(item), Total() + weight);
    }

    const T& Pick() {
        if (Total() == 0) {
            throw InvalidOperationError(_items.empty()
                                            ? "Weighted picker is empty."
                                            : "Total weight is 0. At least one item must have a positive weight.");
        }
        return std::ranges::upper_bound(_items, _random.Next(Total()), {}, &Entry::second)->first;
    }

private:
    // An item, and the sum of all weights up to and with its own.
    using Entry = std::pair<T, int>;
    int Total() const { return _items.empty() ? 0 : _items.back().second; }

    Random& _random;
    std::vector<Entry> _items;
};

}  // namespace Kavo::Core
