#pragma once

#include <numeric>

namespace Kavo::Bingo {

// Returns all ways to choose `count` of the values, each in their order: 2 of a, b, c give ab, ac, bc. Empty if `count`
// is less than one, or more than there are values.
template <class T>
std::vector<std::vector<T>> Combinations(const std::vector<T>& values, int count) {
    std::vector<std::vector<T>> combinations;
    const auto size = static_cast<std::size_t>(std::max(count, 0));
    if (size == 0 || size > values.size()) {
        return combinations;
    }
    std::vector<std::size_t> places(size);
    std::iota(places.begin(), places.end(), 0);
    while (true) {
        auto& combination = combinations.emplace_back();
        for (const auto place : places) {
            combination.push_back(values[place]);
        }
        // Looks for the last place that can still move one value on. The places behind it then follow right after it.
        auto moving = size;
        while (moving > 0 && places[moving - 1] == values.size() - size + moving - 1) {
            moving--;
        }
        if (moving == 0) {
            return combinations;
        }
        places[moving - 1]++;
        std::iota(places.begin() + static_cast<std::ptrdiff_t>(moving), places.end(), places[moving - 1] + 1);
    }
}

}  // namespace Kavo::Bingo
