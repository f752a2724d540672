/*
 * Gathers the mandatory asset keys of all path providers and loads them together, one task for
 * each key, into a list that holds on to the results.
 */
#include "Kavo/Bingo/Modules/Core/Room/Assets/RoomAssetPreloader.h"

#include "Engine/Assets/Template.h"

namespace Kavo::Bingo::Room {

Task<> RoomAssetPreloader::PreloadAssetsAsync(CancellationToken token) {
    std::vector<Task<>> loading;
    for (const auto& provider : _pathProviders) {
        for (auto& key : provider->GetMandatoryAssets()) {
            loading.push_back(LoadAsync(std::move(key), token));
        }
    }
    return WhenAll(std::move(loading));
}

Task<> RoomAssetPreloader::LoadAsync(std::string key, CancellationToken token) {
    auto asset = co_await _assetLoader->LoadAssetAsync<Template<>>(key, std::move(token));
    if (!asset) {
        throw InvalidOperationError("The room needs \"" + key + "\", which can't be loaded.");
    }
    // Nothing reads this list; the references in it are what keeps the templates loaded.
    _assets.push_back(std::move(asset));
}

}  // namespace Kavo::Bingo::Room
