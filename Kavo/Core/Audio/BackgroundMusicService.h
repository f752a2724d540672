#pragma once

#include "Engine/Audio/AudioSource.h"

#include "Kavo/Core/Audio/AudioCatalog.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"
#include "Kavo/Core/Audio/SoundCache.h"

namespace Kavo::Core {

// Two sources take turns, so that a track can fade out while the next one fades in. The newest request decides: older
// ones end without a trace, and a track that plays on either source is brought up again instead of begun anew.
class BackgroundMusicService final : public Object, public IBackgroundMusicService {
public:
    BackgroundMusicService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog);

    float Volume() const override { return _volume; }
    void SetVolume(float volume) override;
    bool IsMuted() const override { return _isMuted; }
    void SetMuted(bool isMuted) override;
    bool IsPlaying() const override { return IsPlaying(_current); }
    const std::string& CurrentTrackKey() const override;

    using IBackgroundMusicService::PlayAsync;
    Task<> PlayAsync(std::string cueId, int crossFadeDurationMs, CancellationToken token) override;
    Task<> CrossFadeToAsync(std::string cueId, int durationMs, CancellationToken token) override;
    void CrossFadeTo(std::string cueId, int durationMs) override;
    Task<> DuckAsync(float scale, int durationMs, CancellationToken token) override;
    Task<> RestoreVolumeAsync(int durationMs, CancellationToken token) override;
    void RestoreVolume(int durationMs) override;
    Task<> FadeToVolumeAsync(float volume, int durationMs, CancellationToken token) override;
    Task<> FadeInAsync(int durationMs, CancellationToken token) override;
    Task<> FadeOutAsync(int durationMs, CancellationToken token) override;
    void Stop() override;
    Task<> StopAsync(int fadeDurationMs, CancellationToken token) override;
    Task<> PreloadAsync(std::string cueId, CancellationToken token) override;
    void Unload(const std::string& cueId) override;

    void Created() override;
    void Dispose() override;

private:
    struct Track {
        Handle<AudioSource> Source;
        std::string Key;  // empty while it is silent
    };

    static bool IsPlaying(const Track* track) { return track && track->Source && track->Source->IsPlaying(); }
    // Null if the cue can't be played; the reason is reported.
    const AudioCue* FindMusicCue(const std::string& cueId) const;
    Task<> SwitchToAsync(std::string key, float volume, bool loop, int durationMs, CancellationToken token);
    Task<> FadeOverAsync(Ref<const Sound> sound, std::string key, bool loop, int durationMs, CancellationToken token);
    // Waits until no track changes any more. Returns false if there is nothing to fade, or a newer level is wanted by
    // then.
    Task<bool> WaitForLevelAsync(CancellationToken token);
    // A newer fade of the same source ends this one normally.
    static Task<> FadeAsync(Handle<AudioSource> source, float volume, int durationMs, CancellationToken token);
    static void Silence(Track& track);

    Ref<IAudioCatalog> _catalog;
    Ref<SoundCache> _sounds;
    Handle<SceneObject> _root;
    std::array<Track, 2> _tracks;
    Track* _current = nullptr;
    // The track that the newest request fades in or has faded in; null once that fade was cancelled, or the track was
    // faded out.
    Track* _wanted = nullptr;
    std::uint64_t _newestRequest = 0;
    std::uint64_t _newestFade = 0;  // counts the requests that got as far as fading
    std::uint64_t _newestLevel = 0;
    int _switching = 0;  // how many requests load or fade
    float _volume = 0;
    bool _isMuted = false;
    bool _isDisposed = false;
    CancellationSource _lifetime;
};

}  // namespace Kavo::Core
