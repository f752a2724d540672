#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

namespace Annalo {

// Names for the bits of an entry's category, and which of them are written. Register before others log.
class LogCategoryRegistrar {
public:
    struct Category {
        std::int64_t Id;
        std::string Name;
    };

    void Register(std::int64_t id, std::string name) { _categories.push_back({id, std::move(name)}); }
    // In the order of registering.
    const std::vector<Category>& GetAll() const { return _categories; }
    // Empty for an unknown id.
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
