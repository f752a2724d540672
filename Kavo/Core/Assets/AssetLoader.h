#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Core {

class ScopeNode;

// Registered as Scoped, so that each scope has its own; a controller makes one under its name:
// scope.Create<AssetLoader>(Name()).
class AssetLoader final : public Object, public IAssetLoader {
public:
    explicit AssetLoader(std::string owner = "") : _owner(std::move(owner)) {}

    Task<Handle<SceneObject>> InstantiateAsync(std::string key, Handle<SceneObject> parent,
                                               CancellationToken token) override;
    Task<InstanceResource> InstantiateResourceAsync(std::string key, Handle<SceneObject> parent,
                                                    CancellationToken token) override;

    // The scope's path and the controller, for logs: "root / lobby / lobby_screen".
    std::string Owner() const;

    void Injected(Resolver& scope);
    void Dispose() override;

protected:
    Task<Ref<const void>> LoadAsync(std::string key, LoadFunction load, CancellationToken token) override;

private:
    void Report(Error error, const std::string& message, const std::exception_ptr& exception) const;

    std::string _owner;
    Ref<ScopeNode> _scope;
    CancellationSource _lifetime;
    std::vector<Subscription> _instances;
    std::set<Ref<const void>> _assets;
};

}  // namespace Kavo::Core
