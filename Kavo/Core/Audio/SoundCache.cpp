/*
 * Hands out sounds by key, loads those that aren't cached yet, and turns a failed or cancelled
 * load into null.
 */
#include "Kavo/Core/Audio/SoundCache.h"

namespace Kavo::Core {

Task<Ref<const Sound>> SoundCache::GetAsync(std::string key, CancellationToken token) {
    if (const auto known = _sounds.find(key); known != _sounds.end()) {
        co_return known->second;
    }
    auto loading = co_await Settled(_loader->LoadAssetAsync<Sound>(key, token));
    if (loading.IsFailed()) {
        ErrorHandler::Report(_error, _message + key, loading.Error());
    }
    if (!loading.IsCompleted() || token.IsCancelled() || !loading.Value()) {
        co_return nullptr;
    }
    // Only a loaded sound is kept, so a key that failed is tried again next time.
    co_return _sounds[key] = loading.Value();
}

}  // namespace Kavo::Core
