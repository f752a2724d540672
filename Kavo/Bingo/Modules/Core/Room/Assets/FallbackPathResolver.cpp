#include "Kavo/Bingo/Modules/Core/Room/Assets/FallbackPathResolver.h"

#include <boost/algorithm/string/replace.hpp>

namespace Kavo::Bingo::Room {

std::string FallbackPathResolver::Resolve(const std::string& path,
                                          const std::vector<std::pair<std::string, std::string>>& replacements) {
    auto [found, isNew] = _resolved.try_emplace(path, path);
    if (isNew) {
        auto& resolved = found->second;
        for (auto next = replacements.rbegin();
             next != replacements.rend() && !_resourceLocator->IsResourceExist(resolved); ++next) {
            if (!next->first.empty()) {
                boost::replace_all(resolved, next->first, next->second);
            }
        }
    }
    return found->second;
}

}  // namespace Kavo::Bingo::Room
