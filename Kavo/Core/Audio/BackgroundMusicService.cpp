/*
 * Plays music on two audio sources that cross-fade into each other. A request finds its cue, gets
 * the sound from the cache in SwitchToAsync(), and hands it to FadeOverAsync(), which picks a
 * source and runs both fades. Requests may overlap, so each takes a number and compares it after
 * waiting; one that is no longer the newest leaves the tracks alone. Ducking waits until
 * _switching is back at zero. Created() must run before anything plays, as it makes the sources.
 */
#include "Kavo/Core/Audio/BackgroundMusicService.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

BackgroundMusicService::BackgroundMusicService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog)
    : _catalog(std::move(catalog)),
      _sounds(Make<SoundCache>(std::move(assetLoader), Errors::Audio::MusicClipLoadFailedError,
                               "Failed to load music clip: ")) {}

// Both sources hang below one root, so that Dispose() can destroy them together.
void BackgroundMusicService::Created() {
    Object::Created();
    _root = SceneObject::Create("[BackgroundMusicService]");
    for (std::size_t i = 0; i < _tracks.size(); i++) {
        auto source = SceneObject::Create(i == 0 ? "MusicSourceA" : "MusicSourceB", _root.Get())->Add<AudioSource>();
        source->Output = AudioOutput::BackgroundMusic;
        _tracks.at(i).Source = source;
    }
}

const AudioCue* BackgroundMusicService::FindMusicCue(const std::string& cueId) const {
    const auto* cue = _catalog->FindCue(cueId);
    if (!cue || cue->Group != AudioGroup::Music) {
        ErrorHandler::Report(Errors::Audio::CueNotFoundWarning, "Music cue not found in catalog: " + cueId);
        return nullptr;
    }
    if (cue->Keys.empty()) {
        ErrorHandler::Report(Errors::Audio::CueHasNoClipsWarning, "Audio cue has no clips: " + cueId);
        return nullptr;
    }
    return cue;
}

// Refers to the key inside the track, which changes when the track is silenced or taken over; copy
// it to keep it.
const std::string& BackgroundMusicService::CurrentTrackKey() const {
    static const std::string none;
    return _current ? _current->Key : none;
}

Task<> BackgroundMusicService::PlayAsync(std::string cueId, int crossFadeDurationMs, CancellationToken token) {
    const auto* cue = FindMusicCue(cueId);
    if (!cue) {
        co_return;
    }
    const auto key = cue->PickKey();
    if (_isDisposed) {
        ErrorHandler::Report(Errors::Audio::PlayMusicOnDisposedServiceWarning,
                             "Attempting to play music on disposed BackgroundMusicService: " + key);
        co_return;
    }
    co_await SwitchToAsync(key, cue->Volume, cue->IsLooping, crossFadeDurationMs, std::move(token));
}

Task<> BackgroundMusicService::CrossFadeToAsync(std::string cueId, int durationMs, CancellationToken token) {
    if (!_isDisposed) {
        co_await PlayAsync(std::move(cueId), durationMs, std::move(token));
    }
}

// No token can cancel this, but a newer request, Stop() or Dispose() still overrules it.
void BackgroundMusicService::CrossFadeTo(std::string cueId, int durationMs) {
    Forget(CrossFadeToAsync(std::move(cueId), durationMs, {}));
}

Task<> BackgroundMusicService::SwitchToAsync(std::string key, float volume, bool loop, int durationMs,
                                             CancellationToken token) {
    _volume = volume;
    // Stop() raises this number too, so a sound that is still loading then won't start.
    const auto request = ++_newestRequest;
    // The track plays already. While tracks still change, this request goes on all the same, as the older one may be
    // cancelled.
    if (_switching == 0 && IsPlaying(_wanted) && _wanted->Key == key) {
        co_return;
    }
    _switching++;
    // The old track plays on until the new one is loaded.
    const auto sound = co_await _sounds->GetAsync(key, token);
    if (sound && !token.IsCancelled() && request == _newestRequest && !_isDisposed) {
        // Settled() holds back an error until _switching is lowered; otherwise WaitForLevelAsync()
        // would wait on.
        auto fade = co_await Settled(FadeOverAsync(sound, std::move(key), loop, durationMs, std::move(token)));
        _switching--;
        fade.Rethrow();
    } else {
        _switching--;
    }
}

