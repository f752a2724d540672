/*
 * Plays cues on pooled sources that sit under one scene object per service. A request passes the
 * catalogue, the once-a-frame check and the sound cache before it takes a source; the caller then
 * gets a handle, which the service also keeps while it is active. Disposing of a handle stops the
 * source and gives it back to the pool, whether the caller does so, a container or the end of the
 * sound. Loading suspends, so PlayAsync and the container look at their disposed flags again after
 * it. Created must run before the first source is made, since it makes their parent.
 */
#include "Kavo/Core/Audio/AudioService.h"

#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

// Controls one sound and holds the service only weakly. _targetVolume is what a fade-in rises to:
// the cue's volume at first, then the last one given to SetVolume. Fades leave it as it is.
class SoundHandle final : public Object, public ISoundHandle {
public:
    SoundHandle(Handle<AudioSource> source, Weak<AudioService> service)
        : _source(std::move(source)), _service(std::move(service)), _targetVolume(_source->Volume) {}

    const Handle<AudioSource>& Source() const { return _source; }

    bool IsPlaying() const override { return IsUsable() && _source->IsPlaying(); }
    void Stop() override {
        if (IsUsable()) {
            _source->Stop();
        }
    }
    void SetVolume(float volume) override {
        if (IsUsable()) {
            _targetVolume = _source->Volume = volume;
        }
    }
    Task<> FadeInAsync(int milliseconds, CancellationToken token) override {
        // Starts from silence, so a cue of volume 0.5 rises from 0 to 0.5, not to 1.
        if (IsUsable()) {
            _source->Volume = 0;
        }
        return FadeAsync(_targetVolume, milliseconds, std::move(token));
    }
    Task<> FadeOutAsync(int milliseconds, CancellationToken token) override {
        return FadeAsync(0, milliseconds, std::move(token));
    }
    Task<> FadeAsync(float toVolume, int milliseconds, CancellationToken token) override {
        if (!IsUsable()) {
            co_return;
        }
        // Two tweens would pull at one volume, so the newer fade ends the older. This comes before
        // the shortcut below, or a running fade would overwrite the volume set there.
        Tween::KillAll(_source);
        if (milliseconds <= 0 || token.IsCancelled()) {
            _source->Volume = toVolume;
            co_return;
        }
        co_await Tween::Member(_source, &AudioSource::Volume, toVolume, milliseconds / 1000.0)
            .Eased(Ease::Linear)
            .Done(std::move(token));
    }

    void Dispose() override {
        // The flag is set first, so a second call does nothing and the source can't go back to the
        // pool twice.
        if (std::exchange(_isDisposed, true)) {
            return;
        }
        if (_source) {
            Tween::KillAll(_source);
            // Goes to the source directly, since this handle's own Stop does nothing once the flag
            // is set.
            _source->Stop();
        }
        if (auto service = _service.lock()) {
            service->OnHandleDisposed(*this);
        }
    }

private:
    // After this handle's end, its source may play another sound.
    bool IsUsable() const { return !_isDisposed && _source; }

    Handle<AudioSource> _source;
    Weak<AudioService> _service;
    float _targetVolume;
    bool _isDisposed = false;
};

namespace {

// Groups what one user of the service preloads and plays, so that one Dispose ends those sounds
// and unloads the preloaded cues. Cues that were played but not preloaded through it are not
// unloaded.
class SoundContainer final : public Object, public ISoundContainer {
public:
    explicit SoundContainer(Ref<IAudioService> service) : _service(std::move(service)) {}

    Task<> PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) override {
        if (_isDisposed) {
            co_return;
        }
        // insert tells false for an id that is in the set already, so each cue is asked for once,
        // however often it is named.
        std::erase_if(cueIds, [this](const auto& id) { return !_loadedCueIds.insert(id).second; });
        if (!cueIds.empty()) {
            co_await _service->PreloadAsync(std::move(cueIds), std::move(token));
        }
    }

    Task<Ref<ISoundHandle>> PlayAsync(std::string cueId, CancellationToken token) override {
        if (_isDisposed) {
            co_return nullptr;
        }
        auto handle = co_await _service->PlayAsync(std::move(cueId), std::move(token));
        // If the container ended while the sound was loading, its Dispose couldn't know this
        // handle yet, so the handle is ended here.
        if (handle && _isDisposed) {
            handle->Dispose();
            co_return nullptr;
        }
        // Keeps the list from growing with sounds that are over. A null handle is added below as
        // well, and goes at the next play as an expired entry.
        std::erase_if(_handles, [](const auto& played) { return played.expired(); });
        _handles.push_back(handle);
        co_return handle;
    }

    void Dispose() override {
        if (std::exchange(_isDisposed, true)) {
            return;
        }
        for (const auto& played : _handles) {
            if (auto handle = played.lock()) {
                handle->Dispose();
            }
        }
        if (!_loadedCueIds.empty()) {
            _service->Unload({_loadedCueIds.begin(), _loadedCueIds.end()});
        }
    }

private:
    Ref<IAudioService> _service;
    OrderedSet<std::string> _loadedCueIds;
    std::vector<Weak<ISoundHandle>> _handles;  // the service holds those that play
    bool _isDisposed = false;
};

}  // namespace

AudioService::AudioService(Ref<IAssetLoader> assetLoader, Ref<IAudioCatalog> catalog, AudioGroup group,
                           AudioOutput output)
    : _catalog(std::move(catalog)),
      _group(group),
      _output(output),
      _sounds(Make<SoundCache>(std::move(assetLoader), Errors::Audio::AudioClipLoadFailedError,
                               "Failed to load audio clip: ")),
      _sourcePool({.Create = [this] { return CreateSource(); },
                   .OnGet = [this](const auto& source) { source->Mute = _isMuted; },
                   .OnDestroy = [](const auto& source) { Destroy(&source->Owner()); }},
                  MaxPoolSize) {}

