#pragma once

namespace Kavo::Core {

// A sound that was started. One that doesn't loop disposes itself soon after its end.
class ISoundHandle {
public:
    virtual ~ISoundHandle() = default;

    virtual bool IsPlaying() const = 0;
    virtual void Stop() = 0;
    // From 0 to 1. FadeInAsync() ends at this volume.
    virtual void SetVolume(float volume) = 0;
    virtual Task<> FadeInAsync(int milliseconds, CancellationToken token = {}) = 0;
    // The sound plays on silently afterwards.
    virtual Task<> FadeOutAsync(int milliseconds, CancellationToken token = {}) = 0;
    virtual Task<> FadeAsync(float toVolume, int milliseconds, CancellationToken token = {}) = 0;
    // Ends the sound. The handle does nothing any more afterwards.
    virtual void Dispose() = 0;
};

// What one feature preloads and plays. Disposing it ends those sounds and lets go of what it preloaded.
class ISoundContainer {
public:
    virtual ~ISoundContainer() = default;

    virtual Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token = {}) = 0;
    virtual Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken token = {}) = 0;
    virtual void Dispose() = 0;
};

// Plays the cues of one group, which AudioCueIds names: Forget(_sounds->PlayAsync(AudioCueIds::ValidDaub)). What can't
// be played is reported, never thrown.
class IAudioService {
public:
    virtual ~IAudioService() = default;

    // Holds for everything that the service plays, now and later.
    virtual bool IsMuted() const = 0;
    virtual void SetMuted(bool isMuted) = 0;

    // Returns null if the cue can't be played, or was started in this frame already. If the token is cancelled, the
    // sound no longer disposes itself at its end.
    virtual Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken token = {}) = 0;
    virtual Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token = {}) = 0;
    // Doesn't stop sounds that play.
    virtual void Unload(const std::vector<std::string>& cueIds) = 0;
    virtual Ref<ISoundContainer> CreateContainer() = 0;
};

class ISoundService : public virtual IAudioService {};
class IVoiceService : public virtual IAudioService {};
class IAmbientService : public virtual IAudioService {};

}  // namespace Kavo::Core
