/*
 * Lists the free indexes first, so that one draw is enough however many are used.
 */
#include "Kavo/Core/Utility/RandomUtils.h"

namespace Kavo::Core {

int RandomUtils::GetUniqueRandomIndex(Random& random, int max, OrderedSet<int>& used) {
    std::vector<int> free;
    for (int i = 0; i < max; i++) {
        if (!used.contains(i)) {
            free.push_back(i);
        }
    }
    if (free.empty()) {
        // Also reached when `max` is 0 or less; `used` stays as it is.
        return 0;
    }
    const int index = GetRandomItem(random, free);
    used.insert(index);
    return index;
}

}  // namespace Kavo::Core
