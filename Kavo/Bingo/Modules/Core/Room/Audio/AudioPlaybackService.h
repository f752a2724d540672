#pragma once

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IAudioService.h"

namespace Kavo::Bingo::Room {

// Plays all cues but music, each through the sound service of its group. What it plays ends with the room. Modules ask
// for IBingoRoomAudioPlayer, which knows the cues.
class IAudioPlaybackService {
public:
    virtual ~IAudioPlaybackService() = default;
    virtual Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) = 0;
    virtual void Play(const std::string& cueId) = 0;
    // If the cue plays several times, only the latest sound is stopped.
    virtual Task<> FadeOutAndStopAmbientAsync(std::string cueId, int durationMs, CancellationToken token) = 0;
};

class AudioPlaybackService final : public Object, public IAudioPlaybackService {
public:
    AudioPlaybackService(Ref<IAudioCatalog> catalog, Ref<ISoundService> sounds, Ref<IVoiceService> voices,
                         Ref<IAmbientService> ambience)
        : _catalog(std::move(catalog)),
          _sounds(sounds->CreateContainer()),
          _voices(voices->CreateContainer()),
          _ambience(ambience->CreateContainer()) {}
    void Dispose() override;

    Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) override;
    void Play(const std::string& cueId) override;
    Task<> FadeOutAndStopAmbientAsync(std::string cueId, int durationMs, CancellationToken token) override;

private:
    // Returns null for music, and for an unknown cue, which it reports.
    Ref<ISoundContainer> ContainerFor(const std::string& cueId) const;
    Task<> PlayAsync(std::string cueId);

    Ref<IAudioCatalog> _catalog;
    Ref<ISoundContainer> _sounds;
    Ref<ISoundContainer> _voices;
    Ref<ISoundContainer> _ambience;
    std::unordered_map<std::string, std::vector<Ref<ISoundHandle>>> _ambient;  // by cue id, the oldest sound first
    CancellationSource _lifetime;
    bool _isDisposed = false;
};

}  // namespace Kavo::Bingo::Room