Task<> BackgroundMusicService::FadeOverAsync(Ref<const Sound> sound, std::string key, bool loop, int durationMs,
                                             CancellationToken token) {
    const auto fade = ++_newestFade;
    // A track that still fades out under this key is taken up from its present volume, without a
    // restart.
    auto next = std::ranges::find_if(_tracks, [&](const auto& track) { return track.Key == key && IsPlaying(&track); });
    if (next == _tracks.end()) {
        // Takes the second source only if the first is current and plays. _current stays on the
        // old track until a fade completes: if the first source fades out while the second fades
        // in, a third track replaces the one on the second.
        next = IsPlaying(_current) && _current == _tracks.data() ? _tracks.begin() + 1 : _tracks.begin();
        Silence(*next);
        next->Key = std::move(key);
        next->Source->Clip = std::move(sound);
        next->Source->Volume = 0;
        next->Source->Loop = loop;
        next->Source->Play();
    }
    auto& other = next == _tracks.begin() ? _tracks.back() : _tracks.front();
    if (!IsPlaying(&other)) {
        _current = next;
    }
    _wanted = next;
    auto fades = co_await Settled(
        WhenAll(FadeAsync(other.Source, 0, durationMs, token), FadeAsync(next->Source, _volume, durationMs, token)));
    // A newer fade ends this one normally, so the result alone doesn't show that the sources now
    // belong to another request. Stop() and StopAsync() raise the number for the same reason.
    if (fade != _newestFade || _isDisposed) {
        co_return;
    }
    if (fades.IsCompleted()) {
        Silence(other);
        _current = next;
    } else {
        // The fade was cancelled: the old track and the new one stay as they are until somebody asks for music.
        _wanted = nullptr;
        fades.Rethrow();
    }
}

Task<> BackgroundMusicService::FadeAsync(Handle<AudioSource> source, float volume, int durationMs,
                                         CancellationToken token) {
    Tween::KillAll(source);
    if (durationMs <= 0) {
        source->Volume = volume;
        co_return;
    }
    // Dividing by 1000.0 keeps the fraction: 400 ms become 0.4 s, where whole numbers would give
    // 0.
    co_await Tween::Member(source, &AudioSource::Volume, volume, durationMs / 1000.0)
        .Eased(Ease::Linear)
        .Done(std::move(token));
}

void BackgroundMusicService::Silence(Track& track) {
    // The tween goes first, so that it can't change the volume of whatever plays here next.
    Tween::KillAll(track.Source);
    track.Source->Stop();
    track.Source->Clip = nullptr;
    track.Key.clear();
}

// Each call takes its number before it waits, so of several calls during a cross-fade only the
// last gets through. If a popup opens and closes meanwhile, DuckAsync() takes 1 and
// RestoreVolumeAsync() 2; afterwards 1 no longer matches _newestLevel, and the music isn't
// lowered.
Task<bool> BackgroundMusicService::WaitForLevelAsync(CancellationToken token) {
    const auto level = ++_newestLevel;
    if (_switching > 0) {
        co_await WaitUntil([this] { return _switching == 0; }, token);
    }
    co_return level == _newestLevel && !_isDisposed && _current && !token.IsCancelled();
}

Task<> BackgroundMusicService::FadeToVolumeAsync(float volume, int durationMs, CancellationToken token) {
    if (co_await WaitForLevelAsync(token)) {
        co_await FadeAsync(_current->Source, volume, durationMs, std::move(token));
    }
}

Task<> BackgroundMusicService::DuckAsync(float scale, int durationMs, CancellationToken token) {
    if (co_await WaitForLevelAsync(token)) {
        // Scales _volume rather than what the source has now, so ducking twice doesn't add up: 0.5
        // at a scale of 0.3 gives 0.15 both times.
        co_await FadeAsync(_current->Source, std::clamp(scale, 0.0f, 1.0f) * _volume, durationMs, std::move(token));
    }
}

