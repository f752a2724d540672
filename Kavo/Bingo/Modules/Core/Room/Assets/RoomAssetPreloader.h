#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Bingo::Room {

class IRoomAssetPreloader {
public:
    virtual ~IRoomAssetPreloader() = default;
    // Loads the templates that the modules can't do without. Throws if one of them can't be loaded, as there is no
    // round then.
    virtual Task<> PreloadAssetsAsync(CancellationToken token) = 0;
};

// Keeps the loaded templates for as long as the room is open.
class RoomAssetPreloader final : public Object, public IRoomAssetPreloader {
public:
    RoomAssetPreloader(Ref<IAssetLoader> assetLoader, std::vector<Ref<IModulePreloadAssetPathProvider>> pathProviders)
        : _assetLoader(std::move(assetLoader)), _pathProviders(std::move(pathProviders)) {}
    Task<> PreloadAssetsAsync(CancellationToken token) override;

private:
    Task<> LoadAsync(std::string key, CancellationToken token);

    Ref<IAssetLoader> _assetLoader;
    std::vector<Ref<IModulePreloadAssetPathProvider>> _pathProviders;
    std::vector<Ref<const void>> _assets;
};

}  // namespace Kavo::Bingo::Room
