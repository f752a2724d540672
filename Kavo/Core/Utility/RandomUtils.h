#pragma once

#include "Base/Random.h"

namespace Kavo::Core::RandomUtils {

// Throws std::out_of_range for an empty list.
template <class TList>
const typename TList::value_type& GetRandomItem(Random& random, const TList& list) {
    return list.at(static_cast<std::size_t>(random.Next(static_cast<int>(list.size()))));
}

// Returns an index below `max` that is not used yet, and adds it to `used`; 0 when all are used.
int GetUniqueRandomIndex(Random& random, int max, OrderedSet<int>& used);

template <class TList>
void Shuffle(TList& list, Random& random) {
    for (auto left = static_cast<int>(list.size()); left > 1; left--) {
        std::swap(list[static_cast<std::size_t>(random.Next(left))], list[static_cast<std::size_t>(left - 1)]);
    }
}

}  // namespace Kavo::Core::RandomUtils
