#pragma once

#include <unordered_map>

namespace Kavo::Bingo::Room {

// Tells which assets exist, by their keys.
class IResourceLocator {
public:
    virtual ~IResourceLocator() = default;
    virtual bool IsResourceExist(const std::string& key) const = 0;
    virtual std::vector<std::string> GetResourcesByPrefix(const std::string& prefix) const = 0;
};

class ResourceLocator final : public Object, public IResourceLocator {
public:
    bool IsResourceExist(const std::string& key) const override { return Assets::Contains(key); }
    std::vector<std::string> GetResourcesByPrefix(const std::string& prefix) const override {
        return Assets::KeysWithPrefix(prefix);
    }
};

// Finds the asset of a skin, or a more general one if the skin has none.
class IFallbackPathResolver {
public:
    virtual ~IFallbackPathResolver() = default;
    // Replaces one segment after the other, the last one first, until the path exists. If none does, returns the last
    // path tried.
    virtual std::string Resolve(const std::string& path,
                                const std::vector<std::pair<std::string, std::string>>& replacements) = 0;
    std::string Resolve(const std::string& path, const std::vector<std::string>& segments,
                        const std::string& fallback) {
        std::vector<std::pair<std::string, std::string>> replacements;
        for (const auto& segment : segments) {
            replacements.emplace_back(segment, fallback);
        }
        return Resolve(path, replacements);
    }
    // Finds a file of a module's looks: "folder/mechanics/skin/file". `names` are mechanics and skin as the room's
    // settings name them; an empty name is "Default". If a skin lacks the file, a more general one takes its place.
    virtual std::string ResolveInSkin(const std::string& folder, std::vector<std::string> names,
                                      const std::string& file) = 0;
};

class FallbackPathResolver final : public Object, public IFallbackPathResolver {
public:
    explicit FallbackPathResolver(Ref<IResourceLocator> resourceLocator)
        : _resourceLocator(std::move(resourceLocator)) {}
    using IFallbackPathResolver::Resolve;
    std::string Resolve(const std::string& path,
                        const std::vector<std::pair<std::string, std::string>>& replacements) override;
    std::string ResolveInSkin(const std::string& folder, std::vector<std::string> names,
                              const std::string& file) override;

private:
    Ref<IResourceLocator> _resourceLocator;
    std::unordered_map<std::string, std::string> _resolved;
};

}  // namespace Kavo::Bingo::Room