void AudioService::Created() {
    // The name comes from the concrete class, such as "[SoundService]". In the base constructor
    // the object would still count as an AudioService.
    Object::Created();
    _root = SceneObject::Create("[" + TypeNameOf(*this) + "]");
}

Handle<AudioSource> AudioService::CreateSource() const {
    auto source = SceneObject::Create("AudioSource", _root.Get())->Add<AudioSource>();
    source->Output = _output;
    return source;
}

const AudioCue* AudioService::FindPlayableCue(const std::string& cueId) const {
    const auto* cue = _catalog->FindCue(cueId);
    if (!cue) {
        ErrorHandler::Report(Errors::Audio::CueNotFoundWarning, "Audio cue not found in catalog: " + cueId);
    } else if (cue->Group != _group) {
        ErrorHandler::Report(Errors::Audio::CueNotFoundWarning,
                             Text::Format("Audio cue {0} does not belong to {1}", cueId, Enums::Name(_group)));
    } else if (cue->Keys.empty()) {
        ErrorHandler::Report(Errors::Audio::CueHasNoClipsWarning, "Audio cue has no clips: " + cueId);
    } else {
        return cue;
    }
    return nullptr;
}

Task<Ref<ISoundHandle>> AudioService::PlayAsync(std::string cueId, CancellationToken token) {
    const auto* cue = FindPlayableCue(cueId);
    if (!cue) {
        co_return nullptr;
    }
    const auto frame = FrameClockOfProcess().FrameNumber();
    // The frame is noted even if the request fails later on. A new entry is an empty optional,
    // which equals no frame, so the first play passes.
    if (std::exchange(_lastPlayedFrame[cueId], frame) == frame) {
        co_return nullptr;
    }
    const auto key = cue->PickKey();
    if (_isDisposed) {
        ErrorHandler::Report(Errors::Audio::PlayOnDisposedServiceWarning,
                             "Attempting to play sound on disposed " + TypeNameOf(*this) + ": " + key);
        co_return nullptr;
    }
    const auto sound = co_await _sounds->GetAsync(key, token);
    // A source is taken only after this check, so a request that fails here has nothing to give
    // back.
    if (!sound || token.IsCancelled() || _isDisposed) {
        co_return nullptr;
    }
    auto source = _sourcePool.Get();
    source->Clip = sound;
    source->Volume = cue->Volume;
    source->Loop = cue->IsLooping;
    source->Play();
    auto handle = Make<SoundHandle>(source, Weak<AudioService>(Self(this)));
    _activeHandles.push_back(handle);
    // A looping sound has no end of its own; it lasts until its handle is disposed of, by its
    // holder or by the service.
    if (!cue->IsLooping) {
        Forget(WaitAndReleaseAsync(handle, sound->Length(), std::move(token)));
    }
    co_return handle;
}

// Disposes the handle after its sound has ended. Game time may run ahead of the sound, so this also waits until the
// source has stopped.
Task<> AudioService::WaitAndReleaseAsync(Ref<SoundHandle> handle, double length, CancellationToken token) const {
    // In seconds: a sound of 1 s is looked at after 1.1 s.
    constexpr double Grace = 0.1;
    co_await Delay(length + Grace, token);
    if (handle->IsPlaying()) {
        co_await WaitUntil([handle] { return !handle->IsPlaying(); }, std::move(token));
    }
    handle->Dispose();
}

void AudioService::OnHandleDisposed(const SoundHandle& handle) {
    // When the service itself ends, its flag is set already and the sources skip the pool, as
    // Dispose destroys their parent.
    if (!_isDisposed && handle.Source()) {
        handle.Source()->Clip = nullptr;
        _sourcePool.Release(handle.Source());
    }
    std::erase_if(_activeHandles, [&](const auto& active) { return active.get() == &handle; });
}

void AudioService::SetMuted(bool isMuted) {
    _isMuted = isMuted;
    if (_root) {
        // Reaches the sources made so far; one that is made or reused later gets the state from
        // the pool's OnGet.
        for (const auto& source : _root->AllInChildren<AudioSource>(true)) {
            source->Mute = isMuted;
        }
    }
}

Task<> AudioService::PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) {
    std::vector<Task<Ref<const Sound>>> loads;
    for (const auto& id : cueIds) {
        if (const auto* cue = FindPlayableCue(id)) {
            // Takes each key of the cue, as PickKey may choose another one at every play.
            for (const auto& key : cue->Keys) {
                loads.push_back(_sounds->GetAsync(key, token));
            }
        }
    }
    co_await WhenAll(std::move(loads));
}

void AudioService::Unload(const std::vector<std::string>& cueIds) {
    for (const auto& id : cueIds) {
        if (const auto* cue = FindPlayableCue(id)) {
            for (const auto& key : cue->Keys) {
                _sounds->Remove(key);
            }
        }
    }
}

Ref<ISoundContainer> AudioService::CreateContainer() {
    return Make<SoundContainer>(Self(this));
}

void AudioService::Dispose() {
    if (std::exchange(_isDisposed, true)) {
        return;
    }
    // The list is emptied before the loop, because each handle calls back into OnHandleDisposed,
    // which erases from _activeHandles and would otherwise change the list being walked.
    for (const auto& handle : std::exchange(_activeHandles, {})) {
        handle->Dispose();
    }
    _sounds->Dispose();
    Destroy(_root);
}

}  // namespace Kavo::Core
