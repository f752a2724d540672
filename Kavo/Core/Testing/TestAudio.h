#pragma once

#include "Kavo/Core/Audio/IAudioService.h"
#include "Kavo/Core/Audio/IBackgroundMusicService.h"

namespace Kavo::Core {

// Plays nothing and remembers what it was asked to play: TestPlayer<ISoundService>.
template <std::derived_from<IAudioService> TInterface>
class TestPlayer final : public Object, public TInterface {
public:
    std::vector<std::string> Played;

    bool IsMuted() const override { return _isMuted; }
    // Muting changes the answer of IsMuted and nothing else: cues are still noted in `Played`.
    void SetMuted(bool isMuted) override { _isMuted = isMuted; }
    Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken) override {
        Played.push_back(std::move(cueId));
        // The handle is null, so the code under test must cope with a sound that has none.
        return ReadyTask(Ref<ISoundHandle>());
    }
    Task<> PreloadAsync(std::vector<std::string>, CancellationToken) override { return ReadyTask(); }
    void Unload(const std::vector<std::string>&) override {}
    // The container gets a counted reference to this player and passes its cues on, so `Played`
    // holds them together with those played directly.
    Ref<ISoundContainer> CreateContainer() override { return Make<Container>(Self(this)); }

private:
    class Container final : public Object, public ISoundContainer {
    public:
        explicit Container(Ref<TestPlayer> player) : _player(std::move(player)) {}
        Task<> PreloadAsync(std::vector<std::string>, CancellationToken) override { return ReadyTask(); }
        Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken token) override {
            return _player->PlayAsync(std::move(cueId), std::move(token));
        }
        // Nothing to release: cues can still be played through the container afterwards.
        void Dispose() override {}

    private:
        Ref<TestPlayer> _player;
    };

    bool _isMuted = false;
};

// Plays no music. `Played` holds every cue that was asked for.
class TestMusic final : public Object, public IBackgroundMusicService {
public:
    std::vector<std::string> Played;

    float Volume() const override { return _volume; }
    void SetVolume(float volume) override { _volume = volume; }
    bool IsMuted() const override { return _isMuted; }
    void SetMuted(bool isMuted) override { _isMuted = isMuted; }
    // Follows from the track alone, so volume 0 or muting still counts as playing.
    bool IsPlaying() const override { return !_track.empty(); }
    const std::string& CurrentTrackKey() const override { return _track; }
    using IBackgroundMusicService::PlayAsync;
    Task<> PlayAsync(std::string cueId, int, CancellationToken) override {
        // Copied before the next line moves the text away.
        _track = cueId;
        Played.push_back(std::move(cueId));
        return ReadyTask();
    }
    // No fade: the new track replaces the old one at once and is noted like any other.
    Task<> CrossFadeToAsync(std::string cueId, int duration, CancellationToken token) override {
        return PlayAsync(std::move(cueId), duration, std::move(token));
    }
    void CrossFadeTo(std::string cueId, int duration) override { Forget(PlayAsync(std::move(cueId), duration, {})); }
    // The scale becomes the volume itself and isn't multiplied with the old one: after
    // SetVolume(0.5), ducking to 0.2 gives 0.2. Restoring gives 1, not 0.5.
    Task<> DuckAsync(float scale, int, CancellationToken) override { return FadeToVolumeAsync(scale, 0, {}); }
    Task<> RestoreVolumeAsync(int, CancellationToken) override { return FadeToVolumeAsync(1, 0, {}); }
    void RestoreVolume(int) override { _volume = 1; }
    Task<> FadeToVolumeAsync(float volume, int, CancellationToken) override {
        _volume = volume;
        return ReadyTask();
    }
    Task<> FadeInAsync(int, CancellationToken) override { return FadeToVolumeAsync(1, 0, {}); }
    // Sets the volume to 0 but keeps the track, so IsPlaying stays true until a stop.
    Task<> FadeOutAsync(int, CancellationToken) override { return FadeToVolumeAsync(0, 0, {}); }
    // Clears the track and leaves the volume and `Played` as they are.
    void Stop() override { _track.clear(); }
    Task<> StopAsync(int, CancellationToken) override {
        Stop();
        return ReadyTask();
    }
    Task<> PreloadAsync(std::string, CancellationToken) override { return ReadyTask(); }
    void Unload(const std::string&) override {}

private:
    std::string _track;
    float _volume = 1;
    bool _isMuted = false;
};

}  // namespace Kavo::Core
