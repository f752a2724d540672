#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/ObjectPool.h"

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/SoundCache.h"

namespace Kavo::Core {

class SoundHandle;

// Plays the cues of one group, each on a source of its own; idle sources are kept for the next. A cue starts once a
// frame at most, so that many daubs at once make one sound.
class AudioService : public Object, public virtual IAudioService {
public:
    bool IsMuted() const override { return _isMuted; }
    void SetMuted(bool isMuted) override;
    Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken token = {}) override;
    Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token = {}) override;
    void Unload(const std::vector<std::string>& cueIds) override;
    Ref<ISoundContainer> CreateContainer() override;

    void Created() override;
    void Dispose() override;

protected:
    AudioService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog, AudioGroup group, AudioOutput output);

private:
    friend class SoundHandle;

    static constexpr std::size_t MaxPoolSize = 20;

    // Null if the cue can't be played; the reason is reported.
    const AudioCue* FindPlayableCue(const std::string& cueId) const;
    Handle<AudioSource> CreateSource() const;
    Task<> WaitAndReleaseAsync(Ref<SoundHandle> handle, double length, CancellationToken token) const;
    void OnHandleDisposed(const SoundHandle& handle);

    Ref<IAudioCatalog> _catalog;
    const AudioGroup _group;
    const AudioOutput _output;
    Ref<SoundCache> _sounds;
    std::vector<Ref<SoundHandle>> _activeHandles;
    ObjectPool<Handle<AudioSource>> _sourcePool;
    std::unordered_map<std::string, std::optional<std::uint64_t>> _lastPlayedFrame;
    Handle<SceneObject> _root;  // the parent of all sources
    bool _isMuted = false;
    bool _isDisposed = false;
};

class SoundService final : public AudioService, public ISoundService {
public:
    SoundService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog)
        : AudioService(std::move(assetLoader), std::move(catalog), AudioGroup::Sfx, AudioOutput::SoundEffects) {}
};

class VoiceService final : public AudioService, public IVoiceService {
public:
    VoiceService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog)
        : AudioService(std::move(assetLoader), std::move(catalog), AudioGroup::Voice, AudioOutput::Voices) {}
};

class AmbientService final : public AudioService, public IAmbientService {
public:
    AmbientService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog)
        : AudioService(std::move(assetLoader), std::move(catalog), AudioGroup::Ambient, AudioOutput::Ambient) {}
};

}  // namespace Kavo::Core
