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

std::string FallbackPathResolver::ResolveInSkin(const std::string& folder, std::vector<std::string> names,
                                                const std::string& file) {
    static const std::string defaultName = "Default";
    auto path = folder + "/";
    auto defaultPath = path;
    for (auto& name : names) {
        // An empty name has to be replaced, because Resolve() would find it everywhere in the path.
        name = name.empty() ? defaultName : name;
        path += name + "/";
        defaultPath += defaultName + "/";
    }
    auto resolved = Resolve(path + file, names, defaultName);
    // If a skin is named like a folder of the path, Resolve() replaces the folder too, and finds nothing.
    return _resourceLocator->IsResourceExist(resolved) ? resolved : defaultPath + file;
}

}  // namespace Kavo::Bingo::Room
