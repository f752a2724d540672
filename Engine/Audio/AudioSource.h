#pragma once

#include "Engine/Audio/Sound.h"
#include "Engine/Scene/ComponentType.h"

namespace Engine {

enum class AudioOutput : std::uint8_t { BackgroundMusic, SoundEffects, Voices, Ambient };
BOOST_DESCRIBE_ENUM(AudioOutput, BackgroundMusic, SoundEffects, Voices, Ambient)

// Plays one sound at a time. Its members may change while it plays. It shares the samples, so a released clip plays on;
// without an audio device a sound lasts its length all the same, in unscaled time.
class AudioSource : public Component {
public:
    Ref<const Sound> Clip;
    float Volume = 1;
    bool Loop = false;
    bool Mute = false;
    AudioOutput Output = AudioOutput::SoundEffects;

    // Plays the sound from its start.
    void Play();
    void Stop();
    bool IsPlaying() const { return _playing != nullptr; }

    void OnDisabled() override;

private:
    friend class AudioMixer;

    Ref<const Sound> _playing;
    double _startedAt = 0;
    int _channel = -1;
    bool _isWaiting = false;  // for the samples

    BOOST_DESCRIBE_CLASS(AudioSource, (), (Clip, Volume, Loop, Mute, Output), (), ())
};

}  // namespace Engine
