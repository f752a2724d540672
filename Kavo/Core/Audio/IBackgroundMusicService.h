#pragma once

namespace Kavo::Core {

// Plays one track of music at a time. The newest request decides which; all fades take game time.
class IBackgroundMusicService {
public:
    static constexpr int DefaultFadeDurationMs = 400;
    // How long screens take to cross-fade to their music, how long popups take to lower the music, and to which share.
    static constexpr int DefaultCrossFadeDurationMs = 600;
    static constexpr int DefaultDuckingDurationMs = 300;
    static constexpr float PopupDuckScale = 0.3f;

    virtual ~IBackgroundMusicService() = default;

    // Each cue that is played sets the volume anew.
    virtual float Volume() const = 0;
    virtual void SetVolume(float volume) = 0;
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;
    virtual bool IsPlaying() const = 0;
    // The asset key of the track; empty when stopped.
    virtual const std::string& CurrentTrackKey() const = 0;

    // PlayAsync() and CrossFadeToAsync() fade the cue in, and out what has played before. A cue that plays already goes
    // on.
    virtual Task<> PlayAsync(std::string cueId, int crossFadeDurationMs, CancellationToken token = {}) = 0;
    Task<> PlayAsync(std::string cueId, CancellationToken token = {}) {
        return PlayAsync(std::move(cueId), DefaultFadeDurationMs, std::move(token));
    }
    virtual Task<> CrossFadeToAsync(std::string cueId, int durationMs = DefaultCrossFadeDurationMs,
                                    CancellationToken token = {}) = 0;
    virtual void CrossFadeTo(std::string cueId, int durationMs = DefaultCrossFadeDurationMs) = 0;

    // DuckAsync() lowers the music to a share of its volume, and RestoreVolumeAsync() brings it back. Both wait for the
    // end of a cross-fade.
    virtual Task<> DuckAsync(float scale, int durationMs = DefaultDuckingDurationMs, CancellationToken token = {}) = 0;
    virtual Task<> RestoreVolumeAsync(int durationMs = DefaultDuckingDurationMs, CancellationToken token = {}) = 0;
    virtual void RestoreVolume(int durationMs = DefaultDuckingDurationMs) = 0;
    virtual Task<> FadeToVolumeAsync(float volume, int durationMs, CancellationToken token = {}) = 0;

    // FadeOutAsync() lets the track play on silently, and FadeInAsync() brings it back.
    virtual Task<> FadeInAsync(int durationMs, CancellationToken token = {}) = 0;
    virtual Task<> FadeOutAsync(int durationMs, CancellationToken token = {}) = 0;
    virtual void Stop() = 0;
    virtual Task<> StopAsync(int fadeDurationMs, CancellationToken token = {}) = 0;

    virtual Task<> PreloadAsync(std::string cueId, CancellationToken token = {}) = 0;
    virtual void Unload(const std::string& cueId) = 0;
};

}  // namespace Kavo::Core
