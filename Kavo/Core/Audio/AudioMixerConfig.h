#pragma once

namespace Kavo::Core {

// The content of Settings/AudioMixerConfig: how loud each output is, from 0 to 1.
struct AudioMixerConfig {
    float BackgroundMusic = 1;
    float SoundEffects = 1;
    float Voices = 1;
    float Ambient = 1;
};
BOOST_DESCRIBE_STRUCT(AudioMixerConfig, (), (BackgroundMusic, SoundEffects, Voices, Ambient))

}  // namespace Kavo::Core