Task<> BackgroundMusicService::RestoreVolumeAsync(int durationMs, CancellationToken token) {
    return DuckAsync(1, durationMs, std::move(token));
}

void BackgroundMusicService::RestoreVolume(int durationMs) {
    Forget(RestoreVolumeAsync(durationMs, _lifetime.Token()));
}

Task<> BackgroundMusicService::FadeInAsync(int durationMs, CancellationToken token) {
    if (!_isDisposed && _current) {
        _current->Source->Volume = 0;
        co_await FadeAsync(_current->Source, _volume, durationMs, std::move(token));
    }
}

// The source plays on at volume 0 and _current stays, which FadeInAsync() needs to bring it back.
Task<> BackgroundMusicService::FadeOutAsync(int durationMs, CancellationToken token) {
    if (!_isDisposed && _current) {
        // Lets SwitchToAsync() bring the track back if somebody asks for it again.
        _wanted = nullptr;
        co_await FadeAsync(_current->Source, 0, durationMs, std::move(token));
    }
}

void BackgroundMusicService::Stop() {
    if (_isDisposed) {
        return;
    }
    // Raising both numbers keeps a pending load from starting its track, and a running fade from
    // making a silenced track current again.
    _newestRequest++;
    _newestFade++;
    _current = _wanted = nullptr;
    for (auto& track : _tracks) {
        Silence(track);
    }
}

Task<> BackgroundMusicService::StopAsync(int fadeDurationMs, CancellationToken token) {
    if (_isDisposed || !IsPlaying()) {
        co_return;
    }
    const auto request = ++_newestRequest;
    _newestFade++;
    // Lets SwitchToAsync() bring the track back if somebody asks for it meanwhile.
    _wanted = nullptr;
    co_await WhenAll(FadeAsync(_tracks.front().Source, 0, fadeDurationMs, token),
                     FadeAsync(_tracks.back().Source, 0, fadeDurationMs, token));
    // Music that was asked for during the fade has raised the number, and must not be stopped.
    if (request == _newestRequest) {
        Stop();
    }
}

void BackgroundMusicService::SetVolume(float volume) {
    _volume = std::clamp(volume, 0.0f, 1.0f);
    if (IsPlaying()) {
        _current->Source->Volume = _volume;
    }
}

void BackgroundMusicService::SetMuted(bool isMuted) {
    _isMuted = isMuted;
    for (const auto& track : _tracks) {
        if (track.Source) {
            track.Source->Mute = isMuted;
        }
    }
}

Task<> BackgroundMusicService::PreloadAsync(std::string cueId, CancellationToken token) {
    if (_isDisposed) {
        co_return;
    }
    if (const auto* cue = FindMusicCue(cueId)) {
        // Loads all sounds of the cue, as any of them may be played.
        std::vector<Task<Ref<const Sound>>> loads;
        for (const auto& key : cue->Keys) {
            loads.push_back(_sounds->GetAsync(key, token));
        }
        // The results aren't needed here, as the cache keeps the sounds that were loaded.
        co_await WhenAll(std::move(loads));
    }
}

// Forgets the cached sounds only. A track that plays isn't stopped, and a later request loads its
// sound anew.
void BackgroundMusicService::Unload(const std::string& cueId) {
    if (const auto* cue = FindMusicCue(cueId)) {
        std::ranges::for_each(cue->Keys, [this](const auto& key) { _sounds->Remove(key); });
    }
}

void BackgroundMusicService::Dispose() {
    // Set before all else, since coroutines that resume during the clean-up check it before they
    // go on with a track.
    if (std::exchange(_isDisposed, true)) {
        return;
    }
    _current = _wanted = nullptr;
    _lifetime.Cancel();
    _sounds->Dispose();
    if (_root) {
        for (auto& track : _tracks) {
            Silence(track);
        }
        Destroy(_root);
    }
}

}  // namespace Kavo::Core
