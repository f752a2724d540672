#pragma once

#include <numeric>

namespace Kavo::Bingo {

// All ways to take so many of the values, each in their order: 2 of a, b, c give ab, ac, bc. None for less than one or
// more than there are.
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
        // The last one that can still move on takes those behind it along.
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
