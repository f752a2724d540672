/*
 * Builds the hint that ends an error about an unknown name. KnownNames drops repeated names, then
 * lists them all, or the three with the smallest Distance if there are more than 20.
 */
#include "Engine/Assets/KnownNames.h"

#include <unordered_set>

#include "Base/Text.h"

namespace Engine {

using namespace Base;

// How many letters must be added, dropped or replaced, whatever their case.
static std::size_t Distance(std::string_view a, std::string_view b) {
    auto from = Text::Lower(a);
    auto to = Text::Lower(b);
    std::vector<std::size_t> row(to.size() + 1);
    for (std::size_t j = 0; j < row.size(); j++) {
        row[j] = j;
    }
    for (std::size_t i = 0; i < from.size(); i++) {
        // After i rounds, row[j] is the distance from the first i letters of `from` to the first j
        // of `to`. `diagonal` saves the previous round's value before it is overwritten. "Labl" to
        // "label" gives 1.
        std::size_t diagonal = row[0]++;
        for (std::size_t j = 0; j < to.size(); j++) {
            auto replaced = diagonal + (from[i] != to[j]);
            diagonal = row[j + 1];
            row[j + 1] = std::min({replaced, row[j] + 1, row[j + 1] + 1});
        }
    }
    return row.back();
}

std::string KnownNames(std::string_view wanted, std::vector<std::string> names) {
    constexpr std::size_t few = 20;
    std::unordered_set<std::string> seen;
    std::erase_if(names, [&](const std::string& name) { return !seen.insert(name).second; });
    if (names.empty()) {
        return "None is known.";
    }
    std::string text = "Known are: ";
    if (names.size() > few) {
        text = "The nearest are: ";
        // Stable, so equally near names keep their given order.
        std::ranges::stable_sort(names, {}, [&](const std::string& name) { return Distance(wanted, name); });
        names.resize(3);
    }
    for (const auto& name : names) {
        text += name + ", ";
    }
    // Turns the last ", " into the full stop.
    text.replace(text.size() - 2, 2, ".");
    return text;
}

}  // namespace Engine
