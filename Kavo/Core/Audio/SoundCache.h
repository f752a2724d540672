#pragma once

#include "Engine/Audio/Sound.h"

#include "Kavo/Core/Assets/IAssetLoader.h"

namespace Kavo::Core {

// The sounds that a service has at hand, by key.
class SoundCache final : public Object {
public:
    // A load that fails is reported as `error`, with `message` and the key.
    SoundCache(Ref<IAssetLoader> loader, Error error, std::string message)
        : _loader(std::move(loader)), _error(error), _message(std::move(message)) {}

    // Returns null if the sound can't be loaded, or when cancelled; never throws.
    Task<Ref<const Sound>> GetAsync(std::string key, CancellationToken token);
    bool Contains(const std::string& key) const { return _sounds.contains(key); }
    void Remove(const std::string& key) { _sounds.erase(key); }
    void Dispose() override { _sounds.clear(); }

private:
    Ref<IAssetLoader> _loader;
    Error _error;
    std::string _message;
    std::unordered_map<std::string, Ref<const Sound>> _sounds;
};

}  // namespace Kavo::Core
