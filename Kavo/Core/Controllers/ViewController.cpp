/*
 * Creates the asset loader on the first call and returns the same one afterwards.
 */
#include "Kavo/Core/Controllers/ViewController.h"

namespace Kavo::Core {

IAssetLoader& ViewControllerBase::Assets() {
    if (!_assets) {
        _assets = _scope->Create<AssetLoader>(TypeNameOf(*this));
        AddDisposable(_assets);
    }
    return *_assets;
}

}  // namespace Kavo::Core
