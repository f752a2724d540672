#include "Engine/Audio/AudioMixer.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "Base/Threads.h"
#include "Engine/Console.h"
#include "Engine/Host/Window.h"

namespace Engine {

COMPONENT(AudioSource);

// Sounds run after tweens, clips and particles.
static constexpr int SoundRank = 100;
static constexpr int MostChannels = 48;

AudioMixer& AudioMixer::Current() {
    return Scene::Current().Part<AudioMixer>();
}

void AudioMixer::Created() {
    Object::Created();
    _update = FrameLoop::Current().Add(Stage::Animate, this, &AudioMixer::Update, SoundRank);
}

AudioMixer::~AudioMixer() {
    if (_hasDevice) {
        Mix_HaltChannel(-1);
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
}

void AudioMixer::OpenDevice() {
    if (_hasDevice) {
        return;
    }
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        Console::Info(std::string("The game is silent: ") + SDL_GetError());
        return;
    }
    Mix_AllocateChannels(MostChannels);
    // The decoder has to be ready before several threads use it.
    Mix_Init(MIX_INIT_OGG);
    auto& window = Window::Current();
    _pausing = window.Paused.Subscribe(this, [](AudioMixer*) { Mix_Pause(-1); });
    _resuming = window.Resumed.Subscribe(this, [](AudioMixer*) { Mix_Resume(-1); });
    _hasDevice = true;
}

int AudioMixer::VolumeOf(const AudioSource& source) const {
    return source.Mute ? 0 : RoundToInt(std::clamp(source.Volume, 0.0f, 1.0f) * Level(source.Output) * MIX_MAX_VOLUME);
}

void AudioMixer::Start(AudioSource& source) {
    End(source);
    if (!source.Clip) {
        return;
    }
    source._playing = source.Clip;
    source._startedAt = FrameLoop::Current().Unscaled();
    _playing.emplace_back(&source);
    if (!_hasDevice) {
        return;
    }
    if (source._playing->_samples) {
        StartChannel(source);
        return;
    }
    source._isWaiting = true;
    if (!std::exchange(source._playing->_isDecoding, true)) {
        Forget(DecodeAsync(source._playing));
    }
}

void AudioMixer::StartChannel(AudioSource& source) const {
    source._isWaiting = false;
    // Without a free channel the sound isn't heard, but still takes its time.
    source._channel = Mix_PlayChannel(-1, static_cast<Mix_Chunk*>(source._playing->_samples), source.Loop ? -1 : 0);
    if (source._channel >= 0) {
        Mix_Volume(source._channel, VolumeOf(source));
        // While the app is paused, frames may still run, but a new sound has to wait like the others.
        if (FrameLoop::Current().IsPaused()) {
            Mix_Pause(source._channel);
        }
    }
}

// Decodes on a worker, because a piece of music takes longer than several frames.
Task<> AudioMixer::DecodeAsync(Ref<const Sound> sound) {
    auto* samples = co_await Workers::Run([sound] {
        return Mix_LoadWAV_RW(SDL_RWFromConstMem(sound->_bytes.data(), static_cast<int>(sound->_bytes.size())), 1);
    });
    co_await MainThread();
    sound->_samples = samples;
}

void AudioMixer::End(AudioSource& source) {
    if (!source._playing) {
        return;
    }
    if (source._channel >= 0) {
        Mix_HaltChannel(source._channel);
        source._channel = -1;
    }
    source._playing = nullptr;
    source._isWaiting = false;
    std::erase_if(_playing, [&](const auto& playing) { return !playing || playing == Handle<AudioSource>(&source); });
}

void AudioMixer::Update() {
    auto now = FrameLoop::Current().Unscaled();
    for (const auto& handle : std::vector(_playing)) {
        auto* source = handle.TryGet();
        if (!source || !source->IsPlaying()) {
            continue;
        }
        if (source->_isWaiting && source->_playing->_samples) {
            StartChannel(*source);
        } else if (!source->Loop && now + FrameLoop::Forgiven >= source->_startedAt + source->_playing->Length()) {
            // The device began a little later, and may still play the end of the sound. End() must not cut that off.
            source->_channel = -1;
            End(*source);
        } else if (source->_channel >= 0) {
            Mix_Volume(source->_channel, VolumeOf(*source));
        }
    }
}

void AudioSource::Play() {
    AudioMixer::Current().Start(*this);
}

void AudioSource::Stop() {
    AudioMixer::Current().End(*this);
}

void AudioSource::OnDisabled() {
    Stop();
    Component::OnDisabled();
}

}  // namespace Engine
