#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Scene.h"

namespace Engine {

// Brings what the sources play to the device, once a frame. There is one with each scene; it is silent until a device
// is open, and stays so on a machine without one.
class AudioMixer final : public Object {
public:
    static AudioMixer& Current();
    void Created() override;
    ~AudioMixer() override;

    void OpenDevice();
    // 0 to 1.
    float Level(AudioOutput output) const { return _levels[static_cast<std::size_t>(output)]; }
    void SetLevel(AudioOutput output, float level) { _levels[static_cast<std::size_t>(output)] = level; }

private:
    friend class AudioSource;

    void Start(AudioSource& source);
    // Call this once the sound's samples are there.
    void StartChannel(AudioSource& source) const;
    Task<> DecodeAsync(Ref<const Sound> sound);
    void End(AudioSource& source);
    void Update();
    int VolumeOf(const AudioSource& source) const;

    std::array<float, 4> _levels{1, 1, 1, 1};
    std::vector<Handle<AudioSource>> _playing;
    Subscription _update;
    Subscription _pausing;
    Subscription _resuming;
    bool _hasDevice = false;
};

}  // namespace Engine
