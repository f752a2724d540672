#pragma once

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IAudioService.h"

namespace Kavo::Bingo::Room {

// Plays any cue but music, by the service of its group. What it started ends with the room. Modules
// ask for IBingoRoomAudioPlayer, which knows the cues.
class IAudioPlaybackService {
public:
    virtual ~IAudioPlaybackService() = default;
    virtual Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) = 0;
    virtual void Play(const std::string& cueId) = 0;
    // The latest of those that still play.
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
    // Null for music, and for a cue that is unknown, which is reported.
    Ref<ISoundContainer> ContainerFor(const std::string& cueId) const;
    Task<> PlayAsync(std::string cueId);

    Ref<IAudioCatalog> _catalog;
    Ref<ISoundContainer> _sounds;
    Ref<ISoundContainer> _voices;
    Ref<ISoundContainer> _ambience;
    std::unordered_map<std::string, std::vector<Ref<ISoundHandle>>> _ambient;  // what plays, the oldest first
    CancellationSource _lifetime;
    bool _isDisposed = false;
};

}  // namespace Kavo::Bingo::Room
