/*
 * Looks each cue up in the catalog to choose the container that loads and plays it. Play() starts
 * a sound without waiting for it. PlayAsync() then files ambient sounds under their cue id, where
 * FadeOutAndStopAmbientAsync() finds them, and leaves the others to their container. As a sound
 * starts asynchronously, the service may be disposed in between, so that is checked again after
 * the wait.
 */
#include "Kavo/Bingo/Modules/Core/Room/Audio/AudioPlaybackService.h"

namespace Kavo::Bingo::Room {

static const ClassLogger Log("AudioPlaybackService");

void AudioPlaybackService::Dispose() {
    // The flag is set before the cancellation, so a PlayAsync() that resumes from here on already
    // sees it. A second call does nothing.
    if (std::exchange(_isDisposed, true)) {
        return;
    }
    _lifetime.Cancel();
    for (const auto& container : {_sounds, _voices, _ambience}) {
        container->Dispose();
    }
    _ambient.clear();
}

Ref<ISoundContainer> AudioPlaybackService::ContainerFor(const std::string& cueId) const {
    const auto* cue = _catalog->FindCue(cueId);
    if (!cue) {
        ErrorHandler::Report(Errors::Audio::CueNotFoundWarning, "Audio cue not found in catalog: " + cueId);
        return nullptr;
    }
    switch (cue->Group) {
        case AudioGroup::Sfx:
            return _sounds;
        case AudioGroup::Voice:
            return _voices;
        case AudioGroup::Ambient:
            return _ambience;
        // Music has no container here. It gets null without a report, and the callers skip it.
        case AudioGroup::Music:
            break;
    }
    return nullptr;
}

Task<> AudioPlaybackService::PreloadAsync(std::vector<std::string> cueIds, CancellationToken token) {
    std::vector<Task<>> loading;
    for (auto& cueId : cueIds) {
        if (auto container = _isDisposed ? nullptr : ContainerFor(cueId)) {
            loading.push_back(container->PreloadAsync({std::move(cueId)}, token));
        }
    }
    return WhenAll(std::move(loading));
}

void AudioPlaybackService::Play(const std::string& cueId) {
    if (_isDisposed) {
        ErrorHandler::Report(Errors::Bingo::AudioPlayback::PlayOnDisposedServiceWarning,
                             "Attempting to play sound on disposed AudioPlaybackService: " + cueId);
        return;
    }
    Forget(PlayAsync(cueId), Log, _lifetime.Token());
}

Task<> AudioPlaybackService::PlayAsync(std::string cueId) {
    auto container = ContainerFor(cueId);
    if (!container) {
        co_return;
    }
    auto sound = co_await container->PlayAsync(cueId, _lifetime.Token());
    if (!sound) {
        co_return;
    }
    // The service was disposed while the sound was starting. _ambient has been cleared by then, so
    // the late sound is stopped here instead of being kept.
    if (_isDisposed) {
        sound->Dispose();
    } else if (container == _ambience) {
        _ambient[cueId].push_back(std::move(sound));
    }
}

Task<> AudioPlaybackService::FadeOutAndStopAmbientAsync(std::string cueId, int durationMs, CancellationToken token) {
    auto playing = _ambient.find(cueId);
    if (_isDisposed || playing == _ambient.end()) {
        co_return;
    }
    // Sounds that have ended by themselves are dropped first, so that back() is one that still
    // plays. If the last of three has ended, the second is faded.
    std::erase_if(playing->second, [](const auto& sound) { return !sound->IsPlaying(); });
    if (playing->second.empty()) {
        _ambient.erase(playing);
        co_return;
    }
    auto latest = playing->second.back();
    co_await latest->FadeOutAsync(durationMs, token);
    // After a cancelled fade the sound keeps its entry, so a later call can still find it.
    if (token.IsCancelled()) {
        co_return;
    }
    latest->Dispose();
    // Looked up once more, because other sounds may have started or ended during the fade.
    if (playing = _ambient.find(cueId); playing != _ambient.end()) {
        std::erase(playing->second, latest);
        if (playing->second.empty()) {
            _ambient.erase(playing);
        }
    }
}

}  // namespace Kavo::Bingo::Room
