#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace Annalo {

// Names the bits of an entry's category, and tells which categories are written. Register them before other threads
// log.
class LogCategoryRegistrar {
public:
    struct Category {
        std::int64_t Id;
        std::string Name;
    };

    void Register(std::int64_t id, std::string name) { _categories.push_back({id, std::move(name)}); }
    // All categories, in the order in which they were registered.
    const std::vector<Category>& GetAll() const { return _categories; }
    // The category's name; empty for an unknown id.
    std::string_view Get(std::int64_t id) const {
        for (const auto& category : _categories) {
            if (category.Id == id) {
                return category.Name;
            }
        }
        return {};
    }

    bool IsEnabled(std::int64_t mask) const { return (mask & ~Mask) == 0; }

    std::int64_t Mask = std::numeric_limits<std::int64_t>::max();

private:
    std::vector<Category> _categories;
};

}  // namespace Annalo
